/*
 * Decides which scenes need a character to be chosen first, and runs the screen for that choice.
 * One table ties each such scene to its texts and checks. ChangeSceneDefault() searches it to
 * choose between a detour and a direct change, and CharacterTaskFor() hands out single entries.
 * The presenter marks the icons according to the current task and passes the id of the chosen
 * character to the scene of that task.
 */
#include "character/character_select.h"

#include "character/character_unit.h"
#include "common/scene_name.h"
#include "datastore/user_deck_data_store.h"
#include "engine/scene/scenes.h"
#include "still/still_select.h"
#include "unit/unit_select_presenter.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Character::CharacterDataStore;

// The table is built once and never changes, so references to its entries, as returned by
// CharacterTaskFor(), stay valid.
static const std::vector<CharacterTask>& Tasks() {
  static const std::vector<CharacterTask> tasks{
      {SceneName::CharacterReinforce,
       "CHARACTER_SELECT_DESCRIPTION_REINFORCE",
       "CharacterSelectReinforce",
       {CharacterSelectableCheckLevelMax}},
      {SceneName::CharacterEvolution,
       "CHARACTER_SELECT_DESCRIPTION_EVOLUTION",
       "CharacterSelectEvolution",
       {CharacterSelectableCheckRarityMax, CharacterSelectableCheckLevelEmpty}},
      {SceneName::CharacterRankUp,
       "CHARACTER_SELECT_DESCRIPTION_RANKUP",
       "CharacterSelectRankUp",
       {CharacterSelectableCheckRankMax}},
      {SceneName::CharacterLimitBreak,
       "CHARACTER_SELECT_DESCRIPTION_LIMITBREAK",
       "CharacterSelectLimitBreak",
       {CharacterSelectableCheckRarity, CharacterSelectableCanLimitBreak}},
      {SceneName::StillEquip, "CHARACTER_SELECT_DESCRIPTION_STILL_EQUIP", "CharacterSelectStillEquip", {}}};
  return tasks;
}
// Throws if the scene has no entry, so pass only scenes from the table.
const CharacterTask& CharacterTaskFor(SceneName next) {
  const auto found = std::ranges::find(Tasks(), next, &CharacterTask::NextScene);
  if (found == Tasks().end()) throw InvalidOperation("キャラ選択画面経由で遷移できる場面ではない。");
  return *found;
}

// Tasks other than evolution and limit break fall through to false and never get a badge.
bool IsReady(const CharacterTask& task, const CharacterData& character) {
  const auto& store = GetDataStore<CharacterDataStore>();
  if (task.NextScene == SceneName::CharacterEvolution)
    return std::ranges::count(*store.EvolutionCapableAndEnoughItemsCharacterIds, character.Id);
  if (task.NextScene == SceneName::CharacterLimitBreak)
    return std::ranges::count(*store.LimitBreakCapableAndEnoughItemsCharacterIds, character.Id);
  return false;
}

void ChangeSceneDefault(Server::Const::MasterConst::SceneNumber sceneNumber) {
  const SceneName next = SceneNumberExtensions::ToSceneName(sceneNumber);
  // The character table is searched first and would win if both tables listed a scene.
  // CharacterRankUp, for example, opens CharacterSelect with CharacterRankUp as its argument. A
  // scene in neither table opens directly, without arguments.
  if (std::ranges::count(Tasks(), next, &CharacterTask::NextScene))
    GameManager::ChangeScene(SceneName::CharacterSelect, SelectArguments{next});
  else if (std::ranges::count(StillTasks(), next, &StillTask::NextScene))
    GameManager::ChangeScene(SceneName::StillSelect, SelectArguments{next});
  else
    GameManager::ChangeScene(next);
}

class CharacterSelectPresenter : public UnitSelectPresenter<CharacterUnit> {
 public:
  LAYOUT_OF(UnitSelectPresenter, CharacterSelectPresenter);

 protected:
  void Mark(const CharacterData& character, CharacterIconData& marks) override {
    // On this screen the mark for new characters shows the result of IsReady() instead.
    marks.IsNew = IsReady(*task, character);
    marks.sound = SEType::SeDialogOpen;
    marks.isInDeck = GetDataStore<Model::UserDeckDataStore>().IsInDeck(character.Id);
    marks.IsVisibleEquipNum = task->NextScene == SceneName::StillEquip;
  }
  void OpenNextScreen(const CharacterData& character) override { GameManager::ChangeScene(task->NextScene, CharacterArguments{character.Id}); }
};

class CharacterSelectScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, CharacterSelectScene);
};

}  // namespace Velnor
