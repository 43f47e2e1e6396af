#pragma once
#include <functional>

#include "engine/draw/canvas.h"

namespace Engine {

// Particle emitter for sparks, splinters and drops. It restarts whenever its object is shown; particles in flight don't follow the object.
// Lengths are in local units, angles in degrees, times in seconds. Two numbers are the range of a random value.
//
//   Particles chips sprites=battle/effect/chip count=7 life=0.16,0.3 speed=5,10 spread=360 length=0.26,0.08 endColor=#FF4B3E
class Particles : public Graphic {
 public:
  std::vector<std::shared_ptr<const Sprite>> sprites;  // used in turn
  int count = 0;              // total number; 0 with a rate: unlimited
  float rate = 0;             // per second; 0: all at once
  float after = 0;            // delay of the first one
  Vec2 area;                  // size of the rectangle in which they spawn
  Vec2 life{1, 1}, speed;
  float direction = 90, spread = 0;  // 90: upwards; they deviate by up to half of the spread
  float drag = 0, gravity = 0;
  Vec2 length{1, 1};          // of the longer side: at the start and at the end of a particle's life
  Color endColor{1, 1, 1, 0};  // color at the end of its life; by default `color` doesn't change
  Vec2 spin;                  // per second; 0,0: they point in the direction of flight
  float floor = -1e9f;        // height at which they stop
  LAYOUT_OF(Graphic, Particles, sprites, count, rate, after, area, life, speed, direction, spread, drag, gravity, length, endColor,
            spin, floor);

  bool isPaused = false;

  struct Particle {
    Vec3 position, velocity;
    float age = 0, life = 0, turn = 0, spin = 0;
    const Sprite* sprite = nullptr;
  };
  void Restart();
  bool IsAlive() const { return !all.empty() || IsEmitting(); }
  void Each(const std::function<void(Particle&)>& action) { std::ranges::for_each(all, action); }
  void Advance(float seconds);

  void OnEnable() override { Restart(); }
  void OnMotion() override;
  void Draw(Batch& batch, const Rect& bounds) override;

 private:
  bool IsEmitting() const { return count > 0 ? emitted < count : rate > 0; }
  void Emit();

  std::vector<Particle> all;
  int emitted = 0;
  float time = 0;
  std::optional<Vec3> place;  // the object's last position
};

}  // namespace Engine
