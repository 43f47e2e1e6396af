#pragma once
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "housing/user_data.h"
#include "ui/reward.h"
#include "ui/velnor_button.h"

namespace Velnor::Vuvo2 {

// What hangs over somebody's head: signs of what he has for the player, in turn; or what he says. What he gives rises from there.
class EventIconHolder : public VorbexBase {
 public:
  Ref<CanvasGroup> icons;
  Ref<VelnorButton> eventIcon, rewardIcon;
  Ref<Object> message, tip, gain;
  Ref<Label> words;
  LAYOUT_OF(VorbexBase, EventIconHolder, icons, eventIcon, rewardIcon, message, tip, words, gain);

  void SetDue(bool event, bool reward);
  void SetView(bool isViewMode);  // only the room is looked at: no signs, no words

  Task<> Say(std::string text);  // ends when the words are gone
  void ExitMessage();
  Task<> Seen();  // ends as soon as the player can see him, and what rises from him
  void KeepOnScreen(float x, float edge);  // the words: he stands there, measured from the middle
  Task<> DisplayGainRewards(GainRewards rewards);  // the gold, then the first thing

  void OnFrame() override;

 private:
  void ShowIcons();

  bool hasEvent = false, hasReward = false, isRewardsTurn = false, isViewMode = false;
  Ref<Object> rising;
  float time = 0, wordsLeft = 0;
  int spoken = 0;  // new words end those before
};

}  // namespace Velnor::Vuvo2
