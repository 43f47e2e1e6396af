/*
 * Parses an indented text into a tree of nodes and reads their fields as text or numbers. Parse
 * goes line by line, takes each line apart with ReadWord, and keeps the chain of open ancestors to
 * find the parent of the next one. Errors within a line go through Fail, so a node gets its file
 * and line number before its first word is read. ReadNumbers and SplitNames take apart values that
 * hold several parts.
 */
#include "engine/base/config_node.h"

#include <charconv>
#include <cmath>
#include <fstream>
#include <sstream>

#include "engine/base/error.h"

namespace Engine {

void ConfigNode::Fail(const std::string& what) const { throw ContentError(Where() + ": " + what); }

// The pointer leads into `fields`, so it is valid only as long as the node lives and its fields
// don't change.
const std::string* ConfigNode::Find(std::string_view field) const {
  for (auto& [name, text] : fields)
    if (name == field) return &text;
  return nullptr;
}
std::string ConfigNode::Get(std::string_view field, std::string otherwise) const {
  const auto* text = Find(field);
  return text ? *text : std::move(otherwise);
}
float ConfigNode::Number(std::string_view field, float otherwise) const {
  const auto* text = Find(field);
  // `otherwise` doubles as the target: a field that is set overwrites it, and a missing one leaves
  // the default.
  if (text && !ReadNumbers(*text, &otherwise, 1)) Fail(std::string(field) + ": expected a number, found \"" + *text + "\"");
  return otherwise;
}

// Reads a word up to one of the characters `ends`, or a quoted string with the escapes \n, \" and \\.
static std::string ReadWord(std::string_view& rest, const ConfigNode& at, std::string_view ends) {
  std::string word;
  if (rest.starts_with('"')) {
    rest.remove_prefix(1);
    while (!rest.starts_with('"')) {
      if (rest.empty()) at.Fail("a text has no closing quotation mark");
      char next = rest.front();
      rest.remove_prefix(1);
      if (next == '\\' && !rest.empty()) {
        // Apart from n, an escaped character stands for itself, which covers the quotation mark
        // and the backslash.
        next = rest.front() == 'n' ? '\n' : rest.front();
        rest.remove_prefix(1);
      }
      word += next;
    }
    rest.remove_prefix(1);
    return word;
  }
  const auto end = std::min(rest.find_first_of(ends), rest.size());
  word = rest.substr(0, end);
  rest.remove_prefix(end);
  return word;
}

ConfigNode ConfigNode::Parse(std::string_view text, const std::string& file) {
  ConfigNode root;
  root.file = file;
  // open[d] is the parent for a line at depth d: the root at 0, then the latest line of each level
  // above.
  std::vector<ConfigNode*> open{&root};
  for (int number = 1; !text.empty(); ++number) {
    const auto end = std::min(text.find('\n'), text.size());
    std::string_view rest = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    if (rest.ends_with('\r')) rest.remove_suffix(1);

    const auto indent = rest.find_first_not_of(' ');
    // Skipped lines still raise `number`, so messages match the line numbers in the file.
    if (indent == std::string_view::npos || rest[indent] == '#') continue;
    rest.remove_prefix(indent);

    ConfigNode next;
    next.file = file;
    next.line = number;
    const std::size_t depth = indent / 2;
    // A line may be at most one level deeper than the one before it. Four spaces are depth 2,
    // which needs three open nodes: the root and a line on each of the two levels above.
    if (indent % 2 || depth >= open.size()) next.Fail("the indentation fits no line above");

    next.type = ReadWord(rest, next, " ");
    for (;;) {
      rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
      // A '#' starts a comment only where a word could begin, so color=#FFF keeps its value.
      if (rest.empty() || rest.front() == '#') break;
      const std::string word = ReadWord(rest, next, " =");
      if (rest.starts_with('=')) {
        rest.remove_prefix(1);
        if (next.Find(word)) next.Fail("\"" + word + "\" is set twice");
        // A value ends only at a space, so it may contain '=' itself.
        next.fields.emplace_back(word, ReadWord(rest, next, " "));
      } else if (next.name.empty() && next.fields.empty()) {
        next.name = word;
      } else {
        next.fields.emplace_back(word, "true");
      }
    }
    // Drops the pointers to earlier siblings and their descendants before the push_back below,
    // which may move those nodes in memory. The ancestors that stay open aren't moved by it.
    open.resize(depth + 1);
    open.back()->lines.push_back(std::move(next));
    open.push_back(&open.back()->lines.back());
  }
  return root;
}

ConfigNode ConfigNode::Read(const std::string& path) {
  std::ifstream in(path, std::ios::binary);
  if (!in) throw ContentError(path + ": there is no such file");
  std::ostringstream text;
  text << in.rdbuf();
  return Parse(text.str(), path);
}

bool ReadNumbers(std::string_view text, float* numbers, int count) {
  for (int i = 0; i < count; ++i) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    // from_chars doesn't accept a leading plus sign.
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), numbers[i]);
    // from_chars also reads "inf" and "nan", which are refused here. Numbers before the invalid
    // one have already been written.
    if (failure != std::errc() || !std::isfinite(numbers[i])) return false;
    text.remove_prefix(end - text.data());
    while (text.starts_with(' ')) text.remove_prefix(1);
    // Leaves the loop before a comma is accepted, so "1, 2," is invalid for a count of 2.
    if (i + 1 == count) break;
    if (!text.starts_with(',')) return false;
    text.remove_prefix(1);
  }
  return text.empty();
}

std::vector<std::string> SplitNames(std::string_view text) {
  std::vector<std::string> names;
  while (!text.empty()) {
    const auto end = std::min(text.find_first_of(", "), text.size());
    // Neighboring separators give an empty piece, which is skipped: "a, b" gives two names.
    if (end) names.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return names;
}

}  // namespace Engine
