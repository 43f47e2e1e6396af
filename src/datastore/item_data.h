#pragma once
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "masterdata/tables/items.h"
#include "net/records.h"

namespace Velnor::Model::Item {

// What the player has of one kind of item.
struct ItemData {
  UserItemId Id;  // 0: none is owned
  MasterItemId ItemId;
  std::string Name, Desc, Image;
  int ItemCount = 0;
  AppConst::ItemCategory Category = AppConst::ItemCategory::None;
  bool IsEvent = false;
  int Rarity = 0, TeamId = 0;
  MasterConst::Attribute Attribute = MasterConst::Attribute::None;
  int Value = 0, Value2 = 0;  // what it gives, by category

  ItemData() = default;
  explicit ItemData(const MasterData::ItemT& master);
  ItemData(const UserItem& record, const MasterData::ItemT& master);

  AppConst::CategoryRank CategoryRank() const;              // an error for what raises no rank
  AppConst::CategoryLimitBreak CategoryLimitBreak() const;  // an error for what breaks no limit
};

int ActionPointsOf(const ItemData& item, int count);  // that so many of it bring back

}  // namespace Velnor::Model::Item
