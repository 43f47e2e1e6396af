#pragma once
#include "datastore/mission_data_store.h"
#include "ui/gauge_bar.h"
#include "ui/reward.h"
#include "ui/velnor_button.h"

namespace Velnor {

// What a mission asks for, in words.
std::string GetContents(const MasterData::MissionListT& row);

void ShowOnBoard(const Ref<RewardIconView>& icon, const CommonItem& reward, bool showsCount = false);  // it needs no frame there

Task<> ShowRewardDetails(CommonItem reward);  // after a long press

// A mission on the board: what it asks for, how far the player is, what it gives, and what can be done now.
class MissionListScrollItemView : public TypedViewBase<std::shared_ptr<const Model::Mission::MissionData>> {
 public:
  Ref<Label> contentsText, countText, rewardCountText;
  Ref<GaugeBar> progressBar;
  std::vector<Ref<RewardIconView>> rewardIcons;
  Ref<VelnorButton> challengeButton, getRewardButton;
  std::vector<Ref<Object>> ready;  // what shines while a reward waits
  Ref<Object> receivedMark;
  Ref<CanvasGroup> told;  // all but the buttons
  LAYOUT_OF(ViewBase, MissionListScrollItemView, contentsText, countText, rewardCountText, progressBar, rewardIcons, challengeButton,
            getRewardButton, ready, receivedMark, told);

  void OnStart() override;
  void Refresh(const std::shared_ptr<const Model::Mission::MissionData>& next) override;
  const Model::Mission::MissionData& Shown() const { return *mission; }

 private:
  std::shared_ptr<const Model::Mission::MissionData> mission;
  std::vector<CommonItem> rewards;
};

}  // namespace Velnor
