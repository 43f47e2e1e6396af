#pragma once
#include <vector>

#include "battle/rules/hit_range.h"
#include "engine/core/living.h"

namespace Velnor::Battle {

class CharacterModelBase;

// Knows who stands where. It only finds whom one can see: alive, and inside the field.
class SearchManager {
 public:
  using Found = Ref<CharacterModelBase>;
  using Models = std::vector<Found>;
  void SetPlayerModels(const Models& models) { players = &models; }  // it keeps looking at this list
  void SetEnemyModels(const Models& models) { enemies = &models; }

  // The nearest within the radius, or up to `front` straight ahead.
  Found SearchNearEnemy(const CharacterModelBase& self, float front, float radius) const {
    return SearchNear(self, enemies, front, radius);
  }
  Found SearchNearPlayer(const CharacterModelBase& self, float front, float radius) const {
    return SearchNear(self, players, front, radius);
  }
  // The nearest on one side.
  Found SearchFrontEnemy(const CharacterModelBase& self, float front, bool isLeft) const {
    return SearchFront(self, enemies, front, isLeft);
  }
  Found SearchFrontPlayer(const CharacterModelBase& self, float front, bool isLeft) const {
    return SearchFront(self, players, front, isLeft);
  }

  // These pass over who sits on the bench.
  Found SearchEnemy(const CharacterModelBase& self, float radius) const;
  Found SearchPlayer(const CharacterModelBase& self, float radius) const;
  Found SearchPlayer(Vec3 position, float radius) const;
  Found SearchAttackRangeEnemy(const CharacterModelBase& self, const BattleHitRangeData& range) const;  // the first who stands in it
  bool SearchLineHit(const CharacterModelBase& target, Vec3 from, Vec3 to, float width, float height) const;

 private:
  static Found SearchNear(const CharacterModelBase& self, const Models* targets, float front, float radius);
  static Found SearchFront(const CharacterModelBase& self, const Models* targets, float front, bool isLeft);

  const Models *players = nullptr, *enemies = nullptr;
};

}  // namespace Velnor::Battle
