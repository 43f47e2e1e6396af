#pragma once
#include "battle/rules/character_parameter.h"

namespace Velnor::Battle {

struct BattleBuff;

// The effects of stills that wait for their moment: each comes once. Times are those of the battle's clock.
class BuffManager {
 public:
  void AddPlayer(InstanceId fighter, const CharacterParameter& parameter);
  void AddEnemy(InstanceId fighter, const CharacterParameter& parameter, float time);
  void Remove(InstanceId fighter) { std::erase_if(waiting, [=](auto& group) { return group.fighter == fighter; }); }

  // What a skill gives to one whom it reaches, at once.
  static void AddBuff(InstanceId fighter, const BattleBuff& buff, const BuffEffectCondition& condition,
                      const std::vector<BuffEffectParameter>& parameters, float time);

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
