#pragma once
#include "battle/hud/auto_repeat.h"
#include "battle/hud/out_area.h"
#include "battle/result/next_steps.h"
#include "battle/result/result_event.h"
#include "core/presented_scene.h"
#include "engine/ui/scroll_area.h"

namespace Velnor::Battle {

// Steps of the result screen, in order. Those that begin with Event are only shown after event quests.
NAMED_ENUM(ResultState, Enter, ClearRank, ClearMissions, BattleResultWaitTap, SlideOut, PlayerExp, GetItem, PlayerLvUp,
           PlayerStatusWaitTap, EventAchieve, EventSaving, EventPointReward, EventNextReward, Finish)

// View of the result screen. Each block fills the screen; the third one is only shown after event quests.
class ResultWinView : public ViewBase {
 public:
  Ref<CanvasGroup> state1Block, state2Block, state3Block;
  Ref<ResultWinClearRankView> rankView;
  Ref<ResultWinClearMissionsView> missionsView;
  Ref<ResultExpView> playerExp;
  Ref<ResultWinExpView> expView;
  Ref<ResultDropItemIconView> dropItem;  // template, copied for each item
  Ref<ScrollArea> getItemScrollRect;
  Ref<ResultEventDetailView> eventView;
  Ref<Object> nothingText, tapToNextText;
  Ref<Label> headerTitleText;
  Ref<BattleUIOutAreaView> sides;
  Ref<Image> winner, eventWinner;
  Ref<VelnorButton> skipButton, backGroundButton;
  Ref<Label> playerExpVipBenefit, characterExpVipBenefit, getItemVipBenefit;
  LAYOUT_OF(ViewBase, ResultWinView, state1Block, state2Block, state3Block, rankView, missionsView, playerExp, expView,
            dropItem, getItemScrollRect, nothingText, eventView, tapToNextText, headerTitleText, sides, winner, eventWinner, skipButton,
            backGroundButton, playerExpVipBenefit, characterExpVipBenefit, getItemVipBenefit);

  void Initialize(const ResultWinSceneArguments& arguments);
  void SetActiveTapToNextText(bool isActive) { tapToNextText->SetActive(isActive); }
  void SetActiveSkipButton(bool isActive) { skipButton->object->SetActive(isActive); }

  Task<> Present(ResultState state);  // plays the step's animation
  void Settle(ResultState state);     // shows the step's final state immediately

 private:
  Task<> Show(const Ref<CanvasGroup>& shown);  // hides the other blocks; completes after the entrance animation
  void ShowEvent();
  void SetVipData();
  Task<> PlayDrops();
  std::vector<Ref<ResultDropItemIconView>> drops;
  Subscription winnerImage;
};

// Data of the result, and the current step.
class ResultWinModel : public ModelBase {
 public:
  LAYOUT_OF(ModelBase, ResultWinModel);
  ResultArgumentsPointer Arguments;
  ResultState State{};
  Battle::ControlType ControlType{};

  void SetParams(ResultArgumentsPointer won);
  void NextState();
  void DeactiveRepeat() { ControlType = Battle::ControlType::SemiAuto; }
  bool IsRepeating() const { return ControlType == Battle::ControlType::AutoRepeat; }
  bool WaitsForTap() const { return State == ResultState::BattleResultWaitTap || State == ResultState::PlayerStatusWaitTap; }
};

// Runs the steps of the result; the player can skip them.
class ResultWinPresenter : public ScreenPresenter {
 public:
  Ref<ResultWinModel> model;
  Ref<ResultWinView> view;
  Ref<AutoRepeatView> autoRepeatView;
  std::vector<Ref<BattleResultPortalPresenterBase>> portalPresenters;  // one for each quest type
  LAYOUT_OF(ScreenPresenter, ResultWinPresenter, model, view, autoRepeatView, portalPresenters);

  Task<> Enter() override;
  Task<> Play(ResultArgumentsPointer won);

 private:
  Task<> Present();
  void Settle(ResultState end);
  Task<> StartPlayerLvUpDialog();
  Task<> Finish();

  Ref<BattleResultPortalPresenterBase> portalPresenter;
};

}  // namespace Velnor::Battle
