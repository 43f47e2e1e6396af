#include "character/character_network_model.h"

#include "common/game_constants.h"
#include "datastore/still_data_store.h"
#include "net/endpoints/character.h"

namespace Velnor {

static Models::List<int64_t> Numbers(const std::vector<UserCharacterId>& ids) {
  Models::List<int64_t> numbers;
  for (auto id : ids) numbers.push_back(id.Value);
  return numbers;
}

Task<bool> CharacterNetworkModel::RequestToggleLocked(Ids ids) {
  if (ids.empty()) co_return false;
  const auto reply =
      co_await CallApi(Models::SaveLockedStateRequest{Numbers(ids)}, Server::Character::CharacterSaveLockedStatePost);
  if (reply) UpdateUserCharacters(reply->UserCharacters);
  co_return bool(reply);
}

Task<bool> CharacterNetworkModel::RequestToggleFavorite(Ids ids) {
  if (ids.empty()) co_return false;
  const auto reply =
      co_await CallApi(Models::SaveFavoriteStateRequest{Numbers(ids)}, Server::Character::CharacterSaveFavoriteStatePost);
  if (reply) UpdateUserCharacters(reply->UserCharacters);
  co_return bool(reply);
}

Task<bool> CharacterNetworkModel::Sell(Ids ids, int gold) {
  if (ids.empty()) co_return false;
  const auto reply =
      co_await CallApi(Models::SellCharacterRequest{Numbers(ids), gold}, Server::Character::CharacterSellCharacterPost);
  if (!reply) co_return false;
  UpdateUser(*reply->User);
  UpdateUserDecks(reply->UserDecks);
  std::vector<UserStillId> stills;  // what the sold ones wore goes with them
  for (auto& still : reply->UserStills) stills.emplace_back(still.Id);
  RemoveUserStills(stills);
  Model::GetDataStore<Model::Still::StillBoardDataStore>().Remove(ids);
  RemoveUserCharacters(ids);
  co_return true;
}

Task<bool> CharacterNetworkModel::Expand() {
  const Models::AddCharacterCountRequest request{Constants::GetInt("CHARACTER_ADD_COUNT"),
                                                 Constants::GetInt("CHARACTER_ADD_PRICE")};
  const auto reply = co_await CallApi(request, Server::Character::CharacterAddCharacterCountPost);
  if (reply) UpdateUser(*reply->User);
  co_return bool(reply);
}

Task<bool> CharacterNetworkModel::ChangeSkill(UserCharacterId id, int slot, UserSkillId skill) {
  const auto reply =
      co_await CallApi(Models::ChangeSkillRequest{id.Value, slot, skill.Value}, Server::Skill::SkillChangeSkillPost);
  if (!reply) co_return false;
  UpdateUserCharacters({*reply->UserCharacter});
  CalcBattlePowers();  // the screen shows the new one at once
  co_return true;
}

}  // namespace Velnor
