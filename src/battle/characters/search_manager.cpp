/*
 * Finds targets by giving each one a cost and taking the cheapest. The searches differ in their
 * cost function and limit, while Cheapest applies the common conditions and accepts a list that
 * hasn't been set. SearchLineHit stands apart and tests a path against one target's outline on the
 * ground.
 */
#include "battle/characters/search_manager.h"

#include "battle/characters/character_model_base.h"

namespace Velnor::Battle {

using Found = SearchManager::Found;

// Returns the target with the lowest cost below `limit`, or null. `cost` returns INFINITY to exclude a target.
static Found Cheapest(const SearchManager::Models* targets, float limit, auto cost) {
  Found best;
  if (!targets) return best;
  for (auto& target : *targets) {
    if (!target || !target->object->IsActiveInTree() || !target->IsAlive() || !target->IsFieldInside()) continue;
    const float price = cost(*target);
    // An equal price doesn't replace the earlier target, so ties go to the first in the list.
    // INFINITY fails against every limit.
    if (price >= limit) continue;
    limit = price;
    best = target;
  }
  return best;
}

static float Distance(const CharacterModelBase& one, Vec3 place) { return (one.CurrentPosition() - place).Length(); }

// Returns the nearest target that isn't in reserve.
static Found SearchRange(const SearchManager::Models* targets, Vec3 place, float radius) {
  return Cheapest(targets, radius, [=](auto& target) { return target.IsReserve() ? INFINITY : Distance(target, place); });
}

Found SearchManager::SearchNear(const CharacterModelBase& self, const Models* targets, float front, float radius) {
  const Vec3 place = self.CurrentPosition(), look = DirectionExtension::ToVector3(*self.CurrentLookDirection);
  // Cheapest excludes its limit, so the next larger float lets a target at exactly `front` count.
  // A radius above `front` reaches no farther than `front`.
  return Cheapest(targets, std::nextafter(front, INFINITY), [&](auto& target) {
    static const float narrow = std::cos(22.5f * radians);
    Vec3 way = target.CurrentPosition() - place;
    const float distance = way.Length();
    way.y = 0;
    // The cone reaches 22.5 degrees to each side of the look direction and ignores height, but the
    // distance includes it. Multiplying by the length instead of dividing also works for a target
    // at the same spot.
    return distance <= radius || Dot(way, look) >= narrow * way.Length() ? distance : INFINITY;
  });
}

Found SearchManager::SearchFront(const CharacterModelBase& self, const Models* targets, float front, bool isLeft) {
  const Vec3 place = self.CurrentPosition();
  return Cheapest(targets, front, [&](auto& target) {
    // A target at exactly the same x counts as being on the right.
    return (target.CurrentPosition().x < place.x) == isLeft ? Distance(target, place) : INFINITY;
  });
}

Found SearchManager::SearchEnemy(const CharacterModelBase& self, float radius) const {
  return SearchRange(enemies, self.CurrentPosition(), radius);
}
Found SearchManager::SearchPlayer(const CharacterModelBase& self, float radius) const {
  return SearchRange(players, self.CurrentPosition(), radius);
}
Found SearchManager::SearchPlayer(Vec3 position, float radius) const { return SearchRange(players, position, radius); }

Found SearchManager::SearchAttackRangeEnemy(const CharacterModelBase& self, const BattleHitRangeData& range) const {
  // Each enemy in range costs 0. The first one lowers the limit to 0, so no later one can replace
  // it.
  return Cheapest(enemies, 1, [&](auto& target) {
    const bool isReached = !target.IsReserve() && !target.IsDown() &&
                           range.Intersects(self.CurrentPosition(), self.IsLookingLeft(), target.GetBounds());
    return isReached ? 0 : INFINITY;
  });
}

// Returns whether two line segments on the ground (x and z) intersect, including their ends.
static bool LineIntersectionCheck(Vec2 from, Vec2 to, Vec2 otherFrom, Vec2 otherTo) {
  const Vec2 way = to - from, other = otherTo - otherFrom, apart = otherFrom - from;
  const float turn = way.x * other.y - way.y * other.x;
  // Parallel segments count as not crossing, even if they overlap; this also avoids dividing by
  // zero.
  if (turn == 0) return false;
  // Both shares are positions along the segments, 0 at the start and 1 at the end. (0, 0) to (4,
  // 0) against (1, -1) to (1, 1) gives turn = 8, share = 2 / 8 = 0.25 and otherShare = 4 / 8 =
  // 0.5, so they cross.
  const float share = (other.y * apart.x - other.x * apart.y) / turn, otherShare = (way.y * apart.x - way.x * apart.y) / turn;
  return share >= 0 && share <= 1 && otherShare >= 0 && otherShare <= 1;
}

bool SearchManager::SearchLineHit(const CharacterModelBase& target, Vec3 from, Vec3 to, float width, float height) const {
  const Box bounds = target.GetBounds();
  // Half of the extra size goes to each side: bounds 2 wide and a width of 1 reach 1.5 from the
  // center.
  const Vec2 center{bounds.center.x, bounds.center.z}, half{(bounds.size.x + width) / 2, (bounds.size.z + height) / 2};
  const Vec2 corners[] = {center - half, center + Vec2{half.x, -half.y}, center + half, center + Vec2{-half.x, half.y}};
  for (int i = 0; i < 4; ++i)
    if (LineIntersectionCheck({from.x, from.z}, {to.x, to.z}, corners[i], corners[(i + 1) % 4])) return true;
  // A segment that lies entirely within the area crosses no edge and ends up here too.
  return false;
}

}  // namespace Velnor::Battle
