#pragma once
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "housing/user_data.h"
#include "ui/reward.h"
#include "ui/velnor_button.h"

namespace Velnor::Vuvo2 {

// Display over a resident's head: icons for an event and a reward, in turn, or a speech bubble. Received rewards rise from it.
class EventIconHolder : public VorbexBase {
 public:
  Ref<CanvasGroup> icons;
  Ref<VelnorButton> eventIcon, rewardIcon;
  Ref<Object> message, tip, gain;
  Ref<Label> messageText;
  LAYOUT_OF(VorbexBase, EventIconHolder, icons, eventIcon, rewardIcon, message, tip, messageText, gain);

  void SetDue(bool event, bool reward);  // sets which icons are shown
  void SetView(bool isViewMode);  // true: hides icons and speech bubble

  Task<> Say(std::string text);  // completes when the speech bubble has closed
  void ExitMessage();
  Task<> WaitUntilVisible();  // completes once rewards that rise from here are visible to the player
  // Shifts the speech bubble so that it stays on the screen. x: position of the resident, edge: of the screen edge, both from the center.
  void KeepOnScreen(float x, float edge);
  Task<> DisplayGainRewards(GainRewards rewards);  // the gold, then the first item

  void OnFrame() override;

 private:
  void ShowIcons();

  bool hasEvent = false, hasReward = false, isRewardsTurn = false, isViewMode = false;
  Ref<Object> rising;  // reward that is being shown
  float time = 0, messageLeft = 0;
  int spoken = 0;  // changes when a message begins or ends, which completes the previous Say()
};

}  // namespace Velnor::Vuvo2
