#pragma once
#include "battle/rules/character_parameter.h"

namespace Velnor::Battle {

// The effects of stills that wait for their moment: each comes once. Times are those of the battle's clock.
class BuffManager {
 public:
  void AddPlayer(InstanceId fighter, const CharacterParameter& parameter);
  void AddEnemy(InstanceId fighter, const CharacterParameter& parameter, float time);
  void Remove(InstanceId fighter) { std::erase_if(waiting, [=](auto& group) { return group.fighter == fighter; }); }

  void FirePassiveEffect(float time);  // the fight begins
  void FireTimeEffect(float time);
  void FireWaveEffect(float time);     // the boss is there
  void FireHitpointEffect(InstanceId fighter, float hpRate, float time);  // somebody has been struck

 private:
  struct InnerStillEffectStartup {
    InstanceId fighter;
    BuffEffectCondition condition;
    std::vector<BuffPointer> effects;
  };
  void Fire(float time, const std::function<bool(const InnerStillEffectStartup&)>& isDue);

  std::vector<InnerStillEffectStartup> waiting;
};

}  // namespace Velnor::Battle
