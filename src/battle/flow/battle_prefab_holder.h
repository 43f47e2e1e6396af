#pragma once
#include <set>

#include "battle/rules/character_parameter.h"
#include "battle/stage/wave_data.h"
#include "engine/draw/sprite.h"

namespace Velnor::Battle {

// Holds what a battle will show and play, so that nothing has to be read while one fights.
struct BattlePrefabHolder {
  std::vector<std::shared_ptr<const Engine::Sprite>> Pictures;
  std::set<std::string> Effects;  // that anybody's actions may throw up

  static Engine::Task<BattlePrefabHolder> Load(std::vector<CharacterParameter> fighters, std::vector<WaveData> waves);
};

}  // namespace Velnor::Battle
