/*
 * Runs the limit break screen with two lists of possible materials, copies of the character and
 * items. Both lists follow the data stores, and a change in either leads to Draw, which recomputes
 * preview, rates, cost and refusal from the current selection. A tap in one list clears the other,
 * so the request carries either a character or an item. Grow notes the old values, sends the
 * request, and then compares them with the updated target to tell success from failure.
 */
#include "character/character_detail_window.h"
#include "character/character_grid.h"
#include "character/growth_play.h"
#include "character/growth_presenter.h"
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "common/text_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/character_masters.h"
#include "datastore/item_data_store.h"
#include "dialog/questions.h"
#include "item/item_detail_window.h"
#include "item/item_grid.h"
#include "masterdata/master_data_manager.h"
#include "ui/tabs.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;
using Model::Character::CharacterDataStore;

// Limit break screen: an attempt to raise the maximum level of a character with maximum rarity. It uses up another copy of the character,
// or items.
class CharacterLimitBreakPresenter : public CharacterGrowthPresenter {
 public:
  Ref<CharacterGridScrollView> charaGrid;
  Ref<ItemGridScrollView> itemGrid;
  Ref<TabPresenter> tabs;
  // The two levels are maximum levels before and after, not the character's current level.
  Ref<Label> levelBefore, levelAfter, successRate, failureRate;
  Ref<CharacterLimitBreakAnimationView> play;
  LAYOUT_OF(CharacterGrowthPresenter, CharacterLimitBreakPresenter, charaGrid, itemGrid, tabs, levelBefore, levelAfter, successRate,
            failureRate, play);

 protected:
  MasterConst::SceneNumber Number() const override { return MasterConst::SceneNumber::CharacterLimitBreak; }
  void Initialize() override {
    // Lists other copies of the same character that have maximum rarity too. The target itself is
    // excluded, since it can't be its own material, and without a target the list is empty.
    characters.isListed = [this](auto& one) {
      const auto base = Target();
      return base && one.Id != target && one.CharacterId == base->CharacterId && one.IsMaxRarity();
    };
    characters.rank = [](auto& one) { return RankMaterial(CharacterLimitBreakChecks, one); };
    characters.refusals = CharacterLimitBreakChecks;
    // An item qualifies if its attribute is the target's or Generic, and if the player still owns
    // some.
    items.isListed = [this](auto& item) {
      const auto base = Target();
      return base && item.Category == AppConst::ItemCategory::LimitBreakMaterial && item.ItemCount > 0 &&
             (item.Attribute == base->Attribute || item.Attribute == MasterConst::Attribute::Generic);
    };
    // The required number is worked out whenever an icon is decorated, because it changes with the
    // target's limit break step.
    itemGrid->decorate = [this](const ItemData&, ItemIconData& marks) { marks.NeedCount = ItemsNeeded(); };
    charaGrid->Bind(characters);
    itemGrid->Bind(items);
    charaGrid->OnClick().Subscribe([this](auto& one) { Tap(*one); }).AddTo(*this);
    charaGrid->OnLongPress().Subscribe([](auto& one) { CharacterDetailWindowPresenter::ShowWindow(one->Id).Forget(); }).AddTo(*this);
    itemGrid->OnLongPress().Subscribe([](auto& item) { ItemListDetailWindowPresenter::ShowWindow(item->ItemId).Forget(); }).AddTo(*this);
    itemGrid->OnClick().Subscribe([this](auto& item) {
      // The character must be deselected first, or both kinds of material would be sent.
      characters.ClearSelected();
      Toggle(items, *item);
    }).AddTo(*this);
    // Changing the tab merely switches the visible grid; a selection on the other tab stays and
    // still counts in Draw.
    tabs->SelectedIndex.Subscribe([this](int tab) {
      charaGrid->object->SetActive(tab == 0);
      itemGrid->object->SetActive(tab == 1);
    }).AddTo(*this);
    // Units arrive after the rules and grids above are set up, so the first list is already
    // filtered.
    GetDataStore<CharacterDataStore>().Characters.Subscribe([this](auto& all) { characters.SetUnits(all); }).AddTo(*this);
    GetDataStore<Model::Item::ItemDataStore>().Items.Subscribe([this](auto& all) { items.SetUnits(all); }).AddTo(*this);
    characters.OnChange().Subscribe([this] { Draw(); }).AddTo(*this);
    items.OnChange().Subscribe([this] { Draw(); }).AddTo(*this);
    CharacterGrowthPresenter::Initialize();
  }
  // Drops both selections. Grow calls this too, once the material has been spent.
  void Begin() override {
    characters.ClearSelected();
    items.ClearSelected();
  }
  Task<bool> Grow() override {
    // Whichever id isn't filled in below stays empty, which tells RequestLimitBreak that this kind
    // of material isn't used.
    UserCharacterId character;
    MasterItemId material;
    if (!characters.SelectedList().empty()) character = characters.SelectedList()[0];
    // The selection holds ids of the player's item entries, but the request needs the master id,
    // so the selected entry has to be looked up.
    for (auto& item : items.DataList())
      if (items.IsSelected(item->Id)) material = item->ItemId;
    const auto card = GetDataStore<CharacterDataStore>().Get(character);
    // The question concerns characters alone; a null card skips it. Declining ends the attempt
    // before anything is sent.
    if (card && CharacterUnit::NeedsConfirmation(*card) && !co_await ConsumptionConfirmDialog::ShowCharacterConsumptionConfirmDialog())
      co_return false;
    // Must be read before the request, which updates the stores that Target() reads from.
    const int limit = Target()->MaxLevel(), steps = Target()->LimitBreakNum;
    if (!co_await model->RequestLimitBreak(target, character, material)) co_return false;
    Begin();
    const auto now = Target();
    // A true reply merely means that the attempt took place. If the target had 2 steps, 3 now is a
    // success and 2 a failure.
    const bool hasSucceeded = now->LimitBreakNum > steps;
    co_await play->Play(*now, {hasSucceeded ? GrowthResult::Success : GrowthResult::Failed, true,
                               Text(hasSucceeded ? "GROWTH_LIMIT_BROKEN" : "GROWTH_FAILED"),
                               TextManager::Format("COMMON_LEVEL_VALUE", limit),
                               TextManager::Format("COMMON_LEVEL_VALUE", now->MaxLevel())});
    // The player is notified only when no further limit break is possible; otherwise the result is
    // false without a dialog.
    co_return !now->CanLimitBreak() &&
              co_await NotifyMaximumReached("CHARACTER_LIMITBREAK_RETURN_MESSAGE_TITLE", "CHARACTER_LIMITBREAK_RETURN_MESSAGE");
  }

 private:
  // Finds the row for the next step: a character with LimitBreakNum 2 needs the row with
  // LimitBreak 3 for its rarity. The result is 0 without a target or a matching row, and then no
  // item counts as short in Draw.
  int ItemsNeeded() const {
    const auto base = Target();
    for (auto& row : MasterDataManager::Get<MasterData::CharacterLimitBreaks>())
      if (base && row.Rarity == base->Rarity && row.LimitBreak == base->LimitBreakNum + 1) return row.ItemCount;
    return 0;
  }

  void Draw() {
    const auto character = Target();
    if (!character) return;
    overview->SetData(*character);
    CharacterData after = *character;
    const bool isChosen = !characters.SelectedList().empty() || !items.SelectedList().empty();
    // The preview is a copy, so the stored character stays untouched. At the last step the number
    // isn't raised, and the preview equals the present state.
    if (isChosen && character->CanLimitBreak()) ++after.LimitBreakNum;
    overview->SetAfterData(after);
    levelBefore->text = TextManager::Format("COMMON_LEVEL_VALUE", character->MaxLevel());
    levelAfter->text = isChosen ? TextManager::Format("COMMON_LEVEL_VALUE", after.MaxLevel()) : Text("GROWTH_UNKNOWN");
    successRate->text = TextManager::Format("GROWTH_SUCCESS_RATE", character->LimitBreakSuccessRate);
    // Success and failure add up to 100: a rate of 35 shows 65 here.
    failureRate->text = TextManager::Format("CHARACTER_LIMITBREAK_FAILURE_RATE_TEXT", 100 - character->LimitBreakSuccessRate);

    const bool isRich = SetExecuteGold(CharacterLimitBreaksExtensions::FindSpendGold(character->Rarity, character->LimitBreakNum + 1));
    const bool isShort = std::ranges::any_of(items.DataList(), [&](auto& item) {
      return items.IsSelected(item->Id) && item->ItemCount < ItemsNeeded();
    });
    // The first reason that applies wins, so a shortage of items is named before the reached
    // limit, a missing choice or lacking gold. Null means that nothing stands in the way.
    SetRefusal(isShort                       ? "CHARACTER_LIMITBREAK_ERROR_2301"
               : !character->CanLimitBreak() ? "CHARACTER_LIMITBREAK_ERROR_902"
               : !isChosen                   ? "CHARACTER_LIMITBREAK_LACK_MATERIAL"
               : !isRich                     ? "CHARACTER_LIMITBREAK_ERROR_903"
                                             : nullptr);
  }

  // Selects `one`, or deselects it if it is already selected.
  static void Toggle(auto& list, const auto& one) {
    if (list.IsSelected(IdOf(one))) list.ClearSelected();
    else list.ToggleSelect(one);
  }
  void Tap(const CharacterData& one) {
    // Checked before anything is cleared, so a tap on a protected character leaves the present
    // selection as it was.
    if (const auto* refusal = characters.FindRefusal(one)) return model->Explain(*refusal, one.Id);
    items.ClearSelected();
    Toggle(characters, one);
  }

  CharacterIconDataListSelectableModel characters{this, CharacterKind()};
  ItemIconDataListSelectableModel items{this, ItemKind()};
};

class CharacterLimitBreakScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, CharacterLimitBreakScene);
};

}  // namespace Velnor
