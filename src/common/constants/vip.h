#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

// benefits of VIP levels
CONSTANTS(VipEffectType, VipShopItemBuyCountUp = 1003, QuestPlayerExpUp = 3001, QuestGoldUp = 3002, QuestCharacterExpUp = 3003,
          QuestFreeSkipCountUp = 3004, QuestDropItemCountUp = 3005, QuestRareDropRateUp = 3006, DailyChallengeCountUp = 4001,
          DailyChallengeLimitUp = 4002, DailyChallengeCostDown = 4003, PvpChallengeCountUp = 5001, PvpChallengeLimitUp = 5002,
          PvpChallengeCostDown = 5003, PvpPointUp1 = 5004, PvpPlayerExpUp1 = 5005, PvpPointUp2 = 5006, PvpPlayerExpUp2 = 5007,
          PvpPointUp3 = 5008, PvpPlayerExpUp3 = 5009, PvpPointUp4 = 5010, PvpPlayerExpUp4 = 5011, PvpPointUp5 = 5012,
          PvpPlayerExpUp5 = 5013, PvpPointUp6 = 5014, PvpPlayerExpUp6 = 5015, PvpPointUp7 = 5016, PvpPlayerExpUp7 = 5017,
          PvpPointUp8 = 5018, PvpPlayerExpUp8 = 5019, PvpPointUp9 = 5020, PvpPlayerExpUp9 = 5021, PvpPointUp10 = 5022,
          PvpPlayerExpUp10 = 5023, ShopFreeUpdateCountUp = 6001, ShopUpdateCountLimitUp = 6002, ShopUpdateCostDown = 6003,
          ShopItemBuyCountUp = 6004, ReinforceCostDown = 7001, EvolutionCostDown = 7002, RankUpCostDown = 7003,
          LimitBreakCostDown = 7004, SkillReinforceCostDown = 7005, StillReinforceCostDown = 8001, StillRemoveCostDown = 8002)

}  // namespace Server::Const::AppConst
