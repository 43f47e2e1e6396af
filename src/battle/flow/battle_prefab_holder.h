#pragma once
#include <set>

#include "battle/rules/character_parameter.h"
#include "battle/stage/wave_data.h"
#include "engine/draw/sprite.h"

namespace Velnor::Battle {

// Preloaded assets of a battle, so that it doesn't access files while it runs.
struct BattlePrefabHolder {
  std::vector<std::shared_ptr<const Engine::Sprite>> Images;
  std::set<std::string> Effects;  // all that the fighters' actions can show

  static Engine::Task<BattlePrefabHolder> Load(std::vector<CharacterParameter> fighters, std::vector<WaveData> waves);
};

}  // namespace Velnor::Battle
