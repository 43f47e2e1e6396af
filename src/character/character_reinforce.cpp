/*
 * Supplies what is specific to characters for the level-up flow of UnitReinforcePresenter: text
 * keys, material checks, experience values and prices. The overrides keep no changing state. They
 * look up the target, a material or the VIP rate and leave the arithmetic to Training. The scene
 * class only ties the screen to its layout.
 */
#include "character/growth_presenter.h"
#include "common/constants/items.h"
#include "datastore/training.h"
#include "datastore/vip_effect_data_store.h"
#include "dialog/questions.h"
#include "unit/reinforce_presenter.h"

namespace Velnor {

// Level-up screen for characters. Materials are items and other characters.
class CharacterReinforcePresenter : public UnitReinforcePresenter<CharacterUnit> {
 public:
  LAYOUT_OF(UnitReinforcePresenter, CharacterReinforcePresenter);

 protected:
  MasterConst::SceneNumber Number() const override { return MasterConst::SceneNumber::CharacterReinforce; }
  const Rules& GetRules() const override {
    // Built on the first call and then reused, so the returned reference stays valid. `busy`
    // leaves out the last check by position: a check appended to CharacterMaterialChecks would
    // take over that role, and the list must not be empty.
    static const Rules rules{.items = AppConst::ItemCategory::ReinforceMaterial,
                             // Without the last one: residents of the house aren't listed last.
                             .busy = {CharacterMaterialChecks.begin(), CharacterMaterialChecks.end() - 1},
                             .refusals = CharacterMaterialChecks,
                             .levelMax = CharacterSelectableCheckLevelMax.UnselectableIconText,
                             .levelMaxError = CharacterSelectableCheckLevelMax.UnselectableMessage,
                             .itemMax = "CHARACTER_REINFORCE_UNSELECTABLE_TEXT_ITEM_ICON",
                             .itemMaxError = "CHARACTER_ICON_ERROR_EXP_MAX",
                             .nothing = "CHARACTER_REINFORCE_SELECT_ERROR",
                             .lackGold = "CHARACTER_REINFORCE_GOLD_ERROR",
                             .notChosen = "CHARACTER_REINFORCE_CANT_REMOVE_ERROR",
                             .title = "CHARACTER_REINFORCE_RETURN_MESSAGE_TITLE",
                             .done = "CHARACTER_REINFORCE_RETURN_MESSAGE",
                             .confirm = ConsumptionConfirmDialog::ShowCharacterReinforceConsumptionConfirmDialog};
    return rules;
  }
  // Needs a target: its attribute is passed along, so the result can depend on who receives the
  // item.
  float ExpOfItem(int itemId) const override { return Training::ExpOfItem(itemId, Target()->Attribute); }
  // Only the rarity of the material counts; its own experience isn't passed on.
  int ExpOf(const CharacterData& material) const override { return Training::ExpOfCharacter(material.Rarity); }
  int GetNeedExpLevelMax(const CharacterData& one) const override {
    return Training::GetNeedExpLevelMax(one.Rarity, one.LimitBreakNum, one.Exp);
  }
  // The rate is read at each call, so the price follows the current value in the store.
  int GoldFor(int gained, int needed) const override {
    return Training::GetGold(gained, needed, *Model::GetDataStore<Model::VipEffectDataStore>().CharacterReinforceCostRate);
  }
};

class CharacterReinforceScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, CharacterReinforceScene);
};

}  // namespace Velnor
