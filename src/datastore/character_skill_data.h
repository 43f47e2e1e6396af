#pragma once
#include "datastore/character_data.h"

namespace Velnor::Model::Character {

// One of a character's three skill slots, for display. The first is for the special skill.
struct CharacterSkillData {
  static constexpr int BattleSpSkillIndex = 0;
  bool IsBattleSpSkill = false;
  int Slot = 0;
  bool IsLocked = false;
  UserSkillId Id;  // empty: not learned yet
  int BattleSkillId = 0, Level = 0;
  std::string Name, Description, IconName;  // IconName is empty if the slot is locked or has no skill
};

namespace CharacterSkillDataParameter {
std::vector<CharacterSkillData> CreateBattleSkillList(const CharacterData& character);
}

}  // namespace Velnor::Model::Character
