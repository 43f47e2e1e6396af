/*
 * Tracks which deck the player uses and shows its four members, total power and finish power. The
 * presenter connects the view to OnChange and then initializes the model, which loads the saved
 * index. Tab presses go to Choose(); both they and changed characters end in SetDeckData(), which
 * rebuilds the members and sends OnChange, upon which the view redraws itself from the model.
 */
#include "quest/deck_select.h"

#include "character/character_detail_window.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "datastore/battle_power_calculator.h"
#include "datastore/character_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "framework/files/save_utility.h"

namespace Velnor {

using Model::GetDataStore;

// ---------------------------------------------------------------- model

void StoryDeckSelectModel::Initialize() {
  Choose(VelnorSaveUtility::LoadOrDefault(StorageKey::LastEditDeckIndexKey, 0));
  GetDataStore<Model::Character::CharacterDataStore>().Characters.Subscribe([this](auto&) { SetDeckData(); }).AddTo(*this);
}

void StoryDeckSelectModel::Choose(int index) {
  // Also covers a saved index that no longer fits: with 4 decks, a saved 4 is ignored and
  // UseDeckIndex keeps its initial 0.
  if (index < 0 || index >= static_cast<int>(GetDataStore<Model::UserDeckDataStore>().List.size())) return;
  UseDeckIndex = index;
  SetDeckData();
}

void StoryDeckSelectModel::SetDeckData() {
  const auto& decks = GetDataStore<Model::UserDeckDataStore>().List;
  // Characters can change while there are no decks yet; the old members then stay and no OnChange
  // is sent.
  if (decks.empty()) return;
  const auto& deck = decks[UseDeckIndex];
  const int64_t ids[] = {deck.UserCharacterId1, deck.UserCharacterId2, deck.UserCharacterId3, deck.UserCharacterId4};
  const auto& characters = GetDataStore<Model::Character::CharacterDataStore>().Characters;
  std::vector<Model::Character::CharacterData*> team;
  for (int i = 0; i < 4; ++i) {
    // An id without a character leaves null in its slot, so the others keep their positions.
    const auto* known = characters->Find(UserCharacterId(ids[i]));
    team.push_back(known ? known->get() : nullptr);
    Members[i] = known ? *known : nullptr;
  }
  TriveFinishPower = Model::Character::TriveFinishPowerCalculator::Calculate(team);
  OnChange.Send();
}

int StoryDeckSelectModel::TotalPower() const {
  int power = 0;
  for (auto& member : Members)
    if (member) power += member->BattlePower();
  return power;
}

int StoryDeckSelectModel::LeaderIndex() const {
  // Empty slots are passed over: if slot 0 is empty and slot 1 is filled, the leader is 1.
  const auto leader = std::ranges::find_if(Members, [](auto& member) { return member != nullptr; });
  return leader == Members.end() ? -1 : static_cast<int>(leader - Members.begin());
}

void StoryDeckSelectModel::SaveLastSelectDeckIndex() const { VelnorSaveUtility::Save(StorageKey::LastEditDeckIndexKey, UseDeckIndex); }

// ---------------------------------------------------------------- view and presenter

void StoryDeckSelectView::Show(const StoryDeckSelectModel& deck) {
  for (int i = 0; i < 4; ++i) {
    memberViews[i]->Show(deck.Members[i]);
    memberViews[i]->SetActiveLeaderLabel(i == deck.LeaderIndex());
  }
  tabButtonGroup->Select(deck.UseDeckIndex);
  triveFinishPower->text = TextManager::Format("COMMON_PERCENT", deck.TriveFinishPower);
  totalPower = deck.TotalPower();
  // Redraws the total with the last known recommendation. Show() and SetRecommendedPower() can
  // therefore come in either order, and the later call leaves the right text and color.
  SetRecommendedPower(recommendedPower);
}

void StoryDeckSelectView::SetRecommendedPower(int power) {
  recommendedPower = power;
  teamTotalPower->text = TextManager::Format("COMMON_SET_COMMA", totalPower);
  teamTotalPower->color = totalPower >= recommendedPower ? enoughColor : lackingColor;
}

void StoryDeckSelectPresenter::Initialize() {
  model->OnChange.Subscribe([this] { view->Show(*model); }).AddTo(*this);
  view->tabButtonGroup->OnClickTab().Subscribe([this](int index) { model->Choose(index); }).AddTo(*this);
  for (auto& member : view->memberViews)
    member->OnLongPress().Subscribe([member] { CharacterDetailWindowPresenter::ShowWindow(member->Shown()->Id).Forget(); }).AddTo(*this);
  // Has to follow the subscriptions, or the view would miss the first OnChange.
  model->Initialize();
}

}  // namespace Velnor
