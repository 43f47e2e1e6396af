#include "datastore/character_skill_data.h"

#include "common/text_manager.h"
#include "datastore/battle_skill_data_store.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Model::Character {

std::vector<CharacterSkillData> CharacterSkillDataParameter::CreateBattleSkillList(const CharacterData& character) {
  const auto& owned = GetDataStore<Skill::BattleSkillDataStore>();
  std::vector<CharacterSkillData> skills;
  for (int slot = 0; slot < 3; ++slot) {
    CharacterSkillData& one = skills.emplace_back();
    one.IsBattleSpSkill = slot == CharacterSkillData::BattleSpSkillIndex;
    one.Slot = slot;
    one.IsLocked = character.IsLockedBattleSkillSlots[slot];
    if (one.IsLocked) {
      one.Name = Text("BATTLE_SKILL_LOCKED_SKILLNAME");
      continue;
    }
    const auto skill = owned.Get(character.UserBattleSkillIds[slot]);
    one.Id = skill ? skill->Id : UserSkillId();
    one.BattleSkillId = skill ? skill->BattleSkillId : character.InitialBattleSkillIds[slot];
    one.Level = skill ? skill->Level : 1;
    const auto row = MasterDataManager::Get<MasterData::BattleSkills>().ListByKey(one.BattleSkillId);
    if (!row) continue;  // the character has no skill for this slot
    one.Name = row->Name;
    one.Description = skill ? skill->GetValueDescription() : row->Description;
    one.IconName = BattleSkillTypesExtensions::FindSkillImageName(row->BattleSkillTypeId);
  }
  return skills;
}

}  // namespace Velnor::Model::Character
