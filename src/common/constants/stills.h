#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

constexpr int32_t StillDrawEffectCount = 2, StillEffectPlus = 0, StillEffectMinus = 1;
constexpr int64_t NotEquipStillId = 0;
constexpr int32_t MaxEquipStillCount = 5, UserStillBoardNameMaxLength = 12;

CONSTANTS(StillEffectCategory, Status = 1, Skill = 2, Other = 3, Resist = 4, ResistPart = 5)
CONSTANTS(StillEffectSubCategory, StatusHp = 101, StatusAttack = 102, StatusDefense = 103, StatusCritical = 104,
          StatusGuard = 105, StatusAgility = 106, ResistPartHand = 501, ResistPartFoot = 502, ResistPartOther = 503,
          ResistPartWeapon = 504, ResistPartStageObject = 505)
// hands that the five stills of a board can form
CONSTANTS(StillSetEffectHands, OnePair = 1, TwoPair = 2, ThreeCard = 3, FourCard = 4, FiveCard = 5, FullHouse = 6, Flush = 7)
// what the stills of a hand have in common
CONSTANTS(StillSetEffectTypes, Person = 1, Team = 2, Rarity = 3)

}  // namespace Server::Const::AppConst
