/*
 * Decides matches between fighters, moves them on the ladder, and handles prices, earnings, the
 * season boost and daily rewards. The ladder belongs to the server, the NPCs and their rooms come
 * from content read at registration, and counters and history are kept with each player. Arena
 * joins these: it turns a place into a fighter id, and that into a player or an NPC. A match runs
 * from checking the challenge through payment, joining the ladder and a random result to a
 * possible swap, then earnings and history. Daily counters are brought up to date on request, so
 * handlers that need them call BeginDay first.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "common/constants/characters.h"
#include "common/constants/missions.h"
#include "common/constants/player.h"
#include "common/constants/pvp.h"
#include "common/constants/quests.h"
#include "common/constants/reasons.h"
#include "common/game_constants.h"
#include "common/utility.h"
#include "datastore/parameter_calculator.h"
#include "datastore/player_levels.h"
#include "engine/base/random.h"
#include "handlers.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/master_utility.h"
#include "masterdata/tables/boost_stills.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/pvp.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/vip.h"
#include "net/endpoints/pvp.h"

// PvP matches. The ladder is the ranking of all NPCs and of every player who has ever fought. A player who beats a
// higher-ranked opponent changes places with him.

using namespace Server::Models;
using namespace Server::Const;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Orsik::Network::Record;
using Server::AppResultCode;
using Velnor::Constants::GetInt;
using Velnor::Model::Add;
using Velnor::Model::Multiply;
using Kind = AppConst::MissionSubCategory;
using Effect = AppConst::BoostStillEffectCategory;

namespace {

// The ladder contains fighter ids: firstPlayer + user id for players, and the NPC's id, which is smaller, for NPCs. PvpRanking::Id is
// place * perPlace + fighter id, so that a challenge is refused if the opponent's place has changed since.
constexpr int firstPlayer = 1000, perPlace = 100'000;

// Ids must be above 0, which stands for an empty place, and below firstPlayer. CharacterIds needs
// at least one entry, since the first one serves as the icon and selects the room. Matches don't
// change these records, so wins and losses stay as written in the content.
struct Npc {
  int32_t Id{};
  Orsik::Network::String Nickname;
  int32_t Level{};
  List<int32_t> CharacterIds;
  int32_t TotalWin{}, TotalLose{};
  WIRE(Id, Nickname, Level, CharacterIds, TotalWin, TotalLose)
};
struct RoomThing {
  int32_t InteriorId{};
  Orsik::Network::String Position;
  int32_t Direction{};
  WIRE(InteriorId, Position, Direction)
};
struct Room {  // house of the NPCs whose first character belongs to this team
  int32_t TeamId{};
  Orsik::Network::String Name;
  int32_t Extension{};
  List<RoomThing> Interiors;
  WIRE(TeamId, Name, Extension, Interiors)
};
// ProfileTexts must not be empty, because an NPC's text is chosen by its id modulo their number.
// Rooms needs an entry for the team of each NPC's first character.
struct Content {
  List<Npc> Npcs;
  List<Orsik::Network::String> ProfileTexts;
  List<Room> Rooms;
  WIRE(Npcs, ProfileTexts, Rooms)
};

// Power leaves out the season boost and is what gets stored with the player. BoostedPower includes
// it, and decides matches and appears in rankings. UserCharacterIds stays empty for NPCs.
struct Team {
  List<int64_t> UserCharacterIds;
  List<int32_t> CharacterIds;
  int Power = 0, BoostedPower = 0;
};

// A kind without an entry counts as 0.
int CountDeeds(const Player& player, int kind) {
  const auto deed = std::ranges::find(player.Deeds, kind, &Deed::Kind);
  return deed == player.Deeds.end() ? 0 : deed->Count;
}

// ---------------------------------------------------------------- season boost

constexpr std::pair<int32_t BoostStill::*, int32_t BoostStill::*> boostStills[] = {{&BoostStill::StillId1, &BoostStill::StillValue1},
                                                                                   {&BoostStill::StillId2, &BoostStill::StillValue2},
                                                                                   {&BoostStill::StillId3, &BoostStill::StillValue3},
                                                                                   {&BoostStill::StillId4, &BoostStill::StillValue4},
                                                                                   {&BoostStill::StillId5, &BoostStill::StillValue5}};

// Returns the first season whose period includes the present moment, as a pointer into the master
// data table, or null between seasons. Callers have to test for null.
const MasterData::BoostStillT* FindSeason() {
  const auto& seasons = Get<MasterData::BoostStills>();
  const auto season = std::ranges::find_if(
      seasons, [](auto& row) { return Velnor::MasterUtility::WithinPeriod(DateTime::Now(), row.StartAt, row.EndAt); });
  return season == seasons.end() ? nullptr : &*season;
}

// Without a season the record is empty. FindBoost also uses the conversion, because the member
// pointers in boostStills belong to BoostStill and not to the table's row type.
Record<BoostStill> ToRecord(const MasterData::BoostStillT* row) {
  using Velnor::MasterUtility::DateTimeFromMaster;
  if (!row) return {};
  return BoostStill{.Id = row->Id, .StartAt = DateTimeFromMaster(row->StartAt), .EndAt = DateTimeFromMaster(row->EndAt),
                    .StillId1 = row->StillId1, .StillValue1 = row->StillValue1, .StillId2 = row->StillId2, .StillValue2 = row->StillValue2,
                    .StillId3 = row->StillId3, .StillValue3 = row->StillValue3, .StillId4 = row->StillId4, .StillValue4 = row->StillValue4,
                    .StillId5 = row->StillId5, .StillValue5 = row->StillValue5, .BoostStillEffectId1 = row->BoostStillEffectId1,
                    .BoostStillEffectId2 = row->BoostStillEffectId2, .BoostStillEffectId3 = row->BoostStillEffectId3,
                    .BoostStillEffectId4 = row->BoostStillEffectId4};
}

// Comparing the season's id makes a draw from an earlier season count as none, so nothing has to
// be reset when a season changes.
bool HasDrawn(const Player& player, const MasterData::BoostStillT& season) {
  return player.BoostStill && player.BoostStill->BoostStillId == season.Id;
}

// Bonus in percent for an effect category, from the season's stills that the player owns.
int FindBoost(const Player& player, int category) {
  const auto* season = FindSeason();
  if (!season || !HasDrawn(player, *season)) return 0;
  // A drawn effect has a single category, so a player has a bonus in one category at most, and
  // requests for others give 0.
  const auto effect = Get<MasterData::BoostStillEffects>().ListByKey(player.BoostStill->BoostStillEffectId);
  if (!effect || effect->Category != category) return 0;
  const auto record = ToRecord(season);
  int sum = 0;
  for (auto [still, value] : boostStills)
    if (std::ranges::count(player.Holdings->UserStills, (*record).*still, &UserStill::StillId)) sum += (*record).*value;
  // Owned stills worth 2 and 3 with a scale of 2 give (2 + 3) * 2 = 10 percent. A still counts
  // once, however many entries the player has for it.
  return sum * effect->Scale;
}

// ---------------------------------------------------------------- teams

Velnor::Model::ParameterMap Strength(int characterId, int rarity, int level, int rank) {
  return Velnor::Model::Character::ParameterCalculator::CalcCharacterParameter(Velnor::MasterCharacterId(characterId), rarity, level, rank);
}
// Battle power, on the same scale as that of the decks.
int PowerOf(const Velnor::Model::ParameterMap& strength) {
  // The rates are per mille: a parameter of 200 at a rate of 1500 adds 300.
  int power = 0;
  for (auto& row : Get<MasterData::CharacterBattlePowerRates>())
    power = Add(power, Multiply(row.ParameterRate, strength[AppConst::BaseParameters(row.Type)]) / 1000);
  return power;
}

// The player's strongest characters, as many as his level allows.
Team FindTeam(const Player& player) {
  // The pointers lead into the player's holdings, which must not change while this list is in use.
  std::vector<std::pair<Velnor::Model::ParameterMap, const UserCharacter*>> all;
  for (auto& one : player.Holdings->UserCharacters) all.emplace_back(Strength(one.CharacterId, one.Rarity, one.Level, one.Rank), &one);
  // Ranks by power without the boost, so the season doesn't influence who is chosen.
  std::ranges::sort(all, std::greater(), [](auto& one) { return PowerOf(one.first); });
  std::set<int> persons;  // one variant of each character first, as in the decks; others fill the remaining places
  decltype(all) further;
  // Relies on the descending order: the first variant seen of a person is the strongest and stays.
  // With A 500, A 450, B 400 and C 300, three places go to A 500, B 400 and C 300, and a fourth
  // goes to A 450, although it is stronger than B.
  std::erase_if(all, [&](auto& one) {
    if (persons.insert(Get<MasterData::Characters>().ListByKey(one.second->CharacterId)->PersonId).second) return false;
    further.push_back(one);
    return true;
  });
  all.insert(all.end(), further.begin(), further.end());
  const int most = Velnor::PlayerLevelsExtensions::FindRecordFromLevel(player.User().Level)->MaxPvpMember;
  // The min lets the list shrink but not grow, as added elements would hold null pointers.
  all.resize(std::min<std::size_t>(all.size(), most));

  Team team;
  const int attack = FindBoost(player, Effect::Atk), hp = FindBoost(player, Effect::Hp);
  for (auto& [strength, one] : all) {
    team.UserCharacterIds.push_back(one->Id);
    team.CharacterIds.push_back(one->CharacterId);
    // Has to come before the next lines, which change the strength in place. An attack of 200 with
    // a bonus of 10 percent becomes 220 and then counts only towards BoostedPower.
    team.Power = Add(team.Power, PowerOf(strength));
    strength.Attack = Add(strength.Attack, Multiply(strength.Attack, attack) / 100);
    strength.Hp = Add(strength.Hp, Multiply(strength.Hp, hp) / 100);
    team.BoostedPower = Add(team.BoostedPower, PowerOf(strength));
  }
  return team;
}

Team FindTeam(const Npc& npc) {
  Team team{.CharacterIds = npc.CharacterIds};
  // The members share the NPC's level and have their initial rarity and rank 0. Each id must exist
  // in the master data.
  for (const int id : npc.CharacterIds) {
    const auto row = Get<MasterData::Characters>().ListByKey(id);
    team.Power = Add(team.Power, PowerOf(Strength(id, row->InitialRarity, npc.Level, 0)));
  }
  // NPCs get no season boost, so both values are equal.
  team.BoostedPower = team.Power;
  return team;
}

int FindRank(int totalPoints) {
  const auto& ranks = Get<MasterData::PvpRanks>();
  // Counts the thresholds reached. With 100, 300 and 600, a total of 300 reaches two and gives
  // rank 3. The min below keeps the result at the last rank once all are reached.
  const auto passed = std::ranges::count_if(ranks, [=](auto& row) { return row.NextRankPoint <= totalPoints; });
  return std::min(static_cast<int>(passed) + 1, ranks.ListLength());
}

// ---------------------------------------------------------------- daily plays and rewards

// Resets plays and rewards at a fixed hour of the day. Unclaimed rewards don't accumulate.
void BeginDay(Player& player) {
  UserPvp& own = *player.Pvp;
  const DateTime now = DateTime::Now(), hour = DateTime::Today().AddHours(GetInt("PVP_REWARD_UPDATE_TIME"));
  // With an update hour of 5, the next reset is today at 5:00 if it is 3:00 now, and tomorrow at
  // 5:00 if it is 6:00.
  const DateTime next = now < hour ? hour : hour.AddDays(1);
  // The new time is derived from now and not from the old one, so several missed days make a
  // single reset.
  if (own.NextTicketUpdatedAt <= now) {
    own.PlayCount = own.FreePlayCount = 0;
    own.NextTicketUpdatedAt = next;
  }
  // The latest reset that has already passed.
  const DateTime last = next.AddDays(-1);
  // Before the first match the reward time keeps moving ahead, so that the first reward is due at
  // the reset after it. Later an overdue time is pulled up to the latest reset, which leaves one
  // reward: due on Monday and visited on Thursday after the hour, it becomes Thursday, and after
  // the claim Friday.
  if (!CountDeeds(player, Kind::PvpPlay)) own.NextRewardUpdatedAt = next;
  else if (own.NextRewardUpdatedAt < last) own.NextRewardUpdatedAt = last;
}

// Pays for a match. The first ones of a day are free. Refuses the request if the client has shown another price.
void PayPlay(Player& player, int shownPrice) {
  using Ticket = MasterData::PvpTicketT;
  // Finds the highest level in the table that the player has reached. With rows for 0, 3 and 5, a
  // player of VIP level 4 uses those of level 3.
  int level = 0;
  for (auto& row : Get<MasterData::PvpTickets>())
    if (row.VipLevel <= player.User().VipLevel) level = std::max(level, row.VipLevel);
  std::vector<Ticket> rows;
  for (auto& row : Get<MasterData::PvpTickets>())
    if (row.VipLevel == level) rows.push_back(row);
  // PlayCount in the rows starts at 1, the index at 0, so prices[n] is the price after n matches
  // on that day.
  const auto prices = Velnor::Utility::CreateTable(0, rows, [](const Ticket& row) { return row.PlayCount - 1; }, &Ticket::Crystal);

  UserPvp& own = *player.Pvp;
  // The number of zero prices is the number of free matches. With 0, 0, 0, 10, 20 three are free,
  // the fourth costs prices[3] = 10, and a sixth is refused.
  if (own.FreePlayCount < std::ranges::count(prices, 0)) {
    ++own.FreePlayCount;
  } else {
    // Must come before the next line, which uses PlayCount as an index.
    Require(own.PlayCount < std::ssize(prices), AppResultCode::PvpMaxPlayCount);
    Require(shownPrice == prices[own.PlayCount], AppResultCode::InvalidPrice);
    player.PayCrystals(shownPrice, AppConst::HardCurrencyConsumedReasonIds::Pvp);
  }
  // Includes the free matches, since otherwise the index into the prices would lag behind.
  ++own.PlayCount;
}

// Grants points and experience for a match, with the bonuses of VIP level and season boost.
void Earn(Player& player, bool isWin) {
  // The result is used without a test, so the table needs a row for each VIP level that players
  // can have.
  const auto vip = std::ranges::find(Get<MasterData::VipLevels>(), player.User().VipLevel, &MasterData::VipLevelT::Level);
  const auto share = [&](int amount, int rate, int boost) {  // rate: per mille; boost: effect category, its bonus is in percent
    // Divides once, at the end, so that rounding down happens only once: 60 points at a rate of
    // 1200 with a bonus of 10 percent give 60 * 1200 * 110 / 100000 = 79. The 64-bit product
    // leaves room for large rates.
    return static_cast<int>(int64_t{amount} * rate * (100 + FindBoost(player, boost)) / 100'000);
  };
  // Describe estimates the points of NPCs with the same 60 and 20, so change them together.
  const int points = share(isWin ? 60 : 20, vip->PvpPointRate, Effect::PvpPoint);
  player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::PvpPoint, points);
  player.Pvp->TotalPvpPoint = Add(player.Pvp->TotalPvpPoint, points);
  // The rank follows from the total ever earned, not from the currency held, and needs the total
  // updated first.
  player.Pvp->PvpRank = FindRank(player.Pvp->TotalPvpPoint);
  player.AddExp(share(isWin ? 40 : 15, vip->PvpExpRate, Effect::Exp));
  // Counted for wins and losses alike. Losses are not stored, but derived as matches minus wins,
  // and the first match also makes the player eligible for rewards.
  player.Do(Kind::PvpPlay);
  if (isWin) player.Do(Kind::PvpWin);
}

// ---------------------------------------------------------------- ladder and matches

struct Arena {
  // Held by reference, so the server must outlive every copy of the arena. Copies have their own
  // content, but share the ladder and the players through it.
  GameServer& server;
  Content content;

  // Fills an empty ladder with the NPCs in the order of the content. Once it has entries, NPCs
  // added to the content don't join it. The reference is to the server's own list, so const
  // methods can change places through it.
  List<int32_t>& Ladder() const {
    auto& ladder = server.PvpLadder();
    if (ladder.empty())
      for (auto& npc : content.Npcs) ladder.push_back(npc.Id);
    return ladder;
  }
  int FindPlace(const Player& player) const {  // from 1; 0: has never fought
    const auto& ladder = Ladder();
    const auto own = std::ranges::find(ladder, firstPlayer + player.User().UserId);
    return own == ladder.end() ? 0 : static_cast<int>(own - ladder.begin()) + 1;
  }
  // Returns 0 for a place outside the ladder, which ends loops over places and makes Fight refuse
  // a challenge to such a place.
  int FighterAt(int place) const { return place >= 1 && place <= std::ssize(Ladder()) ? Ladder()[place - 1] : 0; }
  // Null means that the id belongs to no player, and callers then treat it as an NPC's.
  Player* FindPlayer(int fighterId) const {
    for (auto& player : server.Players())
      if (firstPlayer + player.User().UserId == fighterId) return &player;
    return nullptr;
  }
  // Refuses the request for an unknown id, including the 0 of an empty place, so callers can use
  // the result without a test.
  const Npc& FindNpc(int fighterId) const {
    const auto npc = std::ranges::find(content.Npcs, fighterId, &Npc::Id);
    Require(npc != content.Npcs.end(), AppResultCode::PvpOpponentNotFound);
    return *npc;
  }
  Team TeamOf(int fighterId) const {
    const Player* player = FindPlayer(fighterId);
    return player ? FindTeam(*player) : FindTeam(FindNpc(fighterId));
  }

  PvpRanking Describe(int place) const {
    const int fighterId = FighterAt(place);
    // Place 12 and user 34 give 12 * 100000 + 1034 = 1201034. Fighter ids must stay below
    // perPlace, or the two parts couldn't be separated again.
    PvpRanking row{.Id = place * perPlace + fighterId,
                   .UserId = 0,
                   .Rank = place,
                   .ProfileIconCategoryId = AppConst::ProfileIconCategories::Character,
                   .BattlePower = TeamOf(fighterId).BoostedPower};
    if (const Player* player = FindPlayer(fighterId)) {
      const User& user = player->User();
      row.UserId = user.UserId;
      row.PvpRank = player->Pvp->PvpRank;
      row.Nickname = user.Nickname;
      row.ProfileIconReferenceId = user.UserProfileIconId;
      row.Level = user.Level;
      row.TotalWin = CountDeeds(*player, Kind::PvpWin);
      row.TotalLose = CountDeeds(*player, Kind::PvpPlay) - row.TotalWin;
    } else {
      const Npc& npc = FindNpc(fighterId);
      row.PvpInitialNpcId = npc.Id;
      // Uses the points of plain matches without bonuses: 10 wins and 5 losses give 700.
      row.PvpRank = FindRank(60 * npc.TotalWin + 20 * npc.TotalLose);
      row.Nickname = npc.Nickname;
      row.ProfileIconReferenceId = npc.CharacterIds[0];
      row.Level = npc.Level;
      row.TotalWin = npc.TotalWin;
      row.TotalLose = npc.TotalLose;
    }
    // In percent: 3 wins and 1 loss give 75. The max avoids a division by zero for a fighter
    // without matches.
    row.WinRate = Multiply(100, row.TotalWin) / std::max(1, row.TotalWin + row.TotalLose);
    return row;
  }
  List<PvpRanking> Describe(int first, int last) const {
    List<PvpRanking> rows;
    // Callers may pass bounds outside the ladder: from place 4 with 10 on either side, this gives
    // 1 to 14, or fewer if the ladder ends earlier.
    for (int place = std::max(1, first); FighterAt(place) && place <= last; ++place) rows.push_back(Describe(place));
    return rows;
  }

  // Random opponents: three from above and two from below, as far as there are any. The range is wider for lower places.
  List<PvpRanking> FindOpponents(const Player& player) const {
    // A player without a place searches from just below the ladder. Place 50 reaches 8 + 5 = 13
    // places, from 37 to 63. A newcomer to a ladder of 100 starts at 101, reaches 18 and finds 83
    // to 100, all of them above.
    const int count = static_cast<int>(Ladder().size()), own = FindPlace(player), from = own ? own : count + 1, reach = 8 + from / 10;
    std::vector<int> above, below;
    for (int place = std::max(1, from - reach); place <= std::min(count, from + reach); ++place)
      if (place != from) (place < from ? above : below).push_back(place);
    // Removes the place that it returns, so that no opponent is offered twice. The list must not
    // be empty.
    const auto draw = [](std::vector<int>& places) {
      const auto drawn = places.begin() + Engine::Random::Range(0, static_cast<int>(places.size()));
      const int place = *drawn;
      places.erase(drawn);
      return place;
    };
    List<PvpRanking> rows;
    for (int i = 0; i < AppConst::PvpMatchOpponentCount; ++i) {
      auto& wanted = i % 2 == 0 ? above : below;
      // If one side has run out, the other fills in: the player in first place gets opponents from
      // below only. If both are empty, the list stays shorter.
      auto& there = wanted.empty() ? i % 2 == 0 ? below : above : wanted;
      if (!there.empty()) rows.push_back(Describe(draw(there)));
    }
    return rows;
  }

  void ShowRoom(int fighterId, SavePvpResponse& reply) const {
    if (const Player* player = FindPlayer(fighterId)) {
      reply.OpponentUserVuvo = player->House->UserVuvo;
      reply.OpponentUserVuvoLayouts = player->House->UserVuvoLayouts;
      reply.OpponentUserInteriors = player->Holdings->UserInteriors;
      reply.OpponentUserInteriorSettings = player->House->UserInteriorSettings;
      return;
    }
    // An NPC has no house of its own. One is put together from the room for the team of its first
    // character, with ids counted from 1 within this reply.
    const int team = Get<MasterData::Characters>().ListByKey(FindNpc(fighterId).CharacterIds[0])->TeamId;
    const Room& room = *std::ranges::find(content.Rooms, team, &Room::TeamId);
    reply.OpponentUserVuvo = UserVuvo{.Id = 1, .Level = 1, .LayoutNumber = 1, .Extension = room.Extension};
    reply.OpponentUserVuvoLayouts.push_back({.Id = 1, .LayoutNumber = 1, .Name = room.Name});
    auto& owned = reply.OpponentUserInteriors;
    for (auto& thing : room.Interiors) {
      auto kind = std::ranges::find(owned, thing.InteriorId, &UserInterior::InteriorId);
      // Takes the iterator from insert, since the old one may be invalid once the list has grown.
      // Two things with interior 7 share one owned entry with an ItemCount of 2, and get settings
      // with SetNumber 1 and 2.
      if (kind == owned.end()) kind = owned.insert(kind, {.Id = std::ssize(owned) + 1, .InteriorId = thing.InteriorId});
      reply.OpponentUserInteriorSettings.push_back({.Id = std::ssize(reply.OpponentUserInteriorSettings) + 1,
                                                    .UserInteriorId = kind->Id,
                                                    .InteriorId = thing.InteriorId,
                                                    .LayoutNumber = 1,
                                                    .SetNumber = ++kind->ItemCount,
                                                    .Position = thing.Position,
                                                    .Direction = thing.Direction});
    }
  }

  // Adds a match to both players' histories. `theirs`: the opponent's place after the match.
  void Remember(Player& attacker, Player* defender, int theirs, bool isWin, bool hasChanged) const {
    // Describes both sides as they are now, so it has to run after the swap and after Earn. The
    // attacker must already be on the ladder.
    const PvpRanking from = Describe(FindPlace(attacker)), to = Describe(theirs);
    // One record serves both histories. Its id comes from the attacker's counter, and an NPC
    // appears with user id 0, also as the winner.
    const PvpMatchHistory match{.Id = ++attacker.LastId,
                                .AttackerUserId = attacker.User().UserId,
                                .DefenderUserId = to.UserId,
                                .AttackerPvpRankingId = from.Id,
                                .DefenderPvpRankingId = to.Id,
                                .MatchAt = DateTime::Now(),
                                .WinUserId = isWin ? from.UserId : to.UserId,
                                .IsChangeRank = hasChanged,
                                .AttackerRank = from.Rank,
                                .AttackerPvpRank = from.PvpRank,
                                .AttackerNickname = from.Nickname,
                                .AttackerProfileIconCategoryId = from.ProfileIconCategoryId,
                                .AttackerProfileIconReferenceId = from.ProfileIconReferenceId,
                                .DefenderRank = to.Rank,
                                .DefenderPvpRank = to.PvpRank,
                                .DefenderNickname = to.Nickname,
                                .DefenderProfileIconCategoryId = to.ProfileIconCategoryId,
                                .DefenderProfileIconReferenceId = to.ProfileIconReferenceId};
    for (Player* player : {&attacker, defender}) {
      // There is no defender to update if the opponent is an NPC.
      if (!player) continue;
      player->PvpMatches.push_back(match);
      KeepLast(player->PvpMatches, 50);
    }
  }

  SavePvpResponse Fight(Player& player, const SavePvpRequest& request) const {
    // Splits the id that Describe has built: 1201034 is fighter 1034 at place 12.
    const int fighterId = request.PvpRankingId % perPlace, self = firstPlayer + player.User().UserId;
    int theirs = request.PvpRankingId / perPlace;
    Require(fighterId != self, AppResultCode::PvpMatchTargetMyself);
    // Tests for 0 as well, because FighterAt returns 0 for a place outside the ladder and would
    // match an id without a fighter.
    Require(fighterId && FighterAt(theirs) == fighterId, AppResultCode::PvpOpponentUpdated);
    // Comes after the checks, so that a refused challenge costs nothing, and before the ladder
    // changes.
    PayPlay(player, request.Price);
    // A newcomer starts at the bottom. This must precede the search for his place below, which
    // would otherwise give 0.
    if (!FindPlace(player)) Ladder().push_back(self);

    const Team ours = FindTeam(player), rivals = TeamOf(fighterId);
    // 25 % more power wins four matches out of five.
    const double own = std::pow(ours.BoostedPower, 6), other = std::pow(rivals.BoostedPower, 6);
    // Equal powers give 500 winning draws out of 1000. The max prevents a division by zero if both
    // powers are 0, in which case the attacker loses.
    const bool isWin = Engine::Random::Range(0, 1000) < 1000 * own / std::max(1.0, own + other);
    const int place = FindPlace(player);
    // Beating someone lower on the ladder earns points, but moves nobody.
    const bool hasChanged = isWin && theirs < place;
    if (hasChanged) {
      std::swap(Ladder()[theirs - 1], Ladder()[place - 1]);
      // Follows the opponent to his new place. If a player at 15 beats place 12, the opponent is
      // now at 15, and the old value would describe the attacker himself in the history and the
      // reply.
      theirs = place;
    }
    // Comes before the descriptions below, so that they contain the new points, rank and win
    // count.
    Earn(player, isWin);
    player.Pvp->BattlePower = ours.Power;
    Player* rival = FindPlayer(fighterId);
    Remember(player, rival, theirs, isWin, hasChanged);

    SavePvpResponse reply{.PvpRanking = Describe(FindPlace(player)),
                          .PlayerPvpBattleObject = PvpBattleObject{player.User().UserId, player.User().Nickname, ours.BoostedPower,
                                                                   ours.CharacterIds},
                          .OpponentPvpBattleObject = PvpBattleObject{rival ? rival->User().UserId : 0, Describe(theirs).Nickname,
                                                                     rivals.BoostedPower, rivals.CharacterIds},
                          .IsPlayerWin = isWin};
    ShowRoom(fighterId, reply);
    return reply;
  }

  PvpNpcProfile DescribeNpc(int rankingId) const {
    // Ignores the place in the id, so a profile still opens after the NPC has moved.
    const int fighterId = rankingId % perPlace;
    Require(fighterId < firstPlayer, AppResultCode::PvpNotNpc);
    const Npc& npc = FindNpc(fighterId);
    // If the NPC isn't on the ladder, this gives the place after the last, and Describe refuses
    // the request.
    const PvpRanking row = Describe(static_cast<int>(std::ranges::find(Ladder(), fighterId) - Ladder().begin()) + 1);
    // Index 0 stays unused, so that difficulties 1 to 3 can serve as indexes directly.
    std::array<int, 4> cleared{}, mastered{};  // by difficulty, estimated from the opponent's level
    for (auto& episode : Get<MasterData::QuestEpisodes>()) {
      if (episode.Type != AppConst::EpisodeType::Battle || episode.Difficulty > 3) continue;
      cleared[episode.Difficulty] += episode.EnemyLevel <= npc.Level;
      // Complete takes one and a half times the enemy level: an episode of level 20 counts as
      // cleared from level 20 and as complete from 30.
      mastered[episode.Difficulty] += episode.EnemyLevel * 3 / 2 <= npc.Level;
    }
    return {.PvpInitialNpcId = npc.Id,
            .Rank = row.Rank,
            .PvpRank = row.PvpRank,
            .Nickname = npc.Nickname,
            .ProfileIconCategoryId = row.ProfileIconCategoryId,
            .ProfileIconReferenceId = row.ProfileIconReferenceId,
            .Level = npc.Level,
            .BattlePower = row.BattlePower,
            .TotalWin = npc.TotalWin,
            .MemberCount = static_cast<int>(npc.CharacterIds.size()),
            .VuvoLevel = 1 + npc.Level / 4,
            .ProfileText = content.ProfileTexts[npc.Id % content.ProfileTexts.size()],
            .QuestNormalClearCount = cleared[1],
            .QuestHardClearCount = cleared[2],
            .QuestVeryHardClearCount = cleared[3],
            .QuestNormalCompleteCount = mastered[1],
            .QuestHardCompleteCount = mastered[2],
            .QuestVeryHardCompleteCount = mastered[3]};
  }

  GetPvpResponse Show(Player& player) const {
    const Team team = FindTeam(player);
    // Stores the power without the boost, while the reply shows the boosted one.
    player.Pvp->BattlePower = team.Power;
    const auto* season = FindSeason();
    GetPvpResponse reply{.UserCharacterIds = team.UserCharacterIds,
                         .BoostStill = ToRecord(season),
                         .IsDrawBoostStill = season && !HasDrawn(player, *season),
                         .IsReceivePvpReward = CanClaimPvpReward(player),
                         .TotalBattlePower = team.BoostedPower};
    // Players who have never fought have no place, and the reply leaves their ranking empty.
    if (const int place = FindPlace(player)) reply.PvpRanking = Describe(place);
    return reply;
  }
};

// Draws the player's boost effect for this season. The first draw is free.
DrawBoostStillResponse DrawBoost(Player& player, int seasonId) {
  const auto* season = FindSeason();
  // The id tells which season the client has shown, so a draw is refused if that one has ended or
  // been replaced.
  Require(season && season->Id == seasonId, AppResultCode::PvpExpiredBoostStill);
  if (HasDrawn(player, *season))
    player.PayCrystals(GetInt("PVP_BOOST_STILL_PRICE"), AppConst::HardCurrencyConsumedReasonIds::BoostStillDraw);
  const std::array<std::pair<int, int>, 4> effects{{{season->BoostStillEffectId1, season->BoostStillEffectRate1},
                                                    {season->BoostStillEffectId2, season->BoostStillEffectRate2},
                                                    {season->BoostStillEffectId3, season->BoostStillEffectRate3},
                                                    {season->BoostStillEffectId4, season->BoostStillEffectRate4}}};
  const auto drawn = DrawByWeight(effects, &std::pair<int, int>::second);
  // Replaces the earlier effect, so a paid draw doesn't add to it. The power below is calculated
  // afterwards and includes the new effect.
  player.BoostStill = UserBoostStill{1, player.User().UserId, season->Id, drawn->first};
  return {.TotalBattlePower = FindTeam(player).BoostedPower};
}

ReceivePvpRewardResponse ReceiveReward(Player& player, int place) {
  Require(CanClaimPvpReward(player), AppResultCode::NotReceivePvpReward);
  // Counts from the due time and not from now, which keeps the fixed hour. BeginDay must have run
  // before, or a long overdue time would allow several claims in a row.
  player.Pvp->NextRewardUpdatedAt = player.Pvp->NextRewardUpdatedAt.AddDays(1);
  ReceivePvpRewardResponse reply;
  const auto give = [&](auto& reward) {
    player.Send(reward.CategoryId, reward.ReferenceId, reward.ItemCount, AppConst::ReasonIds::ReasonIdPvp, place);
    reply.RewardItems.push_back(ToItem(reward));
  };
  // Two tables contribute: this one by the rank reached with points, the next by the place on the
  // ladder.
  for (auto& reward : Get<MasterData::PvpRankRewards>())
    if (reward.PvpRank == player.Pvp->PvpRank) give(reward);
  // The upper limit is the smaller number, and a lower limit of 0 leaves the range open: 11 to 50
  // includes place 12, and 501 with 0 includes every place from 501 on.
  for (auto& reward : Get<MasterData::PvpRankingRewards>())
    if (reward.UpperLimitRank <= place && (!reward.LowerLimitRank || place <= reward.LowerLimitRank)) give(reward);
  return reply;
}

}  // namespace

int FindBattlePower(const Player& player) { return FindTeam(player).Power; }

bool CanClaimPvpReward(const Player& player) {
  // Also correct without a preceding BeginDay, which moves an overdue time only to a moment that
  // has passed as well.
  return CountDeeds(player, Kind::PvpPlay) && player.Pvp->NextRewardUpdatedAt <= DateTime::Now();
}

std::function<void(const Player&, GetUserProfileResponse&)> FindPvpProfile(GameServer& server) {
  // The returned function owns its arena, so the content is read once and not for each profile.
  // Team and place are worked out anew on each call.
  return [arena = Arena{server, server.ReadLive<Content>("pvp")}](const Player& player, GetUserProfileResponse& profile) {
    const Team team = FindTeam(player);
    profile.PvpRank = player.Pvp->PvpRank;
    profile.PvpDeckMemberValue = static_cast<int>(team.CharacterIds.size());
    profile.PvpRankingRank = arena.FindPlace(player);
    profile.PvpRankingTotalPower = team.BoostedPower;
    profile.PvpRankingTotalWin = CountDeeds(player, Kind::PvpWin);
  };
}

void RegisterPvpHandlers(GameServer& server) {
  using namespace Server::Pvp;
  // The handlers copy this local variable, as they are used after the function has returned.
  const Arena arena{server, server.ReadLive<Content>("pvp")};
  server.On(PvpGetPvpPost, [arena](Player& player) {
    BeginDay(player);
    return arena.Show(player);
  });
  server.On(PvpDrawBoostStillPost, [](Player& player, const auto& request) { return DrawBoost(player, request.BoostStillId); });
  server.On(PvpGetOpponentPost, [arena](Player& player) { return GetOpponentResponse{arena.FindOpponents(player)}; });
  server.On(PvpSavePvpPost, [arena](Player& player, const auto& request) {
    // PayPlay reads the daily counters, so yesterday's must be cleared first.
    BeginDay(player);
    return arena.Fight(player, request);
  });
  server.On(PvpGetPvpNpcProfilePost, [arena](Player&, const auto& request) {
    return GetPvpNpcProfileResponse{arena.DescribeNpc(request.PvpRankingId)};
  });
  server.On(PvpGetPvpRankingPost, [arena](Player& player) {
    constexpr int top = 100, around = 10;
    GetPvpRankingResponse reply{.TopPvpRankings = arena.Describe(1, top)};
    const int place = arena.FindPlace(player);
    // Players who have never fought see only the top of the ladder.
    if (!place) return reply;
    reply.MyPvpRankings = arena.Describe(place - around, place + around);
    reply.UserPvpRanking = arena.Describe(place);
    return reply;
  });
  server.On(PvpGetPvpMatchHistoryPost, [](Player& player) { return GetPvpMatchHistoryResponse{player.PvpMatches}; });
  server.On(PvpReceivePvpRewardPost, [arena](Player& player) {
    // Limits missed rewards to one before the claim is checked.
    BeginDay(player);
    return ReceiveReward(player, arena.FindPlace(player));
  });
}
