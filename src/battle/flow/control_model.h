#pragma once
#include "battle/battle.h"
#include "battle/flow/hold.h"
#include "common/velnor.h"
#include "engine/core/stream.h"

namespace Velnor::Battle {

// Battle settings that the player controls: pause, speed, auto mode.
class ControlModel final : public ModelBase {
 public:
  Observable<bool> IsPaused{this}, IsRetire{this}, IsSkip{this};
  Observable<float> Speed{this, 1};
  Observable<Battle::ControlType> ControlType{this};
  CountedFlag PauseWait;  // while held, Pause() has no effect; Resume() still works
  std::string QuestSeasonName, QuestChapterName, QuestEpisodeName, BattleStageName;  // for the pause dialog

  void Pause() {
    if (!PauseWait) IsPaused.Set(true);
  }
  void Resume() { IsPaused.Set(false); }
  void ChangeSpeed() { Speed.Set(*Speed > 1 ? 1 : 2); }
  void SetControlType(Battle::ControlType type) { ControlType.Set(type); }
  void Retire() { IsRetire.Set(true); }
  void Skip() { IsSkip.Set(true); }
  void SetQuestData(const IBattleArguments& quest);
};

}  // namespace Velnor::Battle
