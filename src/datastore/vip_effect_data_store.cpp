/*
 * Turns the player's VIP level into rates, counts and purchase bonuses. The tables pair an effect
 * type with the member that holds its value, so one loop per table fills them all. A new VipLevel
 * runs UpdateValues through the subscription, and Setup runs it directly. Each run sums the master
 * rows from scratch, so repeated runs don't pile up.
 */
#include "datastore/vip_effect_data_store.h"

#include "common/constants/vip.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effects.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"

namespace Velnor::Model {
namespace {

using Store = VipEffectDataStore;
using Type = AppConst::VipEffectType;

// Effects in percent: rateUps on gains, costDowns on prices.
const std::pair<Type, Held<float> Store::*> rateUps[] = {
    {Type::QuestPlayerExpUp, &Store::QuestPlayerExpUpCostRate},
    {Type::QuestGoldUp, &Store::QuestGoldUpCostRate},
    {Type::QuestCharacterExpUp, &Store::QuestCharacterExpUpCostRate},
    {Type::QuestRareDropRateUp, &Store::QuestRareDropRateUpCostRate},
};
// The table decides the conversion: a total of 20 becomes 0.8 here but 1.2 in rateUps, so a type
// must stand in the right one.
const std::pair<Type, Held<float> Store::*> costDowns[] = {
    {Type::ReinforceCostDown, &Store::CharacterReinforceCostRate},
    {Type::EvolutionCostDown, &Store::CharacterEvolutionCostRate},
    {Type::RankUpCostDown, &Store::CharacterRankUpCostRate},
    {Type::LimitBreakCostDown, &Store::CharacterLimitBreakCostRate},
    {Type::SkillReinforceCostDown, &Store::SkillReinforceCostRate},
    {Type::StillReinforceCostDown, &Store::StillReinforceCostRate},
    {Type::StillRemoveCostDown, &Store::StillRemoveCostRate},
    {Type::DailyChallengeCostDown, &Store::DailyChallengeRetryCostRate},
    {Type::ShopUpdateCostDown, &Store::ShopUpdateCostRate},
};
// These totals are stored as they are, without conversion from percent.
const std::pair<Type, Held<int> Store::*> countUps[] = {
    {Type::QuestDropItemCountUp, &Store::QuestDropItemCountUpCountUp},
    {Type::DailyChallengeCountUp, &Store::DailyChallengeFreePlayCountUp},
    {Type::DailyChallengeLimitUp, &Store::DailyChallengeRetryCountUp},
    {Type::ShopFreeUpdateCountUp, &Store::ShopFreeUpdateCountUp},
    {Type::ShopUpdateCountLimitUp, &Store::ShopPaidUpdateCountUp},
    {Type::QuestFreeSkipCountUp, &Store::QuestFreeSkipCountUp},
};

}  // namespace

VipEffectDataStore::VipEffectDataStore() = default;

void VipEffectDataStore::Initialize() {
  // The callback captures this, so the subscription is tied to the store.
  GetDataStore<UserDataStore>().VipLevel.Subscribe([this] { UpdateValues(); }).AddTo(*this);
}

void VipEffectDataStore::UpdateValues() {
  const int vipLevel = *GetDataStore<UserDataStore>().VipLevel;
  std::map<MasterShopId, int> byShop;
  std::map<MasterShopItemId, int> byItem;
  for (auto& row : MasterDataManager::Get<MasterData::VipLevelEffects>()) {
    // Rows above the level still add 0. Each shop or item with a matching row therefore gets an
    // entry, if only with 0.
    const int value = row.VipLevel <= vipLevel ? row.Value : 0;  // cumulative: all levels up to the player's
    // ReferenceId is a shop for this type, but a single item for the next.
    if (row.Type == Type::ShopItemBuyCountUp) byShop[MasterShopId(row.ReferenceId)] += value;
    if (row.Type == Type::VipShopItemBuyCountUp) byItem[MasterShopItemId(row.ReferenceId)] += value;
  }
  using namespace VipLevelEffectsExtensions;
  // A total of 0 gives the factor 1, which leaves amounts unchanged.
  for (auto [type, rate] : rateUps) (this->*rate).Set(ToGainRate(GetTotal(vipLevel, type)));
  for (auto [type, rate] : costDowns) (this->*rate).Set(ToCostRate(GetTotal(vipLevel, type)));
  for (auto [type, count] : countUps) (this->*count).Set(GetTotal(vipLevel, type));
  // Set once with the finished sums, so no partly summed map is published.
  ShopItemBuyCountUpShop.Set(byShop);
  ShopItemBuyCountUpItem.Set(byItem);
}

}  // namespace Velnor::Model

// With rows of 5 at level 1, 10 at level 3 and 20 at level 6, level 4 gives 15. Without matching
// rows the total is 0.
int Velnor::VipLevelEffectsExtensions::GetTotal(int vipLevel, int type) {
  int total = 0;
  for (auto& row : Orsik::MasterDataManager::Get<MasterData::VipLevelEffects>())
    if (row.Type == type && row.VipLevel <= vipLevel) total += row.Value;
  return total;
}
