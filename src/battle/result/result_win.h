#pragma once
#include "battle/hud/auto_repeat.h"
#include "battle/hud/out_area.h"
#include "battle/result/next_steps.h"
#include "battle/result/result_event.h"
#include "core/velnor_scene_base.h"
#include "engine/ui/scroll_area.h"

namespace Velnor::Battle {

// The steps of a result, in their order; those named for events only come after an event's quest.
NAMED_ENUM(ResultState, Enter, ClearRank, ClearMissions, BattleResultWaitTap, SlideOut, PlayerExp, GetItem, PlayerLvUp,
           PlayerStatusWaitTap, EventAchieve, EventSaving, EventPointReward, EventNextReward, Finish)

// All that a result shows. Each block is a whole screen, the third one only after an event's quest.
class ResultWinView : public ViewBase {
 public:
  Ref<CanvasGroup> state1Block, state2Block, state3Block;
  Ref<ResultWinClearRankView> rankView;
  Ref<ResultWinClearMissionsView> missionsView;
  Ref<ResultExpView> playerExp;
  std::vector<Ref<ResultWinExpCharacterIconView>> characters;
  Ref<ResultDropItemIconView> dropItem;  // copied for each
  Ref<ScrollArea> getItemScrollRect;
  Ref<ResultEventDetailView> eventView;
  Ref<Object> tapToNextText;
  Ref<Label> headerTitleText;
  Ref<BattleUIOutAreaView> sides;
  Ref<Image> winner, eventWinner;
  Ref<VelnorButton> skipButton, backGroundButton;
  Ref<Label> playerExpVipBenefit, characterExpVipBenefit, getItemVipBenefit;
  LAYOUT_OF(ViewBase, ResultWinView, state1Block, state2Block, state3Block, rankView, missionsView, playerExp, characters,
            dropItem, getItemScrollRect, eventView, tapToNextText, headerTitleText, sides, winner, eventWinner, skipButton, backGroundButton,
            playerExpVipBenefit, characterExpVipBenefit, getItemVipBenefit);

  void Initialize(const ResultWinSceneArguments& arguments);
  void SetActiveTapToNextText(bool isActive) { tapToNextText->SetActive(isActive); }
  void SetActiveSkipButton(bool isActive) { skipButton->object->SetActive(isActive); }

  Task<> Present(ResultState state);  // plays it
  void Settle(ResultState state);     // shows at once what that would have left

 private:
  void ShowOnly(const Ref<CanvasGroup>& shown);
  void ShowEvent();
  void SetVipData();
  Task<> PlayDrops();
  std::vector<Ref<ResultDropItemIconView>> drops;
  Subscription winnerPicture;
};

// Plays the result, as far and as fast as the player wants.
class ResultWinPresenter : public PresenterBase {
 public:
  Ref<ResultWinView> view;
  Ref<AutoRepeatView> autoRepeatView;
  std::vector<Ref<BattleResultPortalPresenterBase>> portalPresenters;  // one for each kind of quest
  LAYOUT_OF(PresenterBase, ResultWinPresenter, view, autoRepeatView, portalPresenters);

  Task<> Play(ResultArgumentsPointer arguments);
  ResultState State() const { return state; }

 private:
  Task<> Present();
  void Settle(ResultState end);
  ResultState NextState() const;
  bool WaitsForTap() const { return state == ResultState::BattleResultWaitTap || state == ResultState::PlayerStatusWaitTap; }
  bool IsRepeating() const { return control == ControlType::AutoRepeat; }
  Task<> StartPlayerLvUpDialog();
  Task<> Finish();

  ResultArgumentsPointer arguments;
  Ref<BattleResultPortalPresenterBase> portalPresenter;
  ResultState state{};
  ControlType control{};
};

}  // namespace Velnor::Battle
