#pragma once
#include "battle/kinds.h"
#include "engine/base/math.h"

namespace Velnor::Battle {

// Where everybody stands when the party strikes together, and what the gauge gains when all enemies lie.
class TribeFinishManager {
 public:
  void SetDownAddParams(std::vector<int> downParams) { allDownAddTribeGauge = std::move(downParams); }
  int GetAllDownValue(int aliveCount) const;

  void Begin() { jumpIndex = 0; }
  Engine::Vec3 JumpPosition(Engine::Vec3 currentPosition, Direction direction, const Engine::Box& fieldRange);  // of the next who jumps in
  Engine::Vec3 EnemyDamagePosition(Engine::Vec3 center) const;
  Engine::Vec3 PlayerLastPosition(Engine::Vec3 center) const;  // of those whom nobody steers

 private:
  std::vector<int> allDownAddTribeGauge{10, 20, 100};  // by how many there are
  std::size_t jumpIndex = 0;
};

}  // namespace Velnor::Battle
