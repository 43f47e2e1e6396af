/*
 * Classifies missions by subject, by goal and by list, and numbers the states of their progress.
 * MissionCategory exists twice, with different meanings: in AppConst it is the subject of a
 * mission, in ServerConst a tab of the screen. The number 2 is Quest in the first and Daily in the
 * second, so name the namespace wherever both are visible; once converted to plain numbers, they
 * can't be told apart. The tabs have the same numbers as MissionListCategory, where 4 is called
 * Accumulation instead of Cumulative.
 */
#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

// These numbers are also the leading digits of the goals in MissionSubCategory: a goal divided by
// 100, without the remainder, is its category. For example, PvpWin = 302 gives 3, Pvp, and
// VuvoLevel = 1101 gives 11, Vuvo. A new goal has to stay in the hundred of its category to keep
// this rule.
CONSTANTS(MissionCategory, None = 0, Player = 1, Quest = 2, Pvp = 3, DailyBattle = 4, Advent = 5, Event = 6, Character = 7,
          Still = 8, Gacha = 9, Gallery = 10, Vuvo = 11, Other = 12)
// goals of missions
CONSTANTS(MissionSubCategory, PlayerLevel = 101, SeasonClear = 201, NormalAllClear = 202, HardAllClear = 203,
          VeryHardAllClear = 204, NormalBattleMissionAllClear = 205, HardBattleMissionAllClear = 206,
          VeryHardBattleMissionAllClear = 207, MainStoryBattleClear = 208, NormalEpisodeClear = 209, HardEpisodeClear = 210,
          VeryHardEpisodeClear = 211, PersonDeckSetPlay = 212, CharacterDeckSetPlay = 213, PvpPlay = 301, PvpWin = 302,
          DailyBattleStageClear = 401, DailyBattleClear = 402, DailyBattleStageTypeClear = 403,
          DailyBattlePersonDeckSetPlay = 404, DailyBattleCharacterDeckSetPlay = 405, AdventNormalClear = 501,
          AdventHardClear = 502, AdventVeryHardClear = 503, AdventExtremeClear = 504, AdventUltimateClear = 505,
          AdventClear = 506, AdventPersonDeckSetPlay = 507, AdventCharacterDeckSetPlay = 508, EventBattleClear = 601,
          EventBattlePersonDeckSetPlay = 602, EventBattleCharacterDeckSetPlay = 603, GetCharacter = 701, DeckChange = 702,
          CharacterReinforce = 703, Evolution = 704, LimitBreak = 705, CharacterLevel = 706, PersonGet = 707, GetRarity = 708,
          EvolutionRarity = 709, CharacterRank = 710, LimitBreakCount = 711, TotalBattlePower = 712, PersonEnemyKnockDown = 713,
          CharacterEnemyKnockDown = 714, GetStill = 801, StillSet = 802, StillReinforce = 803, GetSeasonStill = 804,
          GachaPurchase = 901, SelectGachaPurchase = 902, SelectTypeGachaPurchase = 903, GalleryCharacterCount = 1001,
          GalleryStillCount = 1002, VuvoLevel = 1101, Friendly = 1102, InteriorCollection = 1103, Extended = 1104,
          CreateInterior = 1105, TalkEventCount = 1106, GetRewardCount = 1107, TakeOver = 1201, LoginCount = 1202,
          EnemyKnockDown = 1203, CurrencyCount = 1204)
CONSTANTS(MissionListCategory, Beginner = 1, Daily = 2, Weekly = 3, Accumulation = 4, Event = 5)
// Clear: the goal is reached; Complete: the reward was received, too
CONSTANTS(MissionState, None = 0, Challenge = 1, Clear = 2, Complete = 3)

}  // namespace Server::Const::AppConst

namespace Server::Const::ServerConst {

// the tabs of the mission screen
CONSTANTS(MissionCategory, None = 0, Beginner = 1, Daily = 2, Weekly = 3, Cumulative = 4, Event = 5)

}  // namespace Server::Const::ServerConst
