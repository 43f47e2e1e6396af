/*
 * Handles the requests that change a player's characters, skills and decks. The larger handlers at
 * the end hand over to a function that finds the records in player.Holdings, refuses what the
 * rules forbid, takes the price and applies the change. Characters that are sold or used up as
 * material pass RequireFree and then go through Remove. Removal can move the characters that
 * remain, so references and pointers into the list end there, and the target is looked up again.
 * VIP effects lower the gold prices of the upgrades.
 */
#include <algorithm>

#include "battle.h"
#include "common/constants/characters.h"
#include "common/constants/items.h"
#include "common/constants/reasons.h"
#include "common/constants/vip.h"
#include "common/game_constants.h"
#include "datastore/battle_skill_data.h"
#include "datastore/character_masters.h"
#include "datastore/training.h"
#include "datastore/vip_effect_data_store.h"
#include "datastore/vip_effects.h"
#include "engine/base/random.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/items.h"
#include "net/endpoints/character.h"
#include "units.h"

using namespace Server::Models;
using namespace Server::Const;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;
using Velnor::Constants::GetInt;

namespace {

// Refuses the request if the player has no such character. The reference holds until a character
// is added or removed.
UserCharacter& Find(Player& player, int64_t id) {
  return Units::Find(player.Holdings->UserCharacters, id, AppResultCode::UserCharacterNotFound);
}
std::vector<UserCharacter*> FindEach(Player& player, const List<int64_t>& ids, int otherwise) {
  return Units::FindEach(player.Holdings->UserCharacters, ids, AppResultCode::UserCharacterNotFound, otherwise);
}

// Returns pointers, so that SaveDeck can write the slots by index. The index is also the position
// in the request's UserCharacterIds.
std::array<int64_t*, 4> Slots(UserDeck& deck) {
  return {&deck.UserCharacterId1, &deck.UserCharacterId2, &deck.UserCharacterId3, &deck.UserCharacterId4};
}

UserDeck& FindDeck(Player& player, int id) {
  auto& decks = player.Holdings->UserDecks;
  const auto found = std::ranges::find(decks, id, &UserDeck::Id);
  Require(found != decks.end(), AppResultCode::UserDeckNotFound);
  return *found;
}

// Several characters can be variants of one person. Decks and skills go by the person, limit
// breaks by the CharacterId.
int PersonOf(const UserCharacter& one) { return Get<MasterData::Characters>().ListByKey(one.CharacterId)->PersonId; }

// Returns a handler that toggles a flag of the requested characters.
template <class Reply>
auto Flip(int32_t UserCharacter::*flag) {
  return [flag](Player& player, const auto& request) {
    // Reverses the flag whatever its state, so a second identical request undoes the first.
    for (auto* one : FindEach(player, request.UserCharacterIds, AppResultCode::UserCharacterNotFound)) one->*flag = !(one->*flag);
    return Reply();
  };
}

// Refuses the request if the character is locked, a favorite, equipped with stills, living in the house, or in a deck.
void RequireFree(const Player& player, const UserCharacter* one) {
  const auto wears = [&](auto& still) { return still.EquippedUserCharacterId == one->Id; };
  // A setting counts while its State is nonzero; an id left in an inactive one doesn't block.
  const auto livesThere = [&](auto& setting) { return setting.State && setting.UserCharacterId == one->Id; };
  Require(!one->IsLocked, AppResultCode::UserCharacterLock);
  Require(!one->IsFavorite, AppResultCode::UserCharacterFavorite);
  Require(std::ranges::none_of(player.Holdings->UserStills, wears) &&
              std::ranges::none_of(player.House->UserCharacterVuvoSettings, livesThere),
          AppResultCode::UserCharacterSellSelect);
  // Copies each deck, because Slots takes a changeable deck and the player is const here.
  for (UserDeck deck : player.Holdings->UserDecks)
    for (auto* slot : Slots(deck)) Require(*slot != one->Id, AppResultCode::UserCharacterIsOrganized);
}

// Doesn't check whether the characters are free: callers run RequireFree on each one first. Their
// still boards go too, since they refer to a character by id and would be left without an owner.
void Remove(Player& player, const List<int64_t>& ids) {
  Units::Remove(player.Holdings->UserCharacters, ids);
  std::erase_if(player.Holdings->UserStillBoards,
                [&](auto& board) { return std::ranges::find(ids, board.UserCharacterId) != ids.end(); });
}

void Sell(Player& player, const List<int64_t>& ids, int shownGold) {
  int64_t gold = 0;
  for (auto* one : FindEach(player, ids, AppResultCode::UserCharacterSellSelect)) {
    RequireFree(player, one);
    gold += Velnor::CharacterSellsExtensions::GetGoldFromRarity(one->Rarity);
  }
  // The client sends the price it has shown: for two characters worth 100 and 300, it must be 400.
  // By now all of them have passed RequireFree, and none has been removed yet.
  Require(gold == shownGold, AppResultCode::UserCharacterSellGoldError);
  Remove(player, ids);
  player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::Gold, shownGold);
}

UserCharacter& Train(Player& player, const ReinforceRequest& request) {
  namespace Training = Velnor::Training;
  const int64_t target = request.ReinforceUserCharacterId;
  const auto &characters = request.MaterialUserCharacterIds, &items = request.MaterialUserItemIds;
  Require(!characters.empty() || !items.empty(), AppResultCode::ReinforceNoMaterialsSelect);
  // A copy, because Remove can move the target within the list. The checks and prices below need
  // his state before the training anyway.
  const UserCharacter trained = Find(player, target);
  const auto attribute = MasterConst::Attribute(Get<MasterData::Characters>().ListByKey(trained.CharacterId)->Attribute);
  // The experience missing up to the highest level that his rarity and limit breaks allow. At 0
  // there is nothing left to train.
  const int needed = Training::GetNeedExpLevelMax(trained.Rarity, trained.LimitBreak, trained.Exp);
  Require(needed > 0, AppResultCode::ReinforceMaxLevel);

  float gained = Units::Spend(player, items, AppConst::ItemCategory::ReinforceMaterial,
                              [&](int itemId) { return Training::ExpOfItem(itemId, attribute); });
  if (!characters.empty()) {
    for (auto* one : FindEach(player, characters, AppResultCode::UserCharacterNotFound)) {
      // The target can't be his own material, or Remove would delete him and the second Find would
      // fail.
      Require(one->Id != target, AppResultCode::UserCharacterNotFound);
      RequireFree(player, one);
      gained += static_cast<float>(Training::ExpOfCharacter(one->Rarity));
    }
  }
  // Rounded down once, after adding up: two gains of 1.5 make 3, while rounding each would make 2.
  const int exp = Engine::FloorToInt(gained);
  const float costRate =
      Velnor::VipLevelEffectsExtensions::ToCostRate(Battles::VipTotal(player, AppConst::VipEffectType::ReinforceCostDown));
  // The price is calculated again here from the gain, the need and the VIP discount, and the
  // request is refused if the client has shown another one.
  Require(request.Gold == Training::GetGold(exp, needed, costRate), AppResultCode::ReinforceGoldError);
  player.Pay(AppConst::Category::Currency, AppConst::CurrencyId::Gold, request.Gold);
  Remove(player, characters);
  UserCharacter& now = Find(player, target);
  AddExp(now, exp);
  return now;
}

// Raises the rarity by one and resets the level to 1.
EvolutionResponse Evolve(Player& player, int64_t id) {
  using namespace MasterData;
  UserCharacter& one = Find(player, id);
  Require(one.Rarity < GetInt("CHARACTER_MAX_RARITY"), AppResultCode::EvolutionMaxRarity);
  // The maximum level depends on the limit breaks so far, so a character with limit breaks still
  // open can evolve at his present maximum.
  Require(one.Level >= Velnor::CharacterLevelsExtensions::GetMaxLevel(one.Rarity, one.LimitBreak), AppResultCode::EvolutionNotMaxLevel);
  // The price is that of the rarity before the evolution, so the row is read before the rarity
  // goes up.
  const auto cost = Get<EvolutionItems>().ListByKey(one.Rarity);
  const int attribute = Get<Characters>().ListByKey(one.CharacterId)->Attribute;
  const auto item = std::ranges::find_if(Get<Items>(), [&](auto& row) {
    return row.Category == AppConst::ItemCategory::EvolutionMaterial && row.Attribute == attribute;
  });
  const float rate = Velnor::VipLevelEffectsExtensions::ToCostRate(Battles::VipTotal(player, AppConst::VipEffectType::EvolutionCostDown));
  player.Pay(AppConst::Category::Item, item->Id, cost->Count);
  player.Pay(AppConst::Category::Currency, AppConst::CurrencyId::Gold, Velnor::Model::AtRate(rate, cost->Gold));

  // The number of skills before OpenSkills runs. If it has grown afterwards, the last skill is a
  // new one and goes into the reply.
  const auto skills = player.Holdings->UserSkills.size();
  ++one.Rarity;
  one.Exp = 0;
  one.Level = 1;
  // Both calls get the character with his new rarity, so they follow the increase. The reply
  // copies him after them, to include their changes.
  player.OpenSkills(one);
  player.UpdateLimitBreakRate(one);
  EvolutionResponse reply{.EvolutionUserCharacter = one,
                          .UserItem = *std::ranges::find(player.Holdings->UserItems, item->Id, &UserItem::ItemId)};
  if (player.Holdings->UserSkills.size() > skills) reply.UserSkill = player.Holdings->UserSkills.back();
  return reply;
}

// Tries to raise the rank. The materials are used up even if it fails.
void RankUp(Player& player, const RankUpRequest& request) {
  using Category = AppConst::ItemCategory;
  UserCharacter& one = Find(player, request.UserCharacterId);
  Require(one.Rank < GetInt("CHARACTER_MAX_RANK"), AppResultCode::RankUpMaxRank);
  const auto& items = Get<MasterData::Items>();
  // A RateUpItemId of 0 means that no such item is used. The second check below accepts a missing
  // row in that case alone.
  const auto material = items.ListByKey(request.MaterialItemId), rateUp = items.ListByKey(request.RateUpItemId);
  Require(material && (material->Category == Category::RankUpMaterial || material->Category == Category::ExpensiveRankUpMaterial) &&
              material->Attribute == Get<MasterData::Characters>().ListByKey(one.CharacterId)->Attribute,
          AppResultCode::RankUpMaterialAttributeError);
  Require(!request.RateUpItemId || (rateUp && rateUp->Category == Category::RankUpSuccessRateUp), AppResultCode::NotConsumeItemCategory);

  // The row of the current rank sets the amounts. The VIP discount applies to the gold, not to the
  // items.
  const auto row = Velnor::CharacterRanksExtensions::GetRecordFromRank(one.Rank);
  const float rate = Velnor::VipLevelEffectsExtensions::ToCostRate(Battles::VipTotal(player, AppConst::VipEffectType::RankUpCostDown));
  player.Pay(AppConst::Category::Item, material->Id, row->ItemCount);
  if (rateUp) player.Pay(AppConst::Category::Item, rateUp->Id, row->SuccessRateItemCount);
  player.Pay(AppConst::Category::Currency, AppConst::CurrencyId::Gold, Velnor::Model::AtRate(rate, row->Gold));
  // The optional item multiplies the chance: with a SuccessRate of 20 and a Value of 2, the
  // numbers 0 to 39 succeed. Success adds a random number of ranks, from the material's Value to
  // its Value2; the + 1 is there because the upper bound of Range is exclusive. A jump past the
  // highest rank is cut to it.
  if (Engine::Random::Range(0, 100) < row->SuccessRate * (rateUp ? rateUp->Value : 1))
    one.Rank = std::min(one.Rank + Engine::Random::Range(material->Value, material->Value2 + 1), GetInt("CHARACTER_MAX_RANK"));
}

// Tries to raise the maximum level. The material, a duplicate of the character or items, is used up even if it fails.
LimitBreakResponse BreakLimit(Player& player, const LimitBreakRequest& request) {
  using namespace MasterData;
  // A copy, since using up a duplicate can move the character in the list. He is looked up again
  // before the draw.
  const UserCharacter before = Find(player, request.UserCharacterId);
  const auto& steps = Get<CharacterLimitBreaks>();
  // Rows describe the step to be reached: a character with LimitBreak 2 needs the row with 3. If
  // his rarity has no such row, he has reached its last step.
  const auto step = std::ranges::find_if(
      steps, [&](auto& row) { return row.Rarity == before.Rarity && row.LimitBreak == before.LimitBreak + 1; });
  Require(step != steps.end(), AppResultCode::LimitBreakNotMaxRarity);
  const float rate = Velnor::VipLevelEffectsExtensions::ToCostRate(Battles::VipTotal(player, AppConst::VipEffectType::LimitBreakCostDown));
  player.Pay(AppConst::Category::Currency, AppConst::CurrencyId::Gold, Velnor::Model::AtRate(rate, step->Gold));

  LimitBreakResponse reply;
  // A nonzero character id takes precedence; the item id is then ignored, and the reply's UserItem
  // isn't filled in.
  if (request.MaterialUserCharacterId) {
    const UserCharacter& material = Find(player, request.MaterialUserCharacterId);
    // The material must be another record of the same character, so that he can't use up himself.
    Require(material.Id != before.Id && material.CharacterId == before.CharacterId, AppResultCode::LimitBreakCharacterIdError);
    Require(material.Rarity == before.Rarity, AppResultCode::LimitBreakCharacterRarityError);
    RequireFree(player, &material);
    Remove(player, List<int64_t>(std::vector{request.MaterialUserCharacterId}));
  } else {
    const auto item = Get<Items>().ListByKey(request.MaterialItemId);
    const int attribute = Get<Characters>().ListByKey(before.CharacterId)->Attribute;
    Require(item && item->Category == AppConst::ItemCategory::LimitBreakMaterial &&
                (item->Attribute == attribute || item->Attribute == MasterConst::Attribute::Generic),
            AppResultCode::LimitBreakAttributeError);
    player.Pay(AppConst::Category::Item, item->Id, step->ItemCount);
    reply.UserItem = *std::ranges::find(player.Holdings->UserItems, item->Id, &UserItem::ItemId);
  }
  UserCharacter& now = Find(player, request.UserCharacterId);
  // With a success rate of 35, the numbers 0 to 34 succeed. A failure leaves the character as he
  // was.
  if (Engine::Random::Range(0, 100) < now.LimitBreakSuccessRate) {
    ++now.LimitBreak;
    AddExp(now, 0);  // the experience gained so far may be enough for further levels
    // Has to follow the increase, so that the new rate belongs to the next step.
    player.UpdateLimitBreakRate(now);
  }
  reply.UserCharacter = now;
  return reply;
}

// Adds experience to a character's skill. Materials are items, and variants of the character that know the skill; at least one variant
// of him must remain.
ReinforceSkillResponse TrainSkill(Player& player, const ReinforceSkillRequest& request) {
  namespace Training = Velnor::Training;
  // This reference stays valid to the end, because Remove takes characters and still boards, not
  // skills.
  auto& skill = Units::Find(player.Holdings->UserSkills, request.UserSkillId, AppResultCode::UserSkillNotFound);
  const auto& characters = request.MaterialUserCharacterIds;
  Require(!characters.empty() || !request.MaterialUserItemIds.empty(), AppResultCode::ReinforceNoMaterialsSelect);
  const int needed = Training::GetNeedSkillExpLevelMax(skill.BattleSkillId, skill.Exp);
  Require(needed > 0, AppResultCode::ReinforceMaxLevel);

  int gained = Units::Spend(player, request.MaterialUserItemIds, AppConst::ItemCategory::SkillMaterial,
                            [](int itemId) { return Get<MasterData::Items>().ListByKey(itemId)->Value; });
  if (!characters.empty()) {
    const auto teachers = Velnor::CharactersExtensions::GetSelectableCharacterIds(skill.BattleSkillId);
    auto& all = player.Holdings->UserCharacters;
    for (auto* one : FindEach(player, characters, AppResultCode::UserCharacterNotFound)) {
      // Both must hold: the person the skill belongs to, and a variant who knows this skill. Other
      // variants of the same person are refused.
      Require(PersonOf(*one) == skill.PersonId && std::ranges::count(teachers, one->CharacterId),
              AppResultCode::SkillCannotEquipmentPerson);
      RequireFree(player, one);
      // A character is worth 1 point, whatever his rarity or level.
      ++gained;
    }
    const auto isOfPerson = [&](auto& one) { return PersonOf(one) == skill.PersonId; };
    // The loop has shown that all materials are of this person, so comparing the numbers is
    // enough: of three variants, two may be used up, but not three.
    Require(std::ranges::count_if(all, isOfPerson) > std::ssize(characters), AppResultCode::UserCharacterNotFound);
  }
  // Surplus experience is lost: with 12 gained and 10 needed, 10 are added. The price is
  // calculated from the uncapped gain and the need.
  const int exp = std::min(gained, needed);
  const float costRate =
      Velnor::VipLevelEffectsExtensions::ToCostRate(Battles::VipTotal(player, AppConst::VipEffectType::SkillReinforceCostDown));
  player.Pay(AppConst::Category::Currency, AppConst::CurrencyId::Gold, Training::GetSkillGold(gained, needed, costRate));
  Remove(player, characters);
  skill.Exp += exp;
  skill.Level = Velnor::BattleSkillLevelsExtensions::GetLevel(skill.BattleSkillId, skill.Exp);
  return {.UserSkill = skill, .AddedExp = exp};
}

void ChangeSkill(Player& player, const ChangeSkillRequest& request) {
  auto& one = Find(player, request.UserCharacterId);
  // Slot 0 is for the special skill, 1 and 2 are for common ones. The rarities below must keep the
  // same order.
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
  // Type ids from Sppanch upward count as special, so the order of the ids matters.
  const bool isSpecial = type >= AppConst::BattleSkillTypeIds::Sppanch;
  const auto isInUse = [&](const int64_t* other) { return *other == skill->Id; };
  // A special skill fits slot 0 alone, the others fit 1 and 2. The skill must not be in any of the
  // three slots yet, not even in the requested one. Other characters' slots aren't searched.
  Require(isSpecial == (slot == 0) && std::ranges::none_of(slots, isInUse), AppResultCode::SkillAlreadyEquipped);
  *slots[slot] = skill->Id;
}

void SaveDeck(Player& player, const SaveUserDeckRequest& request) {
  auto& deck = FindDeck(player, request.UserDeckId);
  const auto slots = Slots(deck);
  const auto& ids = request.UserCharacterIds;
  // The request names all four slots, with 0 for an empty one.
  Require(ids.size() == slots.size(), AppResultCode::UserCharacterNotFound);
  std::set<int64_t> members;
  std::set<int> persons;
  for (std::size_t i = 0; i < slots.size(); ++i) {
    if (ids[i]) {
      // The same id twice would also fail as the same person; testing it first gives the more
      // exact answer.
      Require(members.insert(ids[i]).second, AppResultCode::SameUserCharacter);
      Require(persons.insert(PersonOf(Find(player, ids[i]))).second, AppResultCode::SamePerson);
    }
    *slots[i] = ids[i];
  }
  // Looks at the decks as just written: one may be emptied as long as another still has a member.
  const auto isEmpty = [](UserDeck& one) { return std::ranges::none_of(Slots(one), [](auto* slot) { return *slot != 0; }); };
  Require(!std::ranges::all_of(player.Holdings->UserDecks, isEmpty), AppResultCode::UserDeckNotFound);
}

}  // namespace

void RegisterCharacterHandlers(GameServer& server) {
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
    // The client sends the amount and price it has shown; both must match the constants.
    Require(request.AddValue == count && request.Crystal == price, AppResultCode::UserCharacterAddCountError);
    int& added = player.User().AddCharacterCount;
    // The maximum itself can be reached: if it is 100, 95 + 5 passes.
    Require(added + count <= GetInt("CHARACTER_MAX_ADD_COUNT"), AppResultCode::UserCharacterMaxAddCount);
    player.PayCrystals(price, AppConst::HardCurrencyConsumedReasonIds::CharacterCountAdd);
    added += count;
    return RecoverActionPointResponse();
  });

  server.On(Server::Reinforce::ReinforceReinforcePost, [](Player& player, const auto& request) {
    return ReinforceResponse{.ReinforceUserCharacter = Train(player, request)};
  });

  server.On(Server::RankUp::RankUpRankUpPost, [](Player& player, const auto& request) {
    RankUp(player, request);
    return RankUpResponse{.UserCharacter = Find(player, request.UserCharacterId)};
  });
  server.On(Server::LimitBreak::LimitBreakLimitBreakPost, [](Player& player, const auto& request) { return BreakLimit(player, request); });
  server.On(Server::Evolution::EvolutionEvolutionPost,
            [](Player& player, const auto& request) { return Evolve(player, request.EvolutionUserCharacterId); });

  using namespace Server::Skill;
  server.On(SkillGetUserSkillsPost, [](Player& player) { return GetUserSkillsResponse{player.Holdings->UserSkills}; });
  server.On(SkillReinforceSkillPost, [](Player& player, const auto& request) { return TrainSkill(player, request); });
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
    // Looked up first, so that an unknown id leaves the flags alone. The loop then compares
    // addresses, which marks this deck and clears the mark of the others.
    const UserDeck& mine = FindDeck(player, request.UserDeckId);
    for (auto& deck : player.Holdings->UserDecks) deck.IsMyDeck = &deck == &mine;
    return GetUserDecksResponse();
  });
}
