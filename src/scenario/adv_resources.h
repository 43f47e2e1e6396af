#pragma once
#include <map>

#include "common/constants/scenario.h"
#include "common/velnor.h"
#include "engine/draw/sprite.h"
#include "scenario/script_parser.h"

namespace Velnor {

// A scene that can be told: a row of the stories, or of the events.
struct AdvCommonData {
  using ScenarioCategory = Server::Const::MasterConst::ScenarioCategory;

  int Id = 0;
  std::string Name, PlotText, AssetAddress;
  ScenarioCategory Category{};

  static std::vector<AdvCommonData> All(ScenarioCategory category);  // by id
  static std::optional<AdvCommonData> Create(ScenarioCategory category, int id);
  int GetGroupByKey() const;  // of scenes that belong together
};

// What a scene is told with, all of it there before it begins; and how far it has come.
class AdvResources : public VorbexBase {
 public:
  Task<bool> Initialize(AdvCommonData commonData);  // false: it can't be told, and the log says why
  const ScriptCommand* GetCurrentCommand() const;   // none: it is over
  void NextStepCommand();
  std::shared_ptr<const Sprite> GetBackground(const std::string& fileName) const;
  const std::string& GetScenarioTitle() const { return advCommonData.Name; }
  const std::string& GetPlotText() const { return advCommonData.PlotText; }
  LAYOUT_OF(VorbexBase, AdvResources);

 private:
  Task<> LoadPicture(std::string name);

  AdvCommonData advCommonData;
  ParsedScript parsedScript;
  const ParsedScript::Commands* commands = nullptr;
  std::size_t currentCommand = 0;
  std::map<std::string, std::shared_ptr<const Sprite>> backgroundCache;
};

}  // namespace Velnor
