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

// Which quest, and the list it was chosen from: the one argument that travels from the list to the deck, the battle, its result
// and back.
struct QuestOrigin {
  AppConst::QuestType Type = AppConst::QuestType::QuestStory;
  int QuestId = 0, ScheduleId = 0;  // the chapter, or the schedule of an event, a daily or an advent quest
  AppConst::Difficulty Difficulty = AppConst::Difficulty::Normal;
  AppConst::DayOfWeek DayOfWeek = AppConst::DayOfWeek::None;  // of daily quests: the day that the list was opened for
  bool operator==(const QuestOrigin&) const = default;
};

// What a started quest is known by, and what it promises.
struct BattleStartResultData {
  int64_t TransactionId = 0;
  int NormalDropItemCount = 0, RareDropItemCount = 0;
  bool IsSuccess = false;
};

// Which season of the story is shown, and whether the player is asked for his opinion of the game.
struct SeasonArguments {
  int SeasonId = 0;  // 0: the newest
  bool IsShowReviewDialog = false;
};

// A quest of any kind, a master row or a server's record, together with the player's progress.
struct Quest {
  std::string SeasonName, ChapterName, Name, StageName;  // Name: the episode's, or that of the schedule
  int ChapterNo = 0, No = 0, EnemyLevel = 0, TotalPower = 0, ActionPoint = 0, ClearLimitTime = 0, ListBgmCueId = 0, StageBgmCueId = 0;
  AppConst::EpisodeState State{};
  int Difficulty = 0;
  struct Mission {
    int Number = 0;  // 0 the first clear, 1 to 3, 99 all three
    std::string Description;
    CommonItem Reward;
    bool IsClear = false;
  };
  std::vector<Mission> Missions;
  std::vector<CommonItem> Drops;  // in the order in which they are shown
};

std::string DifficultyName(int difficulty);
std::optional<Quest> FindQuest(const QuestOrigin& origin);
Engine::InvalidOperation MissingQuest(const QuestOrigin& origin);  // to be thrown by whoever can't do without
std::optional<int> CountPlaysLeft(const QuestOrigin& origin);  // of today; none: as often as there is stamina
bool IsOpenNow(const QuestOrigin& origin);                     // within the period of its event or advent, with a play left
void GoToList(const QuestOrigin& origin);   // after a retreat, a defeat, a result
void GoToDeck(const QuestOrigin& origin);
Engine::Task<> ShowMissionsOf(QuestOrigin origin);  // with their rewards
Engine::Task<std::optional<MasterData::EnemyT>> FindBoss(std::string stageName);  // or the strongest of all

}  // namespace Velnor
