/*
 * Numbers that classify items in several ways: by what they are for, by where they are found and
 * by the tab that lists them. ItemCategory and ItemListCategory are separate numberings, so a
 * value of one can't be used as the other.
 */
#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

// The two subsets below repeat some of these numbers, e.g. 301 is both ExpensiveRankUpMaterial and
// CategoryRank::Expensive, and 402 is both LimitBreakMaterialFragment and
// CategoryLimitBreak::Fragment. Change such a number in both places.
CONSTANTS(ItemCategory, None = 0, ReinforceMaterial = 101, EvolutionMaterial = 201, ExpensiveRankUpMaterial = 301,
          RankUpMaterial = 302, RankUpSuccessRateUp = 303, RankUpSuccessRateUpFragment = 304, LimitBreakMaterial = 401,
          LimitBreakMaterialFragment = 402, StillMaterial = 501, CharacterFragment = 601, ReincarnationMaterial = 701,
          ReincarnationMaterialFragment = 702, InteriorMaterial = 801, FriendlyUp = 901, SkillMaterial = 1001, SelectBox = 1101,
          RandomBox = 1102, GachaTicket = 1201, StoryQuestSkipTicket = 1301, EventQuestSkipTicket = 1302,
          DailyQuestSkipTicket = 1303, AdventQuestSkipTicket = 1304, ActionPointRecovery = 1401, ActionPointRecoveryRate = 1402,
          ServerExchangeTicket = 9901)
// subsets of ItemCategory
CONSTANTS(CategoryRank, None = 0, Expensive = 301, Normal = 302, SuccessRateUp = 303)
CONSTANTS(CategoryLimitBreak, None = 0, Material = 401, Fragment = 402)
// where an item can be obtained
CONSTANTS(ItemPlaceCategories, Quest = 1, DailyQuest = 2, AdventQuest = 3, EventQuest = 4, Pvp = 5, Gacha = 6, Shop = 7)

}  // namespace Server::Const::AppConst

namespace Server::Const::MasterConst {

// the tabs of the item list
CONSTANTS(ItemListCategory, ReinforceMaterial = 1, CharacterMaterial = 2, Bonds = 3, InteriorMaterial = 4, Event = 5,
          Others = 99)

}  // namespace Server::Const::MasterConst
