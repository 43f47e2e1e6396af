#pragma once
#include <flatbuffers/idl.h>

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/archive.h"

// The game's tables while they are packed. A table goes by the name of its file: "quest_drop_items" is a QuestDropItems.
class Tables {
 public:
  explicit Tables(const std::filesystem::path& schemas);

  // JSON objects with commas between them. Rows may come from several places.
  void Add(const std::string& table, std::string_view rows, const std::string& source);
  template <class Row>
  void Add(const Row& row) {
    flatbuffers::FlatBufferBuilder builder;
    builder.Finish(Row::TableType::Pack(builder, &row));
    Add(Row::TableType::GetFullyQualifiedName(), builder);
  }
  void ReadFolder(const std::filesystem::path& folder);  // TABLE.json with an array of rows, and texts.txt

  std::vector<std::string> Names() const;
  const std::string& Bytes(const std::string& table) const;
  const flatbuffers::StructDef& RowType(const std::string& table) const;

  using AnyRow = flatbuffers::Table;
  const flatbuffers::Vector<flatbuffers::Offset<AnyRow>>& AnyRows(const std::string& table) const;

  template <class List>
  static std::string Name() {
    return MasterData::FileKey(List::GetFullyQualifiedName());
  }
  // What it gives stays good until the table is asked for again after a change.
  template <class List>
  const auto& Rows() const {
    return *flatbuffers::GetRoot<List>(Bytes(Name<List>()).data())->List();
  }
  template <class List>
  const auto* Find(int id) const {
    return Rows<List>().LookupByKey(id);
  }

 private:
  struct Table {
    const flatbuffers::StructDef* list;
    std::string rows, source, bytes;
    bool isPacked = false;
  };
  void Add(const std::string& rowType, const flatbuffers::FlatBufferBuilder& row);
  void ReadTexts(const std::filesystem::path& file);

  mutable flatbuffers::Parser parser;
  mutable std::map<std::string, Table> tables;
};

// Rows that follow a formula: levels, parameters, the harder quests.
void AddComputedRows(Tables& tables);

// What the game relies on and never tests, as "TABLE ID: RULE" for each row that breaks it.
std::vector<std::string> FindBrokenRows(const Tables& tables);

// Pictures that a row names and nobody drew.
std::vector<std::string> FindMissingPictures(const Tables& tables, const std::filesystem::path& pictures);

// Keys of texts and constants that sources or layouts name and no row has.
std::vector<std::string> FindMissingKeys(const Tables& tables, const std::filesystem::path& folder);

// Actions of fighters that don't fit, and fighters who lack some.
std::vector<std::string> FindBrokenActions(const Tables& tables, const std::filesystem::path& content);

// Slips in the scripts of scenes: commands, people, pictures, sounds and labels that don't exist, and words that don't fit.
std::vector<std::string> FindBrokenScenes(const Tables& tables, const std::filesystem::path& content);

// Shipped tables below MasterData/, and what the server hands out below server/: the archive and its key.
void Pack(const Tables& tables, const std::filesystem::path& folder);
