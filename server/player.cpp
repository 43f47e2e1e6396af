/*
 * Changes one player's saved data: creates the account, adds what the current tables demand, hands
 * out and charges goods, and keeps level and stamina consistent. Goods enter through Grant, which
 * raises a capped counter or builds character and still records; GrantOrSend asks HasRoomFor first
 * and otherwise puts them into the present box. Characters, stills, items, skills and presents
 * draw their ids from one shared counter, LastId. AddMissing has to run on a loaded player before
 * the other methods, because it moves away units without a table row and creates the PvP record
 * that the currency code reads.
 */
#include "player.h"

#include <algorithm>

#include "common/constants/missions.h"
#include "common/constants/quests.h"
#include "common/constants/tutorial.h"
#include "common/game_constants.h"
#include "datastore/character_masters.h"
#include "datastore/parameter_map.h"
#include "datastore/player_levels.h"
#include "engine/base/cipher.h"
#include "engine/base/random.h"
#include "handlers.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/roster.h"
#include "masterdata/tables/stills.h"

using namespace MasterData;
using namespace Server::Models;
using namespace Server::Const;
using Engine::DateTime;
using Engine::TimeSpan;
using Orsik::MasterDataManager::Get;
using Server::AppResultCode;
using Velnor::Constants::GetInt;
using Velnor::Model::Add;

using Money = AppConst::CurrencyId;

// The order matters: the level comes first, then the goods, then AddMissing, which creates the
// decks, and only then can the decks be filled with the ids of the granted characters.
Player Player::New(int id, const std::string& nickname) {
  Player player{.Uuid = Engine::NewGuid()};
  player.Holdings->BrimwoldGuid = Engine::NewGuid();
  // The public id is the internal one plus an offset, so id 42 becomes "100000042".
  player.Holdings->User = Server::Models::User{.UserId = id,
                                               .PublicUserId = std::to_string(100'000'000 + id),
                                               .Nickname = nickname,
                                               .PlatformId = AppConst::AndroidPlatformId,
                                               .Level = 1,
                                               .TutorialState = AppConst::TutorialState::Running,
                                               .TutorialId = MasterConst::TutorialId::FinishInputName,
                                               .IsAgreement = 1};
  player.SetLevel(1);
  std::map<int, int64_t> granted;  // ids of the granted objects, by the id of their InitialItems row
  for (auto& item : Get<InitialItems>()) {
    player.Grant(item.CategoryId, item.ReferenceId, item.ItemCount);
    // Grant leaves the id of a new character in LastId. For a row that grants a currency the
    // stored number means nothing, which does no harm as long as no deck refers to that row.
    granted[item.Id] = player.LastId;
  }
  player.AddMissing();
  for (auto& deck : Get<InitialDecks>()) {
    // The search result is used unchecked, because AddMissing has just made a deck for each row of
    // this table.
    UserDeck& own = *std::ranges::find(player.Holdings->UserDecks, deck.DeckNo, &UserDeck::DeckNo);
    // A row id that isn't in the map yields 0, which stands for an empty slot.
    own.UserCharacterId1 = granted[deck.InitialItemId1];
    own.UserCharacterId2 = granted[deck.InitialItemId2];
    own.UserCharacterId3 = granted[deck.InitialItemId3];
    own.UserCharacterId4 = granted[deck.InitialItemId4];
  }
  return player;
}

// Both lists are joined and divided anew by whether the table has a row for the id, so the same
// pass moves units in either direction. Units that come back are placed behind those that stayed.
void Player::SeparateUnknownUnits() {
  const auto sort = [](auto& own, auto& unknown, const auto& table, auto id) {
    // A copy is needed, since both lists are emptied before they are refilled.
    std::vector all(own.begin(), own.end());
    all.insert(all.end(), unknown.begin(), unknown.end());
    own.clear();
    unknown.clear();
    for (auto& one : all) (table.ListByKey(one.*id) ? own : unknown).push_back(one);
  };
  sort(Holdings->UserCharacters, UnknownCharacters, Get<Characters>(), &UserCharacter::CharacterId);
  sort(Holdings->UserStills, UnknownStills, Get<Stills>(), &UserStill::StillId);
  // Decks and stills mustn't point to a character that was set aside, so such references become 0.
  // They aren't restored when the character returns. This runs after the sorting, so stills that
  // have just come back are checked too.
  const auto isUnknown = [&](int64_t id) { return std::ranges::count(UnknownCharacters, id, &UserCharacter::Id) > 0; };
  for (auto& deck : Holdings->UserDecks)
    for (int64_t* id : {&deck.UserCharacterId1, &deck.UserCharacterId2, &deck.UserCharacterId3, &deck.UserCharacterId4})
      if (isUnknown(*id)) *id = 0;
  for (auto& still : Holdings->UserStills)
    if (isUnknown(still.EquippedUserCharacterId)) still.EquippedUserCharacterId = 0;
}

// Can be repeated at will: records are added only where they are missing, and existing decks and
// PvP data stay as they are.
void Player::AddMissing() {
  const int userId = User().UserId;
  auto& decks = Holdings->UserDecks;
  // IsMyDeck is evaluated before the deck is added, so only the very first deck of a player
  // without decks is marked.
  for (auto& row : Get<InitialDecks>())
    if (std::ranges::find(decks, row.DeckNo, &UserDeck::DeckNo) == decks.end())
      decks.push_back({.Id = row.Id, .UserId = userId, .DeckNo = row.DeckNo, .IsMyDeck = decks.empty()});
  FurnishHouse();
  if (!Pvp) Pvp = UserPvp{.Id = userId, .UserId = userId, .PvpRank = 1};
  // The use count applies to one day: if the last use was on another date, it starts again at 0.
  for (auto& effect : Holdings->UserVipEffects)
    if (effect.UsedAt && effect.UsedAt->Date() != DateTime::Today()) effect.Count = 0;
  // Has to precede the loop below, because Remember reads the table row of each character without
  // checking that it exists.
  SeparateUnknownUnits();
  for (auto& one : Holdings->UserCharacters) {
    Remember(one);
    UpdateLimitBreakRate(one);
  }
  OpenEpisodes();
}

// An episode without a record counts as hidden. Being opened isn't enough to open the next one;
// the predecessor must have been cleared. If episode 12 names 11 as its condition, 12 gets its
// record at the first call after 11 was cleared.
void Player::OpenEpisodes() {
  auto& episodes = Holdings->UserQuestEpisodes;
  const auto state = [&](int id) {
    const auto found = std::ranges::find(episodes, id, &UserQuestEpisode::QuestEpisodeId);
    return found == episodes.end() ? AppConst::EpisodeState::Hide : found->State;
  };
  for (auto& row : Get<QuestEpisodes>())
    if (state(row.Id) == AppConst::EpisodeState::Hide &&
        (!row.UnlockQuestEpisodeId || state(row.UnlockQuestEpisodeId) >= AppConst::EpisodeState::Cleared))
      episodes.push_back({.Id = static_cast<int>(episodes.size()) + 1,
                          .UserId = User().UserId,
                          .QuestEpisodeId = row.Id,
                          .State = AppConst::EpisodeState::Unlocked});
}

// The result refers to an element of DailyQuests, so use it before the list changes again.
UserDailyQuest& Player::DailyQuestProgress(const MasterData::DailyQuestT& quest) {
  const auto found = std::ranges::find(DailyQuests, quest.Id, &UserDailyQuest::DailyQuestId);
  if (found != DailyQuests.end()) return *found;
  return DailyQuests.emplace_back(UserDailyQuest{.Id = static_cast<int>(DailyQuests.size()) + 1,
                                                 .UserId = User().UserId,
                                                 .DailyQuestScheduleId = quest.DailyQuestScheduleId,
                                                 .DailyQuestId = quest.Id,
                                                 .State = AppConst::EpisodeState::Unlocked});
}

// The id is looked up among daily, event, advent and story quests in this order, and the first
// match wins. Event and advent quests are found only if the player already has a record, whereas
// daily and story records are created on demand.
void Player::CompleteQuest(int id) {
  const auto master = [](auto& record) {
    record.State = AppConst::EpisodeState::Complete;
    record.IsClearMission1 = record.IsClearMission2 = record.IsClearMission3 = 1;
  };
  if (const auto daily = Get<MasterData::DailyQuests>().ListByKey(id)) return master(DailyQuestProgress(*daily));
  for (auto& event : EventQuests)
    if (event.EventQuestEpisodeId == id) return master(event);
  for (auto& advent : AdventQuests)
    if (advent.AdventQuestId == id) return master(advent);
  auto& episodes = Holdings->UserQuestEpisodes;
  auto episode = std::ranges::find(episodes, id, &UserQuestEpisode::QuestEpisodeId);
  // The iterator is replaced by the one that insert returns, as the old one may no longer be valid
  // after the list has grown.
  if (episode == episodes.end()) episode = episodes.insert(episode, {.Id = id, .UserId = User().UserId, .QuestEpisodeId = id});
  master(*episode);
  // Scenes have no missions, so the flags that were just set are taken back.
  if (!Get<QuestEpisodes>().ListByKey(id)->QuestMissionId1)  // a story scene
    episode->IsClearMission1 = episode->IsClearMission2 = episode->IsClearMission3 = 0;
  // The completed episode may be the condition for others.
  OpenEpisodes();
}

// ---------------------------------------------------------------- currencies, items, presents

struct Limited {
  // Null if the currency isn't stored in User.
  int32_t User::*count;
  // Name of the constant that holds the limit, to be looked up with GetInt.
  const char* limit;
};
// Free and paid crystals share the name of their limit, but each count is compared with it
// separately.
static Limited FindMoney(int currency) {
  switch (currency) {
    case Money::Gold: return {&User::Gold, "MAX_GOLD_COUNT"};
    case Money::FreeCrystal: return {&User::FreeCrystal, "MAX_CRYSTAL_COUNT"};
    case Money::Crystal: return {&User::Crystal, "MAX_CRYSTAL_COUNT"};
    case Money::Ruby: return {&User::Ruby, "MAX_RUBY_COUNT"};
    case Money::PvpPoint: return {nullptr, "MAX_ITEM_COUNT"};
  }
  throw Engine::ArgumentError("unknown currency " + std::to_string(currency));
}
// PvP points are stored in UserPvp, all other currencies in User.
static auto& CountOf(auto& player, int currency) {
  // Returns a reference, so Pay and Grant change the balance in place, while a const player gives
  // a read-only one. For PvP points the Pvp record must exist.
  const auto count = FindMoney(currency).count;
  return count ? player.User().*count : player.Pvp->PvpPoint;
}

// With a limit of 100, 95 + 10 gives 100.
static void AddUpTo(int limit, int& sum, int count) { sum = std::min(limit, Add(sum, count)); }

// After granting a character or a still, LastId is its id. What exceeds the limit for a currency or item is lost.
void Player::Grant(int category, int referenceId, int count) {
  // For goods that are kept as one record with a count. The first grant creates the record, and
  // the count is then added as for an existing one.
  const auto addCounted = [&](auto& list, auto idMember, const char* limit) {
    auto found = std::ranges::find(list, referenceId, idMember);
    if (found == list.end()) {
      found = list.insert(found, {.Id = ++LastId, .UserId = User().UserId});
      (*found).*idMember = referenceId;
    }
    AddUpTo(GetInt(limit), found->ItemCount, count);
  };
  switch (AppConst::Category(category)) {
    case AppConst::Category::Currency: {
      const Limited money = FindMoney(referenceId);
      // Missions count the full amount, even if part of it is lost to the limit below. Currency
      // sent as a present is therefore counted when it is granted, not when it is sent.
      Do(AppConst::MissionSubCategory::CurrencyCount, referenceId, count);
      return AddUpTo(GetInt(money.limit), CountOf(*this, referenceId), count);
    }
    case AppConst::Category::Item: return addCounted(Holdings->UserItems, &UserItem::ItemId, "MAX_ITEM_COUNT");
    case AppConst::Category::Interior: return addCounted(Holdings->UserInteriors, &UserInterior::InteriorId, "MAX_INTERIOR_COUNT");
    case AppConst::Category::Character:
      // Each copy is a record of its own. The room for characters and stills isn't checked here,
      // so callers that must respect it ask HasRoomFor first.
      for (int i = 0; i < count; ++i) AddCharacter(referenceId);
      return;
    case AppConst::Category::Still:
      for (int i = 0; i < count; ++i) AddStill(referenceId);
      return;
  }
  throw Engine::ArgumentError("unknown category " + std::to_string(category));
}

// The amount is never split: with a limit of 100, 95 owned and 10 to add, all 10 go into the
// present box.
void Player::GrantOrSend(int category, int referenceId, int count, int reason) {
  if (HasRoomFor(category, referenceId, count)) Grant(category, referenceId, count);
  else Send(category, referenceId, count, reason, 0);
}

void Player::Send(int category, int referenceId, int count, int reason, int reasonValue) {
  constexpr int days = 30;
  const DateTime now = DateTime::Now();
  Presents.push_back({.Id = ++LastId,
                      .UserId = User().UserId,
                      .CategoryId = category,
                      .ReferenceId = referenceId,
                      .ItemCount = count,
                      .ReasonId = reason,
                      .ReasonValue = reasonValue,
                      .StateChangedAt = now,
                      .Expire = now.AddDays(days)});
}

// A present without an expiry date waits indefinitely; at the exact moment of expiry it no longer
// does.
bool Player::Waits(const UserDeliveryItem& present) {
  return !present.State && (!present.Expire || DateTime::Now() < *present.Expire);
}

bool Player::HasRoomFor(int category, int referenceId, int count) const {
  const auto fits = [&](auto& list, auto idMember, const char* limit) {
    const auto own = std::ranges::find(list, referenceId, idMember);
    // Added in 64 bits, so that a large count can't overflow and appear to fit. Without a record,
    // the player owns 0.
    return int64_t{own == list.end() ? 0 : own->ItemCount} + count <= GetInt(limit);
  };
  const auto level = Velnor::PlayerLevelsExtensions::FindRecordFromLevel(User().Level);
  switch (AppConst::Category(category)) {
    case AppConst::Category::Currency: {
      const Limited money = FindMoney(referenceId);
      return int64_t{CountOf(*this, referenceId)} + count <= GetInt(money.limit);
    }
    case AppConst::Category::Item: return fits(Holdings->UserItems, &UserItem::ItemId, "MAX_ITEM_COUNT");
    case AppConst::Category::Interior: return fits(Holdings->UserInteriors, &UserInterior::InteriorId, "MAX_INTERIOR_COUNT");
    case AppConst::Category::Character:
      // The room grows with the player's level and the additional slots. Units in the `Unknown`
      // lists don't take up any.
      return std::ssize(Holdings->UserCharacters) + count <= level->MaxCharacterCount + User().AddCharacterCount;
    case AppConst::Category::Still: return std::ssize(Holdings->UserStills) + count <= level->MaxStillCount + User().AddStillCount;
  }
  // An unknown category has no room, whereas Grant throws for it.
  return false;
}

// An item that is used up keeps its record, with a count of 0: that is how the client is notified.
void Player::Pay(int category, int referenceId, int count) {
  // A negative count would raise the balance instead of lowering it.
  Require(count >= 0, AppResultCode::InvalidPrice);
  if (category == AppConst::Category::Currency) {
    int& held = CountOf(*this, referenceId);
    Require(held >= count, AppResultCode::UserShortenParameter);
    held -= count;
  } else {
    // Only currencies and items can be used as payment.
    Require(category == AppConst::Category::Item, AppResultCode::NotConsumeItemCategory);
    const auto item = std::ranges::find(Holdings->UserItems, referenceId, &UserItem::ItemId);
    Require(item != Holdings->UserItems.end() && item->ItemCount >= count, AppResultCode::UserItemCountShorten);
    item->ItemCount -= count;
  }
}

// With 30 rubies, 50 free and 40 paid crystals, a price of 100 takes 30, 50 and 20. Starting with
// free crystals, only 90 are available and the request is refused.
void Player::PayCrystals(int price, int reason, Money first) {
  ConsumeCurrencyHistoryObject spent{.ConsumedAt = DateTime::Now(), .ReasonId = reason};
  // The order of this list is the order of payment. Each purse is paired with the history field
  // that records its part.
  const std::pair<Money, int*> purses[] = {
      {Money::Ruby, &spent.FreeCoinBCount}, {Money::FreeCrystal, &spent.FreeCoinACount}, {Money::Crystal, &spent.PaidCoinCount}};
  // isAsked turns true at the currency `first` and stays so, which skips the purses before it.
  for (bool isAsked = false; auto [money, part] : purses) {
    isAsked |= money == first;
    if (!isAsked) continue;
    *part = std::min(price, User().*FindMoney(money).count);
    // The part is at most what the purse holds, so Pay can refuse it only for a negative price.
    Pay(AppConst::Category::Currency, money, *part);
    price -= *part;
  }
  // What is left after the last purse couldn't be covered.
  Require(price == 0, AppResultCode::UserShortenParameter);
  Spent.push_back(spent);
}

// An unlocked slot starts with the variant's own skill. All variants of a character share one record for each skill.
void Player::OpenSkills(UserCharacter& one) {
  const auto row = Get<Characters>().ListByKey(one.CharacterId);
  // A filled slot is left alone, so this can be called again after the rarity has risen and opens
  // only what is new.
  const auto open = [&](int64_t& slot, int skillId, int unlockRarity) {
    if (slot || !skillId || one.Rarity < unlockRarity) return;
    auto& skills = Holdings->UserSkills;
    const auto known = std::ranges::find_if(
        skills, [&](auto& skill) { return skill.PersonId == row->PersonId && skill.BattleSkillId == skillId; });
    // The slot gets its id first, as the new record takes over the same number. If another variant
    // already brought the skill, its record is used, along with the level reached there.
    slot = known == skills.end() ? ++LastId : known->Id;
    if (known == skills.end())
      skills.push_back({.Id = slot, .UserId = one.UserId, .PersonId = row->PersonId, .BattleSkillId = skillId, .Level = 1});
  };
  open(one.UniqueUserSkillId, row->BattleSpSkillId, row->BattleSpSkillUnlockRarity);
  open(one.CommonUserSkillId1, row->BattleSkillId1, row->BattleSkillUnlockRarity1);
  open(one.CommonUserSkillId2, row->BattleSkillId2, row->BattleSkillUnlockRarity2);
}

// The first two limit breaks always succeed.
void Player::UpdateLimitBreakRate(UserCharacter& one) {
  // With 4 steps the rates are 100, 100, 75, 75 and then 0. The maximum is tested first, so a
  // character at its last step shows 0 even if it has fewer than two limit breaks.
  const int steps = Velnor::CharacterLevelsExtensions::GetMaxLimitBreakNum(one.Rarity);
  one.LimitBreakSuccessRate = one.LimitBreak >= steps ? 0 : one.LimitBreak < 2 ? 100 : 75;
}

void Player::AddCharacter(int characterId) {
  const auto row = Get<Characters>().ListByKey(characterId);
  const int userId = User().UserId;
  UserCharacter one{.UserId = userId, .CharacterId = row->Id, .Rarity = row->InitialRarity, .Level = 1};
  OpenSkills(one);
  UpdateLimitBreakRate(one);
  one.CreatedAt = one.StateChangedAt = DateTime::Now();
  // Drawn only after OpenSkills, which may take ids for new skills: LastId must end up as the
  // character's id, since Player::New fills the decks with it.
  one.Id = ++LastId;
  Holdings->UserCharacters.push_back(one);

  // Variants of the same person share this record, so it is created only with the first of them.
  auto& persons = Holdings->UserPersons;
  if (std::ranges::find(persons, row->PersonId, &UserPerson::PersonId) == persons.end())
    persons.push_back({.Id = row->PersonId, .UserId = userId, .PersonId = row->PersonId, .FriendlyLevel = 1});
  Remember(one);
}

void Player::Remember(const UserCharacter& one) {
  if (std::ranges::find(CharacterGallery, one.CharacterId, &UserCharacterGallery::CharacterId) != CharacterGallery.end()) return;
  const int personId = Get<Characters>().ListByKey(one.CharacterId)->PersonId;
  CharacterGallery.push_back({.Id = one.CharacterId, .UserId = User().UserId, .PersonId = personId, .CharacterId = one.CharacterId});
  // The first variant a player gets becomes the profile icon, as long as none is set.
  if (!User().UserProfileIconId) User().UserProfileIconId = one.CharacterId;
}

// Effects and their initial values are random.
void Player::DrawEffects(UserStill& one) {
  const auto row = Get<Stills>().ListByKey(one.StillId);
  const bool isRare = row->Rarity >= GetInt("STILL_CONFIRM_RARITY");
  std::vector<const StillEffectGroupT*> choice;
  // Candidates have the still's effect type; those marked IsHighRare are open to rare stills only.
  for (auto& group : Get<StillEffectGroups>())
    if (group.EffectType == row->EffectType && (isRare || !group.IsHighRare)) choice.push_back(&group);
  const auto draw = [&](int& effectId, int& value) {
    // Both stay 0 if there are no candidates left.
    effectId = value = 0;
    if (choice.empty()) return;
    const auto drawn = choice.begin() + Engine::Random::Range(0, static_cast<int>(choice.size()));
    effectId = (*drawn)->StillEffectId;
    // Removed after its id was read, so that the second draw can't pick the same group again.
    choice.erase(drawn);
    // The table needs a row for each effect that can be drawn at this rarity, as the result is
    // used unchecked.
    const auto first = std::ranges::find_if(Get<StillEffectInitialValues>(), [&](auto& each) {
      return each.StillEffectId == effectId && each.Rarity == row->Rarity;
    });
    // The upper bound of Range is exclusive, hence the + 1: values from 3 to 5 are drawn with
    // Range(3, 6).
    value = row->IsGacha ? Engine::Random::Range(first->MinValueGacha, first->MaxValueGacha + 1)
                         : Engine::Random::Range(first->MinValue, first->MaxValue + 1);
  };
  draw(one.StillEffectId1, one.StillEffectValue1);
  if (isRare) draw(one.StillEffectId2, one.StillEffectValue2);
}

void Player::AddStill(int stillId) {
  const int userId = User().UserId;
  UserStill one{.UserId = userId, .StillId = stillId, .Level = 1};
  DrawEffects(one);

  // The gallery keeps one entry per kind of still, however many copies are owned. The first entry
  // gets wallpaper position 1, later ones 0.
  auto& gallery = Holdings->UserStillGalleries;
  if (std::ranges::find(gallery, stillId, &UserStillGallery::StillId) == gallery.end())
    gallery.push_back({.Id = ++LastId, .UserId = userId, .StillId = stillId, .WallpaperPosition = gallery.empty()});
  // Drawn after the gallery entry's id, so that LastId ends up as the id of the still.
  one.Id = ++LastId;
  Holdings->UserStills.push_back(one);
}

// ---------------------------------------------------------------- levels and stamina

void Player::SetLevel(int level) {
  // The new maximum must be set before the stamina is filled. With a maximum of 60, 20 points
  // become 60, while 80 remain 80; in both cases no recovery is pending.
  User().Level = level;
  User().MaxActionPoint = Velnor::PlayerLevelsExtensions::FindRecordFromLevel(level)->MaxActionPoint;
  SetActionPoints(std::max(User().ActionPoint, User().MaxActionPoint));
}

void Player::AddExp(int exp) {
  using namespace Velnor::PlayerLevelsExtensions;
  User().Exp = Add(User().Exp, exp);
  // The number of rows serves as the highest level, which requires levels numbered from 1 without
  // gaps.
  const int last = Get<PlayerLevels>().ListLength();
  // Several levels can be gained at once, with a single refill. The level never drops here, and at
  // the last one there are no more refills.
  if (const int level = std::min(FindLevelFromExp(User().Exp), last); level > User().Level) SetLevel(level);
}

void AddExp(UserCharacter& character, int exp) {
  using namespace Velnor::CharacterLevelsExtensions;
  character.Exp = Add(character.Exp, exp);
  // If the experience suffices for level 45 but the maximum is 40, the level is 40. It catches up
  // at the next call after a limit break has raised the maximum.
  character.Level = std::min(GetLevel(character.Rarity, character.Exp), GetMaxLevel(character.Rarity, character.LimitBreak));
}

// Multiplied as double, so many points can't overflow an int.
static TimeSpan RecoveryTime(int points) { return TimeSpan::FromSeconds(double(points) * GetInt("ACTION_POINT_RECOVERY_TIME")); }

// Recovery starts afresh from now, and progress towards the next point is lost. At 47 of 50
// points, the stamina is full after three recovery times.
void Player::SetActionPoints(int count) {
  auto& user = User();
  user.ActionPoint = count;
  user.ActionPointRecoveredAt.reset();
  if (count < user.MaxActionPoint) user.ActionPointRecoveredAt = DateTime::Now() + RecoveryTime(user.MaxActionPoint - count);
}

// Nothing runs in the background: the points are derived from the time left until the stamina is
// full. At 300 seconds per point and 700 seconds left, 3 points are missing, so 47 of 50 are
// there.
void Player::RecoverActionPoints() {
  auto& user = User();
  if (!user.ActionPointRecoveredAt) return;
  const TimeSpan left = *user.ActionPointRecoveredAt - DateTime::Now(), one = RecoveryTime(1);
  // Rounded up, because a partly recovered point is still missing. Once the time has passed,
  // nothing is.
  const int64_t missing = std::max<int64_t>(0, (left.ticks + one.ticks - 1) / one.ticks);
  // Without this, the player would lose points already recovered.
  if (missing > user.MaxActionPoint - user.ActionPoint) return SetActionPoints(user.ActionPoint);  // the clock was set back
  user.ActionPoint = user.MaxActionPoint - static_cast<int>(missing);
  if (missing == 0) user.ActionPointRecoveredAt.reset();
}

// Keeps the progress towards the next recovered point.
void Player::PayActionPoints(int count) {
  auto& user = User();
  // Compares with the stored points, so RecoverActionPoints should have been called before.
  Require(count >= 0 && user.ActionPoint >= count, AppResultCode::UserActionPointShorten);
  // No recovery is pending, so there is no progress to keep. Whoever had more than the maximum may
  // still be at or above it afterwards, and then no recovery starts.
  if (!user.ActionPointRecoveredAt) return SetActionPoints(user.ActionPoint - count);
  // Each point paid moves the time when the stamina is full back by one recovery time, which
  // preserves the started one.
  user.ActionPoint -= count;
  *user.ActionPointRecoveredAt = *user.ActionPointRecoveredAt + RecoveryTime(count);
}

void Player::AddActionPoints(int count) {
  auto& user = User();
  // This general limit is separate from the maximum of the player's level, which may be exceeded
  // here.
  Require(user.ActionPoint + count <= GetInt("MAX_ACTION_POINT"), AppResultCode::UserActionPointOverflow);
  user.ActionPoint += count;
  // Below the maximum the recovery time is set, as the methods above ensure, so it can be brought
  // forward by the points added.
  if (user.ActionPoint >= user.MaxActionPoint) user.ActionPointRecoveredAt.reset();
  else *user.ActionPointRecoveredAt = *user.ActionPointRecoveredAt - RecoveryTime(count);
}
