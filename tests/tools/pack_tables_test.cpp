/*
 * Tests the tool that checks the game's tables, texts, images and scene scripts and packs the
 * tables into encrypted files. The fixture reads the shipped tables, and a test adds faulty rows
 * or writes small source files, then compares the messages. These name the table and row, or the
 * file and line, so that an editor finds the place. Computed rows have to be added before the rows
 * are checked.
 */
#include "../../tools/pack_tables/tables.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/settings.h"
#include "framework/files/crypto_file.h"
#include "masterdata/tables/texts.h"

using namespace testing;
using Engine::ReadFile;

struct PackTables : Test {
  // Runs anew for each test, so rows added by one don't reach the others.
  PackTables() : tables("src/masterdata/schema") { tables.ReadFolder("content/tables"); }
  Tables tables;
};

TEST_F(PackTables, ReportsTableRowAndRuleOfErrors) {
  // Columns that a row leaves out count as 0, which is why the daily quest is reported for
  // normal_drop_item_id 0. The message for character_sells names the rarity 6 instead of the row's
  // id, because the rule is about the number of rows with that rarity.
  const struct {
    std::string table, row, problem;
  } cases[] = {
      {"teams", R"({"id": 1})", "teams 1: duplicate id"},
      {"mission_rewards", R"({"id": 9901, "mission_list_id": 42, "category_id": 1, "reference_id": 2})",
       "mission_rewards 9901: mission_list_id is 42, which isn't in mission_lists"},
      {"vip_rewards", R"({"id": 9902, "category_id": 3, "reference_id": 7})",
       "vip_rewards 9902: reference_id is 7, which isn't in characters"},
      {"items", R"({"id": 9903, "category": 101, "is_sell": 2, "is_use": 1})", "items 9903: is_sell is 2, expected 0 or 1"},
      {"items", R"({"id": 9904, "category": 101, "is_use": 1})", "items 9904: only boxes and action points can be used"},
      {"still_levels", R"({"id": 9905, "rarity": 1, "level": 9, "next_level_exp": 99999})",
       "still_levels 9905: levels must be consecutive, starting at 1"},
      {"character_sells", R"({"id": 9906, "rarity": 6})", "character_sells 6: needs one row with this rarity, has 2"},
      {"game_constants", R"({"id": 9907, "text_key": "NEW_PRICE", "value": "1,500"})",
       "game_constants 9907: the value must be a number of plain digits"},
      {"mission_lists", R"({"id": 9908, "mission_id": 209, "value_1": 3})",
       "mission_lists 9908: value_1 must be an id from the table that its mission refers to"},
      {"mission_lists", R"({"id": 9910, "scene_number": 2103})", "mission_lists 9910: the scene_number must be that of a screen"},
      {"missions", R"({"id": 9917, "category": 7, "sub_category": 712})", "missions 9917: the server can't count this kind of mission"},
      {"adv_events", R"({"id": 99})", "adv_events 99: the id has too few digits for its group"},
      {"texts", R"({"id": 9911, "name": "NEW", "ja": "あと{0日"})",
       "texts 9911: invalid placeholder in braces"},
      {"battle_skills", R"({"id": 9912, "description": "{pwoer}%"})",
       "battle_skills 9912: invalid placeholder in braces"},
      {"characters", R"({"id": 9914, "initial_rarity": -3, "battle_style": 4, "character_grow_id": 9, "battle_sp_skill_id": 12})",
       "characters 9914: character_grow_id is 9, which isn't in character_grows"},
      {"characters", R"({"id": 9915, "battle_skill_id_1": 11})",
       "characters 9915: the special skill needs a type of 7 or above, common skills one of 6 or below"},
      {"characters", R"({"id": 9916, "attribute": 9})", "characters 9916: items needs evolution and rank-up materials for its attribute"},
      {"daily_quest_schedules", R"({"id": 10, "category": 1, "sub_category": 8})",
       "daily_quest_schedules 10: normal_drop_item_id is 0, which isn't in items"},
      {"boost_stills", R"({"id": 9909, "start_at": 200, "end_at": 100})",
       "boost_stills 9909: the period must end after its start"},
  };
  // All faulty rows are added first and checked in one go. This shows that the check continues
  // after a fault and reports every one of them.
  for (auto& [table, row, problem] : cases) tables.Add(table, row, "the test");
  AddComputedRows(tables);
  const std::vector<std::string> broken = FindBrokenRows(tables);
  // Contains ignores further messages, since a faulty row may break more than one rule.
  for (auto& [table, row, problem] : cases) EXPECT_THAT(broken, Contains(problem));
}

TEST_F(PackTables, AcceptsTheShippedTables) {
  AddComputedRows(tables);
  // Without the added rows there must be no message at all, so those expected above come from the
  // test's own rows.
  EXPECT_THAT(FindBrokenRows(tables), IsEmpty());
}

TEST_F(PackTables, RefusesAColumnThatNoTableHas) {
  tables.Add("persons", R"({"id": 7, "nmae": "ハヤト"})", "the test");
  // A wrong column name is accepted when the row is added and found by the check, whereas an
  // unknown table is refused at once by Add.
  EXPECT_THROW(FindBrokenRows(tables), Engine::ContentError);
  EXPECT_THROW(tables.Add("people", R"({"id": 7})", "the test"), Engine::ContentError);
}

TEST_F(PackTables, RepacksOnlyChangedFiles) {
  Engine::Settings::Load("settings.local");
  const std::filesystem::path folder = TempDir() + "packed", texts = folder / "MasterData/local_texts",
                              archive = folder / "server/master_data";
  Pack(tables, folder);
  const std::string firstTexts = ReadFile(texts), firstArchive = ReadFile(archive),
                    firstKey = ReadFile(folder / "server/master_data.key");
  // The texts are decrypted without a key from the folder. The archive needs the key that is
  // stored beside it.
  EXPECT_EQ(Orsik::DecryptFile(firstTexts), tables.Bytes("local_texts"));
  EXPECT_EQ(MasterData::UnpackArchive(Orsik::DecryptFile(firstArchive, firstKey)).size(), 88u);

  tables.Add("items", R"({"id": 9913})", "the test");
  Pack(tables, folder);
  // The new row is in another table, so the encrypted file of the texts must keep the very same
  // bytes.
  EXPECT_EQ(ReadFile(texts), firstTexts);
  // The changed archive comes with a new key, so the key has to be read again. The first one
  // doesn't fit any more.
  const std::string key = ReadFile(folder / "server/master_data.key");
  EXPECT_NE(key, firstKey);
  EXPECT_EQ(MasterData::UnpackArchive(Orsik::DecryptFile(ReadFile(archive), key)).at("items"), tables.Bytes("items"));
}

TEST_F(PackTables, FindsMissingImages) {
  tables.Add("stills", R"({"id": 9910, "image": "still_9910"})", "the test");
  // ElementsAre permits no further message, so this also shows that the images of all shipped rows
  // exist.
  EXPECT_THAT(FindMissingImages(tables, "content/images"),
              ElementsAre("stills 9910: there is no image StillImage/still_9910"));
}

TEST_F(PackTables, FindsMissingTextKeys) {
  const std::filesystem::path folder = TempDir() + "sources";
  // Of the four keys here, the misspelled one on the second line is reported. APP_FPS is found
  // among the constants, and "PVP_" is merely the beginning of a key that is put together at run
  // time, so it can't be looked up.
  Engine::WriteFile(
      folder / "screen.cpp",
      "Text(\"COMMON_CRYSTAL\");\nFormat(\"COMMON_CRISTAL\", 3); GetInt(constants, \"APP_FPS\"); Text(\"PVP_\" + name)");
  Engine::WriteFile(folder / "screen.layout", "Label close\n  + TextSetter textLabel=close key=DIALOG_COMMON_CLOES\n");
  // The messages begin with the path of the temporary folder, so their ends are compared.
  EXPECT_THAT(FindMissingKeys(tables, folder),
              UnorderedElementsAre(EndsWith("screen.cpp:2: no text or constant has the key COMMON_CRISTAL"),
                                   EndsWith("screen.layout:2: no text or constant has the key DIALOG_COMMON_CLOES")));
}

TEST_F(PackTables, ReportsFileAndLineOfScriptErrors) {
  const auto content = std::filesystem::temp_directory_path() / "scenes";
  Engine::WriteFile(content / "assets/Adv/story_1101", R"(; a note
[img_ch chara="asahi" file="angry"]
[mes chara="アサビ" text="よう！"]
[mes chara="アサヒ" text="長い<ruby=ながい>長い</ruby>長い長い長い長い長い長い長い長い長い長い長い長い長い長い長い長い。\n一行\n二行"]
[sound_play_se name="se_adv_silence"]
[jump label="nowhere"])");
  const auto broken = FindBrokenScenes(tables, content);
  // Messages give the path below "content", wherever the folder really is.
  const std::string file = "content/assets/Adv/story_1101:";
  for (const std::string problem : {"2: there is no image asahi_angry", "3: unknown speaker アサビ",
                                    "4: the text doesn't fit into two lines", "5: there is no sound se_adv_silence",
                                    "6: JUMPコマンドが指定されましたが、ジャンプ先が見つかりませんでした: NOWHERE"})
    EXPECT_THAT(broken, Contains(file + problem));
  // The tables also list scene 1102, for which this folder has no file, so the check works from
  // the tables to the scripts as well.
  EXPECT_THAT(broken, Contains("the scene 1102 has no script Adv/story_1102"));
  std::filesystem::remove_all(content);
}
