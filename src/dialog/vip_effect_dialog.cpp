/*
 * Shows which VIP effects apply to a screen, through a button and the dialog it opens. A screen is
 * first mapped to its effect types; HasEffect uses that list to decide whether the button is
 * visible, and Show passes it to the dialog, which describes the effects at the player's current
 * level. A screen that should offer the button therefore needs an entry in
 * GetVipEffecttypesFromSceneName.
 */
#include "dialog/vip_effect_dialog.h"

#include <map>

#include "common/item_utility.h"
#include "common/text_manager.h"
#include "datastore/user_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "datastore/vip_effects.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"

namespace Velnor {

using Type = AppConst::VipEffectType;
using Model::GetDataStore;

// PvpPointUp1 to 10 replace each other, as do PvpPlayerExpUp1 to 10: only the highest of each is listed.
static bool IsStepOfPvp(Type type) { return type >= Type::PvpPointUp1 && type <= Type::PvpPlayerExpUp10; }

// The result is empty for a type without a row, so callers check it before use.
static auto FindText(Type type) {
  return MasterDataManager::Get<MasterData::VipEffectTypes>().FindFirst(&MasterData::VipEffectTypeT::Type, int{type});
}

// Adds up the effects of each type over all levels reached and writes one line per type and
// reference. Types without a text, or without an effect up to this level, add no line.
std::string DescribeVipEffects(const std::vector<Type>& types, int level) {
  std::string lines, pvpPoint, pvpExp;
  for (const Type type : types) {
    const auto row = FindText(type);
    if (!row) continue;
    std::map<int, int> totals;  // by ReferenceId
    for (auto& effect : MasterDataManager::Get<MasterData::VipLevelEffects>())
      if (effect.Type == type && effect.VipLevel <= level) totals[effect.ReferenceId] += effect.Value;
    for (auto [reference, total] : totals) {
      // Only this type names an item in its text, so its description takes the item name first and
      // the total second.
      const bool hasItem = type == Type::VipShopItemBuyCountUp;
      const std::string line =
          (hasItem ? Format(row->Description, ItemUtility::GetName(AppConst::Category::Item, reference), total)
                   : Format(row->Description, total)) + "\n";
      // Steps overwrite the previous line instead of adding to it, so the types must come in
      // ascending order for the highest step to remain. Steps not reached have no totals and leave
      // the line as it is.
      if (!IsStepOfPvp(type)) lines += line;
      else (type % 2 ? pvpExp : pvpPoint) = line;  // PvpPlayerExpUp has the odd values
    }
  }
  return lines + pvpPoint + pvpExp;
}

void VipEffectDialogView::SetParameters(const VipEffectDialogParameter& parameter) {
  description->text = DescribeVipEffects(parameter.Types, *GetDataStore<Model::UserDataStore>().VipLevel);
  noticeMessage->text = "";
  // There is one label for all types, so the last type with a notice wins. An empty text and "0"
  // both count as no notice.
  for (const Type type : parameter.Types)
    if (const auto row = FindText(type); row && !row->Notice.empty() && row->Notice != "0") noticeMessage->text = row->Notice;
}

std::vector<Type> VipEffectDialog::GetVipEffecttypesFromSceneName(SceneName screen) {
  static const std::map<SceneName, std::vector<Type>> types{
      {SceneName::StoryDeckReady,
       {Type::QuestPlayerExpUp, Type::QuestGoldUp, Type::QuestCharacterExpUp, Type::QuestFreeSkipCountUp, Type::QuestDropItemCountUp,
        Type::QuestRareDropRateUp}},
      {SceneName::Shop, {Type::ShopFreeUpdateCountUp, Type::ShopItemBuyCountUp, Type::ShopUpdateCostDown, Type::ShopUpdateCountLimitUp}},
      {SceneName::CharacterReinforce, {Type::ReinforceCostDown}},
      {SceneName::CharacterEvolution, {Type::EvolutionCostDown}},
      {SceneName::CharacterLimitBreak, {Type::LimitBreakCostDown}},
      {SceneName::CharacterRankUp, {Type::RankUpCostDown}},
      {SceneName::StillEquip, {Type::StillRemoveCostDown}},
      {SceneName::StillReinforce, {Type::StillReinforceCostDown}},
      {SceneName::DailyQuest, {Type::DailyChallengeCostDown, Type::DailyChallengeCountUp, Type::DailyChallengeLimitUp}},
      {SceneName::DailyQuestDifficulty, {Type::DailyChallengeCostDown, Type::DailyChallengeCountUp, Type::DailyChallengeLimitUp}},
      {SceneName::BattleSkillReinforce, {Type::SkillReinforceCostDown}},
  };
  if (screen == SceneName::PvpOpponent) {
    std::vector<Type> all;
    // Relies on the order of the enum: every value between these two belongs to this screen, and
    // the ascending order is what DescribeVipEffects needs.
    for (int type = Type::PvpChallengeCountUp; type <= Type::PvpPlayerExpUp10; ++type) all.push_back(Type(type));
    return all;
  }
  if (const auto found = types.find(screen); found != types.end()) return found->second;
  // An unlisted screen is logged and gets an empty list, for which HasEffect returns false, so its
  // button is hidden.
  LogError(Format("[VIP効果]: 指定されたシーン名[ {0} ]はVIP効果ボタンを表示ないかもしれません", NameOf(screen)));
  return {};
}

bool VipEffectDialog::HasEffect(SceneName screen) {
  const auto types = GetVipEffecttypesFromSceneName(screen);
  return std::ranges::any_of(types, [](Type type) { return GetDataStore<Model::UserVipDataStore>().HasVipEffectCurrentLevel({type}); });
}

Task<> VipEffectDialog::Show(SceneName screen) {
  return CustomDialog<VipEffectDialogView>::Show({GetVipEffecttypesFromSceneName(screen)});
}

void VipEffectButton::OnStart() {
  ViewBase::OnStart();
  // Checked on each change of the level, so the button can appear while the screen is open.
  GetDataStore<Model::UserDataStore>().VipLevel.Subscribe([this](int) {
    object->SetActive(VipEffectDialog::HasEffect(screen));
  }).AddTo(*this);
  object->Get<VelnorButton>()->OnClick().Subscribe([this] { VipEffectDialog::Show(screen).Forget(); }).AddTo(*this);
}

}  // namespace Velnor
