/*
 * Hands the user data from the server over to the data stores. Each method looks up the store for
 * its kind of data and passes the data on. The mission lists must contain something; the other
 * methods pass on an empty list too.
 */
#include "datastore/interior_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/mission_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "net/network_model_base.h"

namespace Velnor {

using namespace Model;

void NetworkModelBase::UpdateUser(const User& user) { GetDataStore<UserDataStore>().Set(user); }
void NetworkModelBase::UpdateUserDecks(const Server::Models::List<UserDeck>& decks) {
  GetDataStore<UserDeckDataStore>().Set(decks);
}

void NetworkModelBase::UpdateUserItems(const std::vector<UserItem>& items, bool isLogin) {
  auto& store = GetDataStore<Item::ItemDataStore>();
  // The first list goes in with Set. Once the store holds items, later lists go to Add, and
  // isLogin has no effect.
  if (store.Items->empty()) store.Set(items, isLogin);
  else store.Add(items);
}

void NetworkModelBase::UpdateUserInteriors(const std::vector<UserInterior>& interiors) {
  GetDataStore<Vuvo::InteriorDataStore>().Apply(interiors);
}
void NetworkModelBase::UpdateUserVipEffects(const std::vector<UserVipEffect>& effects) {
  GetDataStore<UserVipDataStore>().SetUserVipEffects(effects);
}

// The server always has some for everybody.
void NetworkModelBase::UpdateUserMissionLists(const std::vector<UserMissionList>& missions) {
  // Throws before the store is touched, so the missions of the last update stay.
  if (missions.empty()) throw ArgumentError("ミッションデータが１つもありません。");
  GetDataStore<Mission::MissionDataStore>().Set(missions);
}
void NetworkModelBase::UpdateUserCategoryMissionAllClears(const std::vector<UserCategoryMissionAllClear>& allClears) {
  if (allClears.empty()) throw ArgumentError("カテゴリミッションデータが１つもありません。");
  GetDataStore<Mission::CategoryMissionDataStore>().Set(allClears);
}

}  // namespace Velnor
