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

void StoryDeckSelectView::Bind() {
  const int count = static_cast<int>(GetDataStore<Model::UserDeckDataStore>().List.size());
  const int saved = VelnorSaveUtility::LoadOrDefault(StorageKey::LastEditDeckIndexKey, 0);
  deckIndex.Set(saved >= 0 && saved < count ? saved : 0);
  tabButtonGroup->OnClickTab().Subscribe([this, count](int index) {
    if (index < count) deckIndex.Set(index);
  }).AddTo(*this);
  deckIndex.Subscribe([this](int) { Show(); }).AddTo(*this);
  for (auto& view : memberViews)
    view->OnLongPress().Subscribe([view] { CharacterDetailWindowPresenter::ShowWindow(view->Shown()->Id).Forget(); }).AddTo(*this);
  GetDataStore<Model::Character::CharacterDataStore>().Characters.Subscribe([this](auto&) { Show(); }).AddTo(*this);
}

void StoryDeckSelectView::Show() {
  const auto& decks = GetDataStore<Model::UserDeckDataStore>().List;
  if (decks.empty()) return;
  const auto& deck = decks[*deckIndex];
  const auto& characters = GetDataStore<Model::Character::CharacterDataStore>().Characters;
  const int64_t ids[] = {deck.UserCharacterId1, deck.UserCharacterId2, deck.UserCharacterId3, deck.UserCharacterId4};
  int leader = -1;
  totalPower = 0;
  std::vector<Model::Character::CharacterData*> team;
  for (int i = 0; i < 4; ++i) {
    const auto* known = characters->Find(UserCharacterId(ids[i]));
    team.push_back(known ? known->get() : nullptr);
    members[i] = known ? *known : nullptr;
    memberViews[i]->Show(members[i]);
    if (!members[i]) continue;
    if (leader < 0) leader = i;
    totalPower += members[i]->BattlePower();
  }
  for (int i = 0; i < 4; ++i) memberViews[i]->SetActiveLeaderLabel(i == leader);
  tabButtonGroup->Select(*deckIndex);

  finishPower = Model::Character::TriveFinishPowerCalculator::Calculate(team);
  triveFinishPower->text = TextManager::Format("COMMON_PERCENT", finishPower);
  SetWantedPower(wantedPower);
}

void StoryDeckSelectView::SetWantedPower(int power) {
  wantedPower = power;
  teamTotalPower->text = TextManager::Format("COMMON_SET_COMMA", totalPower);
  teamTotalPower->color = totalPower >= wantedPower ? enoughColor : lackingColor;
}

bool StoryDeckSelectView::IsEmpty() const {
  return std::ranges::none_of(members, [](auto& member) { return member != nullptr; });
}

void StoryDeckSelectView::SaveLastSelectDeckIndex() const { VelnorSaveUtility::Save(StorageKey::LastEditDeckIndexKey, *deckIndex); }

}  // namespace Velnor
