#pragma once
#include <string>
#include <vector>

#include "battle/kinds.h"
#include "engine/base/math.h"

namespace Velnor::Battle {

using namespace Engine;

// Hitbox of an attack, relative to an attacker who faces right. Its shape is a box or a fan, but a fan never hits.
class BattleHitRange {
 public:
  void SetBox(Vec3 position, Vec3 size);
  void SetFan(Vec3 position, float radius, float height, FanAngle angle);
  void MoveFan(Vec3 way, const Vec3* flight);  // flight: path of a missile, or null; the fan becomes a box that covers the path
  void Clear() { isBox = isFan = false; }
  void SetFlip(bool value) { isFlip = value; }  // true: the attacker faces left

  bool IsBox() const { return isBox; }
  bool IsFan() const { return isFan; }
  Vec3 BoxPosition() const { return boxPosition; }
  Vec3 BoxSize() const { return boxSize; }
  Vec3 Position() const;
  float FanStartAngle() const { return -FanHalf() + (isFlip ? 180 : 0); }
  float FanEndAngle() const { return FanHalf() + (isFlip ? 180 : 0); }

  bool Intersects(Vec3 base, const Box& bounds) const { return isBox && Box{base + Position(), boxSize}.Touches(bounds); }
  Vec3 GetCrossPoint(Vec3 base, const Box& bounds) const { return bounds.Closest(base + Position()); }  // point of impact
  std::string ToString() const;

 private:
  float FanHalf() const;

  bool isFlip = false, isBox = true, isFan = false;
  Vec3 boxPosition{0, 1, 0}, boxSize{1, 1, 1};
  Vec3 fanPosition{0, 1, 0};
  float fanRadius = 1, fanHeight = 1;
  FanAngle fanAngle = FanAngle::Angle120;
};

// Reach of an action: the hitboxes of its hits, each offset by the distance that the action has moved the fighter by then. Moves and hits
// with IsNotSkillArea are left out.
class BattleHitRangeData {
 public:
  struct MoveData {
    double StartTime = 0, EndTime = 0;  // seconds
    Battle::MoveType MoveType{};
    float Distance = 0;
    Vec3 Way;  // offset, if MoveType is Free
    bool IsNotSkillArea = false;
  };
  struct HitData {
    double StartTime = 0, EndTime = 0;
    BattleHitRange Range;
    float HomingRange = 0;
    bool IsMissile = false;  // the hitbox flies by Distance in the direction of MoveType
    Battle::MoveType MoveType{};
    float Distance = 0;
    bool IsNotSkillArea = false;
  };

  BattleHitRangeData() = default;
  BattleHitRangeData(std::vector<MoveData> moves, std::vector<HitData> hits, bool isSkill);

  float HomingRange = 0;  // maximum of its hits
  bool Intersects(Vec3 base, bool isFlip, const Box& bounds) const;
  const BattleHitRange* GetNextHitRange(double time) const;  // first hit that starts after `time`, or null
  Rect GetAreaRect() const;  // area on the ground (x and z) that contains all hitboxes
  std::string ToString() const;

 private:
  struct HitRangeData {
    double StartTime, EndTime;
    BattleHitRange Range;
  };
  std::vector<HitRangeData> ranges;
};

}  // namespace Velnor::Battle
