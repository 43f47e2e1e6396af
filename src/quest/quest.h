#pragma once
#include <optional>
#include <string>
#include <vector>

#include "common/constants/quests.h"
#include "engine/core/task.h"
#include "net/records.h"

namespace MasterData { struct EnemyT; }

namespace Velnor {

using namespace Server::Const;
using Server::Models::CommonItem;
using Server::Models::ToItem;

// Identifies a quest and the list from which it was chosen. The screens pass it on: list, deck, battle, result, and back to the list.
struct QuestOrigin {
  AppConst::QuestType Type = AppConst::QuestType::QuestStory;
  int QuestId = 0, ScheduleId = 0;  // ScheduleId: chapter, or schedule of an event, daily or advent quest
  AppConst::Difficulty Difficulty = AppConst::Difficulty::Normal;
  AppConst::DayOfWeek DayOfWeek = AppConst::DayOfWeek::None;  // daily quests: the weekday on which the list was opened
  bool operator==(const QuestOrigin&) const = default;
};

// Response to the start of a quest: its transaction and the number of its drops.
struct BattleStartResultData {
  int64_t TransactionId = 0;
  int NormalDropItemCount = 0, RareDropItemCount = 0;
  bool IsSuccess = false;
};

// Arguments of the season screen: the season to show, and whether to ask the player for a review.
struct SeasonArguments {
  int SeasonId = 0;  // 0: the newest
  bool IsShowReviewDialog = false;
};

// Quest of any type, with the player's progress. Built from the master tables or from the server's records.
struct Quest {
  std::string SeasonName, ChapterName, Name, StageName;  // Name: of the episode or schedule
  int ChapterNo = 0, No = 0, EnemyLevel = 0, TotalPower = 0, ActionPoint = 0, ClearLimitTime = 0, ListBgmCueId = 0, StageBgmCueId = 0;
  AppConst::EpisodeState State{};
  int Difficulty = 0;
  struct Mission {
    int Number = 0;  // 0: first clear; 1 to 3: missions; 99: all three missions
    std::string Description;
    CommonItem Reward;
    bool IsClear = false;
  };
  std::vector<Mission> Missions;
  std::vector<CommonItem> Drops;  // in display order
};

std::string DifficultyName(int difficulty);
std::optional<Quest> FindQuest(const QuestOrigin& origin);
Engine::InvalidOperation MissingQuest(const QuestOrigin& origin);  // returns the exception to throw if FindQuest() finds nothing
std::optional<int> CountPlaysLeft(const QuestOrigin& origin);  // today; empty: limited only by stamina
bool IsOpenNow(const QuestOrigin& origin);                     // its event or advent is running, or its daily quest has plays left
void GoToList(const QuestOrigin& origin);   // opens the list that the quest was chosen from
void GoToDeck(const QuestOrigin& origin);
Engine::Task<> ShowMissionsOf(QuestOrigin origin);  // dialog with missions and rewards
Engine::Task<std::optional<MasterData::EnemyT>> FindBoss(std::string stageName);  // without a boss, the enemy with the most HP

}  // namespace Velnor
