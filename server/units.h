#pragma once
#include <set>

#include "handlers.h"

// Functions for what a player owns as individual objects: characters, stills.
namespace Units {

using Orsik::Network::List;

template <class Unit>
Unit& Find(List<Unit>& all, int64_t id, int otherwise) {
  const auto found = std::ranges::find(all, id, &Unit::Id);
  Require(found != all.end(), otherwise);
  return *found;
}

// Finds all units with these ids. Refuses an empty list and duplicates with the code `otherwise`, unknown ids with `unknown`.
template <class Unit>
std::vector<Unit*> FindEach(List<Unit>& all, const List<int64_t>& ids, int unknown, int otherwise) {
  Require(!ids.empty() && std::set(ids.begin(), ids.end()).size() == ids.size(), otherwise);
  std::vector<Unit*> found;
  for (const int64_t id : ids) found.push_back(&Find(all, id, unknown));
  return found;
}

template <class Unit>
void Remove(List<Unit>& all, const List<int64_t>& ids) {
  std::erase_if(all, [&](auto& one) { return std::ranges::find(ids, one.Id) != ids.end(); });
}

// Uses up items of one category and returns the sum of their values. To use an item several times, `items` contains its id as often.
template <class Value>
auto Spend(Player& player, const List<int64_t>& items, int category, Value valueOf) {
  decltype(valueOf(0)) sum{};
  for (const int64_t id : items) {
    const auto& item = Find(player.Holdings->UserItems, id, Server::AppResultCode::UserItemNotFound);
    Require(Orsik::MasterDataManager::Get<MasterData::Items>().ListByKey(item.ItemId)->Category == category,
            Server::AppResultCode::NotConsumeItemCategory);
    sum += valueOf(item.ItemId);
    player.Pay(Server::Const::AppConst::Category::Item, item.ItemId, 1);
  }
  return sum;
}

}  // namespace Units
