#pragma once
#include "battle/characters/character_model_base.h"

namespace Velnor::Battle {

// One of the party of four: on the field, steered by the player or by himself, or on the bench.
class CharacterModel final : public CharacterModelBase {
 public:
  Observable<bool> IsUserControllable{this};    // the one whom the player has on the field
  Observable<float> ChangeWaitEndTime{this};    // until then he stays on the bench
  Subject<> OnChangeCharacterObservable{this};  // he leaves the field
  int CharacterIndex = 0;                       // his place in the deck

  void SetUserControl(bool enable);
  void DisableUserControl() { IsUserControllable.Set(false); }
  void SetManualControl(bool isManual) { isManualControl = isManual, isRequestSkill = false; }
  void RequestSkill() { isRequestSkill = true; }  // the player asks: his own pace no longer counts
  void SetCharacterChanging(bool value) { isCharacterChanging = value; }
  void SetPlayingTribeFinish(bool value) { isPlayingTribeFinish = value; }
  bool IsPlayingTribeFinish() const { return isPlayingTribeFinish; }
  bool CanChange() const;          // from the bench
  bool IsCharacterChange() const;  // to the bench
  bool IsFireTribeFinish() const;
  void GoPlayground();
  void GoBackyard(bool runsOff);
  void TribeStandby(Vec3 position);

  // What a tap and a long press do: strike, or run to somebody near and strike then. They return whom he goes for.
  Fighter HomingAttack(const Fighter& target);
  Fighter HomingLaunchAttack(const Fighter& target);
  bool CheckRepeatLaunch();  // a launch that a blow has cut short may come once more
  void FinishLaunch() { isLaunchStandby = reserveLaunch = false; }
  bool IsFlickAction() const { return StateExtension::IsFlickable(*CurrentState); }
  void DodgeAction(Direction direction);

  bool IsReserve() const override { return isReserve; }
  bool IsFieldInside() const override { return true; }
  bool IsIgnoreHitAttack() const override { return isPlayingTribeFinish || CharacterModelBase::IsIgnoreHitAttack(); }
  Color SkillAreaColor() const override;
  Color HpGaugeColor() const override;
  void Recover() override;
  void ChangeState(State state) override;
  void LaunchAttack(const Fighter& target) override;
  void AddDownTime(const DamageData& damage, bool isDownAttack, int frames) override;
  bool CanUseBattleSkill(int skillNo) const override;
  bool IsCoolingBattleSkill(int skillNo) const override;
  int GetSkillNoRandom() const override;
  bool IsStrongSkill(const CharacterModelBase& attacker) const override;
  Fighter Search() const override { return search->SearchEnemy(*this, 1000); }
  Fighter SearchNear() override {
    return search->SearchNearEnemy(*this, CharacterParameter.SearchFront, CharacterParameter.SearchRadius);
  }
  Fighter SearchFront(float distance) const override { return search->SearchFrontEnemy(*this, distance, IsLookingLeft()); }
  bool SearchLineHitCheck(const Fighter& target, float distance) const override;

 private:
  float AttackWaitTime() const override { return 0; }
  void NextAiSkillCoolTime() override { useAiSkillTime = BattleTime() + 15; }
  Fighter SearchHomingTarget(State state) const;  // somebody to whom such an attack may run
  void StartHomingMove(const Fighter& target);

  bool isReserve = false, isManualControl = false, isRequestSkill = false;
  bool isCharacterChanging = false, isPlayingTribeFinish = false;
  bool isLaunchStandby = false, reserveLaunch = false;  // a launch has begun and not struck yet; and was cut short
  float useAiSkillTime = 0;                             // until then he uses no skill by himself
};

class EnemyModel final : public CharacterModelBase {
 public:
  int UniqueId = 0, SpawnId = 0;
  bool isBoss = false;
  bool isTimeOver = false;

  bool CheckMoveActionAI();  // he thinks twice a second about what to do on his way

  bool IsBoss() const override { return isBoss; }
  bool IsIgnoreHitAttack() const override { return isTimeOver || CharacterModelBase::IsIgnoreHitAttack(); }
  bool IsRising() const { return now.hasRisen && *CurrentState == State::Attack; }  // nothing stops his first blow after a fall
  bool IsHyperArmor() const override { return IsRising() || CharacterModelBase::IsHyperArmor(); }
  Color SkillAreaColor() const override;
  Color HpGaugeColor() const override;
  void ChangeState(State state) override;
  void AddDamage(const DamageData& damage) override;
  bool IsCoolingBattleSkill(int skillNo) const override;  // of any of his skills
  bool IsStrongSkill(const CharacterModelBase& attacker) const override;
  Fighter Search() const override { return search->SearchPlayer(*this, 1000); }
  Fighter SearchNear() override;
  Fighter SearchFront(float distance) const override { return search->SearchFrontPlayer(*this, distance, IsLookingLeft()); }
  bool SearchLineHitCheck(const Fighter& target, float distance) const override;

 private:
  void UpdateIntervalTime(float seconds) override;
  MoveMotionType CheckMoveMotionType(float speed, float shuffle) const override;
  void MoveContinue() override;

  Fighter searchTarget;  // whom he saw last
  // Since he looked, changed his way, his gait, his mind.
  mutable struct { float target = 0, chase = 0, motion = 0, action = 0; } since;
};

}  // namespace Velnor::Battle
