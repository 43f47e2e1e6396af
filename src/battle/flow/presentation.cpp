#include "battle/flow/presentation.h"

#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "engine/core/clock.h"
#include "framework/events.h"
#include "media/sound_manager.h"

namespace Velnor::Battle::Presentation {

static Task<> Show(Task<> picture) {
  try {
    co_await std::move(picture);
  } catch (const std::exception&) {
    LogException(std::current_exception());
  }
}

void SetWave(int, int) {}

Task<> BattleStart() {
  co_await Delay(0.4f);
  PlaySE(SEType::SeBattleStart);
}

Task<> LastWave() { co_return; }
Task<> Boss(int, std::function<void()> onCutIn) {
  onCutIn();
  co_return;
}
Task<> BossGauge() { co_return; }

void ShowGoSign() {
  Events::Execute<IActionLogMessageHandler>([](auto& log) { log.PopMessage(Text("BATTLE_ACTION_LOG_NEXT_WAVE")); });
}
void HideGoSign() {}

Task<> LeaveField() { co_await Show(FadeManager::Instance()->FadeOut()); }
Task<> EnterField() { co_await Show(FadeManager::Instance()->FadeIn()); }

void DropReward(int, int, Vec3) {}
void ChangeSideBand(int) {}

Task<> FinisherStart() { co_return; }
Task<> FinisherCutIn() { co_return; }
Task<> FinisherHit() { co_await Delay(0.9f); }
void FinisherEnd() {}

void ShowLesson(TutorialState) {}
Task<> CompleteLesson(TutorialState) { co_return; }

Task<> Clear(bool isTutorial) {
  co_await Delay(0.2f);
  PlaySE(SEType::SeAny02);
  if (!isTutorial) co_return;
  PlaySE(SEType::SeCmEvtPos);
  co_await Delay(0.5f);
}
Task<> GameOver() { co_return; }
void HideGameOver() {}

// Silent where nobody has started the sound.
static Ref<BGMPlayer> Music() { return SoundManager::Instance()->IsInitialized() ? SoundManager::Instance()->BGM : nullptr; }
void PlayMusic(MasterBgmCueId music) {
  if (auto player = Music()) player->Play(music);
}
void StopMusic(float seconds) {
  if (auto player = Music()) player->Stop(seconds);
}
void SetMusicVolume(float volume, float seconds) {
  if (auto player = Music()) player->ChangeVolumeScale(volume, seconds);
}

}  // namespace Velnor::Battle::Presentation
