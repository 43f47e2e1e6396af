#pragma once
#include <array>

#include "battle/stage/wave_data.h"
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "ui/num_image.h"

namespace Velnor::Battle::UI {

// The boxes that the enemies of one place in the stage carry.
struct RewardTargetData {
  int WaveId = 0, SpawnId = 0;
  int Normal = 0, Rare = 0;
  bool operator==(const RewardTargetData&) const = default;
};
// Deals the boxes of a battle to those who can be beaten before its last wave; where there are none, to the bosses.
std::vector<RewardTargetData> RewardSorting(const std::vector<WaveData>& waves, int normalDrop, int rareDrop);

// Boxes fly from whoever falls into the counters. What they hold, the server has long decided.
class DropRewardPresenter : public PresenterBase {
 public:
  Ref<Object> rewardView;  // copied for each box
  Ref<Object> silverBoxPoint, goldBoxPoint;
  Ref<NumImage> silverBoxNumImage, goldBoxNumImage;
  LAYOUT_OF(PresenterBase, DropRewardPresenter, rewardView, silverBoxPoint, goldBoxPoint, silverBoxNumImage, goldBoxNumImage);

  void SetData(const std::vector<WaveData>& waves, int normalDrop, int rareDrop);
  void OnDropReward(int spawnId, int currentWave, Vec3 position);  // each place pays once

 protected:
  void Initialize() override;

 private:
  Task<> Fly(int order, bool isRare, Vec3 from);
  std::vector<RewardTargetData> targets;
  std::array<int, 2> counts{};
};

}  // namespace Velnor::Battle::UI
