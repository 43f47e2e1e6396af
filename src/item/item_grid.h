#pragma once
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "datastore/item_data.h"
#include "ui/grid/unit_grid.h"

namespace Velnor {

using Model::Item::ItemData;
using ItemIconDataListSelectableModel = DataListSelectableModel<ItemData>;

// By their numbers; they can be filtered by attribute.
const UnitKind<ItemData>& ItemKind();

bool HaveAttributes(Server::Const::AppConst::ItemCategory category);  // else there is nothing to filter by

// What the player has of the item for that; of one that he hasn't, none.
std::shared_ptr<const ItemData> FindItem(Server::Const::AppConst::ItemCategory category, Server::Const::MasterConst::Attribute attribute);

struct ItemIconData : UnitMarks {
  int NeedCount = 0;               // 0: nothing is asked for
  std::optional<int> chosenCount;  // where several of one can be chosen
  bool IsShowItemCount = true;
};

class ItemIconView : public UnitIconViewBase<ItemData, ItemIconData> {
 public:
  Ref<Image> itemImage, rarityLine;
  Ref<Object> fragment;
  Ref<Label> nameText;  // on large ones
  LAYOUT_OF(UnitIconViewBase, ItemIconView, itemImage, rarityLine, fragment, nameText);

  void Show(Unit unit, const ItemIconData& marks);
};

class ItemGridScrollView : public GridScrollViewBase<ItemIconView> {
 public:
  LAYOUT_OF(GridScrollViewBase, ItemGridScrollView);
};

}  // namespace Velnor
