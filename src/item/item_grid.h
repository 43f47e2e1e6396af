#pragma once
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "datastore/item_data.h"
#include "ui/grid/unit_grid.h"

namespace Velnor {

using Model::Item::ItemData;
using ItemIconDataListSelectableModel = DataListSelectableModel<ItemData>;

// Sort order and filter of item lists: always by id, can be filtered by attribute.
const UnitKind<ItemData>& ItemKind();

bool HaveAttributes(Server::Const::AppConst::ItemCategory category);  // false: a filter by attribute would be useless

// Returns the player's item of this category and attribute; if there is none, one with a count of 0.
std::shared_ptr<const ItemData> FindItem(Server::Const::AppConst::ItemCategory category, Server::Const::MasterConst::Attribute attribute);

struct ItemIconData : UnitMarks {
  int NeedCount = 0;               // number that an upgrade requires, shown beside the owned number; 0: none
  std::optional<int> chosenCount;  // number of selected pieces; empty: the list has no selection by number
  bool IsShowItemCount = true;
};

class ItemIconView : public UnitIconViewBase<ItemData, ItemIconData> {
 public:
  Ref<Image> itemImage, rarityLine;  // rarityLine: colored by rarity
  Ref<Object> fragment;              // marks fragments of characters
  Ref<Label> nameText;  // only on large cards
  LAYOUT_OF(UnitIconViewBase, ItemIconView, itemImage, rarityLine, fragment, nameText);

  void Show(Unit unit, const ItemIconData& marks);
};

class ItemGridScrollView : public GridScrollViewBase<ItemIconView> {
 public:
  LAYOUT_OF(GridScrollViewBase, ItemGridScrollView);
};

}  // namespace Velnor
