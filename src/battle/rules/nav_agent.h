#pragma once
#include <vector>

#include "engine/base/math.h"

namespace Velnor::Battle {

using Engine::Vec3;

// Moves a fighter over the flat field, in a straight line to its destination.
class NavAgent {
 public:
  Vec3 position, destination;
  float speed = 1;  // units per second, reached after a short acceleration
  bool isStopped = true;
  bool drivesPosition = true;  // false in the air, where the model computes the position
  bool stopsOnArrival = true;  // resets the velocity on arrival; false: the next movement starts at full speed
  int priority = 50;           // of two agents, the one with the higher value is pushed aside; 0: never pushed
  bool avoids = true;          // takes part in Separate()

  void SetDestination(Vec3 next);
  // Moves to the destination at this speed, without acceleration: for knockbacks and dashes. Call it after SetDestination(), which ends it.
  void SetVelocity(Vec3 next);
  Vec3 Velocity() const { return velocity; }
  void Step(float seconds);

  // Pushes overlapping agents apart. Called once per frame.
  static void Separate(const std::vector<NavAgent*>& agents, float seconds);

 private:
  Vec3 velocity;
  float givenSpeed = 0;  // from SetVelocity(), instead of `speed`; 0: none
};

}  // namespace Velnor::Battle
