#pragma once
#include "masterdata/archive.h"
#include "masterdata/master_data_manager.h"

template <class List>
std::string PackRows(const std::vector<typename MasterData::Table<List>::Type>& rows) {
  typename List::NativeTableType list;
  for (auto& row : rows) list.List.push_back(std::make_unique<typename MasterData::Table<List>::Type>(row));
  flatbuffers::FlatBufferBuilder builder;
  builder.Finish(List::Pack(builder, &list));
  return {reinterpret_cast<const char*>(builder.GetBufferPointer()), builder.GetSize()};
}

// The table that a test or a sample needs: LoadRows<Characters>({{.Id = 1, .Name = "ルカ"}}), in the order of the ids. It goes with
// MasterDataManager::Release().
template <class List>
void LoadRows(const std::vector<typename MasterData::Table<List>::Type>& rows) {
  Orsik::MasterDataManager::Store(MasterData::FileKey(List::GetFullyQualifiedName()), PackRows<List>(rows));
}

// From now on they are read in place of those that have been read already.
namespace Orsik::MasterDataManager { void ShowStored(); }
