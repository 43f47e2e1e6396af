/*
 * Fills the details of a character or a still from the master data. ShowDialog() looks the id up
 * and opens the dialog only if there is a row for it; the views then read that row again and rely
 * on its being there. Characters are shown at their highest values, stills with the range in which
 * their effects can start.
 */
#include "dialog/detail_dialogs.h"

#include "common/color_type.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/battle_skill_data.h"
#include "datastore/character_masters.h"
#include "datastore/still_data.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"

namespace Velnor {

void MasterCharacterSkillsView::SetCharacter(MasterCharacterId id) {
  const auto row = MasterDataManager::Get<MasterData::Characters>().ListByKey(id.Value);
  // In the order of the slots, with the SP skill first. There may be at most three icons, each
  // with its name, level and description label, since one index serves all the lists.
  const int skillIds[] = {row->BattleSpSkillId, row->BattleSkillId1, row->BattleSkillId2};
  for (std::size_t i = 0; i < icons.size(); ++i) {
    icons[i]->object->Parent()->SetActive(skillIds[i] != 0);  // a character may have fewer skills
    if (skillIds[i] == 0) continue;
    Model::Skill::BattleSkillData skill;
    const int level = BattleSkillLevelsExtensions::GetMaxLevel(skillIds[i]);
    if (!skill.SetData({.BattleSkillId = skillIds[i], .Level = level})) continue;
    icons[i]->SetIcon(skill.IconName);
    names[i]->text = skill.Name;
    levels[i]->text = TextManager::Format("COMMON_LEVEL_VALUE", level);
    descriptions[i]->text = skill.GetValueDescription();
  }
}

void CharacterDetailDialogView::SetParameters(const CharacterDetailDialogParameters& parameter) {
  // Each value builds on the one before: the highest rarity gives the limit breaks, and both give
  // the level.
  const int rarity = Constants::GetInt("CHARACTER_MAX_RARITY"), limitBreaks = CharacterLevelsExtensions::GetMaxLimitBreakNum(rarity);
  const int level = CharacterLevelsExtensions::GetMaxLevel(rarity, limitBreaks);
  skillsView->SetCharacter(parameter.CharacterId);
  sender->SetData(parameter.CharacterId.Value, rarity, level, Constants::GetInt("CHARACTER_MAX_RANK"), level, limitBreaks);
  // ScrollBack() ran before the new content was set, so the position is set once more.
  scrollRect->SetPosition({0, 1});
}

void GalleryStillDetailScrollItem::Refresh(const GalleryStillDetailScrollItemData& data) {
  const auto text = [&](int value) {
    // Zero gets neither the plus format nor a color. A rate of 5 goes through the plus format,
    // then the percent format, and is colored last, so that the tag encloses the whole text.
    const std::string number = TextManager::Format(value > 0 ? "COMMON_PLUS_SET_COMMA" : "COMMON_SET_COMMA", value);
    const std::string whole = data.IsRate ? TextManager::Format("COMMON_PERCENT", number) : number;
    return value ? AddColorTag(whole, value > 0 ? ColorType::Increase : ColorType::Decrease) : whole;
  };
  nameText->text = data.ParameterName;
  valueText->text = TextManager::Format("GALLERY_STILL_DETAIL_EFFECT_PARAMETER", text(data.MinEffectValue), text(data.MaxEffectValue));
}

// Shows the condition effect at the maximum level, and the other effects with the range of their initial values.
void StillParameterView::SetStill(MasterStillId id) {
  using namespace MasterData;
  const auto row = MasterDataManager::Get<Stills>().ListByKey(id.Value);
  // Null if there is no such team; the still is then shown without an emblem.
  const auto team = MasterDataManager::Get<Teams>().ListByKey(row->TeamId1);
  const int level = StillLevelsExtensions::GetStillMaxLevel(row->Rarity);
  sender->Show({.Rarity = row->Rarity,
                .Name = row->Name,
                .Image = row->Image,
                .Emblem = team ? std::optional(team->IconName) : std::nullopt,
                .ConditionEffect = Model::Still::StillData::GetStillConditionEffectText(row->StillConditionEffectId, level, level),
                .Persons = std::vector{row->PersonId1, row->PersonId2, row->PersonId3}});

  const bool isHighRare = row->Rarity >= Constants::GetInt("STILL_CONFIRM_RARITY");
  std::vector<GalleryStillDetailScrollItemData> effects;
  for (auto* group : MasterDataManager::Get<StillEffectGroups>().FindAll(&StillEffectGroupT::EffectType, row->EffectType)) {
    // If STILL_CONFIRM_RARITY is 4, a still of rarity 3 skips these groups and one of rarity 4
    // keeps them.
    if (group->IsHighRare && !isHighRare) continue;
    const auto effect = MasterDataManager::Get<StillEffects>().ListByKey(group->StillEffectId);
    // Rows for other rarities are passed over, so an effect without a row for this one adds
    // nothing. Stills from the gacha take their range from separate columns.
    for (auto* first : MasterDataManager::Get<StillEffectInitialValues>().FindAll(&StillEffectInitialValueT::StillEffectId,
                                                                                  group->StillEffectId))
      if (first->Rarity == row->Rarity)
        effects.push_back({effect->Name, row->IsGacha ? first->MinValueGacha : first->MinValue,
                           row->IsGacha ? first->MaxValueGacha : first->MaxValue, effect->IsRate != 0});
  }
  // Must be asked before the move below, which leaves the content of the vector unspecified.
  parameterScrollView->object->SetActive(!effects.empty());
  parameterScrollView->Refresh(std::move(effects));
}

// Both functions ignore ids that aren't in the master data.
Task<> CharacterDetailDialog::ShowDialog(MasterCharacterId id) {
  // The task completes at once for an unknown id, otherwise when the player has closed the dialog.
  if (MasterDataManager::Get<MasterData::Characters>().ListByKey(id.Value)) co_await CustomDialog<CharacterDetailDialogView>::Show({id});
}
Task<> StillDetailDialog::ShowDialog(MasterStillId id) {
  if (MasterDataManager::Get<MasterData::Stills>().ListByKey(id.Value)) co_await CustomDialog<StillDetailDialogView>::Show({id});
}

}  // namespace Velnor
