#pragma once
#include "engine/base/math.h"

// How the camera of a field moves.
namespace Velnor::Battle {

using Engine::Vec3;

// It always looks down the same slope: what changes is where, and from how far away.
struct CameraShot {
  Vec3 point;
  float distance = 36;
};
CameraShot Between(const CameraShot& from, const CameraShot& to, float share);

// How wide a camera sees, half of it.
float VisibleHalfWidth(float distance, float fieldOfView, float aspect);

// Keeps the picture on the ground that is fought on, and so much beyond that whoever stands at its edge stays clear of the controls: they
// take more of the right side. A wider ground counts at once, a narrower one closes in.
class CameraConfiner {
 public:
  void Set(float center, float halfDistance);
  void Advance(float seconds);
  float Clamp(float x, float visibleHalfWidth) const;

 private:
  float center = 0, from = 0, to = 0, time = 0;  // half of its width; 0: there is none yet
  float HalfDistance() const;
};

// A shake that dies down.
class CameraShake {
 public:
  void Start(float amplitudeGain, float frequencyGain);
  void Advance(float seconds) { time += seconds; }
  Vec3 Offset() const;

 private:
  float amplitude = 0, frequency = 0, time = 0;
};

}  // namespace Velnor::Battle
