/*
 * Builds the display entries of a character's skill slots from its slot data, the player's learned
 * skills and the skill master. Each slot yields an entry even if locked or empty, so an entry's
 * index equals its Slot.
 */
#include "datastore/character_skill_data.h"

#include "common/text_manager.h"
#include "datastore/battle_skill_data_store.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Model::Character {

std::vector<CharacterSkillData> CharacterSkillDataParameter::CreateBattleSkillList(const CharacterData& character) {
  const auto& owned = GetDataStore<Skill::BattleSkillDataStore>();
  std::vector<CharacterSkillData> skills;
  for (int slot = 0; slot < 3; ++slot) {
    CharacterSkillData& entry = skills.emplace_back();
    entry.IsBattleSpSkill = slot == CharacterSkillData::BattleSpSkillIndex;
    entry.Slot = slot;
    entry.IsLocked = character.IsLockedBattleSkillSlots[slot];
    // A locked slot shows only a placeholder name; its skill ids and level stay at their defaults.
    if (entry.IsLocked) {
      entry.Name = Text("BATTLE_SKILL_LOCKED_SKILLNAME");
      continue;
    }
    // Without a learned skill, the slot previews the character's initial skill at level 1 with the
    // master's unfilled description.
    const auto skill = owned.Get(character.UserBattleSkillIds[slot]);
    entry.Id = skill ? skill->Id : UserSkillId();
    entry.BattleSkillId = skill ? skill->BattleSkillId : character.InitialBattleSkillIds[slot];
    entry.Level = skill ? skill->Level : 1;
    const auto row = MasterDataManager::Get<MasterData::BattleSkills>().ListByKey(entry.BattleSkillId);
    if (!row) continue;  // the character has no skill for this slot
    entry.Name = row->Name;
    entry.Description = skill ? skill->GetValueDescription() : row->Description;
    entry.IconName = BattleSkillTypesExtensions::FindSkillImageName(row->BattleSkillTypeId);
  }
  return skills;
}

}  // namespace Velnor::Model::Character
