/*
 * Checks that action files, effects, asset lists and table rows fit together, and collects a
 * message for each problem instead of stopping at the first. Action files and the effects they
 * name come first. The motion and skill lists of each character and enemy are read only if that
 * stage found nothing.
 */
#include "battle/timeline/action_lists.h"
#include "engine/base/files.h"
#include "engine/scene/template.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/roster.h"
#include "tables.h"

using namespace MasterData;
using namespace Velnor::Battle;

std::vector<std::string> FindBrokenActions(const Tables& tables, const std::filesystem::path& content) {
  std::vector<std::string> problems;
  // Turns an exception into one entry of the list, so that a broken file ends only its own check
  // and the loops go on.
  const auto attempt = [&](const auto& read) {
    try {
      read();
    } catch (const std::exception& failure) {
      problems.push_back(failure.what());
    }
  };
  Engine::contentFolder = content;
  const auto effects = content / "resources/Effect";
  for (auto& file : std::filesystem::directory_iterator(content / "assets/BattleMotion/actions")) attempt([&] {
    const auto action = ActionTimeline::Parse(Engine::ReadFile(file.path()), file.path());
    for (auto& effect : action->GetEffectNames())
      if (!std::filesystem::exists(effects / (effect + ".layout")))
        problems.push_back(file.path().string() + ": there is no effect " + effect);
  });
  if (!problems.empty()) return problems;

  const auto checkFighter = [&](const std::string& who, int personId, std::initializer_list<std::string> lists,
                           std::initializer_list<int> skills) {
    const auto* row = tables.Find<Persons>(personId);
    if (!row) return;  // reported by another rule
    const std::string person = GetString(row->Image());
    // Each list has its own attempt, so one that can't be read doesn't keep the next from being
    // checked.
    for (auto& list : lists) attempt([&] { BattlePlayableAssetList::Read(person + "/" + list + "_CharacterAsset.asset"); });
    attempt([&] {
      const auto known = BattleSkillAssetList::Read(person + "/" + person + "_SkillAssetList.asset");
      for (int id : skills) {
        const auto* skill = tables.Find<BattleSkills>(id);
        // An id without a row in BattleSkills is passed over. A skill that has a row must have its
        // asset in the person's list.
        if (skill && !known->Get(GetString(skill->AssetName())))
          problems.push_back(who + ": the skills of " + person + " have no " + GetString(skill->AssetName()));
      }
    });
  };
  for (auto* row : tables.Rows<Characters>())
    checkFighter("characters " + std::to_string(row->Id()), row->PersonId(), {GetString(row->MotionListName())},
            {row->BattleSpSkillId(), row->BattleSkillId1(), row->BattleSkillId2()});
  for (auto* row : tables.Rows<Enemies>())
    checkFighter("enemies " + std::to_string(row->Id()), row->PersonId(),
            {GetString(row->MotionListName()), GetString(row->HardMotionListName())},
            {row->BattleSpSkillId(), row->BattleSkillId1(), row->BattleSkillId2()});
  return problems;
}
