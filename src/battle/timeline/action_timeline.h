#pragma once
#include <memory>
#include <set>
#include <variant>

#include "battle/rules/hit_range.h"
#include "media/sound_define.h"

namespace Velnor::Battle {

NAMED_ENUM(EffectType, Common, BattleSkillSkelar, Loop)  // its owner ends a loop

// An effect that somebody throws up. It looks the way that he looks.
struct ActionEffect {
  std::string Name;
  Battle::EffectType Type = Battle::EffectType::Common;
  std::string Bone = "root";  // it comes from there, and goes along
  Vec3 At, Angles, Scale{1, 1, 1};
  float Duration = 0;         // seconds; 0: until it has ended itself
  bool IsBoneFollow = true;
  bool IsForcePlay = false;   // through hit stops too
  SEType Sound = SEType::None;
};

// What a blow shows when it lands.
struct BattleHitEffectData {
  std::string HitEffectName = "hit_middle_single_01", CriticalHitEffectName = "hit_large_single_01",
              RegistHitEffectName = "hit_small_single_01";
  SEType HitSound = SEType::SeBattleAttackStrong, CriticalHitSound = SEType::SeBattleAttackStrong,
         RegistHitSound = SEType::SeBattleAttackWeak;
  std::vector<ActionEffect> AdditionalEffects;
};

// A blow as an action describes it, for somebody who looks to the right.
struct BattleHitBehaviour {
  BattleHitEffectData HitEffectData;
  Battle::PartType PartType = Battle::PartType::Hand;
  Battle::DamageType DamageType = Battle::DamageType::Upper;
  std::string DamageMotionName;  // of the struck one; empty: that of the damage type
  float DamageRate = 100;        // percent
  Vec3 ForceVector{1, 0, 0};     // ahead and up; a knock-back only uses x, as its length
  float KnockBackDuration = 0;   // seconds
  int StopFrame = 0;             // all stand still for so many thirtieths of a second
  float HomingRange = 0;         // how far whoever is steered looks for somebody to run to
  bool IsMissile = false;        // the box flies by `Distance`, ahead or back
  Battle::MoveType MoveType = Battle::MoveType::Front;
  float Distance = 0;
  bool IsHold = false;           // it seizes, and carries the seized one on this bone
  bool IsRelease = false;        // it lets go of him first; flying, it takes him along
  std::string HoldBoneName = "weapon_r";
  Vec3 HoldOffsetPosition, HoldOffsetAngles;
  bool IsChaseLaunch = false;    // whoever strikes may jump after his target
  int ChaseFrame = 0, AddDownFrame = 0;  // in thirtieths
  bool IsDownAttack = false;     // it reaches who lies
  bool IsNotSkillArea = false;
  BattleHitRange Range;
};

// That blow on its way: offered to everybody whom it may strike, in each tick. It strikes each of them once.
struct BattleHit : BattleHitBehaviour {
  int HitId = 0;         // of this blow in this run of the action
  float CurrentTime = 0;  // of the action
  Vec3 Position;         // the fighter's
  bool Intersects(const Box& bounds) const { return Range.Intersects(Position, bounds); }
  Vec3 GetCrossPoint(const Box& bounds) const { return Range.GetCrossPoint(Position, bounds); }
  Vec3 WorldPosition() const { return Position + Range.Position(); }
};

// Hands out the effects of a skill, to whomever stands in its box.
struct BattleBuff {
  std::string BuffEffectName, BuffLoopEffectName, BuffDeleteEffectName, BuffSoundName, BuffDeleteSoundName;
  bool TargetSelf = false, TargetPlayer = false, TargetEnemy = false;  // his own side, the other side
  bool AllRange = true;
  BattleHitRange Range;
  Vec3 Position;
  bool Intersects(const Box& bounds) const { return AllRange || Range.Intersects(Position, bounds); }
};

struct BattleHitVibration {
  bool IsHit = false;  // only when the blow has landed
  float AmplitudeGain = 0, FrequencyGain = 0;
};

// How an action carries its fighter. A free move goes by `Way`.
struct BattleMoveBehaviour {
  Battle::MoveType MoveType = Battle::MoveType::Front;
  float Distance = 0;
  Vec3 Way;
  bool IsNotSkillArea = false;
};

// Plain signs. Start: from here a chained attack begins. Cancel: from here the next one may follow. ChaseLaunch: he may jump after
// whom he has launched. Pause: all others stand still. SkillArea: it is seen on the ground. Switch: from here on the branch is
// Success, if the action has struck. End: at once.
NAMED_ENUM(ActionMark, Start, Cancel, ChaseLaunch, Pause, SkillArea, Switch, End)

struct ActionAnimation { std::string Name; int From = 0; };       // content/clips/figure/, from that tick of it on
struct ActionCamera { std::string Name; bool IsFollow = true; };  // content/clips/skill_camera/

// What a fighter does in an attack or a skill, and when: content/assets/BattleMotion/actions/NAME. Times are ticks of 1/60 s.
//
//   Animation 0    fist_1
//   Move      3-6  Front distance=0.5                 # from tick 3, up to tick 6
//   Sound     4    SeBattleSwing
//   Hit       6    box=0.9,1.3,0 size=1.2,1.5,1.4 type=Upper force=0.25,0 knockBack=0.12 stop=2
//   Vibration 6    PlayHit gain=0.15,1
//   Mark      12   Cancel
//
// Lines below "Success" or "Fail" count only in that branch: Fail, until a Switch finds that the action has struck. The action ends
// when all of it has, its motions too.
struct ActionTimeline {
  struct Clip {
    int From = 0, To = 0;  // ticks; one that has no length holds for one
    GroupTrackId Group = GroupTrackId::None;
    std::variant<ActionAnimation, BattleMoveBehaviour, BattleHitBehaviour, BattleBuff, ActionEffect, SEType, BattleHitVibration, ActionMark,
                 ActionCamera> What;
  };
  std::string Name;
  std::vector<Clip> Clips;  // in the order of the file
  int Length = 0;           // ticks
  int ComboStart = 0;       // where a chained attack skips in
  bool HasBranches = false;

  static std::shared_ptr<const ActionTimeline> Parse(std::string_view text, const std::string& file);  // a ContentError names the place
  static std::shared_ptr<const ActionTimeline> Find(const std::string& name);  // none when it is missing or broken; the log says why
  std::set<std::string> GetEffectNames() const;  // to load them ahead
  std::shared_ptr<const BattleHitRangeData> Analyze(bool isSkill) const;
};

}  // namespace Velnor::Battle
