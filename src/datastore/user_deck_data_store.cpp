#include "datastore/user_deck_data_store.h"

#include <set>

#include "net/server_date_time.h"

namespace Velnor::Model {

void UserDeckDataStore::Set(const Server::Models::List<Server::Models::UserDeck>& decks) {
  if (decks.IsNull()) throw ArgumentNull("デッキ情報が無効です。");
  if (decks.empty()) throw OutOfRange("デッキ情報がありません。");
  int current = 0;
  for (int i = 0; i < std::ssize(decks); ++i)
    if (Server::Utility::IntToBool(decks[i].IsMyDeck)) current = i;
  List = decks;
  MyDeckIndex.Set(current);
  MyDeckId.Set(List[current].Id);
}

bool UserDeckDataStore::IsInDeck(UserCharacterId id) const {
  return std::ranges::any_of(List, [&](auto& deck) {
    const std::set<int64_t> members = {deck.UserCharacterId1, deck.UserCharacterId2, deck.UserCharacterId3, deck.UserCharacterId4};
    return members.contains(id.Value);
  });
}

}  // namespace Velnor::Model
