#include "dialog/detail_dialogs.h"

#include "common/game_constants.h"
#include "datastore/battle_skill_data.h"
#include "datastore/character_masters.h"
#include "datastore/still_data.h"
#include "masterdata/master_data_manager.h"

namespace Velnor {

void MasterCharacterSkillsView::SetCharacter(MasterCharacterId id) {
  const auto row = MasterDataManager::Get<MasterData::Characters>().ListByKey(id.Value);
  const int skillIds[] = {row->BattleSpSkillId, row->BattleSkillId1, row->BattleSkillId2};
  pictures.clear();
  for (std::size_t i = 0; i < icons.size(); ++i) {
    Model::Skill::BattleSkillData skill;
    if (!skill.SetData({.BattleSkillId = skillIds[i], .Level = 1})) continue;
    pictures.push_back(IconLoader::Load(PictureKind::BattleSkillIcon, skill.IconName, *icons[i]));
    names[i]->text = skill.Name;
    descriptions[i]->text = skill.GetValueDescription();
  }
}

void CharacterDetailDialogView::SetParameters(const CharacterDetailDialogParameters& parameter) {
  const int rarity = Constants::GetInt("CHARACTER_MAX_RARITY"), limitBreaks = CharacterLevelsExtensions::GetMaxLimitBreakNum(rarity);
  const int level = CharacterLevelsExtensions::GetMaxLevel(rarity, limitBreaks);
  skillsView->SetCharacter(parameter.CharacterId);
  sender->SetData(parameter.CharacterId.Value, rarity, level, Constants::GetInt("CHARACTER_MAX_RANK"), level, limitBreaks);
  scrollRect->SetPosition({0, 1});
}

void StillDetailDialogView::SetParameters(const StillDetailDialogParameters& parameter) {
  const auto row = MasterDataManager::Get<MasterData::Stills>().ListByKey(parameter.StillId.Value);
  sender->Show({.Rarity = row->Rarity,
                .Name = row->Name,
                .Image = row->Image,
                .ConditionEffect = Model::Still::StillData::GetStillConditionEffectText(row->StillConditionEffectId, 1, 1),
                .Persons = std::vector{row->PersonId1, row->PersonId2, row->PersonId3}});
}

Task<> CharacterDetailDialog::ShowDialog(MasterCharacterId id) { return CustomDialog<CharacterDetailDialogView>::Show({id}); }
Task<> StillDetailDialog::ShowDialog(MasterStillId id) { return CustomDialog<StillDetailDialogView>::Show({id}); }

}  // namespace Velnor
