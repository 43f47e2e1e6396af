#pragma once
#include "battle/battle.h"
#include "battle/flow/hold.h"
#include "battle/stage/wave_data.h"
#include "common/velnor.h"
#include "engine/core/stream.h"

namespace Velnor::Battle {

class CharacterPresenterBase;
struct BattleHit;

// What the fight asks of the field that it takes place on. There may be none.
struct IBattleStageView {
  virtual ~IBattleStageView() = default;
  virtual Ref<Camera> FieldCamera() const = 0;
  virtual Ref<Battle::BattleSkillCamera> BattleSkillCamera() const = 0;
  virtual float Depth() const = 0;  // of the ground that one can walk on
  // The cameras: one follows somebody, one goes along with a wave's way, one shows a skill, one the boss, one who has won.
  virtual void ChangeNormal(Ref<Object> target) = 0;
  virtual void ChangeScroll() = 0;
  virtual void ChangeBattleSkill(Ref<Object> target, bool isLeft) = 0;
  virtual void ChangeBoss(Ref<Object> target) = 0;
  virtual void ChangeVictory(Ref<Object> target) = 0;
  virtual void SetScrollCameraPosition(Vec3 position) = 0;
  virtual void EnableConfiner(const Box& range) = 0;  // none of them looks beyond it
  virtual void CameraDeadEffect(bool isBoss) = 0;
  virtual void Vibrate(float amplitudeGain, float frequencyGain) = 0;
};

// What else stands and lies about: it breaks under the party's blows, and what it drops can be picked up.
struct IStageObjects {
  virtual ~IStageObjects() = default;
  virtual void CreateStageObjects(const WaveData& wave) = 0;
  virtual void CreateStageItem(int itemId, Vec3 position) = 0;
  virtual void HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit) = 0;
};

// Where the fight stands: in which wave, on what ground, since when.
class BattleStageModel final : public ModelBase, public IPauseHandler {
 public:
  Observable<bool> IsPlaying{this}, IsScrolling{this};  // a wave is fought; the party is on its way to it
  Observable<Vec3> CameraPosition{this};                // on that way
  Box FieldRange;
  HeldSwitch CountStop;  // neither the clock nor the way go on

  void SetWaveDataList(std::vector<WaveData> next);
  const std::vector<WaveData>& Waves() const { return waves; }
  const WaveData& Wave() const { return waves.at(current); }
  const WaveData* NextWave() const { return IsLastWave() ? nullptr : &waves[current + 1]; }
  bool IsFirstWave() const { return current == 0; }
  bool IsLastWave() const { return current + 1 == waves.size(); }
  bool IsOtherFieldNext() const { return NextWave() && NextWave()->FieldName != Wave().FieldName; }

  void Play(float depth);      // the current wave begins, on a ground as deep as this
  void OpenWay(float depth);   // to the next one, on the same field
  void GoToNextWave() { ++current; }
  void Stop() { IsPlaying.Set(false); }

  float CurrentTime() const { return time; }  // seconds that have been fought
  void StartTimeCount() { isTimeCount = true; }
  bool IsTimeCount() const { return isTimeCount; }

  bool IsPaused() const { return pauseCount > 0; }

  void OnCreate() override;
  void OnDestroy() override;
  void OnFrame() override;
  void Pause() override { ++pauseCount; }
  void Resume() override { pauseCount = std::max(pauseCount - 1, 0); }
  void OnHitStopStart(float) override { Pause(); }
  void OnHitStopEnd() override { Resume(); }

 private:
  std::vector<WaveData> waves;
  std::size_t current = 0;
  bool isTimeCount = false;
  float time = 0, wayTime = 0;
  int pauseCount = 0;
};

// How fast all of this goes, and when it stands still for a blow.
class BattleStagePresenter final : public VorbexBase {
 public:
  void SetSpeed(float next);            // the player's choice
  Subscription SlowDown(float factor);  // besides
  void HitStopStart(float seconds);     // one at a time
  void PlayLastAttack();                // the blow that decides takes its time
  bool IsPlayLastSlow() const { return lastAttack.IsRunning(); }

  void OnFrame() override;
  void OnDestroy() override;

 private:
  Task<> LastAttack();

  float speed = 1, hitStopTime = 0;
  std::shared_ptr<float> slowness = std::make_shared<float>(1);
  Task<> lastAttack;
};

}  // namespace Velnor::Battle
