/*
 * Sizes, places and animates the ground markers and the stars. Shadow and ring share Lay, which
 * keeps them just above the ground whatever height is passed in.
 */
#include "battle/characters/markers.h"

namespace Velnor::Battle {

static constexpr float aboveGround = 0.02f, circleEffectTime = 0.3f;

// Places a marker flat on the ground.
static void Lay(Object& mark, Vec3 place) {
  mark.SetWorldPosition({place.x, aboveGround, place.z});
  mark.transform.rotation.x = 90;
}

void ShadowView::Fit(Vec2 width, float height, Vec3 ground) {
  constexpr float around = 0.6f, usual = 2;
  // Both slopes meet at 0.7 for height 1.5, and the share stays at 0.3 from height 4 up.
  const float share = height < 1.5f ? 1 - 0.2f * height : std::max(0.7f - 0.16f * (height - 1.5f), 0.3f);
  // Widths up to 1.4 keep the normal size; 3.4 gives (3.4 + 0.6) / 2 = 2.
  const float wide = std::max((width.y - width.x + around) / usual, 1.0f);
  Lay(*object, {(width.x + width.y) / 2, 0, ground.z});
  object->transform.scale = {share * wide, share, 1};
  shadowSprite->color.a = share * strength;
}

void CircleView::ShowCircle() {
  change.Kill();
  // A ring that is still shrinking grows again from its present size; a hidden one starts at zero.
  if (!object->IsActive()) object->transform.scale = {0, 0, 1};
  object->SetActive(true);
  change = Scale(object, 1, circleEffectTime);
}
void CircleView::HideCircle() {
  change.Kill();
  change = Scale(object, 0, circleEffectTime).OnComplete([this] { object->SetActive(false); });
}

void CircleView::UpdateCircle(Vec3 position, float seconds) {
  constexpr float turn = 180;  // degrees per second
  Lay(*object, position);
  if (isRotation) object->transform.rotation.z = std::fmod(object->transform.rotation.z + turn * seconds, 360.0f);
}

void DownEffectView::ChangeDownLevel(int level) {
  const auto& stars = object->Children();
  for (int i = 0; i < static_cast<int>(stars.size()); ++i) stars[i]->SetActive(i < level);
}

}  // namespace Velnor::Battle
