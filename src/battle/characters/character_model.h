#pragma once
#include "battle/characters/character_model_base.h"

namespace Velnor::Battle {

// Party member: on the field, controlled by the player or the AI, or in reserve.
class CharacterModel final : public CharacterModelBase {
 public:
  Observable<bool> IsUserControllable{this};    // the player's character; setting it requests a substitution
  Observable<float> ChangeWaitEndTime{this};    // battle time until which it must stay in reserve
  Subject<> OnChangeCharacterObservable{this};  // leaves the field
  int CharacterIndex = 0;                       // position in the deck

  void SetUserControl(bool enable);
  void DisableUserControl() { IsUserControllable.Set(false); }
  void SetManualControl(bool isManual) { isManualControl = isManual, isRequestSkill = false; }
  void RequestSkill() { isRequestSkill = true; }  // by the player: ignores the AI's own cooldown
  void SetCharacterChanging(bool value) { isCharacterChanging = value; }
  void SetPlayingTribeFinish(bool value) { isPlayingTribeFinish = value; }
  bool IsPlayingTribeFinish() const { return isPlayingTribeFinish; }
  bool CanChange() const;          // from the reserve to the field
  bool IsCharacterChange() const;  // from the field to the reserve
  bool IsFireTribeFinish() const;   // able to start the team finisher
  void GoPlayground();               // enters the field
  void GoBackyard(bool runsOff);     // enters the reserve; runsOff: runs off the screen on the left
  void TribeStandby(Vec3 position);  // enters the field for the team finisher

  // Tap and long press: attack, or first run to an enemy nearby. Return the new target.
  Fighter HomingAttack(const Fighter& target);
  Fighter HomingLaunchAttack(const Fighter& target);
  bool CheckRepeatLaunch();  // true, once: a launch attack interrupted by a hit can be repeated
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
  Fighter SearchHomingTarget(State state) const;  // enemy within the attack's homing range
  void StartHomingMove(const Fighter& target);

  bool isReserve = false, isManualControl = false, isRequestSkill = false;
  bool isCharacterChanging = false, isPlayingTribeFinish = false;
  bool isLaunchStandby = false, reserveLaunch = false;  // a launch attack has started but not hit; it was interrupted
  float useAiSkillTime = 0;                             // battle time until which the AI uses no skill
};

class EnemyModel final : public CharacterModelBase {
 public:
  int UniqueId = 0, SpawnId = 0;
  bool isBoss = false;
  bool isTimeOver = false;  // the time limit has been reached: hits are ignored

  bool CheckMoveActionAI();  // true at most twice per second: limits AI decisions while moving

  bool IsBoss() const override { return isBoss; }
  bool IsIgnoreHitAttack() const override { return isTimeOver || CharacterModelBase::IsIgnoreHitAttack(); }
  bool IsRising() const { return now.hasRisen && *CurrentState == State::Attack; }  // the first attack after getting up is uninterruptible
  bool IsHyperArmor() const override { return IsRising() || CharacterModelBase::IsHyperArmor(); }
  Color SkillAreaColor() const override;
  Color HpGaugeColor() const override;
  void ChangeState(State state) override;
  void AddDamage(const DamageData& damage) override;
  bool IsCoolingBattleSkill(int skillNo) const override;  // true if any of its skills is cooling down
  bool IsStrongSkill(const CharacterModelBase& attacker) const override;
  Fighter Search() const override { return search->SearchPlayer(*this, 1000); }
  Fighter SearchNear() override;
  Fighter SearchFront(float distance) const override { return search->SearchFrontPlayer(*this, distance, IsLookingLeft()); }
  bool SearchLineHitCheck(const Fighter& target, float distance) const override;

 private:
  void UpdateIntervalTime(float seconds) override;
  MoveMotionType CheckMoveMotionType(float speed, float shuffle) const override;
  void MoveContinue() override;

  Fighter searchTarget;  // last result of SearchNear()
  // Seconds since the last update of: search target, destination, movement animation, AI decision.
  mutable struct { float target = 0, chase = 0, motion = 0, action = 0; } since;
};

}  // namespace Velnor::Battle
