/*
 * Collects the rows of each table as JSON text and turns them into FlatBuffers bytes when they are
 * read. The schemas must be parsed first, since they decide which tables exist. Rows from JSON
 * files, texts and computed rows then meet in the same Add, which joins their text. One parser
 * serves both directions, binary to JSON and back, so its root type is set before each conversion.
 */
#include "tables.h"

#include <flatbuffers/util.h>

#include <fstream>
#include <sstream>

#include "engine/base/error.h"
#include "engine/base/files.h"

using Engine::ContentError;
using Engine::ReadFile;

// Returns a JSON string including its quotes. Valid UTF-8 stays readable instead of becoming
// numeric escapes.
static std::string Quote(std::string_view text) {
  std::string quoted;
  if (!flatbuffers::EscapeString(text.data(), text.size(), &quoted, false, true))
    throw ContentError("invalid UTF-8: " + std::string(text));
  return quoted;
}

Tables::Tables(const std::filesystem::path& schemas) {
  parser.opts.no_warnings = parser.opts.strict_json = true;
  const std::string folder = schemas.string();
  const char* includes[] = {folder.c_str(), nullptr};
  for (auto& file : std::filesystem::directory_iterator(schemas))
    if (!parser.Parse(ReadFile(file).c_str(), includes, file.path().c_str())) throw ContentError(parser.error_);
  // A type with exactly one field is taken as the list around a table's rows, so a row type needs
  // at least two. The parser owns these types.
  for (const flatbuffers::StructDef* type : parser.structs_.vec)
    if (type->fields.vec.size() == 1) tables[MasterData::FileKey(type->name)].list = type;
}

void Tables::Add(const std::string& name, std::string_view rows, const std::string& source) {
  const auto table = tables.find(name);
  if (table == tables.end()) throw ContentError(source + ": no schema has a table " + name);
  if (!table->second.rows.empty() && !rows.empty()) table->second.rows += ",";
  table->second.rows += rows;
  table->second.source += (table->second.source.empty() ? "" : " and ") + source;
  // Makes the next call of Bytes pack the table again with the new rows.
  table->second.isPacked = false;
}

// Turns a binary row back into JSON so that it can join the rows from files. Comparing type
// pointers works because both sides come from the same parser.
void Tables::Add(const std::string& rowType, const flatbuffers::FlatBufferBuilder& row) {
  std::string json;
  parser.SetRootType(rowType.c_str());
  if (!GenerateText(parser, row.GetBufferPointer(), &json)) throw ContentError("no row of " + rowType);
  for (auto& [name, table] : tables)
    if (&RowType(name) == parser.root_struct_def_) return Add(name, json, "the computed rows");
}

void Tables::ReadFolder(const std::filesystem::path& folder) {
  for (auto& entry : std::filesystem::directory_iterator(folder)) {
    const std::filesystem::path& file = entry.path();
    if (file.filename() == "texts.txt") {
      ReadTexts(file);
    } else if (file.extension() == ".json") {
      const std::string text = ReadFile(file);
      // The first and last brackets belong to the outer array, so arrays inside rows stay intact.
      const size_t begin = text.find('['), end = text.rfind(']');
      if (begin == text.npos || end == text.npos) throw ContentError(file.string() + ": expected an array of rows");
      Add(file.stem(), std::string_view(text).substr(begin + 1, end - begin - 1), file);
    }
  }
}

// Reads lines `KEY = text`. Texts with a * before the key ship with the client.
void Tables::ReadTexts(const std::filesystem::path& path) {
  std::ifstream file(path);
  std::string line, rows[2];
  for (int number = 1; std::getline(file, line); number++) {
    if (line.empty() || line[0] == '#') continue;
    const bool ships = line[0] == '*';
    const size_t equals = line.find(" =");
    if (equals == line.npos) throw ContentError(path.string() + ":" + std::to_string(number) + ": expected KEY = text");
    // For "*OK = Yes", equals is 3: the key is the 2 characters from 1, "OK", and the text starts
    // at 6. The minimum lets "KEY =" at the end of a line give an empty text instead of an
    // exception.
    const std::string key = line.substr(ships, equals - ships), text = line.substr(std::min(line.size(), equals + 3));
    // The id is the line number, counting blank and comment lines too. Ids are therefore unique
    // across both tables, but inserting a line shifts those below.
    rows[ships] += (rows[ships].empty() ? "" : ",") + ("{\"id\":" + std::to_string(number)) + ",\"name\":" + Quote(key) +
                   ",\"ja\":" + Quote(text) + "}";
  }
  Add("texts", rows[0], path);
  Add("local_texts", rows[1], path);
}

std::vector<std::string> Tables::Names() const {
  std::vector<std::string> names;
  for (auto& [name, table] : tables) names.push_back(name);
  return names;
}

const std::string& Tables::Bytes(const std::string& name) const {
  Table& table = tables.at(name);
  if (!table.isPacked) {
    parser.SetRootType(("MasterData." + table.list->name).c_str());
    if (!parser.ParseJson(("{\"list\":[" + table.rows + "]}").c_str(), table.source.c_str())) throw ContentError(parser.error_);
    // Copied because the parser reuses its builder for the next table.
    table.bytes.assign(reinterpret_cast<const char*>(parser.builder_.GetBufferPointer()), parser.builder_.GetSize());
    table.isPacked = true;
  }
  return table.bytes;
}

const flatbuffers::Vector<flatbuffers::Offset<Tables::AnyRow>>& Tables::AnyRows(const std::string& name) const {
  // In a FlatBuffers table, 4 is the vtable offset of the first field, here the list. Bytes writes
  // that field even when there are no rows.
  return *flatbuffers::GetRoot<AnyRow>(Bytes(name).data())
              ->GetPointer<const flatbuffers::Vector<flatbuffers::Offset<AnyRow>>*>(4);
}

const flatbuffers::StructDef& Tables::RowType(const std::string& name) const {
  return *tables.at(name).list->fields.vec[0]->value.type.struct_def;
}
