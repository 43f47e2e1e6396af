#pragma once
#include <map>

#include "common/typed_id.h"
#include "datastore/data_store.h"

namespace Velnor::Model {

// What a price or a gain is at one of the rates below.
inline int AtRate(float rate, int amount) { return FloorToInt(rate * static_cast<float>(amount)); }

// What the player's VIP level changes. A rate is 1 and a count 0 when it changes nothing.
class VipEffectDataStore final : public DataStoreBase {
 public:
  VipEffectDataStore();

  Held<float> QuestPlayerExpUpCostRate{this, 1}, QuestGoldUpCostRate{this, 1}, QuestCharacterExpUpCostRate{this, 1},
      QuestRareDropRateUpCostRate{this, 1};
  Held<float> CharacterReinforceCostRate{this, 1}, CharacterEvolutionCostRate{this, 1}, CharacterRankUpCostRate{this, 1},
      CharacterLimitBreakCostRate{this, 1}, SkillReinforceCostRate{this, 1}, StillReinforceCostRate{this, 1},
      StillRemoveCostRate{this, 1}, DailyChallengeRetryCostRate{this, 1}, ShopUpdateCostRate{this, 1};
  Held<int> QuestDropItemCountUpCountUp{this}, DailyChallengeFreePlayCountUp{this}, DailyChallengeRetryCountUp{this},
      ShopFreeUpdateCountUp{this}, ShopPaidUpdateCountUp{this}, QuestFreeSkipCountUp{this};
  Held<std::map<MasterShopId, int>> ShopItemBuyCountUpShop{this};
  Held<std::map<MasterShopItemId, int>> ShopItemBuyCountUpItem{this};

  void Setup() { UpdateValues(); }  // when the master tables are there

 private:
  void Initialize() override;
  void UpdateValues();
};

}  // namespace Velnor::Model
