#pragma once
#include "common/constants.h"

namespace Server::Const::MasterConst {

constexpr float BuffEffectValueRate = 100;  // buffs store percentages in units of 0.01 %

// conditions for a buff to take effect
CONSTANTS(BuffEffectConditionType, None = 0, Hp = 1, Start = 2, BossAppearance = 3, FirstDamage = 4)
CONSTANTS(BuffEffectCategory, Hp = 1, Attack = 2, Defense = 3, CriticalProbability = 4, CriticalRate = 5, GuardProbability = 6,
          GuardRate = 7, DamageRate = 8, HyperArmor = 9, Regeneration = 10, Freeze = 11)
// attacks or opponents that a buff applies to
CONSTANTS(BuffEffectTarget, All = 0, NormalAttack = 101, Skill = 102, SpSkill = 103, TraibeFinish = 104, PunchKick = 201,
          Weapon = 202, Throw = 203, Grip = 204, Ground = 301, Aerial = 302, Enemy = 401, Boss = 402, Team = 403,
          Attribute = 404, AdvantageAttribute = 405, DisadvantageAttribute = 406)
CONSTANTS(EnemyAiType, Normal = 0, Spear = 1, Throw = 2, Rod = 3, Fat = 4, BossNormal = 5, Tutorial = 6)
CONSTANTS(StageItemCategory, HpHeal = 1, SpSkillStock = 2)
// from best to worst
CONSTANTS(BattleResultRank, SSS = 0, SS = 1, S = 2, A = 3, B = 4, C = 5)

}  // namespace Server::Const::MasterConst
