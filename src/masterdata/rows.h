#pragma once
#include "masterdata/archive.h"
#include "masterdata/master_data_manager.h"

// Returns a table in its file format, which Store() accepts.
template <class List>
std::string PackRows(const std::vector<typename MasterData::Table<List>::Type>& rows) {
  typename List::NativeTableType list;
  for (auto& row : rows) list.List.push_back(std::make_unique<typename MasterData::Table<List>::Type>(row));
  flatbuffers::FlatBufferBuilder builder;
  builder.Finish(List::Pack(builder, &list));
  return {reinterpret_cast<const char*>(builder.GetBufferPointer()), builder.GetSize()};
}

// Stores a table for a test or sample: LoadRows<Characters>({{.Id = 1, .Name = "ルカ"}}). The rows must be sorted by id.
// MasterDataManager::Release() unloads it.
template <class List>
void LoadRows(const std::vector<typename MasterData::Table<List>::Type>& rows) {
  Orsik::MasterDataManager::Store(MasterData::FileKey(List::GetFullyQualifiedName()), PackRows<List>(rows));
}

// Makes stored tables replace those that have already been read.
namespace Orsik::MasterDataManager { void ReloadTables(); }
