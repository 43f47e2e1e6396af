/*
 * Ends a battle and, after a defeat, can start it again. StageClear() plays the victory;
 * TimeOver() and Lose() both lead to GameFailed(), which shows the defeat. Whichever outcome sets
 * isCleared or isLost first shuts out the defeats that come later. Both outcomes collect their
 * locks in endLocks, and Replay() releases them once the party has been revived.
 */
#include "battle/effects/effect_pool.h"
#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"
#include "common/game_constants.h"
#include "engine/draw/canvas.h"

namespace Velnor::Battle {

// ---------------------------------------------------------------- victory

Task<> BattleManager::StageClear() {
  // Set before the first wait, so that a defeat can't begin while the last skill is still running.
  isCleared = true;
  endLocks.Keep(Control->PauseWait.Hold());
  endLocks.Keep(BlockControl());
  co_await WaitUntil([this] { return !*controlled->model->IsUsingSkill; });
  stagePresenter->PlayLastAttack();
  Presentation::LastBlow();
  const auto camera = FieldCamera();
  if (const auto effect = camera ? Events::GetReference<EffectPool>()->Get(EffectNameConst::LastBlow, EffectType::Common) : nullptr) {
    constexpr float usualDepth = 34.4f, maxOffset = 2;  // camera distance for scale 1; maximum distance from the screen center
    constexpr float usualRatio = Canvas::reference.x / Canvas::reference.y;
    const Vec2 screen = camera->View().pixels;
    const Vec3 way = controlled->object->WorldPosition() - camera->object->WorldPosition();
    // With the fighter 17.2 in front of the camera and the reference aspect ratio, size is 0.5 and
    // `aside` stays within -1 and 1. A narrower screen reduces both further.
    const float size = way.z / usualDepth * std::min(screen.x / screen.y / usualRatio, 1.0f);  // smaller if the camera is closer
    const float aside = std::clamp(way.x, -maxOffset * size, maxOffset * size);
    // The camera serves as the bone, so Play() adds At to its position and the effect appears at
    // the fighter, except for the limited x.
    effect->Play({.At = {aside, way.y, way.z}, .Scale = {size, size, 1}, .IsForcePlay = true}, nullptr, camera->object, false);
  }
  Stage->Stop();
  co_await WaitUntil([this] { return !stagePresenter->IsPlayLastSlow() && !finisher.IsRunning(); });
  for (auto& [spawnId, place] : lastRewards) Presentation::DropReward(spawnId, Stage->Wave().WaveId, place);

  for (auto& enemy : LivingEnemies()) enemy->WaitForFailure().Forget();
  for (auto& member : members)
    if (!member->model->IsReserve()) member->WaitForVictory().Forget();
  Presentation::StopMusic(0.5f);
  co_await Delay(0.5f);
  if (auto field = Field()) field->ChangeVictory(controlled->object);
  co_await Presentation::Clear(isTutorial);
  OnGameClear.Send();
}

// ---------------------------------------------------------------- defeat

// A victory in the same frame takes precedence.
Task<> BattleManager::TimeOver() {
  co_await WaitUntil([this] { return !isBeginning; });  // the start animation of a wave would cover the defeat
  for (auto& enemy : LivingEnemies()) enemy->Model().isTimeOver = true;
  co_await NextFrame();
  // Checked after the extra frame, in which the last enemy may have fallen or another outcome may
  // have begun.
  if (isCleared || isLost || (Stage->IsLastWave() && IsWaveWon())) co_return;
  for (auto& member : members)
    if (!member->model->IsReserve() && member->model->IsAlive()) member->WaitForFailure().Forget();
  isLost = true;
  co_await GameFailed();
}

void BattleManager::Lose() {
  if (isCleared || isLost) return;
  isLost = true;
  defeat = GameFailed();
}

// Doesn't set isLost itself; callers do so before they start it.
Task<> BattleManager::GameFailed() {
  endLocks.Keep(BlockControl());
  endLocks.Keep(Control->PauseWait.Hold());
  endLocks.Keep(Stage->CountStop.Hold());
  endLocks.Keep(aiStop.Hold());
  co_await Presentation::GameOver();
  if (isTutorial) co_return Replay();  // the tutorial continues for free
  OnGameOver.Send();
}

void BattleManager::Replay() {
  const int stock = Constants::GetInt("BATTLE_SPSKILL_STOCK_MAX");
  Party->SetSpSkillStock(stock, stock);
  Party->RetryTribeFinishValue();
  Presentation::HideGameOver();
  Presentation::SetMusicVolume(1, 0.5f);
  for (auto& member : members) {
    member->Recover();
    if (member != controlled) member->GoBackyard(false);
  }
  for (auto& enemy : LivingEnemies()) enemy->Model().isTimeOver = false;
  isLost = false;
  // Battle time isn't reset, so the new limit counts from now: at 95 seconds with a LimitTime of
  // 90 it becomes 185. A battle without a limit keeps 0.
  if (limit > 0) limit = CurrentTime() + arguments->LimitTime;
  // Releasing aiStop switches the fighters' AI on again, so this comes after the members have
  // recovered and the enemies' time-over flag is cleared.
  endLocks.Dispose();
  change = ChangeUserControlCharacter(controlled);
}

}  // namespace Velnor::Battle
