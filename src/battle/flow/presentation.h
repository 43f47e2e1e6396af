#pragma once
#include "battle/battle.h"
#include "common/typed_id.h"
#include "engine/core/task.h"

// What the fight shows besides the fighters. Each moment lasts as long as its picture does, and none where there is nothing that could
// show it. A picture that fails is told in the log, and the fight goes on.
namespace Velnor::Battle { class BattleManager; }

namespace Velnor::Battle::Presentation {

void Connect(BattleManager& battle, const IBattleArguments& arguments);  // once all members are there
void SetInputBlocker(bool isActive);                                     // over what the thumbs use, not over pause and speed
void ForgetThumb();
void SetWave(int wave, int count);
Engine::Task<> ShowBlackBand();  // bands above and below the picture, and no controls
void HideBlackBand();
Engine::Task<> BattleStart();
Engine::Task<> PlayLastWaveStart();
Engine::Task<> Boss(int enemyId, std::function<void()> onCutIn);  // he is seen from the cut-in on, and brings his music
Engine::Task<> BossGauge(Engine::Ref<Engine::Object> boss, bool isMarked);  // a new player has to be told which one he is
void HideBossMark();
void ShowGoSign();
void HideGoSign();
Engine::Task<> LeaveField();  // the picture closes, and opens again
Engine::Task<> EnterField();

void DropReward(int spawnId, int wave, Engine::Vec3 position);
void ChangeSideBand(int teamId);

// The party strikes together.
Engine::Task<> FinisherStart();
Engine::Task<> FinisherCutIn();
Engine::Task<> FinisherHit();
void FinisherEnd();

void ShowLesson(TutorialState lesson, bool isShown);
Engine::Task<> CompleteLesson(bool isPraised);

void LastBlow();  // its letters need the room; the last boxes still fly to their places above
Engine::Task<> Clear(bool isTutorial);
Engine::Task<> GameOver();
void HideGameOver();

void PlayMusic(MasterBgmCueId music);
void StopMusic(float seconds);
void SetMusicVolume(float volume, float seconds);

}  // namespace Velnor::Battle::Presentation
