/*
 * Maps linear progress to eased progress. In() holds the base curves, and Out() and InOut() derive
 * the others by mirroring them, so a new family usually needs one formula only.
 */
#include "engine/motion/ease.h"

#include <cmath>
#include <numbers>

namespace Engine {

static constexpr float back = 1.70158f;  // overshoots by 10 %
static float In(Ease ease, float t) {
  switch (ease) {
    case Ease::InQuad: return t * t;
    case Ease::InCubic: return t * t * t;
    case Ease::InQuart: return t * t * t * t;
    case Ease::InQuint: return t * t * t * t * t;
    case Ease::InSine: return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
    case Ease::InBack: return t * t * ((back + 1) * t - back);
    default: return t;
  }
}
// Runs the curve backwards and upside down: OutQuad at 0.5 is 1 - 0.25 = 0.75.
static float Out(Ease in, float t) { return 1 - In(in, 1 - t); }
// Two halves at double speed and half height: InOutQuad at 0.25 is 0.5 * 0.5 / 2 = 0.125.
static float InOut(Ease in, float t) { return t < 0.5f ? In(in, 2 * t) / 2 : 1 - In(in, 2 - 2 * t) / 2; }

float Apply(Ease ease, float t) {
  // Makes both ends exact, without rounding errors.
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  switch (ease) {
    case Ease::OutQuad: return Out(Ease::InQuad, t);
    case Ease::InOutQuad: return InOut(Ease::InQuad, t);
    case Ease::OutCubic: return Out(Ease::InCubic, t);
    case Ease::InOutCubic: return InOut(Ease::InCubic, t);
    case Ease::OutQuart: return Out(Ease::InQuart, t);
    case Ease::OutQuint: return Out(Ease::InQuint, t);
    case Ease::InOutQuint: return InOut(Ease::InQuint, t);
    case Ease::OutSine: return Out(Ease::InSine, t);
    case Ease::InOutSine: return InOut(Ease::InSine, t);
    case Ease::OutCirc: return std::sqrt(1 - (t - 1) * (t - 1));
    case Ease::OutBack: return Out(Ease::InBack, t);
    case Ease::InOutBack: return InOut(Ease::InBack, t);
    default: return In(ease, t);
  }
}

}  // namespace Engine
