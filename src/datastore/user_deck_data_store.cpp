/*
 * Keeps the player's decks sorted by number, together with the active one, and resolves deck slots
 * to characters through CharacterDataStore.
 */
#include "datastore/user_deck_data_store.h"

#include "datastore/character_data_store.h"
#include "net/utility.h"

namespace Velnor::Model {

UserDeckDataStore::UserDeckDataStore() = default;

void UserDeckDataStore::Set(const Server::Models::List<UserDeck>& decks) {
  if (decks.IsNull()) throw ArgumentNull("デッキ情報が無効です。");
  if (decks.empty()) throw OutOfRange("デッキ情報がありません。");
  auto sorted = decks;
  std::ranges::sort(sorted, {}, &UserDeck::DeckNo);
  // The first deck is active if none is flagged; if several are, the last one wins.
  int current = 0;
  for (int i = 0; i < std::ssize(sorted); ++i)
    if (Server::Utility::IntToBool(sorted[i].IsMyDeck)) current = i;
  // Replaced before the index and id are set, so that their subscribers already find the new
  // decks.
  List = sorted;
  MyDeckIndex.Set(current);
  MyDeckId.Set(List[current].Id);
}

bool UserDeckDataStore::IsInDeck(UserCharacterId id) const {
  return std::ranges::any_of(List, [character = id.Value](auto& deck) {
    return character == deck.UserCharacterId1 || character == deck.UserCharacterId2 || character == deck.UserCharacterId3 ||
           character == deck.UserCharacterId4;
  });
}

std::vector<Character::CharacterData> UserDeckDataStore::MembersOf(int index) const {
  std::vector<Character::CharacterData> members;
  // Covers the initial MyDeckIndex of -1, for which the result is empty.
  if (index < 0 || index >= static_cast<int>(List.size())) return members;
  const auto& deck = List[index];
  // Characters that the store doesn't have are left out, so a position in the result may differ
  // from the slot number.
  for (auto id : {deck.UserCharacterId1, deck.UserCharacterId2, deck.UserCharacterId3, deck.UserCharacterId4})
    if (const auto member = GetDataStore<Character::CharacterDataStore>().Get(UserCharacterId(id))) members.push_back(*member);
  return members;
}

}  // namespace Velnor::Model
