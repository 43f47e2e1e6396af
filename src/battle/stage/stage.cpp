/*
 * Runs the progress of a battle and its speed. The model needs SetWaveDataList() before Play(),
 * which starts the scrolling to the current wave; OnFrame() then moves the camera position until
 * the wave's distance is covered. The presenter combines the chosen speed with temporary
 * slow-downs into the global timeScale, and announces hit stops to the pause handlers, of which
 * the model is one.
 */
#include "battle/stage/stage.h"

#include "engine/core/clock.h"
#include "framework/events.h"

namespace Velnor::Battle {

// Returns the box in which fighters can move. It is high enough for those thrown into the air.
static Box GetFieldBounds(float left, float right, float depth) {
  constexpr float height = 50, usualWidth = 20;
  // Limits in reverse order give the usual width around their midpoint.
  const float width = right < left ? usualWidth : right - left;
  return {{(left + right) / 2, height / 2, 0}, {width, height, depth}};
}

void BattleStageModel::SetWaveDataList(std::vector<WaveData> next) {
  if (next.empty()) throw InvalidOperation("a stage has at least one wave");
  waves = std::move(next);
  current = 0;
  time = 0;
  isTimeCount = false;
}

void BattleStageModel::Play(float depth) {
  FieldRange = GetFieldBounds(Wave().LeftLimit, Wave().RightLimit, depth);
  scrollTime = 0;
  IsPlaying.Set(true);
  CameraPosition.Set(Wave().StartPosition);
  IsScrolling.Set(true);
}

// Needs a next wave, and must run before GoToNextWave(), since the left limit comes from the wave
// that is being left.
void BattleStageModel::OpenWay(float depth) { FieldRange = GetFieldBounds(Wave().LeftLimit, NextWave()->RightLimit, depth); }

void BattleStageModel::OnFrame() {
  ModelBase::OnFrame();
  if (!*IsPlaying || pauseCount > 0 || CountStop) return;
  // Once started, battle time also runs while scrolling.
  if (isTimeCount) time += DeltaTime();
  if (!*IsScrolling) return;
  scrollTime += DeltaTime();
  const WaveData& wave = Wave();
  // With speed 4 and distance 10, the way is 8 after 2 seconds and stops at 10 after 2.5.
  const float way = std::min(wave.Speed * scrollTime, wave.Distance);
  CameraPosition.Set(wave.StartPosition + Vec3(way, 0));
  if (way >= wave.Distance || wave.Speed <= 0) IsScrolling.Set(false);
}

void BattleStageModel::OnCreate() {
  ModelBase::OnCreate();
  Events::AddHandler(*this);
}
void BattleStageModel::OnDestroy() {
  Events::RemoveHandler(*this);
  ModelBase::OnDestroy();
}

void BattleStagePresenter::SetSpeed(float next) {
  speed = next;
  timeScale = speed * *slowFactor;
}

// Factors multiply, so they can end in any order: 0.5 and 0.1 give 0.05, and disposing the first
// leaves 0.1.
Subscription BattleStagePresenter::SlowDown(float factor) {
  *slowFactor *= factor;
  SetSpeed(speed);
  return Subscription([this, factor, weak = std::weak_ptr(slowFactor)] {
    // OnDestroy() releases the product, so a subscription that outlives the presenter doesn't
    // touch it.
    if (weak.expired()) return;
    *slowFactor /= factor;
    SetSpeed(speed);
  });
}

void BattleStagePresenter::HitStopStart(float seconds) {
  if (hitStopTime > 0 || seconds <= 0) return;
  hitStopTime = seconds;
  Events::Execute<IPauseHandler>([=](auto& one) { one.OnHitStopStart(seconds); });
}

void BattleStagePresenter::OnFrame() {
  VorbexBase::OnFrame();
  // The time is reduced only while positive, so the end is announced once per hit stop.
  if (hitStopTime <= 0 || (hitStopTime -= DeltaTime()) > 0) return;
  Events::Execute<IPauseHandler>([](auto& one) { one.OnHitStopEnd(); });
}

void BattleStagePresenter::PlayLastAttack() {
  if (!IsPlayLastSlow()) lastAttack = LastAttack();
}
Task<> BattleStagePresenter::LastAttack() {
  const Subscription slow = SlowDown(0.1f);
  // Unscaled, because the slow-down would otherwise stretch its own duration. At speed 2 it lasts
  // 1 second.
  co_await UnscaledDelay(2 / speed);
}

void BattleStagePresenter::OnDestroy() {
  lastAttack = {};
  slowFactor.reset();
  // Comes last, because ending the slow motion above can still write timeScale through SetSpeed().
  timeScale = 1;
  VorbexBase::OnDestroy();
}

}  // namespace Velnor::Battle
