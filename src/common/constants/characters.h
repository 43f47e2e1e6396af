#pragma once
#include "common/constants.h"

namespace Server::Const::AppConst {

constexpr int32_t MaxCharacterReinforceSelectMaterial = 10;
constexpr int32_t NotSetSkill = 0;

CONSTANTS(BaseParameters, Hp = 1, Attack = 2, Defense = 3, Critical = 4, Guard = 5)
// team filters of the character list
CONSTANTS(TeamFilter, Team0 = 0, Team1 = 1, Team2 = 2, Team3 = 3, Team4 = 4, Team5 = 5, Team6 = 6, Team7 = 7, Team8 = 8,
          Team9 = 9, Team10 = 10, Others = 11)
// 7 and above: special skills
CONSTANTS(BattleSkillTypeIds, Panch = 1, Kick = 2, Throw = 3, Wepon = 4, Buff = 5, Debuff = 6, Sppanch = 7, Spkick = 8,
          Spthrow = 9, Spwepon = 10, Spbuff = 11, Spdebuff = 12)

}  // namespace Server::Const::AppConst

namespace Server::Const::MasterConst {

constexpr int32_t HighRarityValue = 4;

CONSTANTS(Attribute, None = 0, Spirit = 1, Technique = 2, Physical = 3, Generic = 4)
CONSTANTS(BattleType, Balance = 0, Power = 1, Unique = 2, Speed = 3, Others = 4)
// name that is displayed instead of this rarity's number
CONSTANTS(RarityName, SP = 4)

}  // namespace Server::Const::MasterConst
