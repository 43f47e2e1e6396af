#pragma once
#include <string>
#include <vector>

#include "battle/kinds.h"
#include "engine/base/math.h"

namespace Velnor::Battle {

using namespace Engine;

// Where a blow reaches, seen from its fighter, who looks to the right: a box, or a fan, which hits nothing.
class BattleHitRange {
 public:
  void SetBox(Vec3 position, Vec3 size);
  void SetFan(Vec3 position, float radius, float height, FanAngle angle);
  void MoveFan(Vec3 way, const Vec3* flight);  // what flies sweeps a box
  void Clear() { isBox = isFan = false; }
  void SetFlip(bool value) { isFlip = value; }  // he looks to the left

  bool IsBox() const { return isBox; }
  bool IsFan() const { return isFan; }
  Vec3 BoxPosition() const { return boxPosition; }
  Vec3 BoxSize() const { return boxSize; }
  Vec3 Position() const;
  float FanStartAngle() const { return -FanHalf() + (isFlip ? 180 : 0); }
  float FanEndAngle() const { return FanHalf() + (isFlip ? 180 : 0); }

  bool Intersects(Vec3 base, const Box& bounds) const { return isBox && Box{base + Position(), boxSize}.Touches(bounds); }
  Vec3 GetCrossPoint(Vec3 base, const Box& bounds) const { return bounds.Closest(base + Position()); }  // where it strikes
  std::string ToString() const;

 private:
  float FanHalf() const;

  bool isFlip = false, isBox = true, isFan = false;
  Vec3 boxPosition{0, 1, 0}, boxSize{1, 1, 1};
  Vec3 fanPosition{0, 1, 0};
  float fanRadius = 1, fanHeight = 1;
  FanAngle fanAngle = FanAngle::Angle120;
};

// How far an action reaches: each hit's range, moved as far as the action has carried the fighter by then.
class BattleHitRangeData {
 public:
  struct MoveData {
    double StartTime = 0, EndTime = 0;  // seconds
    Battle::MoveType MoveType{};
    float Distance = 0;
    Vec3 Way;  // of a free move
    bool IsNotSkillArea = false;
  };
  struct HitData {
    double StartTime = 0, EndTime = 0;
    BattleHitRange Range;
    float HomingRange = 0;
    bool IsMissile = false;  // it flies by the move type and the distance
    Battle::MoveType MoveType{};
    float Distance = 0;
    bool IsNotSkillArea = false;
  };

  BattleHitRangeData() = default;
  BattleHitRangeData(std::vector<MoveData> moves, std::vector<HitData> hits, bool isSkill);

  float HomingRange = 0;  // the widest of its hits
  bool Intersects(Vec3 base, bool isFlip, const Box& bounds) const;
  const BattleHitRange* GetNextHitRange(double time) const;  // of the first hit that begins later
  Rect GetAreaRect() const;                          // all of them on the ground, x and z
  std::string ToString() const;

 private:
  struct HitRangeData {
    double StartTime, EndTime;
    BattleHitRange Range;
  };
  std::vector<HitRangeData> ranges;
};

}  // namespace Velnor::Battle
