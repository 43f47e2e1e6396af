#include <algorithm>
#include <set>

#include "answers.h"
#include "common/constants.h"
#include "common/game_constants.h"
#include "datastore/character_masters.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "net/endpoints/character.h"

using namespace Server::Models;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;
using Server::Const::AppConst;
using Velnor::Constants::GetInt;

namespace {

UserCharacter& Find(Player& player, int64_t id) {
  auto& all = player.Holdings->UserCharacters;
  const auto found = std::ranges::find(all, id, &UserCharacter::Id);
  Require(found != all.end(), AppResultCode::UserCharacterNotFound);
  return *found;
}

// Each of them named once.
std::vector<UserCharacter*> FindEach(Player& player, const List<int64_t>& ids, int otherwise) {
  Require(!ids.empty() && std::set(ids.begin(), ids.end()).size() == ids.size(), otherwise);
  std::vector<UserCharacter*> found;
  for (const int64_t id : ids) found.push_back(&Find(player, id));
  return found;
}

std::array<int64_t*, 4> Slots(UserDeck& deck) {
  return {&deck.UserCharacterId1, &deck.UserCharacterId2, &deck.UserCharacterId3, &deck.UserCharacterId4};
}

UserDeck& FindDeck(Player& player, int id) {
  auto& decks = player.Holdings->UserDecks;
  const auto found = std::ranges::find(decks, id, &UserDeck::Id);
  Require(found != decks.end(), AppResultCode::UserDeckNotFound);
  return *found;
}

int PersonOf(const UserCharacter& one) { return Get<MasterData::Characters>().ListByKey(one.CharacterId)->PersonId; }

// The flag changes for each of them; the reply is filled with those.
template <class Reply>
auto Flip(int32_t UserCharacter::*flag) {
  return [flag](Player& player, const auto& request) {
    for (auto* one : FindEach(player, request.UserCharacterIds, AppResultCode::UserCharacterNotFound)) one->*flag = !(one->*flag);
    return Reply();
  };
}

void Sell(Player& player, const List<int64_t>& ids, int shownGold) {
  int64_t gold = 0;
  for (auto* one : FindEach(player, ids, AppResultCode::UserCharacterSellSelect)) {
    const auto wears = [&](auto& still) { return still.EquippedUserCharacterId == one->Id; };
    const auto livesThere = [&](auto& setting) { return setting.State && setting.UserCharacterId == one->Id; };
    Require(!one->IsLocked, AppResultCode::UserCharacterLock);
    Require(!one->IsFavorite, AppResultCode::UserCharacterFavorite);
    Require(std::ranges::none_of(player.Holdings->UserStills, wears) &&
                std::ranges::none_of(player.Room->UserCharacterVuvoSettings, livesThere),
            AppResultCode::UserCharacterSellSelect);
    for (auto& deck : player.Holdings->UserDecks)
      for (auto* slot : Slots(deck)) Require(*slot != one->Id, AppResultCode::UserCharacterIsOrganized);
    gold += Velnor::CharacterSellsExtensions::GetGoldFromRarity(one->Rarity);
  }
  Require(gold == shownGold, AppResultCode::UserCharacterSellGoldError);
  const auto isSold = [&](int64_t id) { return std::ranges::find(ids, id) != ids.end(); };
  std::erase_if(player.Holdings->UserCharacters, [&](auto& one) { return isSold(one.Id); });
  std::erase_if(player.Holdings->UserStillBoards, [&](auto& board) { return isSold(board.UserCharacterId); });
  player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::Gold, shownGold);
}

void ChangeSkill(Player& player, const ChangeSkillRequest& request) {
  auto& one = Find(player, request.UserCharacterId);
  int64_t* const slots[] = {&one.UniqueUserSkillId, &one.CommonUserSkillId1, &one.CommonUserSkillId2};
  const auto row = Get<MasterData::Characters>().ListByKey(one.CharacterId);
  const int rarities[] = {row->BattleSpSkillUnlockRarity, row->BattleSkillUnlockRarity1, row->BattleSkillUnlockRarity2};
  const int slot = request.SlotNumber;
  Require(slot >= 0 && slot < 3 && one.Rarity >= rarities[slot], AppResultCode::SkillSlotNotUnlock);

  const auto& skills = player.Holdings->UserSkills;
  const auto skill = std::ranges::find(skills, request.UserSkillId, &UserSkill::Id);
  Require(skill != skills.end(), AppResultCode::UserSkillNotFound);
  Require(skill->PersonId == row->PersonId, AppResultCode::SkillCannotEquipmentPerson);
  const int type = Get<MasterData::BattleSkills>().ListByKey(skill->BattleSkillId)->BattleSkillTypeId;
  const bool isSpecial = type >= AppConst::BattleSkillTypeIds::Sppanch;
  const auto isInUse = [&](const int64_t* other) { return *other == skill->Id; };
  Require(isSpecial == (slot == 0) && std::ranges::none_of(slots, isInUse), AppResultCode::SkillAlreadyEquipped);
  *slots[slot] = skill->Id;
}

void SaveDeck(Player& player, const SaveUserDeckRequest& request) {
  auto& deck = FindDeck(player, request.UserDeckId);
  const auto slots = Slots(deck);
  const auto& ids = request.UserCharacterIds;
  Require(ids.size() == slots.size(), AppResultCode::UserCharacterNotFound);
  std::set<int64_t> members;
  std::set<int> persons;
  for (std::size_t i = 0; i < slots.size(); ++i) {
    if (ids[i]) {
      Require(members.insert(ids[i]).second, AppResultCode::SameUserCharacter);
      Require(persons.insert(PersonOf(Find(player, ids[i]))).second, AppResultCode::SamePerson);
    }
    *slots[i] = ids[i];
  }
  const auto isEmpty = [](UserDeck& one) { return std::ranges::none_of(Slots(one), [](auto* slot) { return *slot != 0; }); };
  Require(!std::ranges::all_of(player.Holdings->UserDecks, isEmpty), AppResultCode::UserDeckNotFound);
}

}  // namespace

void AnswerCharacters(GameServer& server) {
  using namespace Server::Character;
  server.On(CharacterGetUserCharactersPost,
            [](Player& player) { return GetUserCharactersResponse{player.Holdings->UserCharacters}; });
  server.On(CharacterSaveLockedStatePost, Flip<SaveLockedStateResponse>(&UserCharacter::IsLocked));
  server.On(CharacterSaveFavoriteStatePost, Flip<SaveFavoriteStateResponse>(&UserCharacter::IsFavorite));
  server.On(CharacterSellCharacterPost, [](Player& player, const auto& request) {
    Sell(player, request.UserCharacterIds, request.Gold);
    return SellCharacterResponse();
  });
  server.On(CharacterAddCharacterCountPost, [](Player& player, const auto& request) {
    const int count = GetInt("CHARACTER_ADD_COUNT"), price = GetInt("CHARACTER_ADD_PRICE");
    Require(request.AddValue == count && request.Crystal == price, AppResultCode::UserCharacterAddCountError);
    int& added = player.User().AddCharacterCount;
    Require(added + count <= GetInt("CHARACTER_MAX_ADD_COUNT"), AppResultCode::UserCharacterMaxAddCount);
    player.PayCrystals(price, AppConst::HardCurrencyConsumedReasonIds::CharacterCountAdd);
    added += count;
    return RecoverActionPointResponse();
  });

  using namespace Server::Skill;
  server.On(SkillGetUserSkillsPost, [](Player& player) { return GetUserSkillsResponse{player.Holdings->UserSkills}; });
  server.On(SkillChangeSkillPost, [](Player& player, const auto& request) {
    ChangeSkill(player, request);
    return ChangeSkillResponse{Find(player, request.UserCharacterId)};
  });

  using namespace Server::Deck;
  server.On(DeckGetUserDecksPost, [](Player&) { return GetUserDecksResponse(); });
  server.On(DeckSaveUserDeckPost, [](Player& player, const auto& request) {
    SaveDeck(player, request);
    return GetUserDecksResponse();
  });
  server.On(DeckSaveMyDeckPost, [](Player& player, const auto& request) {
    const UserDeck& mine = FindDeck(player, request.UserDeckId);
    for (auto& deck : player.Holdings->UserDecks) deck.IsMyDeck = &deck == &mine;
    return GetUserDecksResponse();
  });
}
