#include "character/character_select.h"

#include "character/character_detail_window.h"
#include "character/character_grid.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/character_data_store.h"
#include "dialog/list_bar.h"
#include "engine/scene/scenes.h"
#include "media/sound_manager.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Character::CharacterDataStore;

static const std::vector<CharacterTask>& Tasks() {
  static const std::vector<CharacterTask> tasks{
      {SceneName::CharacterReinforce, "CHARACTER_SELECT_DESCRIPTION_REINFORCE", "CharacterSelectReinforce", {LevelMax}},
      {SceneName::CharacterEvolution,
       "CHARACTER_SELECT_DESCRIPTION_EVOLUTION",
       "CharacterSelectEvolution",
       {RarityMax, LevelLow}},
      {SceneName::CharacterRankUp, "CHARACTER_SELECT_DESCRIPTION_RANKUP", "CharacterSelectRankUp", {RankMax}},
      {SceneName::CharacterLimitBreak,
       "CHARACTER_SELECT_DESCRIPTION_LIMITBREAK",
       "CharacterSelectLimitBreak",
       {RarityLow, NoLimitBreak}},
      {SceneName::StillEquip, "CHARACTER_SELECT_DESCRIPTION_STILL_EQUIP", "CharacterSelectStillEquip", {}}};
  return tasks;
}
const CharacterTask& CharacterTaskFor(SceneName next) {
  const auto found = std::ranges::find(Tasks(), next, &CharacterTask::next);
  if (found == Tasks().end()) throw InvalidOperation("キャラ選択画面経由で遷移できる場面ではない。");
  return *found;
}

const CharacterRefusal* CharacterTask::WhyNot(const CharacterData& character) const {
  const auto found = std::ranges::find_if(refusals, [&](auto& refusal) { return refusal.holds(character); });
  return found == refusals.end() ? nullptr : &*found;
}
bool CharacterTask::IsReady(const CharacterData& character) const {
  const auto& store = GetDataStore<CharacterDataStore>();
  if (next == SceneName::CharacterEvolution)
    return std::ranges::count(*store.EvolutionCapableAndEnoughItemsCharacterIds, character.Id);
  if (next == SceneName::CharacterLimitBreak)
    return std::ranges::count(*store.LimitBreakCapableAndEnoughItemsCharacterIds, character.Id);
  return false;
}

void GoTo(SceneName next, std::any arguments) {
  if (Scenes::Exists(NameOf(next))) GameManager::ChangeScene(next, std::move(arguments));
  else OverLayText::Show(Text("COMMON_NOT_YET"));
}

void ChangeSceneDefault(Server::Const::MasterConst::SceneNumber sceneNumber) {
  const SceneName next = SceneNumberExtensions::ToSceneName(sceneNumber);
  const bool isGrowth = next == SceneName::CharacterReinforce || next == SceneName::CharacterEvolution ||
                        next == SceneName::CharacterRankUp || next == SceneName::CharacterLimitBreak;
  if (isGrowth) GoTo(SceneName::CharacterSelect, CharacterSelectArguments{next});
  else GoTo(next, {});
}

// Picks the one character that the next screen works on.
class CharacterSelectScene : public VelnorSceneBase {
 public:
  Ref<CharacterGridScrollView> characterGrid;
  Ref<ListBar> sortFilterView;
  Ref<Label> messageText;
  LAYOUT_OF(VelnorSceneBase, CharacterSelectScene, characterGrid, sortFilterView, messageText);

 protected:
  Task<> OnStartAsync() override {
    characterGrid->OnClick().Subscribe([this](auto& character) { Pick(*character); }).AddTo(*this);
    characterGrid->OnLongPress()
        .Subscribe([](auto& character) { CharacterDetailWindowPresenter::ShowWindow(character->Id).Forget(); })
        .AddTo(*this);
    characterGrid->decorate = [this](const CharacterData& character, CharacterMarks& marks) {
      marks.isNew = task->IsReady(character);
      marks.showsStills = task->next == SceneName::StillEquip;
    };
    characterGrid->Bind(list);
    co_return;
  }
  Task<> CoEntranceDirection(SceneName previous) override {
    const auto arguments = GameManager::GetArguments<CharacterSelectArguments>();
    if (arguments) task = &CharacterTaskFor(arguments->next);
    messageText->text = Text(task->description);
    list.refusals = task->refusals;
    list.rank = [this](auto& character) { return RankBy(task->refusals, character); };
    GetDataStore<CharacterDataStore>().Characters.Subscribe([this](auto& all) { list.SetUnits(all); }).AddTo(*this);
    sortFilterView->Bind(list, task->list);
    co_await VelnorSceneBase::CoEntranceDirection(previous);
  }
  Task<> CoExitDirection(SceneName next) override {
    co_await VelnorSceneBase::CoExitDirection(next);
    GetDataStore<CharacterDataStore>().ClearNewCharacterIds();
  }

 private:
  void Pick(const CharacterData& character) {
    if (const auto* refusal = list.WhyNot(character)) OverLayText::Show(Text(refusal->message));
    else GoTo(task->next, CharacterArguments{character.Id, {}});
  }

  CharacterList list{this, CharacterKind()};
  const CharacterTask* task = &Tasks()[0];
};

}  // namespace Velnor
