/*
 * Projects a battlefield position through the field camera into a HUD object's local space;
 * without a camera or a valid conversion, the result is zero.
 */
#include "battle/hud/hud.h"

#include "engine/draw/canvas.h"

namespace Velnor::Battle {

Engine::Vec2 GetViewportPosition(const Engine::Object& parent, Engine::Vec3 world) {
  const auto* provider = BattleServiceLocator::GetBattleDataProvider();
  const auto camera = provider ? provider->FieldCamera() : nullptr;
  if (!camera) return {};
  return ToLocal(parent, camera->View().WorldToScreen(world).XY()).value_or(Engine::Vec2());
}

}  // namespace Velnor::Battle
