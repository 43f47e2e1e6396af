#pragma once
#include "battle/kinds.h"
#include "engine/base/math.h"

namespace Velnor::Battle {

// Positions of the fighters during the team finisher, and the gauge's bonus for having all enemies down.
class TribeFinishManager {
 public:
  void SetDownAddParams(std::vector<int> downParams) { allDownAddTribeGauge = std::move(downParams); }
  int GetAllDownValue(int aliveCount) const;

  void Begin() { jumpIndex = 0; }
  Engine::Vec3 JumpPosition(Engine::Vec3 currentPosition, Direction direction, const Engine::Box& fieldRange);  // for the next member
  Engine::Vec3 EnemyDamagePosition(Engine::Vec3 center) const;
  Engine::Vec3 PlayerLastPosition(Engine::Vec3 center) const;  // for members other than the player's character

 private:
  std::vector<int> allDownAddTribeGauge{10, 20, 100};  // for 1, 2, and 3 or more enemies
  std::size_t jumpIndex = 0;
};

}  // namespace Velnor::Battle
