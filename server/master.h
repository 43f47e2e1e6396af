#pragma once
#include <flatbuffers/flatbuffers.h>

#include <filesystem>
#include <map>
#include <memory>

#include "masterdata/archive.h"
#include "masterdata/table.h"

// The tables as the content builder packed them: for the client, and for the server's own rules.
struct Master {
  explicit Master(const std::filesystem::path& folder);

  const std::string archive, key;  // the client opens one with the other

  template <class List>
  const MasterData::Table<List>& Rows() const {
    const std::string name = MasterData::FileKey(List::GetFullyQualifiedName());
    auto& table = opened[name];
    if (!table) table = std::make_shared<MasterData::Table<List>>(*flatbuffers::GetRoot<List>(bytes.at(name).data()));
    return *static_cast<const MasterData::Table<List>*>(table.get());
  }

 private:
  const std::map<std::string, std::string> bytes;
  mutable std::map<std::string, std::shared_ptr<void>> opened;
};
