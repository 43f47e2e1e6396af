#pragma once
#include "battle/result/next_steps.h"
#include "core/velnor_scene_base.h"
#include "ui/reward.h"

// Screens of their own for what a battle has brought: the people, the player, the boxes, an event's points. Nothing leads there yet; this
// is what they are told.
namespace Velnor::Battle {

struct ResultDetailArguments {
  QuestOrigin Origin;
  int UseDeckIndex = 0;
  Battle::ControlType ControlType{};
};
struct ResultUserDetailSceneArguments : ResultDetailArguments {
  ResultUserData PreviousUserData, UserData;
  std::vector<RewardIconViewRefreshData> DropItemsData;
};
struct ResultCharacterDetailSceneArguments : ResultUserDetailSceneArguments {
  std::vector<Model::Character::CharacterData> PreviousCharactersData, CharactersData;
};
struct ResultDropItemArguments : ResultDetailArguments {
  std::vector<CommonItem> DropItemsData;
};
struct ResultEventDetailArguments : ResultDetailArguments {
  int GainEventPoint = 0;
  std::vector<CommonItem> EventRewards;
};

// Shows the points of one kind of quest, and may start it again.
class ResultEventDetailPresenterBase : public PresenterBase {
 public:
  using ResultEventDetailModel = BattleResultPortalModel;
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
