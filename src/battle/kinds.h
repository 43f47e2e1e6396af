#pragma once
#include "engine/base/named_enum.h"

namespace Server::Const {}  // common/constants/

// The kinds and states that the fight, its files and its controls name.
namespace Velnor::Battle {

using namespace Server::Const;

// What a fighter does. `None`: ready for the next decision.
NAMED_ENUM(State, None, Wait, MoveTarget, MovePosition, Attack, LaunchAttack, AerialAttack, DownAttack, Jump, Damage, Down, Wake,
           Dead, BattleSkill, Appearance, AppearancePose, Dodge, AerialDodge, Recover, Hold, Release, Throw, Guard, Victory,
           Failure, AppearanceAttack, CharacterChange)

NAMED_ENUM(AttackType, Normal, Skill, SpSkill, TribeFinish, Appearance)
NAMED_ENUM(PartType, Hand, Foot, Grip, Weapon, Throw)                         // what the blow lands with
NAMED_ENUM(GuardType, Normal, Dash, Launch, Heavy, Blow, Throw, Down, Aerial)  // what somebody can block
NAMED_ENUM(GuardExType, None, Weapon, Fat)
NAMED_ENUM(DamageType, Upper, Middle, Reverse, Stagger, Heavy, Down, Launch, Blow)  // how the struck one moves
NAMED_ENUM(DeadType, Default, Attack, Skill, OutOfScreen)

// The motions that everybody has, besides those of his actions.
NAMED_ENUM(AnimationType, Idle, Shuffle, ShuffleBehind, Walk, WalkBehind, Run, Jump, DamageUpper, DamageMiddle, DamageReverse,
           DamageStagger, DamageHeavy, DamageKnockDown, DamageDownPose, DamageDownAttack, DamageLaunch, DamageBlow, DamageWake,
           Dead, Guard, Dodge, Victory, Failure, Faint)
NAMED_ENUM(MoveType, Front, Back, Up, Down, Free, Homing, MoveToFix, FixToMove)  // how an action carries its fighter
NAMED_ENUM(FanAngle, Angle90, Angle120, Angle180, Angle360)
NAMED_ENUM(Direction, Up, RightUp, Right, RightDown, Down, LeftDown, Left, LeftUp)
NAMED_ENUM(MoveMotionType, Shuffle, ShuffleBehind, Walk, WalkBehind, Run)
NAMED_ENUM(GroupTrackId, None, Success, Fail)             // the branches of an action
NAMED_ENUM(VibrationPlayType, PlayNormal, PlayHit)

// How an enemy comes, and how large he is.
NAMED_ENUM(SpawnStyle, None, WalkInL, WalkInR, RunInL, RunInR, JumpIn, Pose)
NAMED_ENUM(SpawnScale, Default, Random, Boss)

NAMED_ENUM(ControlType, Manual, SemiAuto, AutoRepeat)     // who steers the party, and whether the quest repeats
NAMED_ENUM(TutorialState, None = -1, State1, State2, State3, State4, State5, State6, State7, State8)

}  // namespace Velnor::Battle
