#pragma once
#include "character/character_grid.h"
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "dialog/list_bar.h"
#include "item/item_grid.h"
#include "still/still_grid.h"
#include "ui/tabs.h"

namespace Velnor {

using namespace Server::Const;

NAMED_ENUM(ShowContentType, Character, Item, Still)

// Panel to select from everything that the player owns: characters and items together, or stills. It fills its parent, or only the right
// half.
//
//   grid->SetSelectableCount(5);
//   grid->OpenStillList(true, [](const StillData& still) { return still.IsLocked; });
//   grid->stills.OnChange().Subscribe([=] { Show(grid->stills.SelectedList()); })
class CommonGridPresenter : public PresenterBase {
 public:
  Ref<CharacterGridScrollView> characterView;
  Ref<ItemGridScrollView> itemView;
  Ref<StillGridScrollView> stillView;
  Ref<SortFilterButtonsView> bar;
  Ref<TabButtonGroup> tabButtons, itemCategoryView;
  Ref<Object> categories;
  LAYOUT_OF(PresenterBase, CommonGridPresenter, characterView, itemView, stillView, bar, tabButtons, itemCategoryView, categories);

  CharacterIconDataListSelectableModel characters{this, CharacterKind()};
  ItemIconDataListSelectableModel items{this, ItemKind()};  // an id is selected once per selected item
  StillIconDataListSelectableModel stills{this, StillKind()};

  // Order and filter are saved under `listName`. CharacterLimitBreak lists only characters that can be used for the limit break of the base.
  void OpenCharacterList(const std::string& listName, bool isFullSize, bool isUnselectable = false);  // isUnselectable: refuses locked ones
  void OpenItemList(AppConst::ItemCategory category, bool isFullSize, bool needCategoryTab);
  void OpenStillList(bool isFullSize, std::function<bool(const StillData&)> unselectable = {});

  void SetSelectableCount(int count);  // limit for characters and items together, and for stills; 0: one each, replaced by the next
  void SetExcludedCharacters(std::vector<UserCharacterId> ids);
  void SetInDeckCharacters(std::vector<UserCharacterId> ids);
  void SetLimitBreakBase(MasterCharacterId id, MasterConst::Attribute attribute);
  void SelectClear();

 protected:
  void Initialize() override;

 private:
  void Open(ShowContentType type, bool isFullSize);
  void SetCategory(AppConst::ItemCategory category);
  void Take(const ItemData& item);
  bool IsFull() const;

  std::string characterListName = "CharacterList";
  bool isFullSize = true, isUnselectable = false;
  AppConst::ItemCategory currentCategory = AppConst::ItemCategory::ReinforceMaterial;
  int selectableCount = 0;
  std::vector<UserCharacterId> excluded, inDeck;
  MasterCharacterId limitBreakBaseMasterCharaId;
  MasterConst::Attribute limitBreakBaseAttribute = MasterConst::Attribute::None;
};

}  // namespace Velnor
