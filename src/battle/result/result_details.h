#pragma once
#include "battle/result/next_steps.h"
#include "battle/result/result_event.h"

// Screens of their own for what a battle has brought: the people, the player, the boxes, an event's points. Nothing in the game leads
// there yet; ResultSample does.
namespace Velnor::Battle {

struct ResultDetailArguments {
  ResultUserData PreviousUserData, UserData;
  std::vector<Model::Character::CharacterData> PreviousCharactersData, CharactersData;
  std::vector<CommonItem> DropItemsData;
};
using ResultCharacterDetailSceneArguments = ResultDetailArguments;
using ResultUserDetailSceneArguments = ResultDetailArguments;
using ResultDropItemArguments = ResultDetailArguments;

struct ResultEventDetailArguments {
  QuestOrigin Origin;
  int GainEventPoint = 0;
  std::vector<CommonItem> EventRewards;
};

}  // namespace Velnor::Battle
