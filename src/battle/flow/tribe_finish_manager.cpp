#include "battle/flow/tribe_finish_manager.h"

#include "battle/characters/direction.h"
#include "engine/base/random.h"

namespace Velnor::Battle {

using namespace Engine;

// Where the members land: offset from the player's character when it faces right, and maximum of the random addition to it.
static const Vec3 tribeOffset[] = {{2, 0, -1.8f}, {4, 0, -0.8f}, {-3, 0, -0.8f}};
static const Vec3 tribeRandomOffset[] = {{1, 0, 3.6f}, {1, 0, 1.6f}, {1, 0, 1.6f}};
// Possible positions at the final hit, relative to the center.
static const Vec3 lastPositionOffset[] = {{2, 0, 1.4f}, {2, 0, -1.4f}, {-2, 0, 1.4f}, {-2, 0, -1.4f}};

int TribeFinishManager::GetAllDownValue(int aliveCount) const {
  const int last = static_cast<int>(allDownAddTribeGauge.size()) - 1, place = aliveCount - 1;
  return allDownAddTribeGauge.at(static_cast<std::size_t>(place < 0 || place > last ? last : place));
}

Vec3 TribeFinishManager::JumpPosition(Vec3 currentPosition, Direction direction, const Box& fieldRange) {
  if (jumpIndex < std::size(tribeOffset)) {
    const Vec3 way = tribeOffset[jumpIndex], spread = tribeRandomOffset[jumpIndex];
    const float side = DirectionExtension::IsLeft(direction) ? -1 : 1;
    currentPosition = currentPosition + Vec3(side * (way.x + Random::Range(0.0f, spread.x)), 0, way.z + Random::Range(0.0f, spread.z));
  }
  ++jumpIndex;
  const Vec3 place = fieldRange.Closest(currentPosition);
  return {place.x, 0, place.z};
}

Vec3 TribeFinishManager::EnemyDamagePosition(Vec3 center) const {
  return center + lastPositionOffset[static_cast<std::size_t>(Random::Range(0, static_cast<int>(std::size(lastPositionOffset))))];
}
Vec3 TribeFinishManager::PlayerLastPosition(Vec3 center) const {
  return EnemyDamagePosition(center) + Vec3(static_cast<float>(Random::Range(-1, 2)), 0);
}

}  // namespace Velnor::Battle
