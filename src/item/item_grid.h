#pragma once
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "datastore/item_data.h"
#include "ui/grid/unit_grid.h"

namespace Velnor {

using Model::Item::ItemData;
using ItemIconDataListSelectableModel = DataListSelectableModel<ItemData>;

// Sorted by id; can be filtered by attribute.
const UnitKind<ItemData>& ItemKind();

bool HaveAttributes(Server::Const::AppConst::ItemCategory category);  // whether there is anything to filter by

// Returns the player's item of this category and attribute; if there is none, one with a count of 0.
std::shared_ptr<const ItemData> FindItem(Server::Const::AppConst::ItemCategory category, Server::Const::MasterConst::Attribute attribute);

struct ItemIconData : UnitMarks {
  int NeedCount = 0;               // 0: no required number
  std::optional<int> chosenCount;  // set if several of one item can be selected
  bool IsShowItemCount = true;
};

class ItemIconView : public UnitIconViewBase<ItemData, ItemIconData> {
 public:
  Ref<Image> itemImage, rarityLine;
  Ref<Object> fragment;
  Ref<Label> nameText;  // only on large cards
  LAYOUT_OF(UnitIconViewBase, ItemIconView, itemImage, rarityLine, fragment, nameText);

  void Show(Unit unit, const ItemIconData& marks);
};

class ItemGridScrollView : public GridScrollViewBase<ItemIconView> {
 public:
  LAYOUT_OF(GridScrollViewBase, ItemGridScrollView);
};

}  // namespace Velnor
