/*
 * Creates the figure and, if wanted, its reflection as children, and sends each clip and shift to
 * both so that they stay in step.
 */
#include "ui/standing_figure.h"

#include "engine/core/clock.h"
#include "engine/draw/figure.h"
#include "engine/scene/template.h"

namespace Velnor {

static constexpr float drawnHeight = 1240;  // of an adult character, in units of the figure
static constexpr float walkingSpeed = 240;  // canvas units per second

void StandingFigure::Show(const std::string& avatar) {
  // Showing the same avatar again keeps its figures, so a new `reflection` takes effect only with
  // another avatar.
  if (avatar == shown) return;
  shown = avatar;
  for (auto& figure : figures) figure->object->Destroy();
  figures.clear();
  if (avatar.empty()) return;
  // An object 620 units high gives 0.5. The reflection multiplies the vertical scale by -1, which
  // flips it.
  const float scale = object->Size().y / drawnHeight;
  const auto add = [&](float height) {
    const Ref<Figure> figure = Instantiate("Character/" + avatar, object.Get())->Get<Figure>();
    Transform& place = figure->object->transform;
    place.anchorMin = place.anchorMax = Vec2(0.5f, 0);
    place.scale = Vec3(scale, scale * height, scale);
    figures.push_back(figure);
    return figure;
  };
  if (reflection != Color(0, 0, 0)) {
    const auto mirrored = add(-1);
    mirrored->fill = reflection;
    mirrored->fillPhase = 1;
  }
  add(1);
  Play("idle");
}

void StandingFigure::Play(const char* clip) {
  for (auto& figure : figures) figure->Play(clip);
}

void StandingFigure::Move(float x) {
  for (auto& figure : figures) figure->object->transform.position.x = x;
}

Task<> StandingFigure::WalkIn(float distance) {
  Play("walk");
  for (float left = distance; left > 0; left -= walkingSpeed * DeltaTime()) {
    Move(-left);
    co_await NextFrame();
  }
  // The loop ends without drawing the last step, so this closes the remaining gap. A distance of 0
  // skips the walk entirely.
  Move(0);
  Play("idle");
}

}  // namespace Velnor
