#pragma once
#include <memory>
#include <set>
#include <variant>

#include "battle/rules/hit_range.h"
#include "media/sound_define.h"

namespace Velnor::Battle {

NAMED_ENUM(EffectType, Common, BattleSkillSkelar, Loop)  // Loop: until its owner removes it

// Visual effect that an action shows. Mirrored when the fighter faces left.
struct ActionEffect {
  std::string Name;
  Battle::EffectType Type = Battle::EffectType::Common;
  std::string Bone = "root";  // bone at which it appears
  Vec3 At, Angles, Scale{1, 1, 1};
  float Duration = 0;         // seconds; 0: until its animation ends
  bool IsBoneFollow = true;
  bool IsForcePlay = false;   // isn't paused with the battle
  SEType Sound = SEType::None;
};

// Effects and sounds of a hit that lands.
struct BattleHitEffectData {
  std::string HitEffectName = "hit_middle_single_01", CriticalHitEffectName = "hit_large_single_01",
              RegistHitEffectName = "hit_small_single_01";
  SEType HitSound = SEType::SeBattleAttackStrong, CriticalHitSound = SEType::SeBattleAttackStrong,
         RegistHitSound = SEType::SeBattleAttackWeak;
  std::vector<ActionEffect> AdditionalEffects;
};

// Hit in the data of an action, for an attacker who faces right.
struct BattleHitBehaviour {
  BattleHitEffectData HitEffectData;
  Battle::PartType PartType = Battle::PartType::Hand;
  Battle::DamageType DamageType = Battle::DamageType::Upper;
  std::string DamageMotionName;  // reaction of the target; empty: default of DamageType
  float DamageRate = 100;        // percent
  Vec3 ForceVector{1, 0, 0};     // forward and up; a knockback uses only x, as its distance
  float KnockBackDuration = 0;   // seconds
  int StopFrame = 0;             // length of the hit stop, in 1/30 s
  float HomingRange = 0;         // how far the player's character looks for a target to run to
  bool IsMissile = false;        // the hitbox flies by `Distance`, forward or back
  Battle::MoveType MoveType = Battle::MoveType::Front;
  float Distance = 0;
  bool IsHold = false;           // grabs the target, which then follows the bone HoldBoneName
  bool IsRelease = false;        // releases a grabbed target first; with IsMissile, throws it
  std::string HoldBoneName = "weapon_r";
  Vec3 HoldOffsetPosition, HoldOffsetAngles;
  bool IsChaseLaunch = false;    // the attacker can jump after the target
  int ChaseFrame = 0;            // time to start that jump, in 1/30 s
  int AddDownFrame = 0;          // time that the target stays on the ground, in 1/30 s
  bool IsDownAttack = false;     // hits targets on the ground
  bool IsNotSkillArea = false;   // isn't part of the action's reach, which is shown as the skill area
  BattleHitRange Range;
};

// Active hit of a running action. It is tested against all possible targets in each tick, but hits each of them only once.
struct BattleHit : BattleHitBehaviour {
  int HitId = 0;         // unique for each hit in each run of an action
  float CurrentTime = 0;  // seconds since the start of the action
  Vec3 Position;         // attacker's position
  bool Intersects(const Box& bounds) const { return Range.Intersects(Position, bounds); }
  Vec3 GetCrossPoint(const Box& bounds) const { return Range.GetCrossPoint(Position, bounds); }
  Vec3 WorldPosition() const { return Position + Range.Position(); }
};

// Applies the buffs of a skill to the targets in its box.
struct BattleBuff {
  std::string BuffEffectName, BuffLoopEffectName, BuffDeleteEffectName, BuffSoundName, BuffDeleteSoundName;
  bool TargetSelf = false, TargetPlayer = false, TargetEnemy = false;  // the last two: the caster's side, the other side
  bool AllRange = true;
  BattleHitRange Range;
  Vec3 Position;
  bool Intersects(const Box& bounds) const { return AllRange || Range.Intersects(Position, bounds); }
};

// Camera shake.
struct BattleHitVibration {
  bool IsHit = false;  // true: shakes the camera only if the attack has hit
  float AmplitudeGain = 0, FrequencyGain = 0;
};

// Movement of the fighter during an action. Front, Back, Up, Down and Homing use Distance, the other types Way.
struct BattleMoveBehaviour {
  Battle::MoveType MoveType = Battle::MoveType::Front;
  float Distance = 0;
  Vec3 Way;
  bool IsNotSkillArea = false;  // as in BattleHitBehaviour
};

// Marks without parameters. Start: where a chained attack begins. Cancel: from here on, the next attack can follow. ChaseLaunch: from here
// on, the fighter can jump after a launched target. Pause: pauses all other fighters. SkillArea: shows the skill's area on the ground.
// Switch: changes to the branch Success if the action has hit. End: ends the action.
NAMED_ENUM(ActionMark, Start, Cancel, ChaseLaunch, Pause, SkillArea, Switch, End)

struct ActionAnimation { std::string Name; int From = 0; };       // clip in content/clips/figure/, and its first tick
struct ActionCamera { std::string Name; bool IsFollow = true; };  // clip in content/clips/skill_camera/

// Timeline of an attack or skill: content/assets/BattleMotion/actions/NAME. Times are ticks of 1/60 s.
//
//   Animation 0    fist_1
//   Move      3-6  Front distance=0.5                 # from tick 3 to tick 6
//   Sound     4    SeBattleSwing
//   Hit       6    box=0.9,1.3,0 size=1.2,1.5,1.4 type=Upper force=0.25,0 knockBack=0.12 stop=2
//   Vibration 6    PlayHit gain=0.15,1
//   Mark      12   Cancel
//
// Lines below "Success" or "Fail" run only in that branch: Fail, until a Switch mark finds that the action has hit. The action ends when
// all its entries and animations have ended.
struct ActionTimeline {
  struct Clip {
    int From = 0, To = 0;  // ticks; without a range, To is From + 1
    GroupTrackId Group = GroupTrackId::None;
    std::variant<ActionAnimation, BattleMoveBehaviour, BattleHitBehaviour, BattleBuff, ActionEffect, SEType, BattleHitVibration, ActionMark,
                 ActionCamera> What;
  };
  std::string Name;
  std::vector<Clip> Clips;  // in the order of the file
  int Length = 0;           // ticks
  int ComboStart = 0;       // first tick of a chained attack
  bool HasBranches = false;

  static std::shared_ptr<const ActionTimeline> Parse(std::string_view text, const std::string& file);  // throws ContentError
  static std::shared_ptr<const ActionTimeline> Find(const std::string& name);  // logs an error and returns null if missing or invalid
  std::set<std::string> GetEffectNames() const;  // for preloading
  std::shared_ptr<const BattleHitRangeData> Analyze(bool isSkill) const;
};

}  // namespace Velnor::Battle
