/*
 * Simulates and draws short-lived particles in the local space of their object. Restart clears the
 * state and runs Advance once with zero seconds; after that OnMotion calls Advance with the frame
 * time unless paused. Advance first moves and removes the old particles and then lets Emit add the
 * ones that are due. Draw turns the age of a particle into its size and color.
 */
#include "engine/draw/particles.h"

#include <random>

#include "engine/core/clock.h"
#include "engine/draw/deferred_images.h"

namespace Engine {

// Own random generator, so that visual effects don't change the outcome of a battle.
static float Any(float from, float to) {
  static std::minstd_rand dice(1);
  // Both ends can come up, as 65535 / 65535 is 1.
  return from + (to - from) * (static_cast<float>(dice() % 65536) / 65535);
}
static float Any(Vec2 range) { return Any(range.x, range.y); }

void Particles::Restart() {
  all.clear();
  emitted = 0;
  time = 0;
  place.reset();
  // Sets `place` and, without a delay, already emits what is due at time 0.
  Advance(0);
}

void Particles::Emit() {
  const float angle = (direction + Any(-spread / 2, spread / 2)) * radians, fast = Any(speed);
  Particle& one = all.emplace_back();
  one.position = {Any(-area.x / 2, area.x / 2), Any(-area.y / 2, area.y / 2)};
  one.velocity = Vec3(std::cos(angle), std::sin(angle)) * fast;
  one.life = Any(life);
  one.spin = Any(spin);
  one.turn = spin == Vec2() ? angle / radians : Any(0, 360);
  one.sprite = sprites.empty() ? nullptr : sprites[emitted % sprites.size()].get();
  ++emitted;
}

void Particles::OnMotion() {
  if (!isPaused) Advance(DeltaTime());
}

void Particles::Advance(float seconds) {
  // Particles in flight keep their position in the world when the object moves.
  const Matrix world = object->ToWorld();
  // The way back in local units: if an unrotated, unscaled object moves 2 to the right, each
  // particle shifts 2 to the left and so stays where it was.
  const Vec3 went = place ? world.Inverse().Direction(*place - world.origin) : Vec3();
  place = world.origin;

  time += seconds;
  for (Particle& one : all) {
    one.age += seconds;
    // The clamp keeps a long frame from reversing the flight: drag 5 and 0.3 seconds would give
    // -0.5.
    one.velocity = one.velocity * std::max(0.0f, 1 - drag * seconds) - Vec3(0, gravity * seconds);
    one.position = one.position + one.velocity * seconds + went;
    if (spin == Vec2()) one.turn = std::atan2(one.velocity.y, one.velocity.x) / radians;
    else one.turn += one.spin * seconds;
    if (one.position.y < floor) {
      one.position.y = floor;
      one.velocity = {};
      one.spin = 0;
    }
  }
  std::erase_if(all, [](const Particle& one) { return one.age >= one.life; });

  if (time < after) return;
  // The 1 makes the first come right at `after`: with rate 10 and after 0.5, 6 are due at time 1.
  const int due = rate > 0 ? ToInt((time - after) * rate) + 1 : count;
  while (IsEmitting() && emitted < due) Emit();
}

void Particles::Draw(Batch& batch, const Rect&) {
  const Matrix world = batch.matrix;
  const bool changesColor = endColor != Color{1, 1, 1, 0};
  for (const Particle& one : all) {
    if (!one.sprite || !TextureOf(*one.sprite)) continue;
    const float share = one.age / one.life;
    const Vec2 drawn = one.sprite->size * (Lerp(length.x, length.y, share) / std::max(one.sprite->size.x, one.sprite->size.y));
    const Color now = changesColor ? Color{Lerp(color.r, endColor.r, share), Lerp(color.g, endColor.g, share),
                                           Lerp(color.b, endColor.b, share), Lerp(color.a, endColor.a, share)} : color;
    Use(batch, TextureOf(*one.sprite));
    batch.matrix = world * Matrix::Place(one.position, {0, 0, one.turn}, {1, 1, 1});
    batch.Quad({-drawn.x / 2, -drawn.y / 2, drawn.x, drawn.y}, one.sprite->uv, batch.Tint(now));
  }
  batch.matrix = world;
}

}  // namespace Engine
