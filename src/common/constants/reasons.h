#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

// what paid crystals were spent on
CONSTANTS(HardCurrencyConsumedReasonIds, Shop = 1, ShopItemUpdate = 2, Gacha = 3, ActionPointRecovery = 4,
          CharacterCountAdd = 5, StillCountAdd = 6, StillEffectDraw = 7, DailyQuest = 8, BoostStillDraw = 9, Pvp = 10,
          DoContinue = 11, AdminTool = 99)
// why an item was sent to the present box
CONSTANTS(ReasonIds, ReasonIdApology = 1, ReasonIdLoginBonus = 2, ReasonIdGacha = 3, ReasonIdQuest = 4,
          ReasonIdPurchaseItem = 5, ReasonIdFriendlyLevel = 6, ReasonIdVuvoCharacterReward = 7, ReasonIdVuvoEventReward = 8,
          ReasonIdMission = 9, ReasonIdPvp = 10, ReasonIdUseItem = 11, ReasonIdComposeItem = 12, ReasonIdInitial = 13,
          ReasonIdEventPointReward = 14, ReasonIdVipDailyBonus = 15, ReasonIdShopItemBonus = 16,
          ReasonIdEventRankingReward = 17, ReasonIdVipRankReward = 18, ReasonIdPurchaseCrystal = 19)

}  // namespace Server::Const::AppConst
