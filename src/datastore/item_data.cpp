/*
 * Builds items from a row of the master table, with or without the player's record, and converts
 * their category and effect for callers. The constructor that takes a record delegates to the one
 * for the bare row and then adds the id and the count, so an item built from the row alone keeps a
 * count of 0.
 */
#include "datastore/item_data.h"

#include "datastore/user_data_store.h"
#include "net/utility.h"

namespace Velnor::Model::Item {

ItemData::ItemData(const MasterData::ItemT& master)
    : ItemId(master.Id), Name(master.Name), Desc(master.Description), Image(master.Image),
      Category(static_cast<AppConst::ItemCategory>(master.Category)), IsEvent(Server::Utility::IntToBool(master.IsEvent)),
      Rarity(master.Rarity), TeamId(master.TeamId), Attribute(static_cast<MasterConst::Attribute>(master.Attribute)),
      Value(master.Value), Value2(master.Value2) {}

ItemData::ItemData(const UserItem& record, const MasterData::ItemT& master) : ItemData(master) {
  Id = UserItemId(record.Id);
  ItemCount = record.ItemCount;
}

AppConst::CategoryRank ItemData::CategoryRank() const {
  using enum AppConst::ItemCategory;
  // The cast keeps the number, so these members must have equal values in both enums.
  if (Category == ExpensiveRankUpMaterial || Category == RankUpMaterial || Category == RankUpSuccessRateUp)
    return static_cast<AppConst::CategoryRank>(Category);
  throw Engine::InvalidOperation("an item of category " + std::to_string(Category) + " isn't for ranking up");
}

AppConst::CategoryLimitBreak ItemData::CategoryLimitBreak() const {
  using enum AppConst::ItemCategory;
  if (Category == LimitBreakMaterial || Category == LimitBreakMaterialFragment)
    return static_cast<AppConst::CategoryLimitBreak>(Category);
  throw Engine::InvalidOperation("an item of category " + std::to_string(Category) + " isn't for limit breaks");
}

int ActionPointsOf(const ItemData& item, int count) {
  const int maximum = *GetDataStore<UserDataStore>().MaxActionPoint, value = item.Value * count;
  // With Value 25, two items and a maximum of 145, the rate gives (50 * 145 + 99) / 100 = 73, from
  // 72.5.
  return item.Category == AppConst::ItemCategory::ActionPointRecoveryRate ? (value * maximum + 99) / 100 : value;  // rounded up
}

}  // namespace Velnor::Model::Item
