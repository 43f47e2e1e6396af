#pragma once
#include <vector>

#include "battle/rules/hit_range.h"
#include "engine/core/lifetime.h"

namespace Velnor::Battle {

class CharacterModelBase;

// Finds fighters by position. It considers only those that are visible, alive and inside the field.
class SearchManager {
 public:
  using Found = Ref<CharacterModelBase>;
  using Models = std::vector<Found>;
  void SetPlayerModels(const Models& models) { players = &models; }  // keeps a pointer to the list
  void SetEnemyModels(const Models& models) { enemies = &models; }

  // Returns the nearest target: within `radius` in all directions, or within `front` straight ahead.
  Found SearchNearEnemy(const CharacterModelBase& self, float front, float radius) const {
    return SearchNear(self, enemies, front, radius);
  }
  Found SearchNearPlayer(const CharacterModelBase& self, float front, float radius) const {
    return SearchNear(self, players, front, radius);
  }
  // Returns the nearest target on one side.
  Found SearchFrontEnemy(const CharacterModelBase& self, float front, bool isLeft) const {
    return SearchFront(self, enemies, front, isLeft);
  }
  Found SearchFrontPlayer(const CharacterModelBase& self, float front, bool isLeft) const {
    return SearchFront(self, players, front, isLeft);
  }

  // These ignore characters in reserve.
  Found SearchEnemy(const CharacterModelBase& self, float radius) const;
  Found SearchPlayer(const CharacterModelBase& self, float radius) const;
  Found SearchPlayer(Vec3 position, float radius) const;
  Found SearchAttackRangeEnemy(const CharacterModelBase& self, const BattleHitRangeData& range) const;  // the first enemy in range
  // Returns whether the segment from `from` to `to` crosses the edge of the target's area on the ground, enlarged by `width` and `height`.
  bool SearchLineHit(const CharacterModelBase& target, Vec3 from, Vec3 to, float width, float height) const;

 private:
  static Found SearchNear(const CharacterModelBase& self, const Models* targets, float front, float radius);
  static Found SearchFront(const CharacterModelBase& self, const Models* targets, float front, bool isLeft);

  const Models *players = nullptr, *enemies = nullptr;
};

}  // namespace Velnor::Battle
