#pragma once
#include "battle/battle.h"
#include "engine/core/stream.h"
#include "engine/draw/sprite.h"

// Declarations that the battle's HUD and cut-ins share.
namespace Velnor::Battle {

// Converts a position on the battlefield to the local space of a HUD object.
Engine::Vec2 GetViewportPosition(const Engine::Object& parent, Engine::Vec3 world);
Engine::Subscription BlockControl();  // disables player input until disposed; calls can overlap

// Images and team colors of a cut-in.
struct SkillCutInSettings {
  Engine::Color Spark, Fire, Line, Explosion;
};
struct CutIn {
  std::shared_ptr<const Engine::Sprite> person, emblem;
  SkillCutInSettings colors;
};
SkillCutInSettings FindTeamColors(int teamId);
Engine::Task<std::shared_ptr<const CutIn>> FindCutIn(std::string image, int teamId);

}  // namespace Velnor::Battle
