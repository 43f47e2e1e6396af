#pragma once
#include <flatbuffers/idl.h>

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "masterdata/archive.h"

// The game's master data while it is packed. Tables are named like their files: "quest_drop_items" has the type QuestDropItems.
class Tables {
 public:
  explicit Tables(const std::filesystem::path& schemas);

  // `rows`: JSON objects, separated by commas. A table may get rows from several sources.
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

  // Rows of a table whose type isn't known at compile time. GetField<int>(4, 0) reads the first column, the id.
  using AnyRow = flatbuffers::Table;
  const flatbuffers::Vector<flatbuffers::Offset<AnyRow>>& AnyRows(const std::string& table) const;

  template <class List>
  static std::string Name() {
    return MasterData::FileKey(List::GetFullyQualifiedName());
  }
  // The result stays valid until rows are added and the table is read again.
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

// Adds the rows that are computed: levels, parameters, daily quests, harder versions of the story quests.
void AddComputedRows(Tables& tables);

// Checks what the game relies on without testing it. Returns "TABLE ID: RULE" for each row that breaks a rule.
std::vector<std::string> FindBrokenRows(const Tables& tables);

// Returns an error for each image that a row names but that doesn't exist.
std::vector<std::string> FindMissingImages(const Tables& tables, const std::filesystem::path& images);

// Returns an error for each key of a text or constant that sources or layouts use but no table has.
std::vector<std::string> FindMissingKeys(const Tables& tables, const std::filesystem::path& folder);

// Returns errors in battle actions, and an error for each character or enemy whose motion or skill lists are missing or incomplete.
std::vector<std::string> FindBrokenActions(const Tables& tables, const std::filesystem::path& content);

// Returns errors in story scripts: unknown commands, speakers, images, sounds and labels, and texts that don't fit into the window.
std::vector<std::string> FindBrokenScenes(const Tables& tables, const std::filesystem::path& content);

// Writes the tables that ship with the client to MasterData/, and all others to server/, as an encrypted archive with its key.
void Pack(const Tables& tables, const std::filesystem::path& folder);
