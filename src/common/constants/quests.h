#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

constexpr int32_t EpisodeMissionNum = 3, QuestMissionNum = 3, QuestPlayMinActionPoint = 1;
constexpr int32_t InvalidEventQuestScheduleId = 0;
constexpr int32_t EventRankingRewardLowerLimitEndRank = 0;  // value of LowerLimitRank: the reward is for all lower ranks, too

CONSTANTS(QuestType, QuestStory = 1, EventQuestStory = 2, DailyQuestStory = 3, AdventQuestStory = 4)
// Complete: cleared with all missions
CONSTANTS(EpisodeState, Hide = 0, Unlocked = 1, NotCleared = 2, Cleared = 3, Complete = 4)
CONSTANTS(EpisodeType, Battle = 1, Scenario = 2)
CONSTANTS(MissionNumber, FirstClearMission = 0, NormalMission1 = 1, NormalMission2 = 2, NormalMission3 = 3,
          CompleteMission = 99)
CONSTANTS(Difficulty, Normal = 1, Hard = 2, VeryHard = 3, Extreme = 4, Ultimate = 5)
CONSTANTS(DailyQuestCategory, Daily = 1, DayOfWeek = 2)
// the weekdays, and the two quests that are open every day
CONSTANTS(DailyQuestSubCategory, Monday = 1, Tuesday = 2, Wednesday = 3, Thursday = 4, Friday = 5, Saturday = 6, Sunday = 7,
          Exp = 8, Coin = 9)
CONSTANTS(EventQuestScheduleTypes, Story = 1, Advent = 2)
CONSTANTS(EventRankingTypes, TopRanking = 1, MyRanking = 2)

}  // namespace Server::Const::AppConst
