#pragma once
#include "datastore/character_data.h"

namespace Velnor::Model::Character {

// One of a character's three skill slots, as screens show it. The first is that of the special skill.
struct CharacterSkillData {
  static constexpr int BattleSpSkillIndex = 0;
  bool IsBattleSpSkill = false;
  int Slot = 0;
  bool IsLocked = false;
  UserSkillId Id;  // none: nobody has learned it yet
  int BattleSkillId = 0, Level = 0;
  std::string Name, Description, IconName;  // a locked one has no icon
};

namespace CharacterSkillDataParameter {
std::vector<CharacterSkillData> CreateBattleSkillList(const CharacterData& character);
}

}  // namespace Velnor::Model::Character
