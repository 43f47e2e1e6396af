/*
 * Runs a panel with three lists, of which one is visible at a time. The data stores feed the
 * lists, the rules set in Initialize() filter, rank and mark the entries, and taps change the
 * selection. Characters and items count against one limit, so a change in either selection redraws
 * the other view. The limit is enforced by refusals that SetSelectableCount() rebuilds, and
 * opening a list only changes what is visible and how it is filtered, not what is selected.
 */
#include "character/common_grid.h"

#include "datastore/character_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/still_data_store.h"
#include "ui/overlay_text.h"

namespace Velnor {

using Model::GetDataStore;
using Category = AppConst::ItemCategory;

// Item category of each button.
static constexpr Category buttonCategories[] = {Category::ReinforceMaterial,  Category::EvolutionMaterial,
                                                    Category::RankUpMaterial,     Category::LimitBreakMaterial,
                                                    Category::SkillMaterial,      Category::StillMaterial};

// Favorites are sorted last. If sorted by strength, characters without a battle type follow the others.
static int RankOf(const CharacterData& character, int order) {
  // Compares enum values, so the orders that count as strength must stay together between
  // TotalPower and Agility.
  const bool isByStrength = order >= CharacterOrderCondition::TotalPower && order <= CharacterOrderCondition::Agility;
  // Gives 0 to 3: being a favorite adds 2 and a missing battle type adds 1. A favorite with a
  // battle type (2) therefore still comes after a non-favorite without one (1).
  return character.IsFavorite * 2 + (isByStrength && character.BattleType == MasterConst::BattleType::Others);
}

void CommonGridPresenter::Initialize() {
  // This rule and those below read the members when they are called. Setters therefore only store
  // a value and call Refresh().
  characters.rank = [this](auto& character) { return RankOf(character, characters.settings.order); };
  characters.isListed = [this](auto& character) {
    // Excluded characters are left out under every list name; the next test matters for the limit
    // break list alone.
    if (std::ranges::count(excluded, character.Id)) return false;
    return characterListName != "CharacterLimitBreak" ||
           (character.IsMaxRarity() && character.CharacterId == limitBreakBaseMasterCharaId);
  };
  characterView->decorate = [this](const CharacterData& character, CharacterIconData& marks) {
    marks.isInDeck = std::ranges::count(inDeck, character.Id);
    // Compares master ids, so another copy of a deck member is marked, and so is the member
    // itself. Ids that the store doesn't know are skipped.
    marks.isInDeckOther = std::ranges::any_of(inDeck, [&](auto id) {
      const auto member = GetDataStore<Model::Character::CharacterDataStore>().Get(id);
      return member && member->CharacterId == character.CharacterId;
    });
  };
  items.isListed = [this](auto& item) {
    // Used-up items disappear. The attribute matters only for limit break materials: without a
    // base attribute all of them are listed, otherwise those of the same attribute and the generic
    // ones.
    return item.ItemCount > 0 && item.Category == currentCategory &&
           (currentCategory != Category::LimitBreakMaterial || limitBreakBaseAttribute == MasterConst::Attribute::None ||
            item.Attribute == limitBreakBaseAttribute || item.Attribute == MasterConst::Attribute::Generic);
  };
  itemView->decorate = [this](const ItemData& item, ItemIconData& marks) {
    if (selectableCount > 0) marks.chosenCount = items.CountOf(item.Id);
  };
  characterView->Bind(characters);
  itemView->Bind(items);
  stillView->Bind(stills);
  // Even with the count unchanged, this call is needed: it installs the limits and refusals before
  // the first tap.
  SetSelectableCount(selectableCount);

  Merge(characterView->OnClick(), characterView->OnLongPress()).Subscribe([this](auto& one) {
    characters.ToggleSelect(*one);
  }).AddTo(*this);
  // Goes through Take() instead of toggling, because several pieces of one item can be selected.
  itemView->OnClick().Subscribe([this](auto& one) { Take(*one); }).AddTo(*this);
  stillView->OnClick().Subscribe([this](auto& one) { stills.ToggleSelect(*one); }).AddTo(*this);
  characters.OnChange().Subscribe([this] { itemView->Redraw(); }).AddTo(*this);  // characters and items share a limit
  items.OnChange().Subscribe([this] { characterView->Redraw(); }).AddTo(*this);
  GetDataStore<Model::Character::CharacterDataStore>().Characters.Subscribe([this](auto& all) { characters.SetUnits(all); }).AddTo(*this);
  GetDataStore<Model::Item::ItemDataStore>().Items.Subscribe([this](auto& all) { items.SetUnits(all); }).AddTo(*this);
  GetDataStore<Model::Still::StillDataStore>().Stills.Subscribe([this](auto& all) { stills.SetUnits(all); }).AddTo(*this);

  tabButtons->OnClickTab().Subscribe([this](int tab) {
    // The tab numbers must match the values of ShowContentType, which Open() passes to Select().
    // The stored name and flags bring the character list back as it was last opened.
    if (tab == 0) OpenCharacterList(characterListName, isFullSize, isUnselectable);
    else if (tab == 1) OpenItemList(currentCategory, isFullSize, true);
    else OpenStillList(isFullSize);
  }).AddTo(*this);
  // The tab number is used directly as an index, so the tabs must have the order and number of
  // buttonCategories.
  itemCategoryView->OnClickTab().Subscribe([this](int tab) { SetCategory(buttonCategories[tab]); }).AddTo(*this);
}

// ---------------------------------------------------------------- lists

void CommonGridPresenter::Open(ShowContentType type, bool isFull) {
  isFullSize = isFull;
  object->transform.anchorMin.x = isFull ? 0 : 0.5f;
  characterView->object->SetActive(type == ShowContentType::Character);
  itemView->object->SetActive(type == ShowContentType::Item);
  stillView->object->SetActive(type == ShowContentType::Still);
  bar->object->SetActive(type != ShowContentType::Item);
  // Hidden for every type at first. OpenItemList() shows them again if needed, so it must do that
  // after Open().
  categories->SetActive(false);
  tabButtons->Select(static_cast<int>(type));
}

void CommonGridPresenter::OpenCharacterList(const std::string& listName, bool isFull, bool areLockedRefused) {
  characterListName = listName;
  isUnselectable = areLockedRefused;
  // Passes the same count again, only to rebuild the refusals with the new value of
  // isUnselectable.
  SetSelectableCount(selectableCount);
  Open(ShowContentType::Character, isFull);
  bar->Bind(characters, listName);
}

void CommonGridPresenter::OpenItemList(Category category, bool isFull, bool needCategoryTab) {
  Open(ShowContentType::Item, isFull);
  categories->SetActive(needCategoryTab);
  SetCategory(category);
}

void CommonGridPresenter::SetCategory(Category category) {
  currentCategory = category;
  // The position in the array is the tab number: RankUpMaterial is found at 2. The category must
  // be one that has a button.
  const auto found = std::ranges::find(buttonCategories, category);
  itemCategoryView->Select(static_cast<int>(found - std::begin(buttonCategories)));
  items.Refresh();
}

void CommonGridPresenter::OpenStillList(bool isFull, std::function<bool(const StillData&)> unselectable) {
  // Removes the condition of an earlier call, so that it doesn't add up with the new one.
  stills.refusals.clear();
  if (unselectable) stills.refusals.push_back({std::move(unselectable), nullptr, "LIST_NOTHING"});
  Open(ShowContentType::Still, isFull);
  bar->Bind(stills, "StillList");
}

void CommonGridPresenter::SetExcludedCharacters(std::vector<UserCharacterId> ids) {
  excluded = std::move(ids);
  characters.Refresh();
}
void CommonGridPresenter::SetInDeckCharacters(std::vector<UserCharacterId> ids) {
  inDeck = std::move(ids);
  characters.Refresh();
}
void CommonGridPresenter::SetLimitBreakBase(MasterCharacterId id, MasterConst::Attribute attribute) {
  limitBreakBaseMasterCharaId = id;
  limitBreakBaseAttribute = attribute;
  // Both lists depend on the base: the characters on its id, the items on its attribute.
  characters.Refresh();
  items.Refresh();
}

// ---------------------------------------------------------------- selection

bool CommonGridPresenter::IsFull() const {
  // Each piece of an item counts. With a limit of 5, three characters and two pieces of one item
  // fill the selection. With a limit of 0 it is never full, and the models' own limit of 1
  // applies.
  return selectableCount > 0 && std::ssize(characters.SelectedList()) + std::ssize(items.SelectedList()) >= selectableCount;
}

void CommonGridPresenter::SetSelectableCount(int count) {
  selectableCount = count;
  stills.SelectableCount = std::max(1, count);
  // Neither model knows the selection of the other. With a positive count their own limits are
  // therefore lifted and IsFull() decides. With 0, each of them holds one entry.
  characters.SelectableCount = items.SelectableCount = count > 0 ? std::numeric_limits<int>::max() : 1;
  // Assigning drops the earlier refusals, so repeated calls don't pile them up. The lambda asks
  // IsFull() each time and thus sees the current selection.
  characters.refusals = {{[this](auto&) { return IsFull(); }, nullptr, nullptr, true}};
  if (isUnselectable) characters.refusals.push_back(CharacterSelectableCheckLocked);
  items.refusals = {{[this](auto&) { return IsFull(); }, nullptr, nullptr, true}};
}

// Each tap selects one more piece of the item. When no more can be selected, the next tap deselects all of them.
void CommonGridPresenter::Take(const ItemData& item) {
  const int count = items.CountOf(item.Id);
  // With a limit of 5 and three pieces owned, taps on an otherwise empty selection give 1, 2, 3
  // and then 0. With a limit of 2 they give 1, 2 and 0. If other entries fill the selection and
  // this item has no piece in it, the tap does nothing.
  if (selectableCount <= 0) items.ToggleSelect(item);
  else if (!IsFull() || count > 0) items.SetCount(item.Id, !IsFull() && count < item.ItemCount ? count + 1 : 0);
}

void CommonGridPresenter::SelectClear() {
  // Hidden lists are cleared as well, because Open() leaves their selection in place.
  if (!characters.SelectedList().empty()) characters.ClearSelected();
  if (!items.SelectedList().empty()) items.ClearSelected();
  if (!stills.SelectedList().empty()) stills.ClearSelected();
}

}  // namespace Velnor
