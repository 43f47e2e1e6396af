#pragma once
#include "battle/battle.h"
#include "common/constants/battle.h"
#include "datastore/character_data.h"
#include "quest/quest_model_base.h"

namespace Velnor::Battle {

// Values of the player that a battle can change.
struct ResultUserData {
  int Level = 0, MaxActionPoint = 0, Exp = 0;
};

// Arguments of the result screen, for all quest types.
struct ResultWinSceneArguments {
  BattleArgumentsPointer Battle;  // arguments of the battle, used again to repeat it
  Velnor::Battle::ControlType ControlType{};
  float Speed = 1;
  UserCharacterId CurrentCharacterId;  // player's character at the end of the battle
  int CurrentCharacterTeamId = 0;
  float ClearTime = 0;             // remaining time, in seconds
  int CharactersTotalHp = 0, CharactersTotalMaxHp = 0;
  ResultUserData UserBefore;
  std::vector<Model::Character::CharacterData> PreviousCharactersData;  // members of the deck before the battle
  Quest QuestBefore;  // compared with FindQuest() to find newly completed missions
  SavedQuest Saved;
};
using ResultArgumentsPointer = std::shared_ptr<const ResultWinSceneArguments>;

// Average of the ranks for the remaining HP and the remaining time, rounded to the better one.
MasterConst::BattleResultRank CalculateClearRank(int hp, int maxHp, float limit, float left);

}  // namespace Velnor::Battle
