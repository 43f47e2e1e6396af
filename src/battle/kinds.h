#pragma once
#include "engine/base/named_enum.h"

namespace Server::Const {}  // common/constants/

// Enums that the battle's logic, asset files and HUD share.
namespace Velnor::Battle {

using namespace Server::Const;

// Current activity of a fighter. None: idle, ready for its next action.
NAMED_ENUM(State, None, Wait, MoveTarget, MovePosition, Attack, LaunchAttack, AerialAttack, DownAttack, Jump, Damage, Down, Wake,
           Dead, BattleSkill, Appearance, AppearancePose, Dodge, AerialDodge, Recover, Hold, Release, Throw, Guard, Victory,
           Failure, AppearanceAttack, CharacterChange)

NAMED_ENUM(AttackType, Normal, Skill, SpSkill, TribeFinish, Appearance)
NAMED_ENUM(PartType, Hand, Foot, Grip, Weapon, Throw)                         // body part or weapon that an attack hits with
NAMED_ENUM(GuardType, Normal, Dash, Launch, Heavy, Blow, Throw, Down, Aerial)  // kinds of attacks that a fighter can block
NAMED_ENUM(GuardExType, None, Weapon, Fat)  // Fat: shows the knock-down reaction when launched or blown away
NAMED_ENUM(DamageType, Upper, Middle, Reverse, Stagger, Heavy, Down, Launch, Blow)  // hit reaction of the target
NAMED_ENUM(DeadType, Default, Attack, Skill, OutOfScreen)

// Animations that every fighter has, in addition to those of its attacks and skills.
NAMED_ENUM(AnimationType, Idle, Shuffle, ShuffleBehind, Walk, WalkBehind, Run, Jump, DamageUpper, DamageMiddle, DamageReverse,
           DamageStagger, DamageHeavy, DamageKnockDown, DamageDownPose, DamageDownAttack, DamageLaunch, DamageBlow, DamageWake,
           Dead, Guard, Dodge, Victory, Failure, Faint)

// Movement of a fighter during an action. MoveToFix remembers its offset, and a later FixToMove continues from there.
NAMED_ENUM(MoveType, Front, Back, Up, Down, Free, Homing, MoveToFix, FixToMove)

NAMED_ENUM(FanAngle, Angle90, Angle120, Angle180, Angle360)
NAMED_ENUM(Direction, Up, RightUp, Right, RightDown, Down, LeftDown, Left, LeftUp)
NAMED_ENUM(MoveMotionType, Shuffle, ShuffleBehind, Walk, WalkBehind, Run)
NAMED_ENUM(GroupTrackId, None, Success, Fail)             // branches of an action, see ActionTimeline
NAMED_ENUM(VibrationPlayType, PlayNormal, PlayHit)        // camera shake of an action; PlayHit: only if it has hit

// Entrance (L, R: from the left or right edge of the field) and size of a spawned enemy.
NAMED_ENUM(SpawnStyle, None, WalkInL, WalkInR, RunInL, RunInR, JumpIn, Pose)
NAMED_ENUM(SpawnScale, Default, Random, Boss)

NAMED_ENUM(ControlType, Manual, SemiAuto, AutoRepeat)     // the last two: controlled by the AI; AutoRepeat also repeats the quest
NAMED_ENUM(TutorialState, None = -1, State1, State2, State3, State4, State5, State6, State7, State8)

}  // namespace Velnor::Battle
