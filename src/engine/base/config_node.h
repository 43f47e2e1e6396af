#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// A line of a text file with the lines indented below it: the file format of layouts, clips, animators and timelines.
//
//   Panel menu  anchor=Top size=320,240
//     Label title  text="Good evening" bold      # a word alone: bold=true
//
// The first word is the type, the second the name if it has no "=". Each level is indented by two spaces.
struct ConfigNode {
  std::string type, name;
  std::vector<std::pair<std::string, std::string>> fields;
  std::vector<ConfigNode> lines;  // the lines indented below this one
  std::string file;
  int line = 0;

  static ConfigNode Read(const std::string& path);
  static ConfigNode Parse(std::string_view text, const std::string& file);  // returns a root that has only `lines`

  const std::string* Find(std::string_view field) const;
  std::string Get(std::string_view field, std::string otherwise = {}) const;
  float Number(std::string_view field, float otherwise = 0) const;
  std::string Where() const { return file + ":" + std::to_string(line); }
  [[noreturn]] void Fail(const std::string& what) const;  // throws a ContentError with file and line number
};

// Parses exactly `count` numbers, as in "1, 2.5, 3". Returns false if the text is anything else.
bool ReadNumbers(std::string_view text, float* numbers, int count);
std::vector<std::string> SplitNames(std::string_view text);  // separated by commas or spaces

}  // namespace Engine
