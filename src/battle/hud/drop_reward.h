#pragma once
#include <array>

#include "battle/stage/wave_data.h"
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "ui/num_image.h"

namespace Velnor::Battle::UI {

// Reward boxes that the enemies of a spawn drop.
struct RewardTargetData {
  int WaveId = 0, SpawnId = 0;
  int Normal = 0, Rare = 0;
  bool operator==(const RewardTargetData&) const = default;
};
// Distributes the reward boxes of a battle at random over the spawns before the last wave. If there are none, the bosses get them; without
// a boss, all spawns.
std::vector<RewardTargetData> RewardSorting(const std::vector<WaveData>& waves, int normalDrop, int rareDrop);

// Reward boxes that fly from defeated enemies to the counters. Only for display: the server decides about the rewards.
class DropRewardPresenter : public PresenterBase {
 public:
  Ref<Object> rewardView;  // template, copied for each box
  Ref<Object> silverBoxPoint, goldBoxPoint;
  Ref<NumImage> silverBoxNumImage, goldBoxNumImage;
  LAYOUT_OF(PresenterBase, DropRewardPresenter, rewardView, silverBoxPoint, goldBoxPoint, silverBoxNumImage, goldBoxNumImage);

  void SetData(const std::vector<WaveData>& waves, int normalDrop, int rareDrop);
  void OnDropReward(int spawnId, int currentWave, Vec3 position);  // only once for each spawn

 protected:
  void Initialize() override;

 private:
  Task<> Fly(int order, bool isRare, Vec3 from);
  std::vector<RewardTargetData> targets;
  std::array<int, 2> counts{};  // collected boxes: normal, rare
};

}  // namespace Velnor::Battle::UI
