/*
 * Gathers the known speaker and sound names from the tables, then parses each file in the script
 * folder and compares its commands with those names and with the images on disk. Afterwards it
 * goes the other way and looks for a script behind each story and event row. Findings are
 * collected as text in one list, so one run can report many problems.
 */
#include <set>

#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/utf8.h"
#include "masterdata/tables/adv_stories.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/media.h"
#include "masterdata/tables/roster.h"
#include "scenario/script_parser.h"
#include "tables.h"

using namespace MasterData;
using namespace Velnor;

static constexpr int lineLength = 33, lineCount = 2;  // message window: characters per line, lines

// Returns whether a message fits into the window. Tags, such as the readings above words, take no space in a line.
static bool Fits(std::string text) {
  for (size_t start; (start = text.find('<')) != text.npos;) text.erase(start, text.find('>', start) - start + 1);
  int lines = 0;
  // Splits at a backslash followed by n, as written in the script. An empty part still counts as a
  // line, so a break at the end of the text adds one.
  for (size_t start = 0; start <= text.size(); ++lines) {
    const size_t end = std::min(text.find("\\n", start), text.size());
    // Adds the extra lines from wrapping: 33 characters give 32 / 33 = 0, 34 give 33 / 33 = 1.
    // Without the cast, an empty part would wrap around to a huge unsigned number instead of
    // giving -1 / 33 = 0.
    lines += (static_cast<int>(Engine::ToCharacters(text.substr(start, end - start)).size()) - 1) / lineLength;
    start = end + 2;
  }
  return lines <= lineCount;
}

std::vector<std::string> FindBrokenScenes(const Tables& tables, const std::filesystem::path& content) {
  std::vector<std::string> problems;
  std::set<std::string> people = {"おやじ", "水影の主", "？？？"}, music, effects;  // `people` starts with speakers who aren't in `persons`
  for (auto* row : tables.Rows<Persons>()) people.insert(GetString(row->Name()));
  for (auto* row : tables.Rows<BgmCues>()) music.insert(GetString(row->BgmName()));
  for (auto* row : tables.Rows<SeCues>()) effects.insert(GetString(row->SeName()));
  for (auto* row : tables.Rows<LocalSeCues>()) effects.insert(GetString(row->SeName()));

  const auto check = [&](const std::string& file) {
    const ParsedScript script =
        ScriptParser::ParseScript(Engine::ReadFile(content / "assets/Adv" / file), "content/assets/Adv/" + file);
    problems.insert(problems.end(), script.warnings.begin(), script.warnings.end());
    for (const ScriptCommand* command : script.All()) {
      const auto expect = [&](bool holds, const std::string& what) {
        if (!holds) problems.push_back(command->where + ": " + what);
      };
      for (auto& image : ImagesOf(*command))
        expect(std::filesystem::exists(content / "images/Adv" / (image + ".svg")), "there is no image " + image);
      if (const auto* message = std::get_if<ScriptCommandMessage>(&command->what)) {
        // An empty name passes, so a message may have no speaker.
        expect(message->CharaName.empty() || people.contains(message->CharaName), "unknown speaker " + message->CharaName);
        expect(Fits(message->Text), "the text doesn't fit into two lines");
      }
      // Sound commands without a cue name are skipped. Types other than SOUND_PLAY_BGM are looked
      // up among the effects.
      if (const auto* sound = std::get_if<ScriptCommandSound>(&command->what); sound && !sound->CueName.empty())
        expect((sound->Type == ScriptCommandConst::SoundType::SOUND_PLAY_BGM ? music : effects).contains(sound->CueName),
               "there is no sound " + sound->CueName);
    }
  };
  // A ContentError ends only the current script; problems already found in it stay in the list.
  const auto attempt = [&](const std::string& file) {
    try {
      check(file);
    } catch (const Engine::ContentError& failure) {
      problems.push_back(failure.what());
    }
  };
  for (auto& file : std::filesystem::directory_iterator(content / "assets/Adv")) attempt(file.path().filename());
  // Generic because the two tables have different row types. The path in a row starts at assets,
  // not at assets/Adv.
  const auto expectFile = [&](auto* row) {
    if (!std::filesystem::exists(content / "assets" / GetString(row->Assets())))
      problems.push_back("the scene " + std::to_string(row->Id()) + " has no script " + GetString(row->Assets()));
  };
  for (auto* row : tables.Rows<AdvStories>()) expectFile(row);
  for (auto* row : tables.Rows<AdvEvents>()) expectFile(row);
  return problems;
}
