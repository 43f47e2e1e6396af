/*
 * Holds the player's learned skills in the generic unit container and publishes them and the
 * new-skill ids read-only.
 */
#pragma once
#include "datastore/battle_skill_data.h"
#include "datastore/unit_store.h"

namespace Velnor::Model::Skill {

class BattleSkillDataStore final : public UnitStore<UserSkillId, BattleSkillData, UserSkill> {
 public:
  // Both references alias base class members, so readers see changes without copying.
  const decltype(units)& Skills = units;
  const decltype(newIds)& NewSkillIds = newIds;

  BattleSkillDataStore();

  std::vector<std::shared_ptr<BattleSkillData>> GetListFromPersonId(int personId) const;  // sorted by id

  bool IsNewSkill(UserSkillId id) const { return std::ranges::count(*newIds, id); }
  void RemoveNewSkillIds(UserSkillId id);
};

}  // namespace Velnor::Model::Skill
