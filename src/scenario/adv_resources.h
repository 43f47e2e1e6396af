#pragma once
#include <map>

#include "common/constants/scenario.h"
#include "common/velnor.h"
#include "engine/draw/sprite.h"
#include "scenario/script_parser.h"

namespace Velnor {

// Master data of a story scene: a row of `adv_stories` or `adv_events`.
struct AdvCommonData {
  using ScenarioCategory = Server::Const::MasterConst::ScenarioCategory;

  int Id = 0;
  std::string Name, PlotText, AssetAddress;
  ScenarioCategory Category{};

  static std::vector<AdvCommonData> All(ScenarioCategory category);  // sorted by id
  static std::optional<AdvCommonData> Create(ScenarioCategory category, int id);
  int GetGroupByKey() const;  // key of its chapter or event
};

// Script of a story scene with its preloaded images and sounds, and the current position in it.
class AdvResources : public VorbexBase {
 public:
  Task<bool> Initialize(AdvCommonData commonData);  // false: failed, with the reason in the log
  const ScriptCommand* GetCurrentCommand() const;   // null: the script has ended
  void NextStepCommand();
  std::shared_ptr<const Sprite> GetBackground(const std::string& fileName) const;  // any preloaded image; null: missing
  const std::string& GetScenarioTitle() const { return advCommonData.Name; }
  const std::string& GetPlotText() const { return advCommonData.PlotText; }
  LAYOUT_OF(VorbexBase, AdvResources);

 private:
  Task<> LoadImage(std::string name);

  AdvCommonData advCommonData;
  ParsedScript parsedScript;
  const ParsedScript::Commands* commands = nullptr;
  std::size_t currentCommand = 0;
  std::map<std::string, std::shared_ptr<const Sprite>> backgroundCache;  // all preloaded images, by name
};

}  // namespace Velnor
