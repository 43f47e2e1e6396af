/*
 * Sends the requests that change characters and carries the replies into the data stores. The
 * methods share one pattern: build the request from plain numbers, wait for the reply, return
 * false without touching the stores if there is none, and otherwise apply the reply. Where battle
 * powers may change, they are recalculated last, once the stores hold the new values.
 */
#include "character/character_network_model.h"

#include "common/game_constants.h"
#include "datastore/still_data_store.h"
#include "net/endpoints/character.h"

namespace Velnor {

Task<bool> CharacterNetworkModel::RequestToggleLocked(Ids ids) {
  return Toggle(std::move(ids), Server::Character::CharacterSaveLockedStatePost);
}
Task<bool> CharacterNetworkModel::RequestToggleFavorite(Ids ids) {
  return Toggle(std::move(ids), Server::Character::CharacterSaveFavoriteStatePost);
}

Task<bool> CharacterNetworkModel::Sell(Ids ids, int gold) {
  // An empty selection is reported as a failure without a call to the server.
  if (ids.empty()) co_return false;
  const auto reply =
      co_await CallApi(Models::SellCharacterRequest{Numbers(ids), gold}, Server::Character::CharacterSellCharacterPost);
  if (!reply) co_return false;
  UpdateUser(reply->User);
  UpdateUserDecks(reply->UserDecks);
  std::vector<UserStillId> stills;  // stills that the sold characters had equipped are sold with them
  for (auto& still : reply->UserStills) stills.emplace_back(still.Id);
  RemoveUserStills(stills);
  // The reply isn't asked which characters are gone; the ids from the request name them.
  RemoveUserCharacters(ids);
  co_return true;
}

Task<bool> CharacterNetworkModel::RequestInventoryExpansion() {
  // Count and price are sent along with the request, both taken from the game constants.
  const Models::AddCharacterCountRequest request{Constants::GetInt("CHARACTER_ADD_COUNT"),
                                                 Constants::GetInt("CHARACTER_ADD_PRICE")};
  const auto reply = co_await CallApi(request, Server::Character::CharacterAddCharacterCountPost);
  if (reply) UpdateUser(reply->User);
  co_return bool(reply);
}

Task<bool> CharacterNetworkModel::RequestReinforce(UserCharacterId id, Ids characters, std::vector<UserItemId> items, int gold) {
  const Models::ReinforceRequest request{id.Value, Numbers(characters), Numbers(items), gold};
  const auto reply = co_await CallApi(request, Server::Reinforce::ReinforceReinforcePost);
  // EnsureDelivered guards the character in the reply before any store is changed.
  if (!reply || !EnsureDelivered(reply->ReinforceUserCharacter)) co_return false;
  UpdateUser(reply->User);
  UpdateUserDecks(reply->UserDecks);
  UpdateUserItems(reply->UserItems);
  // `characters` was taken by value, so the list is still there after the wait to name the
  // characters used up.
  RemoveUserCharacters(characters);
  UpdateUserCharacters(reply->ReinforceUserCharacter);
  CalcBattlePowers();
  co_return true;
}

Task<bool> CharacterNetworkModel::RequestEvolution(UserCharacterId id) {
  const auto reply = co_await CallApi(Models::EvolutionRequest{id.Value}, Server::Evolution::EvolutionEvolutionPost);
  if (!reply || !EnsureDelivered(reply->EvolutionUserCharacter)) co_return false;
  UpdateUser(reply->User);
  UpdateUserItems(reply->UserItem);
  // Unlike the other growth requests, evolution also updates skills.
  UpdateUserSkills(reply->UserSkill);
  UpdateUserCharacters(reply->EvolutionUserCharacter);
  CalcBattlePowers();
  co_return true;
}

Task<bool> CharacterNetworkModel::RequestRankUp(UserCharacterId id, MasterItemId material, MasterItemId rateUp) {
  // An empty `rateUp` means that no item for the success rate is used; its value is sent all the
  // same.
  const Models::RankUpRequest request{id.Value, material.Value, rateUp.Value};
  const auto reply = co_await CallApi(request, Server::RankUp::RankUpRankUpPost);
  if (!reply) co_return false;
  UpdateUser(reply->User);
  UpdateUserItems(reply->UserItems);
  UpdateUserCharacters(reply->UserCharacter);
  CalcBattlePowers();
  co_return true;
}

Task<bool> CharacterNetworkModel::RequestLimitBreak(UserCharacterId id, UserCharacterId character, MasterItemId item) {
  const auto reply =
      co_await CallApi(Models::LimitBreakRequest{id.Value, character.Value, item.Value}, Server::LimitBreak::LimitBreakLimitBreakPost);
  if (!reply || !EnsureDelivered(reply->UserCharacter)) co_return false;
  UpdateUser(reply->User);
  UpdateUserDecks(reply->UserDecks);
  UpdateUserItems(reply->UserItem);
  // The copy is removed whether or not the limit was raised, since a failed attempt uses it up
  // too. With an item as material the id is empty, and there is nothing to remove.
  if (character != UserCharacterId()) RemoveUserCharacters({character});
  UpdateUserCharacters(reply->UserCharacter);
  CalcBattlePowers();
  co_return true;
}

Task<bool> CharacterNetworkModel::RequestSkillChange(UserCharacterId id, int slot, UserSkillId skill) {
  const auto reply =
      co_await CallApi(Models::ChangeSkillRequest{id.Value, slot, skill.Value}, Server::Skill::SkillChangeSkillPost);
  if (!reply) co_return false;
  // A skill change updates neither user nor items, just the character.
  UpdateUserCharacters(reply->UserCharacter);
  CalcBattlePowers();  // the screen shows the new power immediately
  co_return true;
}

}  // namespace Velnor
