/*
 * Keeps the still effects of the fighters until their condition comes true, then hands them out as
 * buffs. AddPlayer and AddEnemy queue groups in `waiting`; Fire takes out the due ones, stamps
 * their start time and sends them over the event bus, where the fighter's BuffRateCalculater
 * stores them. Skill buffs from AddBuff skip the queue.
 */
#include "battle/rules/buff_manager.h"

#include "battle/timeline/action_timeline.h"
#include "framework/events.h"

namespace Velnor::Battle {

using Condition = MasterConst::BuffEffectConditionType;

static void Give(InstanceId fighter, const std::vector<BuffPointer>& effects) {
  Events::Execute<ICharacterBuffHandler>([&](auto& handler) { handler.OnAddBuffArray(fighter, effects); });
}

void BuffManager::AddBuff(InstanceId fighter, const BattleBuff& buff, const BuffEffectCondition& condition,
                          const std::vector<BuffEffectParameter>& parameters, float time) {
  // Builds new effects on each call, because a BuffEffect carries its own start time, heal time
  // and deleted flag, which two targets of one skill must not share.
  std::vector<BuffPointer> effects;
  for (auto& parameter : parameters) {
    auto effect = std::make_shared<BuffEffect>(condition, parameter);
    effect->SetBuffStartTime(time);
    effect->EffectName = buff.BuffEffectName;
    effect->LoopEffectName = buff.BuffLoopEffectName;
    effect->DeleteEffectName = buff.BuffDeleteEffectName;
    effect->DeleteSoundName = buff.BuffDeleteSoundName;
    effects.push_back(std::move(effect));
  }
  Give(fighter, effects);
}

void BuffManager::AddPlayer(InstanceId fighter, const CharacterParameter& parameter) {
  for (auto& still : parameter.StillEffects) {
    InnerStillEffectStartup group{fighter, still.Condition, {}};
    for (auto& effect : still.Effects) group.effects.push_back(std::make_shared<BuffEffect>(still.Condition, effect));
    waiting.push_back(std::move(group));
  }
}

void BuffManager::AddEnemy(InstanceId fighter, const CharacterParameter& parameter, float time) {
  AddPlayer(fighter, parameter);
  // Starts this fighter's unconditional groups from `time`, without a call of FirePassiveEffect;
  // its other groups stay queued.
  Fire(time, [=](auto& group) { return group.fighter == fighter && group.condition.ConditionType == Condition::None; });
}

// Removes the due groups before applying them, since an event handler may call Fire() again.
void BuffManager::Fire(float time, const std::function<bool(const InnerStillEffectStartup&)>& isDue) {
  std::vector<InnerStillEffectStartup> due;
  std::erase_if(waiting, [&](auto& group) {
    if (!isDue(group)) return false;
    due.push_back(std::move(group));
    return true;
  });
  for (auto& group : due) {
    for (auto& effect : group.effects) effect->SetBuffStartTime(time);
    Give(group.fighter, group.effects);
  }
}

void BuffManager::FirePassiveEffect(float time) {
  Fire(time, [](auto& group) { return group.condition.ConditionType == Condition::None; });
}
void BuffManager::FireTimeEffect(float time) {
  Fire(time, [=](auto& group) {
    // With <= a group set for second 30 still starts if the next call comes at 30.4; its duration
    // then counts from 30.4.
    return group.condition.ConditionType == Condition::Start && group.condition.ConditionValue1 <= time;
  });
}
void BuffManager::FireWaveEffect(float time) {
  Fire(time, [](auto& group) { return group.condition.ConditionType == Condition::BossAppearance; });
}
void BuffManager::FireHitpointEffect(InstanceId fighter, float hpRate, float time) {
  Fire(time, [=](auto& group) {
    // The bindings follow the field order of BuffEffectCondition, so reordering those fields would
    // silently swap values here. hpRate is a fraction: 0.25 becomes 25 and fits a range of 0 to
    // 25, as both ends count.
    auto& [type, from, to, hasLimit, seconds] = group.condition;
    return type == Condition::FirstDamage ||
           (type == Condition::Hp && group.fighter == fighter && from <= hpRate * 100 && hpRate * 100 <= to);
  });
}

}  // namespace Velnor::Battle
