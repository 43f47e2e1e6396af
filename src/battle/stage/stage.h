#pragma once
#include "battle/battle.h"
#include "battle/flow/hold.h"
#include "battle/stage/wave_data.h"
#include "common/velnor.h"
#include "engine/core/stream.h"

namespace Velnor::Battle {

class CharacterPresenterBase;
struct BattleHit;

// Battlefield as the battle's flow uses it. Doesn't exist without rendering.
struct IBattleStageView {
  virtual ~IBattleStageView() = default;
  virtual Ref<Camera> FieldCamera() const = 0;
  virtual Ref<Battle::BattleSkillCamera> BattleSkillCamera() const = 0;
  virtual float Depth() const = 0;  // depth of the walkable ground
  // Camera modes: following a fighter, scrolling to a wave, skill, boss, winner.
  virtual void ChangeNormal(Ref<Object> target) = 0;
  virtual void ChangeScroll() = 0;
  virtual void ChangeBattleSkill(Ref<Object> target, bool isLeft) = 0;
  virtual void ChangeBoss(Ref<Object> target) = 0;
  virtual void ChangeVictory(Ref<Object> target) = 0;
  virtual void SetScrollCameraPosition(Vec3 position) = 0;
  virtual void EnableConfiner(const Box& range) = 0;  // limits the camera, except while scrolling
  virtual void CameraDeadEffect(bool isBoss) = 0;
  virtual void Vibrate(float amplitudeGain, float frequencyGain) = 0;
};

// Breakable objects and items on the battlefield.
struct IStageObjects {
  virtual ~IStageObjects() = default;
  virtual void CreateStageObjects(const WaveData& wave) = 0;
  virtual void CreateStageItem(int itemId, Vec3 position) = 0;
  virtual void HitAttack(CharacterPresenterBase& attacker, const BattleHit& hit) = 0;
};

// Progress of the battle: current wave, limits of the field, battle time.
class BattleStageModel final : public ModelBase, public IPauseHandler {
 public:
  Observable<bool> IsPlaying{this}, IsScrolling{this};  // IsPlaying: a wave is running. IsScrolling: the party is still on its way to it
  Observable<Vec3> CameraPosition{this};                // while scrolling
  Box FieldRange;
  CountedFlag CountStop;  // while set, battle time and scrolling stop

  void SetWaveDataList(std::vector<WaveData> next);
  const std::vector<WaveData>& Waves() const { return waves; }
  const WaveData& Wave() const { return waves.at(current); }
  const WaveData* NextWave() const { return IsLastWave() ? nullptr : &waves[current + 1]; }
  bool IsFirstWave() const { return current == 0; }
  bool IsLastWave() const { return current + 1 == waves.size(); }
  bool IsOtherFieldNext() const { return NextWave() && NextWave()->FieldName != Wave().FieldName; }

  void Play(float depth);      // starts the current wave; depth: of the walkable ground
  void OpenWay(float depth);   // extends the field to the next wave
  void GoToNextWave() { ++current; }
  void Stop() { IsPlaying.Set(false); }

  float CurrentTime() const { return time; }  // battle time, in seconds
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
  float time = 0, scrollTime = 0;  // seconds: battle time; since the start of the scrolling
  int pauseCount = 0;
};

// Speed of the battle, and its hit stops.
class BattleStagePresenter final : public VorbexBase {
 public:
  void SetSpeed(float next);            // chosen by the player
  Subscription SlowDown(float factor);  // multiplies the speed until disposed
  void HitStopStart(float seconds);     // ignored during another hit stop
  void PlayLastAttack();                // slow motion of the hit that decides the battle
  bool IsPlayLastSlow() const { return lastAttack.IsRunning(); }

  void OnFrame() override;
  void OnDestroy() override;

 private:
  Task<> LastAttack();

  float speed = 1, hitStopTime = 0;
  std::shared_ptr<float> slowFactor = std::make_shared<float>(1);  // product of all active SlowDown() factors
  Task<> lastAttack;
};

}  // namespace Velnor::Battle
