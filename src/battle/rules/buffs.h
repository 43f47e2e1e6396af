#pragma once
#include <memory>
#include <string>
#include <vector>

#include "battle/battle.h"
#include "common/constants/battle.h"
#include "common/constants/characters.h"
#include "common/velnor.h"
#include "engine/core/stream.h"

namespace Velnor::Battle {

// When effects begin, and how long they last.
struct BuffEffectCondition {
  MasterConst::BuffEffectConditionType ConditionType = MasterConst::BuffEffectConditionType::None;
  int ConditionValue1 = 0, ConditionValue2 = 0;  // Hp: from and to, in percent. Start: the second of the fight
  bool HasTimeLimit = false;
  int EffectTime = 0;  // seconds
  bool operator==(const BuffEffectCondition&) const = default;
};

struct BuffEffectParameter {
  MasterConst::BuffEffectCategory Category{};
  MasterConst::BuffEffectTarget Target = MasterConst::BuffEffectTarget::All;
  int TargetId = 0;       // the team, or the attribute
  int Probability = 100;  // percent, each time that it is asked for
  bool IsRate = false;    // the value counts hundredths of a percent
  int Value = 0;
  bool operator==(const BuffEffectParameter&) const = default;
};

// A skill as its fighter has it.
struct BattleSkillParameter {
  int Id = 0;
  std::string Name;
  int Power = 0;     // hundredths of a percent
  int CoolTime = 0;  // seconds
  std::string AssetName;
  BuffEffectCondition Condition;
  std::vector<BuffEffectParameter> Effects;
};

// An effect that works on one fighter.
struct BuffEffect {
  BuffEffectCondition Condition;
  BuffEffectParameter Parameter;
  float StartTime = 0, NextFireTime = 0;  // on the battle's clock
  float WaitTime = 0;                     // between two healings
  bool IsDeleted = false;
  std::string EffectName, LoopEffectName, DeleteEffectName, DeleteSoundName;

  BuffEffect(const BuffEffectCondition& condition, const BuffEffectParameter& parameter);
  bool IsPositive() const { return Parameter.Value > 0; }
  void SetBuffStartTime(float time) { StartTime = NextFireTime = time; }
  bool CheckLimit(int time);  // whether it is over
};

// Hears of effects that come and go. Everybody hears of all, and whose they are.
struct ICharacterBuffHandler {
  virtual ~ICharacterBuffHandler() = default;
  virtual void OnAddBuff(InstanceId fighter, const BuffPointer& buff) = 0;
  virtual void OnAddBuffArray(InstanceId fighter, const std::vector<BuffPointer>& buffs) = 0;
  virtual void OnRemoveBuff(InstanceId fighter, const BuffPointer& buff) = 0;
  virtual void OnRemoveBuffArray(InstanceId fighter, const std::vector<BuffPointer>& buffs) = 0;
};

// One hit as the owner of the effects sees it.
struct MatchParameter {
  Battle::AttackType AttackType{};
  Battle::PartType PartType{};
  bool IsAerial = false;  // the attacker is in the air
  // the opponent
  bool IsBoss = false;
  int TeamId = 0;
  MasterConst::Attribute Attribute = MasterConst::Attribute::None;
  bool IsAdvantageAttribute = false, IsDisadvantageAttribute = false;
};

// The effects that work on a fighter, and what they make of its numbers. It stands on the fighter's host.
class BuffRateCalculater final : public VorbexBase, public ICharacterBuffHandler {
 public:
  ObservableList<BuffPointer> BuffList{this};

  int CalcAttack(int value, const MatchParameter& hit) const;
  int CalcDefense(int value, const MatchParameter& hit) const;
  float CalcDamage(float value, const MatchParameter& hit) const;
  float CalcCriticalProbability(float rate, const MatchParameter& hit) const;  // rates are percents
  float CalcCriticalRate(float rate, const MatchParameter& hit) const;
  float CalcGuardProbability(float rate, const MatchParameter& hit) const;
  float CalcGuardRate(float rate, const MatchParameter& hit) const;
  float CalcTribeFinish(float value) const;
  bool IsHyperArmor() const;
  int CalcRegeneration(int maxHp, float time);  // what it heals now

  void CheckBuffLimit(int time);  // in whole seconds
  bool CheckMatchBuffName(const std::string& loopEffect) const;
  void ClearAll() { BuffList.Clear(); }

  void OnCreate() override;
  void OnDestroy() override;
  void OnAddBuff(InstanceId fighter, const BuffPointer& buff) override;
  void OnAddBuffArray(InstanceId fighter, const std::vector<BuffPointer>& buffs) override;
  void OnRemoveBuff(InstanceId fighter, const BuffPointer& buff) override;
  void OnRemoveBuffArray(InstanceId fighter, const std::vector<BuffPointer>& buffs) override;
};

}  // namespace Velnor::Battle
