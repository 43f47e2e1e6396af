#pragma once
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "masterdata/tables/items.h"
#include "net/records.h"

namespace Velnor::Model::Item {

// Kind of item, with the number that the player owns.
struct ItemData {
  UserItemId Id;  // 0: none is owned
  MasterItemId ItemId;
  std::string Name, Desc, Image;
  int ItemCount = 0;
  AppConst::ItemCategory Category = AppConst::ItemCategory::None;
  bool IsEvent = false;
  int Rarity = 0, TeamId = 0;
  MasterConst::Attribute Attribute = MasterConst::Attribute::None;
  int Value = 0, Value2 = 0;  // effect of the item; the meaning depends on the category

  ItemData() = default;
  explicit ItemData(const MasterData::ItemT& master);
  ItemData(const UserItem& record, const MasterData::ItemT& master);

  AppConst::CategoryRank CategoryRank() const;              // throws unless it is for ranking up
  AppConst::CategoryLimitBreak CategoryLimitBreak() const;  // throws unless it is for limit breaks
};

int ActionPointsOf(const ItemData& item, int count);  // stamina that `count` of these items restore

}  // namespace Velnor::Model::Item
