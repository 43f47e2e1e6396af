#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

// A line of a text file, and the lines that stand indented below it. Layouts, clips, animators and timelines are written this way:
//
//   Panel menu  anchor=Top size=320,240
//     Label title  text="Good evening" bold      # a word alone says yes
//
// The first word is the type; the next one, if it has no "=", the name. Indentation is two spaces.
struct Outline {
  std::string type, name;
  std::vector<std::pair<std::string, std::string>> fields;
  std::vector<Outline> lines;
  std::string file;
  int line = 0;

  static Outline Read(const std::string& path);
  static Outline Parse(std::string_view text, const std::string& file);  // the file itself: only `lines`

  const std::string* Find(std::string_view field) const;
  std::string Get(std::string_view field, std::string otherwise = {}) const;
  float Number(std::string_view field, float otherwise = 0) const;
  std::string Where() const { return file + ":" + std::to_string(line); }
  [[noreturn]] void Fail(const std::string& what) const;  // raises a ContentError that names the place
};

// "1, 2.5, 3" as numbers; false when the text is anything else.
bool ReadNumbers(std::string_view text, float* numbers, int count);
std::vector<std::string> SplitNames(std::string_view text);  // at commas and spaces

}  // namespace Engine
