#pragma once
#include "datastore/character_data.h"
#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model {

class UserDeckDataStore final : public DataStoreBase {
 public:
  UserDeckDataStore();

  std::vector<UserDeck> List;
  Held<int> MyDeckId{this}, MyDeckIndex{this, -1};  // the active deck, and its index in List

  void Set(const Server::Models::List<UserDeck>& decks);
  bool IsInDeck(UserCharacterId id) const;
  std::vector<Character::CharacterData> MembersOf(int index) const;  // copies, without empty slots
};

}  // namespace Velnor::Model
