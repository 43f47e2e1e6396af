#pragma once
#include "engine/base/math.h"

// Movement of the battle camera.
namespace Velnor::Battle {

using Engine::Vec3;

// Point that the camera looks at, and its distance. The angle never changes.
struct CameraShot {
  Vec3 point;
  float distance = 29;  // a standing fighter fills about 40 % of the screen's height
};
CameraShot Between(const CameraShot& from, const CameraShot& to, float share);  // interpolates; share: 0 to 1

// Half of the visible width at a distance. fieldOfView: vertical, in degrees.
float VisibleHalfWidth(float distance, float fieldOfView, float aspect);

// Keeps the camera near the field. The view may extend beyond the edges, more on the right, so that the HUD doesn't cover fighters there.
// A wider field applies immediately, a narrower one gradually.
class CameraConfiner {
 public:
  void Set(float center, float halfDistance);
  void Advance(float seconds);
  float Clamp(float x, float visibleHalfWidth) const;

 private:
  float center = 0, from = 0, to = 0, time = 0;  // half width of the field, changing from `from` to `to`; to = 0: no limit yet
  float HalfDistance() const;
};

// Camera shake that fades out.
class CameraShake {
 public:
  void Start(float amplitudeGain, float frequencyGain);
  void Advance(float seconds) { time += seconds; }
  Vec3 Offset() const;

 private:
  float amplitude = 0, frequency = 0;  // factors, 1: normal
  float time = 0;                      // seconds since the start
};

}  // namespace Velnor::Battle
