/*
 * Supplies the skill-specific parts of a level-up screen whose general flow is in
 * UnitReinforcePresenter. SkillUnit names the types and texts for that template, the presenter
 * answers its questions about materials, experience and gold, and the model sends the request and
 * applies the reply. Begin must store the person, skill and holder first, because the filters set
 * up in Initialize read these fields whenever they run. The upgrade changes local data once the
 * server has answered.
 */
#include "character/battle_skill_info.h"
#include "character/character_unit.h"
#include "common/constants/items.h"
#include "datastore/battle_skill_data_store.h"
#include "datastore/training.h"
#include "datastore/vip_effect_data_store.h"
#include "dialog/questions.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "net/endpoints/character.h"
#include "unit/reinforce_presenter.h"

namespace Velnor {

// Requests of the skill upgrade screen. The base class contains the request that unlocks a character to use it as material.
class BattleSkillReinforceModel : public CharacterNetworkModel {
 public:
  LAYOUT_OF(CharacterNetworkModel, BattleSkillReinforceModel);

  Task<bool> RequestReinforce(UserSkillId id, Ids characters, std::vector<UserItemId> items, int) {
    const Models::ReinforceSkillRequest request{id.Value, Numbers(characters), Numbers(items)};
    const auto reply = co_await CallApi(request, Server::Skill::SkillReinforceSkillPost);
    // Local data stays untouched when there is no reply or EnsureDelivered returns false; the
    // caller learns of it through the result.
    if (!reply || !EnsureDelivered(reply->UserSkill)) co_return false;
    UpdateUser(reply->User);
    UpdateUserItems(reply->UserItems);
    UpdateUserCharacters(reply->UserCharacters);
    // The ids that were sent are removed after the reply's characters are stored, so a used-up
    // character can't remain through that update.
    RemoveUserCharacters(characters);
    UpdateUserSkills(reply->UserSkill);
    CalcBattlePowers();
    co_return true;
  }
};

struct SkillUnit {
  using Data = BattleSkillData;
  using Store = Model::Skill::BattleSkillDataStore;
  using Network = BattleSkillReinforceModel;
  using Overview = BattleSkillInfoView;
  using Arguments = BattleSkillReinforceArguments;
  static constexpr const char *reinforceListName = "SkillReinforce", *itemListName = "SkillReinforceItem";
  static constexpr SceneName menu = SceneName::BattleSkillCharacterList;
};

// Level-up screen for skills. Materials are skill items, and characters of the same person that start with the skill.
class BattleSkillReinforcePresenter : public UnitReinforcePresenter<SkillUnit, CharacterUnit> {
 public:
  LAYOUT_OF(UnitReinforcePresenter, BattleSkillReinforcePresenter);

 protected:
  MasterConst::SceneNumber Number() const override { return MasterConst::SceneNumber::BattleSkillReinforce; }
  // At least one of the listed characters must remain, and `holder` can't be used up.
  void Initialize() override {
    UnitReinforcePresenter::Initialize();
    // The lambdas capture this and not the values, as personId and skillId are still 0 here and
    // are set by Begin.
    units.isListed = [this](auto& one) { return TeachesSkill(one, personId, skillId); };
    // Counts what would be left. With 3 listed and 1 selected, 3 - 1 = 2, so another can be
    // chosen; with 2 selected, 1 is left and it is refused. The holder is refused whatever the
    // count.
    const auto isLast = [this](auto& one) {
      return one.Id == holder || units.ListedCount() - std::ssize(units.SelectedList()) < 2;
    };
    units.refusals.push_back({isLast, "BATTLE_SKILL_LAST_CHARACTER", "BATTLE_SKILL_LAST_CHARACTER_MESSAGE", true});
  }
  void Begin() override {
    const auto arguments = GameManager::GetArguments<BattleSkillReinforceArguments>();
    holder = arguments->holder;
    previousScreen = arguments->previousScreen;
    // Set before the base class begins, so that a filter it runs sees this person and skill, not
    // those of an earlier visit.
    personId = Target()->PersonId;
    skillId = Target()->BattleSkillId;
    UnitReinforcePresenter::Begin();
  }
  const Rules& GetRules() const override {
    // Built on the first call and shared afterwards, so nothing that depends on the current skill
    // may be put in it.
    static const Rules rules{.items = AppConst::ItemCategory::SkillMaterial,
                             .busy = CharacterMaterialChecks,
                             .refusals = CharacterMaterialChecks,
                             .levelMax = CharacterSelectableCheckLevelMax.UnselectableIconText,
                             .levelMaxError = "BATTLE_SKILL_REINFORCE_ERROR_EXP_MAX",
                             .itemMax = "CHARACTER_REINFORCE_UNSELECTABLE_TEXT_ITEM_ICON",
                             .itemMaxError = "CHARACTER_ICON_ERROR_EXP_MAX",
                             .nothing = "BATTLE_SKILL_REINFORCE_SELECT_ERROR",
                             .lackGold = "CHARACTER_REINFORCE_GOLD_ERROR",
                             .notChosen = "CHARACTER_REINFORCE_CANT_REMOVE_ERROR",
                             .title = "BATTLE_SKILL_REINFORCE_COMPLETE_DIALOG_TITLE",
                             .done = "BATTLE_SKILL_REINFORCE_COMPLETE_DIALOG_MESSAGE",
                             .confirm = ConsumptionConfirmDialog::ShowCharacterReinforceConsumptionConfirmDialog};
    return rules;
  }
  float ExpOfItem(int itemId) const override {
    return static_cast<float>(MasterDataManager::Get<MasterData::Items>().ListByKey(itemId)->Value);
  }
  // A character counts 1 whatever its level or rarity, so three of them give 3 experience before
  // items are added.
  int ExpOf(const CharacterData&) const override { return 1; }
  bool KeepsOne() const override { return true; }
  std::string PreviousScreenName() const override {
    return Text(previousScreen == SceneName::BattleSkillList   ? "WINDOW_NAME_BATTLE_SKILL_LIST"
                : previousScreen == SceneName::CharacterDetail ? "WINDOW_NAME_CHARACTER_DETAIL"
                                                               : "WINDOW_NAME_BEFORE");
  }
  int GetNeedExpLevelMax(const BattleSkillData& skill) const override {
    return Training::GetNeedSkillExpLevelMax(skill.BattleSkillId, skill.Exp);
  }
  int GoldFor(int gained, int needed) const override {
    return Training::GetSkillGold(gained, needed, *Model::GetDataStore<Model::VipEffectDataStore>().SkillReinforceCostRate);
  }

 private:
  int personId = 0, skillId = 0;
  // Default when the screen is opened from the skill list, which passes the skill id alone.
  UserCharacterId holder;
  SceneName previousScreen{};
};

class BattleSkillReinforceScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, BattleSkillReinforceScene);
};

}  // namespace Velnor
