/*
 * Runs the result screen after a won battle as a sequence of states. Enter fetches the arguments
 * and starts Play, which fills the model and view and then loops: Present runs the current state,
 * and its end, a tap or the skip button decides where to go next. Skipped states still pass
 * through the view's Settle, so their final picture appears without animation. After the last
 * state, Finish either repeats the battle or shows the portal buttons. Comparisons and increments
 * of the state make the order of the ResultState values part of the logic.
 */
#include "battle/result/result_win.h"

#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "dialog/result_dialogs.h"
#include "engine/scene/template.h"
#include "media/sound_manager.h"
#include "ui/icon_loader.h"
#include "ui/ui_direction.h"

namespace Velnor::Battle {

using enum ResultState;

static constexpr std::size_t scrollItemCount = 11;  // minimum number of boxes for scrolling

// ---------------------------------------------------------------- view

void ResultWinView::Initialize(const ResultWinSceneArguments& arguments) {
  // If the quest can't be found, the old state is compared with itself and no mission counts as
  // new.
  const auto now = FindQuest(arguments.Battle->Origin).value_or(arguments.QuestBefore);
  rankView->Initialize(arguments, arguments.QuestBefore.ClearLimitTime);
  missionsView->SetMissions(arguments.QuestBefore, now);

  const auto& user = Model::GetDataStore<Model::UserDataStore>();
  playerExp->Set(LevelProgress::OfPlayer(arguments.UserBefore.Exp, *user.Exp), true);
  const auto& store = Model::GetDataStore<Model::Character::CharacterDataStore>();
  std::vector<Model::Character::CharacterData> members;
  for (auto& before : arguments.PreviousCharactersData) {
    const auto owned = store.Get(before.Id);
    // A character that is no longer in the store keeps its old data. This also keeps members
    // aligned by index with PreviousCharactersData, which expView needs.
    members.push_back(owned ? *owned : before);
  }
  expView->SetCharacterData(arguments.PreviousCharactersData, members);
  // Removes the boxes of an earlier call, so Initialize can fill the view again.
  for (auto& drop : std::exchange(drops, {})) drop->object->Destroy();
  dropItem->object->SetActive(false);
  for (auto& item : arguments.Saved.Drops) {
    drops.push_back(Copy(*dropItem->object, dropItem->object->Parent()).Get<ResultDropItemIconView>());
    drops.back()->Show(item);
  }
  nothingText->SetActive(drops.empty());
  const bool isLong = drops.size() >= scrollItemCount;  // a short list doesn't scroll, so taps on it reach the background button
  getItemScrollRect->object->Get<CanvasGroup>()->ignoresParents = isLong;
  getItemScrollRect->object->Get<ClipArea>()->SetEnabled(isLong);

  const auto& party = arguments.PreviousCharactersData;
  auto controlled = std::ranges::find(party, arguments.CurrentCharacterId, &Model::Character::CharacterData::Id);
  // Falls back to the first member; with an empty party this is still end(), and the winner is
  // hidden.
  if (controlled == party.end()) controlled = party.begin();
  sides->SetTeamColor(arguments.CurrentCharacterTeamId);
  winner->object->SetActive(controlled != party.end());
  if (controlled != party.end())
    winnerImage = CharacterCardLoader::LoadCharacterCardImage(IconLoader::InPose(controlled->Image, "victory"), *winner);

  headerTitleText->text = Text(BelongsToEvent(arguments.Battle->Origin) ? "HEADER_BATTLE_RESULT_EVENT" : "HEADER_BATTLE_RESULT");
  // NextState applies the same condition before entering the event steps, so these find eventView
  // set up.
  if (arguments.Battle->QuestType == AppConst::QuestType::EventQuestStory)
    eventView->Setup(arguments.Battle->Origin.ScheduleId, arguments.Saved);

  SetVipData();
  Show(state1Block).Forget();
  SetActiveTapToNextText(false);
  SetActiveSkipButton(true);
}

void ResultWinView::SetVipData() {
  const auto show = [](const Ref<Label>& line, const std::vector<std::string>& benefits) {
    // A line has one or two benefits, with a text format for each count; without benefits it is
    // hidden.
    line->object->SetActive(!benefits.empty());
    if (benefits.size() == 1) line->text = TextManager::Format("BATTLE_RESULT_VIP_FORMAT_1", benefits[0]);
    if (benefits.size() == 2) line->text = TextManager::Format("BATTLE_RESULT_VIP_FORMAT_2", benefits[0], benefits[1]);
  };
  const auto& vip = Model::GetDataStore<Model::VipEffectDataStore>();
  const auto rate = [](const char* key, double value) {
    // A rate of 1 means no bonus, so 1 gives no text and 1.5 gives one.
    return value > 1 ? std::vector{TextManager::Format(key, value)} : std::vector<std::string>();
  };
  show(playerExpVipBenefit, rate("BATTLE_RESULT_VIP_EXP", *vip.QuestPlayerExpUpCostRate));
  show(characterExpVipBenefit, rate("BATTLE_RESULT_VIP_EXP", *vip.QuestCharacterExpUpCostRate));
  auto items = rate("BATTLE_RESULT_VIP_COIN", *vip.QuestGoldUpCostRate);
  // Placed in front, so the extra item count is named before the coin bonus.
  if (const int count = *vip.QuestDropItemCountUpCountUp; count > 0)
    items.insert(items.begin(), TextManager::Format("BATTLE_RESULT_VIP_LOTTERY", count));
  show(getItemVipBenefit, items);
}

// This is not a coroutine: the blocks are switched during the call itself, even if the caller
// forgets the returned animation.
Task<> ResultWinView::Show(const Ref<CanvasGroup>& shown) {
  for (auto& block : {state1Block, state2Block, state3Block}) block->object->SetActive(block == shown);
  return UIDirection::PlayBelow(shown->object);
}

Task<> ResultWinView::PlayDrops() {
  std::vector<Task<>> boxes;
  for (auto& drop : drops) {
    drop->object->SetActive(true);
    boxes.push_back(drop->Play());
    getItemScrollRect->SetPosition({0, 0});
    // Boxes appear 0.1 s apart, so ten of them take one second; the scroll position is set again
    // after each.
    co_await Delay(0.1f);
  }
  co_await AllOf(std::move(boxes));
}

Task<> ResultWinView::Present(ResultState state) {
  switch (state) {
    case ClearRank: co_return co_await rankView->Play();
    case ClearMissions: co_return co_await missionsView->Play();
    case SlideOut:
      // Relative to the current position, so running it twice would move the block by 400.
      co_await MoveLocal(state1Block->object, state1Block->object->LocalPosition() + Vec3(-200, 0), 0.2f);
      co_return co_await Show(state2Block);  // the gauges start after the entrance animation
    case PlayerExp: co_return co_await WithCountingSound(AllOf(playerExp->Play(), expView->Play()));
    case GetItem: co_return co_await PlayDrops();
    case EventAchieve:
      ShowEvent();
      co_return co_await eventView->PlayGainPointAnimation();
    case EventSaving: co_return co_await eventView->PlayCumulativeGainPointAnimation();
    case EventPointReward: co_return co_await eventView->OpenRewardItem();
    case EventNextReward: co_return co_await eventView->PlayNextRewardPointAnimation();
    // States without a picture of their own end at once, and the loop in Play moves on.
    default: co_return;
  }
}

// Brings one state to its end, whether its animation has started or not. States are settled in
// order, since later ones build on the blocks shown by earlier ones.
void ResultWinView::Settle(ResultState state) {
  if (state == ClearRank) rankView->Settle();
  if (state == ClearMissions) missionsView->Settle();
  // If the slide has already brought in the second block, its entrance is not started again.
  if (state == SlideOut && !state2Block->object->IsActive()) Show(state2Block).Forget();
  if (state == PlayerExp) {
    playerExp->Settle();
    expView->Settle();
  }
  if (state == GetItem) {
    for (auto& drop : drops) {
      drop->object->SetActive(true);
      drop->Settle();
    }
  }
  if (state == EventAchieve) {
    // Needed here as well, because the state may be skipped before Present has shown the block.
    ShowEvent();
    eventView->CancelGainPoint();
  }
  if (state == EventSaving) eventView->CancelCumulativeGainPoint();
  if (state == EventPointReward) eventView->CancelRewardItem();
  if (state == EventNextReward) eventView->CancelNextRewardPoint();
}

void ResultWinView::ShowEvent() {
  // Takes the sprite that winner holds at this moment, not the one from Initialize.
  eventWinner->sprite = winner->sprite;
  Show(state3Block).Forget();
}

// ---------------------------------------------------------------- steps

void ResultWinModel::SetParams(ResultArgumentsPointer won) {
  Arguments = std::move(won);
  ControlType = Arguments->ControlType;
  State = Enter;
}

void ResultWinModel::NextState() {
  const bool hasEvent = Arguments->Battle->QuestType == AppConst::QuestType::EventQuestStory;
  // Counts up by one, except that a quest without event steps goes from PlayerStatusWaitTap
  // straight to Finish.
  State = State == PlayerStatusWaitTap && !hasEvent ? Finish : static_cast<ResultState>(static_cast<int>(State) + 1);
}

void ResultWinPresenter::Settle(ResultState end) {
  // Starts with the current state, so an animation that was interrupted also gets its final
  // picture. The end state itself is not settled; it is left for Present.
  for (; model->State < end; model->NextState()) view->Settle(model->State);
  model->State = end;
}

Task<> ResultWinPresenter::Present() {
  // Outside events, the result ends without a last tap.
  const bool isOver = model->State == PlayerStatusWaitTap && !BelongsToEvent(model->Arguments->Battle->Origin);
  view->SetActiveSkipButton(!model->WaitsForTap());
  view->SetActiveTapToNextText(model->WaitsForTap() && !model->IsRepeating() && !isOver);
  // When isOver is set, the wait is passed over: the view has nothing to present for this state,
  // so the step ends by itself and NextState leads to Finish.
  if (model->WaitsForTap() && !isOver) {
    // During auto repeat, the last wait holds the screen for up to 3 seconds, or until repeat is
    // switched off.
    if (model->State == PlayerStatusWaitTap && model->IsRepeating())
      co_await FirstOf(Delay(3), WaitUntil([this] { return !model->IsRepeating(); }));
    view->SetActiveTapToNextText(!model->IsRepeating());
    // With repeat on, this returns at once and the step ends by itself. With repeat off, it goes
    // on until a tap or the skip button wins the race in Play.
    co_return co_await WaitUntil([this] { return model->IsRepeating(); });
  }
  if (model->State == PlayerLvUp) co_return co_await StartPlayerLvUpDialog();
  co_await view->Present(model->State);
}

Task<> ResultWinPresenter::Enter() {
  const auto arguments = GameManager::GetArguments<ResultArgumentsPointer>();
  // Checked first, so the music doesn't change when there is nothing to show.
  if (!arguments) throw InvalidOperation("Arguments args is null");
  SoundManager::Instance()->BGM->Play(BGMType::InternalBgmBattleResult);
  // Not awaited, so the entrance of the screen doesn't last until the whole result is over.
  RunOrReturnToTitle(Play(*arguments));
  co_return;
}

Task<> ResultWinPresenter::Play(ResultArgumentsPointer won) {
  model->SetParams(won);
  view->Initialize(*won);
  // Selects by quest type; portalPresenters must contain an entry for the type of this battle.
  portalPresenter =
      *std::ranges::find(portalPresenters, won->Battle->QuestType, [](auto& one) { return one->QuestType(); });
  portalPresenter->SetArguments(won);
  autoRepeatView->Initialize(model->ControlType, won->Battle->Origin);
  autoRepeatView->OnClickButton().Subscribe([this] {
    model->DeactiveRepeat();
    autoRepeatView->object->SetActive(false);
  }).AddTo(*this);

  const auto tap = view->backGroundButton->OnClick(), skip = view->skipButton->OnClick();
  while (model->State != ResultState::Finish) {
    int first = 0;  // 0: the step has ended by itself, 1: tap, 2: skip button
    // The level-up step is awaited without the clicks, so neither a tap nor the skip button can
    // cut off its dialog.
    if (model->State == PlayerLvUp) co_await Present();
    else first = co_await FirstOf(Present(), tap.First(), skip.First());
    // A tap in a waiting state moves one step ahead; in an animated state it skips, as below.
    if (first == 0 || (first == 1 && model->WaitsForTap())) {
      model->NextState();
      continue;
    }
    SoundManager::Instance()->SE->Stop();
    // A tap during the first animations, such as ClearRank, stops at BattleResultWaitTap. A later
    // tap, or the skip button, goes on to PlayerLvUp, so the level-up step is still run. From
    // PlayerStatusWaitTap on, both lead to Finish.
    Settle(model->State >= PlayerStatusWaitTap                ? ResultState::Finish
           : first == 1 && model->State < BattleResultWaitTap ? BattleResultWaitTap
                                                              : PlayerLvUp);
  }
  co_await Finish();
}

// ---------------------------------------------------------------- end of the result

Task<> ResultWinPresenter::StartPlayerLvUpDialog() {
  const int before = model->Arguments->UserBefore.Level, now = *Model::GetDataStore<Model::UserDataStore>().Level;
  // Without auto repeat, both levels are handed over even if they are equal; the check below
  // applies to auto repeat only.
  if (!model->IsRepeating()) co_return co_await ShowPlayerLevelUp(before, now);
  if (now <= before) co_return;
  const auto dialog = co_await CustomDialog<BattleResultPlayerLvUpDialogView>::Open({before, now});
  co_await Delay(2);  // closes by itself during auto repeat
  co_await dialog->Close();
}

Task<> ResultWinPresenter::Finish() {
  view->SetActiveSkipButton(false);
  view->SetActiveTapToNextText(false);
  if (model->IsRepeating() && portalPresenter->CanRepeat()) {
    // The constant is in milliseconds: 1500 gives a delay of 1.5 seconds.
    co_await Delay(static_cast<float>(Constants::GetInt("AUTO_REPEAT_WAIT_TIME")) / 1000);
    // Repeat is checked again, because the button can switch it off during the delay. Once a
    // battle has started, the portal must not appear, hence the early return.
    if (model->IsRepeating() && co_await portalPresenter->RetryBattle()) co_return;
  }
  if (model->IsRepeating()) model->DeactiveRepeat();  // the quest can't be repeated
  autoRepeatView->object->SetActive(false);
  // Passed on after repeat has been switched off, so the presenter gets the control type that the
  // model holds by then.
  portalPresenter->SetControlType(model->ControlType);
  portalPresenter->SetActiveView(true);
}

// ---------------------------------------------------------------- scene

class ResultWinScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, ResultWinScene);
};

}  // namespace Velnor::Battle
