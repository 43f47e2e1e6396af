#pragma once
#include <vector>

#include "engine/base/math.h"

namespace Velnor::Battle {

using Engine::Vec3;

// Takes a fighter over the flat field, straight to where he is sent.
class NavAgent {
 public:
  Vec3 position, destination;
  float speed = 1;  // units a second, reached at once but for a blink
  bool isStopped = true;
  bool drivesPosition = true;  // off while something else moves the fighter: a jump, a blow, a dodge
  bool brakes = true;          // or it arrives running
  int priority = 50;           // whoever has the higher number makes room; 0: nobody pushes him
  bool avoids = true;

  void SetDestination(Vec3 next);
  void SetVelocity(Vec3 next);  // its speed then holds until he arrives: a knock-back, a dash
  Vec3 Velocity() const { return velocity; }
  void Step(float seconds);

  // Whoever stands in somebody's place slides aside. After all have moved.
  static void Separate(const std::vector<NavAgent*>& agents, float seconds);

 private:
  Vec3 velocity;
  float givenSpeed = 0;
};

}  // namespace Velnor::Battle
