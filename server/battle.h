#pragma once
#include <algorithm>
#include <array>
#include <set>

#include "common/constants/quests.h"
#include "common/game_constants.h"
#include "handlers.h"

// Rules that all quest types share. A battle is started here, fought on the client, and saved with its result; or it is skipped.
namespace Battles {

using namespace Server::Models;
using namespace Server::Const;
using Orsik::Network::List;
using Server::AppResultCode;
using State = AppConst::EpisodeState;
using Type = AppConst::QuestType;
using Members = std::vector<UserCharacter*>;
using Missions = std::array<bool, AppConst::QuestMissionNum>;  // true: cleared

// The columns that the tables of all quest types have in common, with the drops and rewards of the quest.
struct Battle {
  struct Drop {
    CommonItem item;
    int normalWeight, rareWeight;
  };
  struct Reward {
    int mission;  // AppConst::MissionNumber
    CommonItem item;
  };
  Type type;
  int id, actionPoint, playerExp, characterExp, gold, timeLimit;  // timeLimit: seconds
  int normalDraws, normalRate, rareDraws, rareRate;  // number of drop draws, and the chance in percent that a draw yields an item
  std::string stage;
  std::array<int, AppConst::QuestMissionNum> missions;
  std::vector<Drop> drops{};
  std::vector<Reward> rewards{};

  // Picks the quest's own rows from all drops and rewards.
  Battle(Type type, const auto& row, const auto& allDrops, auto questOfDrop, const auto& allRewards, auto questOfReward)
      : type(type), id(row.Id), actionPoint(row.ActionPoint), playerExp(row.PlayerExp), characterExp(row.CharacterExp),
        gold(row.Gold), timeLimit(row.ClearLimitTime), normalDraws(row.MaxNormalDropItemCount),
        normalRate(row.NormalDropItemRate), rareDraws(row.MaxRareDropItemCount), rareRate(row.RareDropItemRate),
        stage(row.StageName), missions{row.QuestMissionId1, row.QuestMissionId2, row.QuestMissionId3} {
    for (auto& drop : allDrops)
      if (drop.*questOfDrop == id)
        drops.push_back({ToItem(drop), drop.NormalDropItemWeight, drop.RareDropItemWeight});
    for (auto& reward : allRewards)
      if (reward.*questOfReward == id)
        rewards.push_back({reward.MissionNumber, ToItem(reward)});
  }
};

int VipTotal(const Player& player, int type);  // total effect of the player's VIP level; type: AppConst::VipEffectType

Members FindMembers(Player& player, int deckId);
// Returns the running battle. Refuses the request if it has another id or type.
Play& FindPlay(Player& player, int64_t id, int type);

// Takes the stamina for a battle and draws its drops. They are granted when the battle is won.
Play Begin(Player& player, const Battle& battle);
// Refuses impossible results, such as negative counts.
void Check(const QuestBattleResult& result, const Battle& battle, const Members& members);
Missions FindMissions(const Battle& battle, const QuestBattleResult& result, const Members& members, const Play& play);
int FindClearRank(const Battle& battle, const QuestBattleResult& result, const Members& members);
// Grants the quest's rewards for a mission, see AppConst::MissionNumber.
void Reward(Player& player, const Battle& battle, int mission);
// Grants experience and gold, and counts the victory for missions. Rates are in percent.
void Earn(Player& player, const Battle& battle, const Members& members, int times = 1, int expRate = 100, int goldRate = 100);
void Grant(Player& player, const List<CommonItem>& items);
// Skips a quest `count` times. Uses free skips first, then tickets, and returns the drops of each run. Refuses the request if
// `actionPoint`, the stamina cost shown by the client, is wrong.
List<List<CommonItem>> Skip(Player& player, const Battle& battle, int deckId, int count, int actionPoint, int ticketCategory);

// Adds the missing records of unlocked quests: those without a predecessor, and those whose predecessor is cleared.
template <class Record>
void OpenNext(const auto& quests, auto unlockedBy, List<Record>& own, int32_t Record::*questId, auto makeRecord) {
  const auto find = [&](int id) { return std::ranges::find(own, id, questId); };
  for (auto& quest : quests) {
    const auto before = find(quest.*unlockedBy);
    const bool isOpen = !(quest.*unlockedBy) || (before != own.end() && before->State >= State::Cleared);
    if (isOpen && find(quest.Id) == own.end()) own.push_back(makeRecord(quest));
  }
}

// Lists the quests that drop each item, without duplicates.
void AddPlaces(List<ItemPlace>& places, int function, const auto& drops, auto questOfDrop) {
  std::set<std::pair<int, int>> known;
  for (auto& drop : drops)
    if (drop.CategoryId == AppConst::Category::Item && known.emplace(drop.*questOfDrop, drop.ReferenceId).second)
      places.push_back({drop.ReferenceId, function, drop.*questOfDrop});
}

// ---------------------------------------------------------------- quest progress

// Starts a battle, or returns the one that is already running: the client may have lost the response, or restarted.
template <class Reply>
Reply Start(Player& player, const Battle& battle, int deckId, auto& progress) {
  FindMembers(player, deckId);
  auto& play = player.Play;
  if (!play || play->Type != battle.type || play->QuestId != battle.id) play = Begin(player, battle);
  play->DeckId = deckId;
  if (progress.State < State::NotCleared) progress.State = State::NotCleared;
  return Reply{play->Id, play->NormalDropItemCount, play->RareDropItemCount};
}

// Marks the quest and these missions as cleared, and grants each reward once. Returns whether it is the quest's first clear.
bool Clear(Player& player, const Battle& battle, auto& progress, const Missions& missions) {
  const bool isFirst = progress.State < State::Cleared;
  if (isFirst) Reward(player, battle, AppConst::MissionNumber::FirstClearMission);
  int32_t* marks[] = {&progress.IsClearMission1, &progress.IsClearMission2, &progress.IsClearMission3};
  int cleared = 0;
  for (int i = 0; i < AppConst::QuestMissionNum; ++i) {
    if (missions[i] && !std::exchange(*marks[i], 1)) Reward(player, battle, i + 1);
    cleared += *marks[i];
  }
  const bool isComplete = cleared == AppConst::QuestMissionNum;
  if (isComplete && progress.State != State::Complete) Reward(player, battle, AppConst::MissionNumber::CompleteMission);
  progress.State = isComplete ? State::Complete : State::Cleared;
  return isFirst;
}

// Ends the running battle and grants its rewards, if it was won.
template <class Reply>
Reply Save(Player& player, const Battle& battle, const QuestBattleResult& result, auto& progress) {
  const Play play = *player.Play;
  player.Play = {};
  const Members members = FindMembers(player, play.DeckId);
  Check(result, battle, members);
  Reply reply;
  if (!result.StageClearState) return reply;

  reply.QuestClearRankId = FindClearRank(battle, result, members);
  const int best = static_cast<std::optional<int>>(progress.BestQuestClearRankId).value_or(0);
  progress.BestQuestClearRankId = best ? std::min(best, reply.QuestClearRankId) : reply.QuestClearRankId;
  reply.IsFirstClear = Clear(player, battle, progress, FindMissions(battle, result, members, play));
  Earn(player, battle, members);
  Grant(player, play.Drops);
  reply.DropItems = play.Drops;
  return reply;
}

}  // namespace Battles
