/*
 * Adapts the shared level-up screen to stills. One override returns the fixed rules, such as texts
 * and refusals; the others supply the numbers for experience and gold, taken from the item table,
 * the training formulas and the player's current cost rate.
 */
#include "common/constants/items.h"
#include "common/scene_number.h"
#include "datastore/training.h"
#include "datastore/vip_effect_data_store.h"
#include "dialog/questions.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/items.h"
#include "still/still_unit.h"
#include "unit/reinforce_presenter.h"

namespace Velnor {

// Level-up screen for stills. Materials are items and other stills.
class StillReinforcePresenter : public UnitReinforcePresenter<StillUnit> {
 public:
  LAYOUT_OF(UnitReinforcePresenter, StillReinforcePresenter);

 protected:
  MasterConst::SceneNumber Number() const override { return MasterConst::SceneNumber::StillReinforce; }
  const Rules& GetRules() const override {
    // Built on the first call and then shared by all instances, so nothing that depends on the
    // target may go in here. Favorite, equipped and locked stills serve as both `busy` and
    // `refusals`, and the item limit reuses the texts of the level limit.
    static const Rules rules{.items = AppConst::ItemCategory::StillMaterial,
                             .busy = StillUnit::Unsellable(),
                             .refusals = StillUnit::Unsellable(),
                             .levelMax = StillSelectableCheckLevelMax.UnselectableIconText,
                             .levelMaxError = StillSelectableCheckLevelMax.UnselectableMessage,
                             .itemMax = StillSelectableCheckLevelMax.UnselectableIconText,
                             .itemMaxError = StillSelectableCheckLevelMax.UnselectableMessage,
                             .nothing = "STILL_REINFORCE_ERROR_LACK_MATERIAL",
                             .lackGold = "STILL_REINFORCE_ERROR_LACK_GOLD",
                             .notChosen = "COMMON_NOT_SELECT_MATERIAL",
                             .title = "STILL_REINFORCE_RETURN_MESSAGE_TITLE",
                             .done = "STILL_REINFORCE_RETURN_MESSAGE",
                             .confirm = ConsumptionConfirmDialog::ShowStillConsumptionConfirmDialog};
    return rules;
  }
  float ExpOfItem(int itemId) const override {
    // An item's Value is taken as the experience it gives.
    return static_cast<float>(MasterDataManager::Get<MasterData::Items>().ListByKey(itemId)->Value);
  }
  // Only the two StillIds are passed, so the material's own level and Exp don't count, but the
  // same material can be worth a different amount for another target.
  int ExpOf(const StillData& material) const override { return Training::ExpOfStill(material.StillId.Value, Target()->StillId.Value); }
  int GetNeedExpLevelMax(const StillData& one) const override { return Training::GetNeedStillExpLevelMax(one.Rarity(), one.Exp); }
  int GoldFor(int gained, int needed) const override {
    // The rate is read from the store on each call, so a changed rate applies from the next
    // calculation on.
    return Training::GetStillGold(gained, needed, *Model::GetDataStore<Model::VipEffectDataStore>().StillReinforceCostRate);
  }
};

class StillReinforceScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StillReinforceScene);
};

}  // namespace Velnor
