#pragma once
#include "battle/result/next_steps.h"
#include "battle/result/result_event.h"

// Separate screens for parts of a result: characters, player, rewards, event points. So far, only ResultSample opens them.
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
