/*
 * Runs the battle wave by wave in coroutines. Fight repeats three phases: BeginWave creates the
 * spawns and plays the introduction, a wait lasts until the wave is won, and FinishWave leads to
 * the next one, on foot or through a change of field. A boss that is waiting for its entrance is
 * passed through hiddenBoss, which both BeginWave and Fight check. Locks on controls, pause and AI
 * are local objects, so they end with their scope.
 */
#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"
#include "battle/stage/stage_data.h"

namespace Velnor::Battle {

void BattleManager::Play() {
  fight = Fight();
  if (isTutorial) tutorialSteps = RunTutorial();
}

Task<> BattleManager::Fight() {
  while (true) {
    co_await BeginWave();
    while (true) {
      // A waiting boss comes before victory, and a lost battle can't be won. After the entrance,
      // the inner loop waits again on the same wave.
      co_await WaitUntil([this] { return hiddenBoss || (!isLost && IsWaveWon()); });
      if (!hiddenBoss) break;
      co_await PlayBossAppear();
    }
    if (Stage->IsLastWave()) break;
    Stage->Stop();
    co_await FinishWave();
  }
  co_await StageClear();
}

Task<> BattleManager::BeginWave() {
  const WaveData wave = Stage->Wave();
  const bool isFirst = Stage->IsFirstWave();
  Subscriptions locks;
  locks.Keep(BlockControl());
  locks.Keep(Control->PauseWait.Hold());
  locks.Keep(aiStop.Hold());
  isBeginning = true;
  // Reset through a lock, so that the flag is cleared however the function is left; RunTutorial
  // waits for it.
  locks.Keep(Subscription([this] { isBeginning = false; }));

  Presentation::SetWave(wave.WaveId, Stage->Waves().back().WaveId);
  const auto field = Field();
  Stage->Play(field ? field->Depth() : 5);
  if (field && isFirst) field->ChangeScroll();
  isBossKilled = false;
  events = wave.Events;
  spawns.clear();
  // The list is completed before the loop below activates its elements, so it doesn't grow while
  // they are in use.
  for (auto& spawn : wave.Spawns) spawns.emplace_back(spawn, [this](const EnemySpawn& enemy) { OnSpawned(enemy); });
  for (auto& spawn : spawns) {
    spawn.OnActived();
    spawn.Update(0);
  }
  Events::Execute<IStageObjects>([&](auto& objects) { objects.CreateStageObjects(wave); });
  WalkIn();

  const bool isBossWave = WaveDataReader::IsBossAppear(wave);
  // Looks for a boss in all waves, so a boss in an earlier wave also suppresses this announcement.
  // A single wave without a boss gets both the battle start and the last wave's warning.
  const bool isLastWithoutBoss = Stage->IsLastWave() && !WaveDataReader(Stage->Waves()).GetBossCharacter();
  if (isFirst || isBossWave || isLastWithoutBoss) co_await Presentation::ShowBlackBand();
  if (isFirst) co_await Presentation::BattleStart();
  if (isLastWithoutBoss) co_await Presentation::PlayLastWaveStart();
  if (isBossWave) {
    co_await WaitUntil([this] { return hiddenBoss || !*Stage->IsScrolling; });
    // Leaves one more frame for a boss that is spawned by the end of scrolling. If it comes later
    // still, Fight plays its entrance.
    co_await NextFrame();
    if (hiddenBoss) co_await PlayBossAppear();
  }
  // Also removes the bars left by FinishWave after a change of field; has no effect if they are
  // already hidden.
  Presentation::HideBlackBand();
  // Countdown and passive effects wait until the introduction is over.
  if (isFirst) {
    Stage->StartTimeCount();
    buffs.FirePassiveEffect(CurrentTime());
  }
  co_await WaitUntil([this] { return !*Stage->IsScrolling; });
  SetFieldRange();
  FollowControlled();
}

// Moves the player's character to the wave's position, so that it arrives together with the camera.
void BattleManager::WalkIn() {
  const WaveData& wave = Stage->Wave();
  const float way = (wave.Position() - controlled->model->CurrentPosition()).Length();
  const bool hasWay = wave.Distance > 0 && wave.Speed > 0;
  // Scales the speed to the character's own way. With speed 5, distance 20 and a way of 12, it
  // walks at 5 * 12 / 20 = 3 and needs 4 seconds, as the full distance does at 5. Without a
  // distance or speed, MaxSpeed() avoids a division by zero.
  controlled->model->ForceMove(wave.Position(), hasWay ? wave.Speed * way / wave.Distance : controlled->model->MaxSpeed());
}

void BattleManager::OnScrollStop() {
  for (auto& spawn : spawns) spawn.OnScrollStop();
}

bool BattleManager::IsWaveWon() const {
  // In the tutorial, a wave with enemies continues until the step for substitutions is completed, and then ends even if some are left.
  if (isTutorial && *tutorialState == TutorialState::State6 && !Stage->IsLastWave()) return true;
  if (isTutorial && *tutorialState < TutorialState::State6 && !spawns.empty()) return false;
  // The boss's death ends the last wave even if other enemies are alive.
  if (Stage->IsLastWave() && isBossKilled) return true;
  return enemies->AliveCount() == 0 && std::ranges::none_of(spawns, &SpawnModel::IsWaiting);
}

Task<> BattleManager::PlayBossAppear() {
  // Emptied at once, so that the entrance isn't played twice.
  const auto boss = std::exchange(hiddenBoss, {});
  // Copied, because bossEntrance could change while this coroutine is suspended.
  const EnemySpawn entrance = bossEntrance;
  Subscriptions locks;
  locks.Keep(BlockControl());
  locks.Keep(Control->PauseWait.Hold());
  locks.Keep(aiStop.Hold());
  locks.Keep(PauseBattle());
  // Makes the boss visible even if the entrance is abandoned before the cut-in.
  locks.Keep(Subscription([boss] { if (boss) boss->view->SetVisible(true); }));
  Presentation::StopMusic(0.5f);
  if (auto field = Field()) field->ChangeBoss(boss->object);
  co_await Presentation::Boss(entrance.EnemyId, [boss] {
    boss->view->SetVisible(true);
    boss->view->CreateCircle(true);
  });
  FollowControlled();
  // Ends the pause before the appearance starts. The AI is held again until the gauge has risen;
  // if BeginWave is the caller, its own locks remain too.
  locks.Dispose();
  const auto waiting = aiStop.Hold();
  if (entrance.Style != SpawnStyle::Pose)
    boss->Appearance(entrance.Style, entrance.PoseMotionName, entrance.IsLeft ? Direction::Left : Direction::Right);
  co_await Presentation::BossGauge(boss->object, isTutorial);
}

Task<> BattleManager::FinishWave() {
  if (!Stage->IsOtherFieldNext()) {
    Stage->OpenWay(Field() ? Field()->Depth() : 5);
    SetFieldRange();
    canGoNextWave = true;
    // Withdraws the permission and the sign on leaving this block, after GoToNextWave().
    const Subscription way([this] {
      canGoNextWave = false;
      Presentation::HideGoSign();
    });
    Presentation::ShowGoSign();
    co_await WaitUntil([this] {
      const auto& walker = *controlled->model;
      return StateExtension::IsNextWaveState(*walker.CurrentState) && walker.CurrentPosition().x > Stage->Wave().GetNextWavePositionX();
    });
    Stage->GoToNextWave();
    co_return;
  }

  Subscriptions locks;
  locks.Keep(BlockControl());
  locks.Keep(Control->PauseWait.Hold());
  co_await Presentation::ShowBlackBand();
  co_await Delay(2);  // rest after the wave
  controlled->RequestMoveStop();
  co_await controlled->WaitForFinishWave();
  // The stage, field and position change only after the fade-out, so that the player doesn't see
  // the jump.
  co_await Presentation::LeaveField();
  Stage->GoToNextWave();
  if (LoadField) co_await LoadField(Stage->Wave().FieldName);
  controlled->model->SetPosition(Stage->Wave().StartPosition);
  if (auto field = Field()) field->ChangeScroll();
  // Not awaited, so the next wave begins during the fade-in.
  Presentation::EnterField().Forget();
}

}  // namespace Velnor::Battle
