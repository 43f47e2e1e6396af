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
  ItemIconDataListSelectableModel items{this, ItemKind()};  // the selection contains an id once for each selected piece
  StillIconDataListSelectableModel stills{this, StillKind()};

  // Sort order and filter are saved under `listName`. The name "CharacterLimitBreak" also restricts the list to materials for the limit
  // break of the character set by SetLimitBreakBase(). With isUnselectable, locked characters can't be selected.
  void OpenCharacterList(const std::string& listName, bool isFullSize, bool isUnselectable = false);
  void OpenItemList(AppConst::ItemCategory category, bool isFullSize, bool needCategoryTab);
  void OpenStillList(bool isFullSize, std::function<bool(const StillData&)> unselectable = {});

  // Limits the selection: characters and items together, and stills. 0: one of each kind, and selecting another one replaces it.
  void SetSelectableCount(int count);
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
