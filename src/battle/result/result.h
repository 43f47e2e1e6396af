#pragma once
#include "battle/battle.h"
#include "common/constants/battle.h"
#include "datastore/character_data.h"
#include "quest/quest_model_base.h"

namespace Velnor::Battle {

// The player as he was before the battle.
struct ResultUserData {
  int Level = 0, MaxActionPoint = 0, Exp = 0;
};

// What a won battle hands to its result, whatever quest it was.
struct ResultWinSceneArguments {
  BattleArgumentsPointer Battle;  // with the quest, the deck and the stage: all that another try needs
  Velnor::Battle::ControlType ControlType{};
  float Speed = 1;
  UserCharacterId CurrentCharacterId;  // the steered member at the end
  int CurrentCharacterTeamId = 0;
  float ClearTime = 0;             // what was left of the limit, in seconds
  int CharactersTotalHp = 0, CharactersTotalMaxHp = 0;
  ResultUserData UserBefore;
  std::vector<Model::Character::CharacterData> PreviousCharactersData;  // copies, of the filled places of the deck
  Quest QuestBefore;  // its missions; those of FindQuest afterwards tell which are new
  SavedQuest Saved;
};
using ResultArgumentsPointer = std::shared_ptr<const ResultWinSceneArguments>;

MasterConst::BattleResultRank CalculateClearRank(int hp, int maxHp, float limit, float left);

}  // namespace Velnor::Battle
