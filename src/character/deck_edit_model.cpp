/*
 * Keeps a working copy of one deck's four member IDs, apart from the decks in the data store.
 * SetFirstViewDeckIndex loads the copy and has to come before the edits; an accepted edit changes
 * the copy and sends the change signal. RequestSaveDeck sends the copy to the server only if it
 * differs from the stored deck.
 */
#include "character/deck_edit_model.h"

#include <set>

#include "common/storage_key.h"
#include "datastore/battle_power_calculator.h"
#include "datastore/character_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "framework/files/save_utility.h"
#include "net/endpoints/account.h"
#include "net/endpoints/character.h"

namespace Velnor {

using Model::GetDataStore;
using Model::Character::CharacterDataStore;

static const auto& Decks() { return GetDataStore<Model::UserDeckDataStore>().List; }

static std::array<UserCharacterId, 4> MembersOf(const Models::UserDeck& deck) {
  return {UserCharacterId(deck.UserCharacterId1), UserCharacterId(deck.UserCharacterId2), UserCharacterId(deck.UserCharacterId3),
          UserCharacterId(deck.UserCharacterId4)};
}

std::array<UserCharacterId, 4> NormalDeckEditModel::Stored() const {
  auto stored = MembersOf(Decks().at(*EditDeckIndex));
  for (auto& id : stored)
    if (!GetDataStore<CharacterDataStore>().Get(id)) id = {};  // e.g. missing from the master tables: an empty slot
  return stored;
}

std::array<NormalDeckEditModel::Character, 4> NormalDeckEditModel::EditMembers() const {
  std::array<Character, slotCount> shown;
  for (int i = 0; i < slotCount; ++i) shown[i] = GetDataStore<CharacterDataStore>().Get(members[i]);
  return shown;
}

int NormalDeckEditModel::LeaderIndex() const {
  const auto shown = EditMembers();
  const auto first = std::ranges::find_if(shown, [](auto& one) { return one != nullptr; });
  return first == shown.end() ? -1 : static_cast<int>(first - shown.begin());
}

int NormalDeckEditModel::TribeFinishPower() const {
  std::vector<CharacterData*> team;
  for (auto id : members) {
    const auto* known = GetDataStore<CharacterDataStore>().Characters->Find(id);
    team.push_back(known ? known->get() : nullptr);
  }
  return Model::Character::TriveFinishPowerCalculator::Calculate(team);
}

int NormalDeckEditModel::CalclateOverallTotalPower() const {
  int power = 0;
  for (auto& member : EditMembers())
    if (member) power += member->BattlePower();
  return power;
}

bool NormalDeckEditModel::IsEditPerson(const CharacterData& character) const {
  return std::ranges::any_of(EditMembers(), [&](auto& one) { return one && one->PersonId == character.PersonId; });
}

std::vector<UserCharacterId> NormalDeckEditModel::Filled() const {
  std::vector<UserCharacterId> filled(members.begin(), members.end());
  std::erase(filled, UserCharacterId());
  return filled;
}

// Counts filled slots, not distinct characters: one member here and one in another deck give 2, so
// the result is false. The edited deck is counted from the unsaved copy, the others from the
// store.
bool NormalDeckEditModel::CheckLastMember() const {
  auto count = Filled().size();
  for (int i = 0; i < static_cast<int>(Decks().size()); ++i)
    if (i != *EditDeckIndex) count += slotCount - std::ranges::count(MembersOf(Decks()[i]), UserCharacterId());
  return count < 2;
}

const char* NormalDeckEditModel::FindRefusal(const CharacterData& character) const {
  // The order decides the message: the same character would also match by person, and in a full
  // deck it is still reported as already present.
  if (IsEditCharacter(character.Id)) return "CHARACTER_EDIT_ALREADY_EDIT";
  if (IsEditPerson(character)) return "CHARACTER_EDIT_ALREADY_EDIT_PERSON";
  return Filled().size() == slotCount ? "CHARACTER_EDIT_DECK_SLOT_MAX" : nullptr;
}

void NormalDeckEditModel::Publish(std::vector<UserCharacterId> next) {
  // Pads with empty IDs at the end, so a shorter list also overwrites the old members in the later
  // slots.
  next.resize(slotCount);
  std::ranges::copy(next, members.begin());
  change.Send();
}

void NormalDeckEditModel::SetFirstViewDeckIndex(int index) {
  EditDeckIndex.Set(index >= 0 && index < static_cast<int>(Decks().size()) ? index : 0);
  // Stored reads EditDeckIndex, so the index is set first. Unsaved edits are lost here, which is
  // why RequestChangeEditDeckIndex saves before it calls this.
  members = Stored();
  change.Send();
}

bool NormalDeckEditModel::SetMember(const CharacterData& character) {
  // Without a refusal there is an empty slot, so the search below can't return the end.
  if (FindRefusal(character)) return false;
  *std::ranges::find(members, UserCharacterId()) = character.Id;
  change.Send();
  return true;
}

void NormalDeckEditModel::RemoveMember(int index) {
  members.at(index) = {};
  // Closes the gap: removing slot 0 of A, B, C leaves B, C, and B becomes the leader.
  Publish(Filled());
}

void NormalDeckEditModel::SwapMembers(int fromIndex, int toIndex) {
  std::swap(members.at(fromIndex), members.at(toIndex));
  // Swapping with an empty slot moves the member behind the others: swapping 0 and 3 in A, B gives
  // B, A.
  Publish(Filled());
}

void NormalDeckEditModel::SetBestSelectMamber(const std::vector<Character>& candidates) {
  std::vector<std::pair<int, int>> order;  // by descending power, then by position in the list
  // Power is negated so that an ascending sort puts the strongest first: powers 300, 500, 500 give
  // positions 1, 2, 0.
  for (int i = 0; i < static_cast<int>(candidates.size()); ++i) order.emplace_back(-candidates[i]->BattlePower(), i);
  std::ranges::sort(order);
  std::set<int> persons;
  std::vector<UserCharacterId> best;
  // A person's first entry in this order is the strongest, so weaker variants fail the insert.
  for (auto& [power, i] : order)
    if (best.size() < slotCount && persons.insert(candidates[i]->PersonId).second) best.push_back(candidates[i]->Id);
  if (!best.empty()) Publish(std::move(best));
}

// The index starts at -1, and Stored must not run with that. A different order of the same members
// counts as a change.
bool NormalDeckEditModel::IsMemberChanged() const { return *EditDeckIndex >= 0 && members != Stored(); }

Task<bool> NormalDeckEditModel::RequestSaveDeck() {
  if (!IsMemberChanged()) co_return true;
  Models::SaveUserDeckRequest request{.UserDeckId = Decks()[*EditDeckIndex].Id};
  for (auto id : members) request.UserCharacterIds.push_back(id.Value);
  const auto reply = co_await CallApi(request, Server::Deck::DeckSaveUserDeckPost, false);
  if (reply) UpdateUserDecks(reply->UserDecks);
  co_return reply.isSuccess;
}

Task<bool> NormalDeckEditModel::RequestChangeEditDeckIndex(int index) {
  if (!co_await RequestSaveDeck()) co_return false;
  SetFirstViewDeckIndex(index);
  co_return true;
}

void NormalDeckEditModel::SaveLastEditDeckIndex(int index) { VelnorSaveUtility::Save(StorageKey::LastEditDeckIndexKey, index); }
int NormalDeckEditModel::LoadLastEditDeckIndex() { return VelnorSaveUtility::LoadOrDefault(StorageKey::LastEditDeckIndexKey, 0); }

}  // namespace Velnor
