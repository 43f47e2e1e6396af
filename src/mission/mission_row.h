#pragma once
#include "datastore/mission_data_store.h"
#include "ui/gauge_bar.h"
#include "ui/reward.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Text that describes what a mission requires.
std::string GetContents(const MasterData::MissionListT& row);

// Shows a reward without background and rarity.
void ShowPlainRewardIcon(const Ref<RewardIconView>& icon, const CommonItem& reward, bool showsCount = false);

Task<> ShowRewardDetails(CommonItem reward);  // opens a dialog

// Row of the mission list: requirement, progress, rewards, and a button for what the player can do now.
class MissionListScrollItemView : public TypedViewBase<std::shared_ptr<const Model::Mission::MissionData>> {
 public:
  Ref<Label> contentsText, countText, rewardCountText;
  Ref<GaugeBar> progressBar;
  std::vector<Ref<RewardIconView>> rewardIcons;
  Ref<VelnorButton> challengeButton, getRewardButton;
  std::vector<Ref<Object>> ready;  // highlights, visible while the reward can be received
  Ref<Object> receivedMark;
  Ref<CanvasGroup> details;  // everything except the buttons
  LAYOUT_OF(ViewBase, MissionListScrollItemView, contentsText, countText, rewardCountText, progressBar, rewardIcons, challengeButton,
            getRewardButton, ready, receivedMark, details);

  void OnStart() override;
  void Refresh(const std::shared_ptr<const Model::Mission::MissionData>& next) override;
  const Model::Mission::MissionData& Shown() const { return *mission; }

 private:
  std::shared_ptr<const Model::Mission::MissionData> mission;
  std::vector<CommonItem> rewards;
};

}  // namespace Velnor
