#pragma once
#include "battle/battle.h"
#include "common/typed_id.h"
#include "engine/core/task.h"

// HUD animations and music of a battle. The tasks complete when their animation has ended, or immediately if the view doesn't exist.
// Exceptions are logged, and the battle continues.
namespace Velnor::Battle { class BattleManager; }

namespace Velnor::Battle::Presentation {

void Connect(BattleManager& battle, const IBattleArguments& arguments);  // after the members have been created
void SetInputBlocker(bool isActive);                                     // blocks skills, team finisher and substitutions
void DropPadTouch();  // ends the current touch of the virtual pad
void SetWave(int wave, int count);
Engine::Task<> ShowBlackBand();  // letterbox, with the controls hidden
void HideBlackBand();
Engine::Task<> BattleStart();
Engine::Task<> PlayLastWaveStart();
Engine::Task<> Boss(int enemyId, std::function<void()> onCutIn);  // entrance; also starts the boss's music
Engine::Task<> BossGauge(Engine::Ref<Engine::Object> boss, bool isMarked);  // isMarked: with an icon above the boss, in the tutorial
void HideBossMark();
void ShowGoSign();
void HideGoSign();
Engine::Task<> LeaveField();  // fades out; EnterField() fades in
Engine::Task<> EnterField();

void DropReward(int spawnId, int wave, Engine::Vec3 position);
void ChangeSideBand(int teamId);  // changes the color of the bands at the edges of the screen

// Team finisher.
Engine::Task<> FinisherStart();
Engine::Task<> FinisherCutIn();
Engine::Task<> FinisherHit();
void FinisherEnd();

void ShowTutorialStep(TutorialState step, bool isShown);
Engine::Task<> CompleteTutorialStep(bool playsSuccess);

void LastBlow();  // hides the lower controls; the last rewards still fly to the upper ones
Engine::Task<> Clear(bool isTutorial);
Engine::Task<> GameOver();
void HideGameOver();  // also restarts the displayed countdown

void PlayMusic(MasterBgmCueId music);
void StopMusic(float seconds);
void SetMusicVolume(float volume, float seconds);

}  // namespace Velnor::Battle::Presentation
