/*
 * Looks for names that lead nowhere: image columns whose file doesn't exist, and text keys in
 * sources or layouts that no table defines. One function walks the schemas and rows, the other
 * walks the files below a folder line by line. Neither stops at the first problem; each returns a
 * message for every one, so an empty list means success.
 */
#include <algorithm>
#include <fstream>
#include <regex>
#include <set>

#include "masterdata/tables/game_constants.h"
#include "masterdata/tables/texts.h"
#include "tables.h"

using namespace MasterData;

std::vector<std::string> FindMissingImages(const Tables& tables, const std::filesystem::path& images) {
  std::vector<std::string> missing;
  for (const std::string& table : tables.Names())
    for (const flatbuffers::FieldDef* column : tables.RowType(table).fields.vec) {
      // The attribute's value is a prefix: with "icons/" and a row that holds "sword", the file
      // must be icons/sword.svg or icons/sword.png below the images folder.
      const auto* path = column->attributes.Lookup("image");
      if (!path) continue;
      for (auto* row : tables.AnyRows(table)) {
        const std::string name = path->constant + GetString(row->GetPointer<const flatbuffers::String*>(column->value.offset));
        if (!std::filesystem::exists(images / (name + ".svg")) && !std::filesystem::exists(images / (name + ".png")))
          missing.push_back(table + " " + std::to_string(row->GetField<int>(4, 0)) + ": there is no image " + name);
      }
    }
  return missing;
}

std::vector<std::string> FindMissingKeys(const Tables& tables, const std::filesystem::path& folder) {
  // One set for three tables, since the search below doesn't tell which function a key is passed
  // to.
  std::set<std::string> keys;
  for (auto* row : tables.Rows<Texts>()) keys.insert(GetString(row->Name()));
  for (auto* row : tables.Rows<LocalTexts>()) keys.insert(GetString(row->Name()));
  for (auto* row : tables.Rows<GameConstants>()) keys.insert(GetString(row->TextKey()));

  // Group 1 is the key, and it needs an underscore: Text("SHOP_TITLE") is checked, Text("OK")
  // isn't.
  static const std::regex call(
      R"re((?:\b(?:Text|GetString|Format|GetInt|GetFloat)\((?:\w+, )?"|\bTextSetter\b.* key=|\b(?:text|header)=)([A-Z0-9]+(?:_[A-Z0-9]+)+)\b)re");
  std::vector<std::string> missing;
  for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    static const std::set<std::string> named = {".cpp", ".h", ".layout"};
    if (!named.count(file.path().extension())) continue;
    std::ifstream text(file.path());
    std::string line;
    for (int number = 1; std::getline(text, line); number++) {
      const auto isQuotedCapital = [](char quote, char next) { return quote == '"' && next >= 'A' && next <= 'Z'; };
      const bool isNamed = std::ranges::any_of(std::initializer_list<const char*>{"key=", "text=", "header="},
                                               [&](auto* name) { return line.find(name) != line.npos; });
      // A new alternative in the regex may need a counterpart in this test, or its lines are
      // skipped before the regex sees them.
      if (!isNamed && std::ranges::adjacent_find(line, isQuotedCapital) == line.end()) continue;  // saves time: the regex is slow
      for (std::sregex_iterator match(line.begin(), line.end(), call), end; match != end; ++match)
        if (const std::string key = (*match)[1]; !keys.count(key))
          missing.push_back(file.path().string() + ":" + std::to_string(number) + ": no text or constant has the key " + key);
    }
  }
  return missing;
}
