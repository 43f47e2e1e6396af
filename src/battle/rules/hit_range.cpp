/*
 * Computes where an attack can hit, so that its reach can be tested before it starts. The
 * constructor of BattleHitRangeData sorts moves and hits by start time, shifts each hitbox by the
 * distance covered until then and stretches those of missiles along their flight. The queries
 * afterwards only read this list. Hitboxes are stored for an attacker who faces right and are
 * mirrored when they are tested.
 */
#include "battle/rules/hit_range.h"

#include "engine/base/format.h"

namespace Velnor::Battle {

void BattleHitRange::SetBox(Vec3 position, Vec3 size) {
  isBox = true;
  isFan = false;
  boxPosition = position;
  boxSize = size;
}

void BattleHitRange::SetFan(Vec3 position, float radius, float height, FanAngle angle) {
  isBox = false;
  isFan = true;
  fanPosition = position;
  fanRadius = radius;
  fanHeight = height;
  fanAngle = angle;
  boxSize = {2 * radius, height, 2 * radius};
}

void BattleHitRange::MoveFan(Vec3 way, const Vec3* flight) {
  // A missile's fan turns into a box, which also makes it able to hit, since Intersects() ignores
  // fans.
  if (flight) SetBox(fanPosition + way, Vec3(fanRadius, fanHeight, fanRadius) + *flight);
  else SetFan(fanPosition + way, fanRadius, fanHeight, fanAngle);
}

Vec3 BattleHitRange::Position() const {
  // An empty range lies at the origin. Flipping mirrors only x, the direction in which the
  // attacker faces.
  Vec3 position = isBox ? boxPosition : isFan ? fanPosition : Vec3();
  if (isFlip) position.x = -position.x;
  return position;
}

float BattleHitRange::FanHalf() const {
  // Half of the opening angle in degrees, indexed by the numeric value of FanAngle; the order must
  // match that enumeration.
  static constexpr float halves[] = {45, 60, 90, 180};
  return halves[static_cast<int>(fanAngle)];
}

static std::string Text(Vec3 v) { return "(" + ToText(v.x) + ", " + ToText(v.y) + ", " + ToText(v.z) + ")"; }

std::string BattleHitRange::ToString() const {
  if (isBox) return "Box [pos:" + Text(boxPosition) + ", size:" + Text(boxSize) + "]";
  if (!isFan) return "(battle hit range is empty).";
  return "Fan [pos:" + Text(fanPosition) + ", radius:" + ToText(fanRadius) + ", height:" + ToText(fanHeight) +
         ", angle:" + NameOf(fanAngle) + "]";
}

// Distance that the moves of an action have covered at `time`. Homing and free moves count only for skills.
static Vec3 WayAt(double time, const std::vector<BattleHitRangeData::MoveData>& moves, bool isSkill) {
  // Needs moves sorted by start time, because the loop ends at the first unfinished one. With a
  // move of 3 from 0 to 0.5 s and one of 2 from 1 to 2 s, the result at 1.5 s is 3 + 2 * 0.5 = 4.
  Vec3 way;
  for (auto& move : moves) {
    float distance = 0;
    if (move.MoveType == MoveType::Front || (isSkill && move.MoveType == MoveType::Homing)) distance = move.Distance;
    if (move.MoveType == MoveType::Back) distance = -move.Distance;
    if (isSkill && move.MoveType == MoveType::Free) distance = move.Way.x;
    if (time >= move.EndTime) {
      way.x += distance;
    } else {
      // Here StartTime < time < EndTime, so the divisor is positive even if the list contains
      // moves without duration.
      if (move.StartTime < time) way.x += distance * static_cast<float>((time - move.StartTime) / (move.EndTime - move.StartTime));
      break;
    }
  }
  return way;
}

// Stable sort. std::stable_sort would cause a warning, since the standard library implements it with a deprecated function.
static void SortByStart(auto& all) {
  // Insertion sort: each element is rotated to its place in the sorted part before it. upper_bound
  // puts it behind equal start times, which keeps their order.
  for (auto next = all.begin(); next != all.end(); ++next)
    std::rotate(std::upper_bound(all.begin(), next, *next, [](auto& a, auto& b) { return a.StartTime < b.StartTime; }), next,
                next + 1);
}

BattleHitRangeData::BattleHitRangeData(std::vector<MoveData> moves, std::vector<HitData> hits, bool isSkill) {
  constexpr double tick = 1 / 60.0;
  std::erase_if(moves, [](auto& move) { return move.IsNotSkillArea; });
  std::erase_if(hits, [](auto& hit) { return hit.IsNotSkillArea; });
  SortByStart(moves);
  SortByStart(hits);

  for (auto& hit : hits) {
    HomingRange = std::max(HomingRange, hit.HomingRange);
    Vec3 from = WayAt(hit.StartTime, moves, isSkill), flight;
    if (hit.IsMissile) {
      // The end position is taken one frame before the hit ends, unless the hit lasts no longer
      // than a frame.
      const bool lasts = hit.EndTime - hit.StartTime > tick;
      Vec3 to = WayAt(lasts ? hit.EndTime - tick : hit.EndTime, moves, isSkill);
      const float side = hit.MoveType == MoveType::Front ? 1 : hit.MoveType == MoveType::Back ? -1 : 0;
      to.x += side * hit.Distance;
      // Multiplying by `side` makes the length positive for backward flights too. A missile that
      // flies 4 forward from a standing fighter gets flight 4 and centre 2: a box of width 1 at x
      // = 1 becomes one of width 5 at x = 3, from 0.5 to 5.5. Other move types have side 0 and are
      // not stretched.
      flight = (to - from) * side;
      from = (from + to) * 0.5f;
    }
    BattleHitRange range = hit.Range;
    // Boxes go first: MoveFan() may turn a fan into a box, which would be shifted twice in the
    // opposite order.
    if (range.IsBox()) range.SetBox(range.BoxPosition() + from, range.BoxSize() + flight);
    if (range.IsFan()) range.MoveFan(from, hit.IsMissile ? &flight : nullptr);
    ranges.push_back({hit.StartTime, hit.EndTime, range});
  }
}

bool BattleHitRangeData::Intersects(Vec3 base, bool isFlip, const Box& bounds) const {
  // `entry` is a copy, so flipping it leaves the stored hitbox unchanged. Hit times play no part
  // here: one touching hitbox of the whole action is enough.
  return std::ranges::any_of(ranges, [&](HitRangeData entry) {
    entry.Range.SetFlip(isFlip);
    return entry.Range.Intersects(base, bounds);
  });
}

const BattleHitRange* BattleHitRangeData::GetNextHitRange(double time) const {
  // The list is sorted by start time, so the first match is the earliest. The returned pointer
  // refers to this object's list and must not outlive it.
  const auto next = std::ranges::find_if(ranges, [=](auto& entry) { return entry.StartTime > time; });
  return next == ranges.end() ? nullptr : &next->Range;
}

Engine::Rect BattleHitRangeData::GetAreaRect() const {
  // Without this, the infinite start values would end up in the result.
  if (ranges.empty()) return {};
  float left = INFINITY, near = INFINITY, right = -INFINITY, far = -INFINITY;
  for (auto& [start, end, range] : ranges) {
    const Vec3 center = range.BoxPosition(), half = range.BoxSize() * 0.5f;
    left = std::min(left, center.x - half.x);
    right = std::max(right, center.x + half.x);
    near = std::min(near, center.z - half.z);
    far = std::max(far, center.z + half.z);
  }
  return {left, near, right - left, far - near};
}

std::string BattleHitRangeData::ToString() const {
  std::string text;
  for (auto& entry : ranges) text += (text.empty() ? "" : "\n") + entry.Range.ToString();
  return text.empty() ? "(battle hit range data is empty.)" : text;
}

}  // namespace Velnor::Battle
