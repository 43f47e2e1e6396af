#pragma once
#include <functional>

#include "engine/draw/canvas.h"

namespace Engine {

// What flies about for a moment: sparks, splinters, drops. They begin whenever the object is shown, and fly on where they are when it
// moves. Lengths are in the object's own units, angles in degrees, times in seconds; of two numbers anything between them is meant.
//
//   Particles chips sprites=battle/effect/chip count=7 life=0.16,0.3 speed=5,10 spread=360 length=0.26,0.08 endColor=#FF4B3E
class Particles : public Graphic {
 public:
  std::vector<std::shared_ptr<const Sprite>> sprites;  // they take turns
  int count = 0;              // with a rate 0: without end
  float rate = 0;             // so many in a second; 0: all at once
  float after = 0;            // so long after the start
  Vec2 area;                  // in which they begin
  Vec2 life{1, 1}, speed;
  float direction = 90, spread = 0;  // 90 is up; half of the spread lies to each side
  float drag = 0, gravity = 0;
  Vec2 length{1, 1};          // of the longer side, at the beginning and at the end of a life
  Color endColor{1, 1, 1, 0};  // `color` goes over to it; without one it stays
  Vec2 spin;                  // in a second; without it they look where they fly
  float floor = -1e9f;        // where they come to lie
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
  std::optional<Vec3> place;  // where it was
};

}  // namespace Engine
