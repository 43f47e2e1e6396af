#pragma once
#include "battle/battle.h"
#include "engine/core/stream.h"
#include "engine/draw/sprite.h"

// What the battle's controls and pictures share.
namespace Velnor::Battle {

// Where a point of the field lies in an object of the controls.
Engine::Vec2 GetViewportPosition(const Engine::Object& parent, Engine::Vec3 world);
Engine::Subscription BlockControl();  // the player steers nobody while somebody holds one

// The picture of a great moment, with the colours of its team.
struct SkillCutInSettings {
  Engine::Color Spark, Fire, Line, Explosion;
};
struct CutIn {
  std::shared_ptr<const Engine::Sprite> person, emblem;
  SkillCutInSettings colors;
};
SkillCutInSettings FindTeamColors(int teamId);
Engine::Task<std::shared_ptr<const CutIn>> FindCutIn(std::string picture, int teamId);

}  // namespace Velnor::Battle
