/*
 * Finds the master data of a scene, loads and parses its script and steps through the commands.
 * Initialize must succeed before playback: it also preloads the images and sounds that the
 * commands name, so that they are ready when needed. From then on a cursor, made of a command list
 * inside parsedScript and a place in that list, is read by GetCurrentCommand and moved by
 * NextStepCommand. A jump exchanges the list.
 */
#include "scenario/adv_resources.h"

#include "common/game_constants.h"
#include "engine/assets/assets.h"
#include "engine/base/format.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/adv_stories.h"
#include "media/sound_manager.h"

namespace Velnor {

using ScriptCommandConst::ControllType;
using ScriptCommandConst::SoundType;

// ---------------------------------------------------------------- master data

std::vector<AdvCommonData> AdvCommonData::All(ScenarioCategory category) {
  std::vector<AdvCommonData> all;
  // The generic lambda lets both tables, whose row types differ, be copied into the same form.
  const auto add = [&](const auto& row) { all.push_back({row.Id, row.Name, row.Plot, row.Assets, category}); };
  switch (category) {
    case ScenarioCategory::Story: std::ranges::for_each(MasterDataManager::Get<MasterData::AdvStories>(), add); break;
    case ScenarioCategory::Event: std::ranges::for_each(MasterDataManager::Get<MasterData::AdvEvents>(), add); break;
    default: throw ArgumentError(Format("存在しないシナリオカテゴリが指定されました: {0}", int{category}));
  }
  return all;
}

std::optional<AdvCommonData> AdvCommonData::Create(ScenarioCategory category, int id) {
  const auto all = All(category);
  const auto found = std::ranges::find(all, id, &AdvCommonData::Id);
  // Returns a copy, since the list searched is local and ends with this call.
  return found == all.end() ? std::nullopt : std::optional(*found);
}

int AdvCommonData::GetGroupByKey() const {
  const std::string category = Category == ScenarioCategory::Story ? "STORY" : "EVENT";
  // Cuts a run of digits out of the decimal id. With skip 1 and take 3, id 1011101 gives "011" and
  // so group 11. The id needs more digits than are skipped, or substr or stoi throws.
  return std::stoi(std::to_string(Id).substr(Constants::GetInt("ADV_GROUP_KEY_SKIP_" + category),
                                             Constants::GetInt("ADV_GROUP_KEY_TAKE_" + category)));
}

// ---------------------------------------------------------------- resources of a scene

Task<> AdvResources::LoadImage(std::string name) { backgroundCache[name] = co_await Assets::LoadSprite("Adv/" + name); }

Task<bool> AdvResources::Initialize(AdvCommonData commonData) {
  advCommonData = commonData;
  const auto script = co_await Assets::LoadFile(commonData.AssetAddress);
  if (!script) co_return false;
  // A script that can't be parsed fails the load, whereas warnings are merely logged and playback
  // goes ahead.
  try {
    parsedScript = ScriptParser::ParseScript(*script, commonData.AssetAddress);
  } catch (const ContentError& failure) {
    LogError(failure.what());
    co_return false;
  }
  for (auto& warning : parsedScript.warnings) LogWarning(warning);
  // Points into the member parsedScript, which therefore must not be replaced during playback.
  commands = &parsedScript.ScriptCommandActions;
  if (commands->empty()) {
    LogError("実行するコマンドが見つかりませんでした。ADVシナリオスクリプトを確認してください");
    co_return false;
  }

  std::vector<Task<>> loads;
  const auto sound = SoundManager::Instance();
  for (const ScriptCommand* command : parsedScript.All()) {
    for (auto& name : ImagesOf(*command)) loads.push_back(LoadImage(name));
    // Sound commands without a cue name have nothing to preload.
    if (const auto* cue = std::get_if<ScriptCommandSound>(&command->what); cue && !cue->CueName.empty())
      loads.push_back(cue->Type == SoundType::SOUND_PLAY_BGM ? sound->BGM->PreLoad(cue->CueName)
                                                             : sound->SE->PreLoad(cue->CueName));
  }
  // Waits for all loads together, so a return value of true means that none is still under way.
  co_await AllOf(std::move(loads));
  co_return true;
}

const ScriptCommand* AdvResources::GetCurrentCommand() const {
  // Null before Initialize has set the list and after the last command of the current one;
  // AdvManager::Run takes null as the end of the script.
  return commands && currentCommand < commands->size() ? &(*commands)[currentCommand] : nullptr;
}

void AdvResources::NextStepCommand() {
  const ScriptCommand* current = GetCurrentCommand();
  if (!current) return;
  ++currentCommand;
  const auto* control = std::get_if<ScriptCommandControl>(&current->what);
  if (!control || control->Type != ControllType::JUMP) return;
  // Nothing remembers the old place: a jump from command 4 continues at command 0 of the label's
  // list, and the rest of the old list is left out unless another jump leads there.
  commands = &parsedScript.LabelActions.at(control->Label);
  currentCommand = 0;
}

std::shared_ptr<const Sprite> AdvResources::GetBackground(const std::string& fileName) const {
  const auto found = backgroundCache.find(fileName);
  // An entry can exist without a sprite, so finding the name isn't enough. Callers have to expect
  // null.
  if (found != backgroundCache.end() && found->second) return found->second;
  LogError("ファイルを取得できませんでした: " + fileName);
  return nullptr;
}

}  // namespace Velnor
