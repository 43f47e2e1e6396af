/*
 * Checks that files are written completely or not at all, that names can't lead out of their
 * folder, and that preferences last only if they were saved. Preferences belong to the current
 * dataFolder, and switching it away and back makes them come from disk again.
 */
#include "engine/base/files.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"
#include "engine/base/preferences.h"
#include "own_data_folder.h"

using namespace Engine;
using namespace std::literals;

struct FilesTest : testing::Test {
  OwnDataFolder own;
};

TEST_F(FilesTest, WritesAllOrNothing) {
  const auto file = dataFolder / "a/b";
  const std::string large(100'000, 'x');
  // Ends with shorter contents, which must leave no bytes of the longer ones behind.
  for (const std::string& bytes : {std::string("first"), large, std::string()}) {
    WriteFile(file, bytes);
    EXPECT_EQ(ReadFile(file), bytes);
  }
  WriteFile(file, "kept");
  create_directories(dataFolder / "a/b~");  // blocks the temporary file, so that writing fails
  EXPECT_THROW(WriteFile(file, "new"), std::filesystem::filesystem_error);
  EXPECT_EQ(ReadFile(file), "kept");
  EXPECT_THROW(ReadFile(dataFolder / "none"), std::filesystem::filesystem_error);

  DeleteFolder(dataFolder / "a");
  // Deleting a folder that is gone is no error.
  DeleteFolder(dataFolder / "a");
  EXPECT_FALSE(exists(dataFolder / "a"));
}

TEST_F(FilesTest, KeepsNamesInTheirFolder) {
  EXPECT_EQ(Below("data", "still/../card/1.png"), "data/card/1.png");
  // Names that end at the folder itself, such as "a/..", are refused too. The sv suffix keeps the
  // zero byte of "a\0b", where a C string would end.
  for (auto name : {""sv, "."sv, ".."sv, "/etc/passwd"sv, "../x"sv, "a/../../x"sv, "a/.."sv, "a\0b"sv})
    EXPECT_THROW(Below("data", name), ContentError) << name;
}

TEST_F(FilesTest, RemembersPreferencesThatWereSaved) {
  const auto firstFolder = dataFolder;
  Preferences::Set("empty", "");
  // The line break, equals sign, backslash and quotation mark must come back unchanged.
  Preferences::Set("lines", "a=1\nb\\n\"");
  Preferences::Set("gone", "x");
  Preferences::Delete("gone");
  Preferences::Save();
  Preferences::Set("unsaved", "x");

  dataFolder = firstFolder / "other";
  EXPECT_FALSE(Preferences::Has("empty"));
  dataFolder = firstFolder;
  EXPECT_TRUE(Preferences::Has("empty"));
  EXPECT_EQ(Preferences::Get("lines"), "a=1\nb\\n\"");
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_FALSE(Preferences::Has("unsaved"));
}
