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

// When an effect starts, and how long it lasts.
struct BuffEffectCondition {
  MasterConst::BuffEffectConditionType ConditionType = MasterConst::BuffEffectConditionType::None;
  int ConditionValue1 = 0, ConditionValue2 = 0;  // Hp: range in percent. Start: battle time in seconds
  bool HasTimeLimit = false;
  int EffectTime = 0;  // seconds
  bool operator==(const BuffEffectCondition&) const = default;
};

struct BuffEffectParameter {
  MasterConst::BuffEffectCategory Category{};
  MasterConst::BuffEffectTarget Target = MasterConst::BuffEffectTarget::All;
  int TargetId = 0;       // id of the team or attribute
  int Probability = 100;  // percent, rolled for every calculation
  bool IsRate = false;    // Value is in hundredths of a percent; false: absolute
  int Value = 0;
  bool operator==(const BuffEffectParameter&) const = default;
};

// Skill of a fighter, with the values of its current level.
struct BattleSkillParameter {
  int Id = 0;
  std::string Name;
  int Power = 0;     // damage rate, in hundredths of a percent
  int CoolTime = 0;  // seconds
  std::string AssetName;
  BuffEffectCondition Condition;
  std::vector<BuffEffectParameter> Effects;
};

// Buff or debuff of one fighter.
struct BuffEffect {
  BuffEffectCondition Condition;
  BuffEffectParameter Parameter;
  float StartTime = 0, NextFireTime = 0;  // battle time
  float WaitTime = 0;                     // regeneration: seconds between two heals
  bool IsDeleted = false;
  std::string EffectName, LoopEffectName, DeleteEffectName, DeleteSoundName;

  BuffEffect(const BuffEffectCondition& condition, const BuffEffectParameter& parameter);
  bool IsPositive() const { return Parameter.Value > 0; }
  void SetBuffStartTime(float time) { StartTime = NextFireTime = time; }
  bool CheckLimit(int time);  // true: expired or deleted
};

// Event bus interface for added and removed buffs. Every handler is called for all fighters, and checks `fighter` itself.
struct ICharacterBuffHandler {
  virtual ~ICharacterBuffHandler() = default;
  virtual void OnAddBuff(InstanceId fighter, const BuffPointer& buff) = 0;
  virtual void OnAddBuffArray(InstanceId fighter, const std::vector<BuffPointer>& buffs) = 0;
  virtual void OnRemoveBuff(InstanceId fighter, const BuffPointer& buff) = 0;
  virtual void OnRemoveBuffArray(InstanceId fighter, const std::vector<BuffPointer>& buffs) = 0;
};

// Properties of a hit that decide which buffs apply to it, seen from the buffs' owner.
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

// Active buffs of a fighter, and the calculation of its values with them. A component of the fighter's object.
class BuffRateCalculater final : public VorbexBase, public ICharacterBuffHandler {
 public:
  ObservableList<BuffPointer> BuffList{this};

  int CalcAttack(int value, const MatchParameter& hit) const;
  int CalcDefense(int value, const MatchParameter& hit) const;
  float CalcDamage(float value, const MatchParameter& hit) const;
  float CalcCriticalProbability(float rate, const MatchParameter& hit) const;  // rates in percent
  float CalcCriticalRate(float rate, const MatchParameter& hit) const;
  float CalcGuardProbability(float rate, const MatchParameter& hit) const;
  float CalcGuardRate(float rate, const MatchParameter& hit) const;
  float CalcTribeFinish(float value) const;
  bool IsHyperArmor() const;
  int CalcRegeneration(int maxHp, float time);  // HP to heal now; 0: none due

  void CheckBuffLimit(int time);  // removes expired buffs; battle time in whole seconds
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
