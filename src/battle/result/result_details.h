#pragma once
#include "battle/result/next_steps.h"
#include "battle/result/result_event.h"
#include "core/velnor_scene_base.h"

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

// Shows of them what its layout has a place for.
class ResultDetailScene final : public VelnorSceneBase {
 public:
  Ref<ResultExpView> playerExp;
  std::vector<Ref<ResultWinExpCharacterIconView>> characters;
  Ref<ResultDropItemIconView> dropItem;  // copied for each
  LAYOUT_OF(VelnorSceneBase, ResultDetailScene, playerExp, characters, dropItem);

 protected:
  Task<> CoEntranceDirection(SceneName previous) override;
};

struct ResultEventDetailArguments {
  QuestOrigin Origin;
  int GainEventPoint = 0;
  std::vector<CommonItem> EventRewards;
};

// Shows the points of one kind of quest.
class ResultEventDetailPresenterBase : public PresenterBase {
 public:
  virtual bool IsMatchArgs(const ResultEventDetailArguments& arguments) const = 0;
  virtual void SetArguments(const ResultEventDetailArguments& arguments) = 0;
  virtual Task<> Enter() = 0;
  virtual Task<> Exit() = 0;
};

class ResultEventDetailScene final : public VelnorSceneBase {
 public:
  std::vector<Ref<ResultEventDetailPresenterBase>> presenters;  // the first that takes the arguments
  LAYOUT_OF(VelnorSceneBase, ResultEventDetailScene, presenters);

 protected:
  Task<> CoEntranceDirection(SceneName previous) override;
  Task<> CoExitDirection(SceneName next) override;

 private:
  Ref<ResultEventDetailPresenterBase> CurrentPresenter;
};

}  // namespace Velnor::Battle
