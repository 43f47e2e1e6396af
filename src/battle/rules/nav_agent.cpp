/*
 * Moves agents straight towards their destination and pushes overlapping ones apart. Step()
 * derives the pace from the last velocity, or from a given speed that lasts until arrival or the
 * next SetDestination().
 */
#include "battle/rules/nav_agent.h"

namespace Velnor::Battle {

void NavAgent::SetDestination(Vec3 next) {
  destination = next;
  givenSpeed = 0;
}

void NavAgent::SetVelocity(Vec3 next) {
  // Only the length matters for the movement; Step() turns the velocity towards the destination.
  velocity = next;
  givenSpeed = next.Length();
}

void NavAgent::Step(float seconds) {
  constexpr float accelerationTime = 0.08f;
  if (isStopped || !drivesPosition) return;
  const Vec3 way = destination - position;
  const float distance = way.Length();
  // Full speed takes 0.08 s from rest: at speed 4 and steps of 0.02 s, the pace is 1, 2, 3, 4.
  const float pace = givenSpeed > 0 ? givenSpeed : std::min(speed, velocity.Length() + speed * seconds / accelerationTime);
  // Prevents overshooting, and also catches distance 0 before the division below.
  if (distance <= pace * seconds) {
    position = destination;
    if (stopsOnArrival) velocity = {};
    givenSpeed = 0;
    return;
  }
  velocity = way * (pace / distance);
  position = position + velocity * seconds;
}

void NavAgent::Separate(const std::vector<NavAgent*>& agents, float seconds) {
  constexpr float width = 1.1f, depth = 0.8f, pushSpeed = 3;
  for (std::size_t i = 0; i < agents.size(); ++i)
    for (std::size_t j = 0; j < i; ++j) {
      NavAgent *one = agents[j], *other = agents[i];
      if (!one->drivesPosition || !other->drivesPosition || !one->avoids || !other->avoids) continue;
      // `other` is the one that yields; on a tie, that is the later one in the list.
      if (one->priority > other->priority) std::swap(one, other);
      if (other->priority == 0) continue;
      const Vec3 apart = other->position - one->position;
      const float overlapX = width - std::abs(apart.x), overlapZ = depth - std::abs(apart.z);
      if (overlapX <= 0 || overlapZ <= 0) continue;
      // Pushes along the axis with the smaller overlap.
      Vec3 push = overlapX < overlapZ ? Vec3(std::copysign(overlapX, apart.x), 0) : Vec3(0, 0, std::copysign(overlapZ, apart.z));
      // Limits the push to 3 units per second, so that a deep overlap dissolves over several
      // frames.
      push = push * std::min(1.0f, pushSpeed * seconds / push.Length());
      other->position = other->position + push;
    }
}

}  // namespace Velnor::Battle
