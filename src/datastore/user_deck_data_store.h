#pragma once
#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model {

class UserDeckDataStore final : public DataStoreBase {
 public:
  UserDeckDataStore();

  std::vector<UserDeck> List;
  Held<int> MyDeckId{this}, MyDeckIndex{this, -1};  // the one that fights, and its place in the list

  void Set(const Server::Models::List<UserDeck>& decks);
  bool IsInDeck(UserCharacterId id) const;
};

}  // namespace Velnor::Model
