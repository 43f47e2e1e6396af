/*
 * Lists one person's learned skills in id order and takes skills off the saved list of new ones.
 */
#include "datastore/battle_skill_data_store.h"

namespace Velnor::Model::Skill {

BattleSkillDataStore::BattleSkillDataStore() : UnitStore(StorageKey::NewSkillIdsKey) {}

std::vector<std::shared_ptr<BattleSkillData>> BattleSkillDataStore::GetListFromPersonId(int personId) const {
  std::vector<std::shared_ptr<BattleSkillData>> skills;
  for (auto& [id, skill] : *Skills)
    if (skill->PersonId == personId) skills.push_back(skill);
  std::ranges::sort(skills, {}, &BattleSkillData::Id);
  return skills;
}

void BattleSkillDataStore::RemoveNewSkillIds(UserSkillId id) {
  auto& ids = newIds.Edit();
  if (const auto found = std::ranges::find(ids, id); found != ids.end()) ids.erase(found);
  // Subscribers are notified and the list is saved even if the id was not in it.
  newIds.NotifyAndSave();
}

}  // namespace Velnor::Model::Skill
