#pragma once
#include <map>

#include "common/typed_id.h"
#include "datastore/data_store.h"

namespace Velnor::Model {

// Applies one of the rates below to a price or gain.
inline int AtRate(float rate, int amount) { return FloorToInt(rate * static_cast<float>(amount)); }

// Effects of the player's VIP level. Rates are 1 and counts 0 if it has none.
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
  // Additional purchases of each item: for all items of a shop, and for single items.
  Held<std::map<MasterShopId, int>> ShopItemBuyCountUpShop{this};
  Held<std::map<MasterShopItemId, int>> ShopItemBuyCountUpItem{this};

  void Setup() { UpdateValues(); }  // called when the master tables are loaded

 private:
  void Initialize() override;
  void UpdateValues();
};

}  // namespace Velnor::Model
