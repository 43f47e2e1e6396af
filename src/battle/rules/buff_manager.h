#pragma once
#include "battle/rules/character_parameter.h"

namespace Velnor::Battle {

struct BattleBuff;

// Effects of stills that wait for their condition; each is applied once. All times are battle time.
class BuffManager {
 public:
  void AddPlayer(InstanceId fighter, const CharacterParameter& parameter);
  void AddEnemy(InstanceId fighter, const CharacterParameter& parameter, float time);
  void Remove(InstanceId fighter) { std::erase_if(waiting, [=](auto& group) { return group.fighter == fighter; }); }

  // Applies the effects of a skill to `fighter`, one of its targets.
  static void AddBuff(InstanceId fighter, const BattleBuff& buff, const BuffEffectCondition& condition,
                      const std::vector<BuffEffectParameter>& parameters, float time);

  void FirePassiveEffect(float time);  // effects without a condition, at the start of the battle
  void FireTimeEffect(float time);     // effects that start at a certain battle time
  void FireWaveEffect(float time);     // effects that start with the boss
  // After a hit on `fighter`: its effects for this HP range, and all effects that start with the first damage of the battle.
  void FireHitpointEffect(InstanceId fighter, float hpRate, float time);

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
