#pragma once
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

struct ItemMarks : UnitMarks {
  int needCount = 0;                // 0: nothing is asked for
  std::optional<int> chosenCount;  // where several of one can be chosen
  bool showsCount = true;
};

class ItemIconView : public UnitIconViewBase<ItemData, ItemMarks> {
 public:
  Ref<Image> itemImage, rarityLine;
  Ref<Object> fragment;
  Ref<Label> nameText;  // on large ones
  LAYOUT_OF(UnitIconViewBase, ItemIconView, itemImage, rarityLine, fragment, nameText);

  void Show(Unit unit, const ItemMarks& marks);
};

class ItemGridScrollView : public UnitGridView<ItemIconView> {
 public:
  LAYOUT_OF(UnitGridView, ItemGridScrollView);
};

}  // namespace Velnor
