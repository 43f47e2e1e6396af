/*
 * Carries a skip from the question to the results. SkipQuest() loops: the count dialog yields a
 * number of plays, the model sends them together with their stamina cost, and the result dialogs
 * decide whether another pass starts. What the player owns or has left is read from the data
 * stores, not passed around, so values needed for a before-and-after view must be copied ahead of
 * the request. Free skips are spent before tickets, and stamina is computed by one function for
 * the limit, the labels and the request.
 */
#include "quest/quest_skip.h"

#include "common/constants/items.h"
#include "common/constants/vip.h"
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/owned.h"
#include "datastore/user_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/result_dialogs.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/items.h"
#include "quest/daily_plays.h"
#include "ui/overlay_text.h"
#include "ui/repeat_button.h"

namespace Velnor {

using Model::GetDataStore;

// Starts from the allowance and subtracts the count of each used effect of this type; if there is
// no entry, nothing has been used yet. An allowance of 3 with used counts of 1 and 1 leaves 1. An
// allowance smaller than the used total gives 0, not a negative number that would eat into the
// tickets in SkipsLeft().
int FreeSkipsLeft() {
  int left = *GetDataStore<Model::VipEffectDataStore>().QuestFreeSkipCountUp;
  const auto& used = *GetDataStore<Model::UserVipDataStore>().UserVipEffects;
  if (const auto found = used.find(AppConst::VipEffectType::QuestFreeSkipCountUp); found != used.end())
    for (auto& effect : found->second) left -= effect.Count;
  return std::max(0, left);
}

MasterItemId SkipTicketOf(AppConst::QuestType type) {
  // Ticket categories run parallel to the quest types: type 1 maps to StoryQuestSkipTicket itself,
  // type 2 to the category after it. Reordering or inserting values in either enum breaks this
  // mapping.
  const int category = int(AppConst::ItemCategory::StoryQuestSkipTicket) + int(type) - 1;
  for (auto& item : MasterDataManager::Get<MasterData::Items>())
    if (item.Category == category) return MasterItemId(item.Id);
  // Only the message depends on this. Not finding a ticket throws for every type, so callers need
  // no check for an invalid id.
  const bool isEvent = type == AppConst::QuestType::EventQuestStory;
  throw InvalidOperation(isEvent ? "アイテムマスターからイベントスキップチケットが見つかりませんでした。"
                                 : "アイテムマスターからスキップチケットが見つかりませんでした。");
}

int GetSkipTicketCount(MasterItemId ticket) { return Model::CountOwned(AppConst::Category::Item, ticket.Value); }

// Number of tickets that one skip costs.
static int ValueOf(MasterItemId ticket) { return std::max(1, MasterDataManager::Get<MasterData::Items>().ListByKey(ticket.Value)->Value); }

// Leftover tickets that don't cover a full skip are dropped by the integer division: 2 free skips
// and 7 tickets at 3 each make 2 + 2 = 4. ValueOf() returns at least 1, so the divisor can't be 0.
int SkipsLeft(MasterItemId ticket) { return FreeSkipsLeft() + GetSkipTicketCount(ticket) / ValueOf(ticket); }

// ---------------------------------------------------------------- skip dialog

int StoryQuestSkipDialogView::CalculateActionPoint(int skipCount, int needActionPoint) {
  // Zero has to be handled first, since the minimum of 1 below would otherwise charge for no skips
  // or for a quest without cost.
  if (!skipCount || !needActionPoint) return 0;
  const int64_t rate = Constants::GetInt("QUEST_SKIP_ACTION_POINT_RATE");
  // Dividing last rounds the total once: 3 skips at 15 stamina and a rate of 50 cost 2250 / 100 =
  // 22, while rounding each play would give 21. The product is 64 bits wide so that it doesn't
  // overflow before the division.
  return static_cast<int>(std::max<int64_t>(1, int64_t{skipCount} * needActionPoint * rate / 100));
}

void StoryQuestSkipDialogView::OnStart() {
  CustomDialogViewBase::OnStart();
  static constexpr int steps[] = {-10, -1, 1, 10};
  // The buttons are matched to the steps by position, so their order in the layout matters and
  // there may be no more than four.
  for (std::size_t i = 0; i < stepButtons.size(); ++i) {
    CreateRepeatButtonObservable(stepButtons[i]).Subscribe([this, by = steps[i]] {
      // This may leave the valid range, as 5 - 10 = -5 does; Show() brings it back before anything
      // is displayed.
      skipCount += by;
      Show();
    }).AddTo(*this);
  }
  resetButton->OnClick().Subscribe([this] {
    skipCount = 1;
    Show();
  }).AddTo(*this);
  GetDataStore<Model::UserDataStore>().ActionPoint.Subscribe([this](int) { UpdateMaxCount(); }).AddTo(*this);
}

void StoryQuestSkipDialogView::SetParameters(const StoryQuestSkipDialogParameter& next) {
  parameter = next;
  // These three values must be in place before UpdateMaxCount(), which ends in Show() and so reads
  // them for the labels.
  ticketValue = ValueOf(parameter.SkipTicketId);
  tickets = GetSkipTicketCount(parameter.SkipTicketId);
  freeSkips = FreeSkipsLeft();
  // Rates are stored in percent and shown as factors: 50 becomes 0.5.
  const auto rate = [](const char* key) { return static_cast<double>(Constants::GetInt(key)) / 100; };
  skipBonusText->text = TextManager::Format("QUEST_SKIP_BONUSES", rate("QUEST_SKIP_ACTION_POINT_RATE"),
                                            rate("QUEST_SKIP_CHARACTER_EXP_RATE"), rate("QUEST_SKIP_GOLD_RATE"));
  skipTicketIcon->Refresh({.Category = AppConst::Category::Item, .ReferenceId = parameter.SkipTicketId.Value, .IsSimple = true});
  skipCount = 1;
  UpdateMaxCount();
}

// Updates the maximum, since stamina regenerates while the dialog is open. The chosen count stays, if possible.
void StoryQuestSkipDialogView::UpdateMaxCount() {
  const int points = *GetDataStore<Model::UserDataStore>().ActionPoint;
  // Takes the number that free skips and tickets allow, caps it at the plays left, then counts
  // down until the stamina is enough. With 8 skips, 5 plays left, 20 stamina, a cost of 10 and a
  // rate of 50, 5 plays need 25 and 4 need 20, so the maximum is 4. Trying each count with
  // CalculateActionPoint() keeps its rounding and minimum in the result.
  maxCount = SkipsLeft(parameter.SkipTicketId);
  if (parameter.PlayableCount) maxCount = std::min(maxCount, *parameter.PlayableCount);
  while (maxCount > 0 && CalculateActionPoint(maxCount, parameter.NeedStamina) > points) --maxCount;
  Show();
}

void StoryQuestSkipDialogView::Show() {
  // The lower bound is normally 1, but drops to 0 when no skip is possible, because std::clamp
  // requires that it not exceed the upper one. The clamped value is stored, so it is also what
  // Answer() returns.
  skipCount = std::clamp(skipCount, std::min(1, maxCount), maxCount);
  // Free skips go first: 5 skips with 2 free ones leave 3 to pay for. At 2 tickets each, 10
  // tickets would then show as 4.
  const int points = *GetDataStore<Model::UserDataStore>().ActionPoint, paid = std::max(0, skipCount - freeSkips);
  const auto show = [](const Ref<Label>& label, int value) { label->text = TextManager::Format("COMMON_SET_COMMA", value); };
  show(skipCountText, skipCount);
  show(useStaminaBeforeText, points);
  show(useStaminaAfterText, points - CalculateActionPoint(skipCount, parameter.NeedStamina));
  show(useSkipTicketBeforeText, tickets);
  show(useSkipTicketAfterText, tickets - paid * ticketValue);
  vipArea->SetActive(freeSkips > 0);
  show(vipCountBeforeText, freeSkips);
  show(vipCountAfterText, std::max(0, freeSkips - skipCount));
  const auto& plays = parameter.PlayableCount;
  // Without a daily limit there is no before and after: the first label is empty, the arrow is
  // hidden, and the second label holds the text for unlimited plays.
  playableBeforeText->text = plays ? std::to_string(*plays) : "";
  playableArrowObject->SetActive(plays.has_value());
  playableAfterText->text = plays ? std::to_string(*plays - skipCount) : Text("QUEST_INFINITY_PLAYABLE_COUNT");
  // The first two buttons lower the count and the others raise it, so each pair is grayed out at
  // its own end of the range.
  for (std::size_t i = 0; i < stepButtons.size(); ++i) stepButtons[i]->SetGrayout(i < 2 ? skipCount <= 1 : skipCount >= maxCount);
  skipButton->SetGrayout(skipCount < 1);
  maxSkipButton->SetGrayout(maxCount < 1);
}

Task<int> StoryQuestSkipDialogView::Answer() const {
  // Checks the button when it is clicked, not when the wait begins, as Show() can gray it out in
  // between.
  const auto isOn = [](const Ref<VelnorButton>& button) { return [button](auto&) { return !button->IsGrayout(); }; };
  enum { Close, Skip, MaxSkip };
  for (;;) {
    const int answer = co_await Merge(Merge(closeButton->OnClick(), OnClickModal()).As(int{Close}),
                                      skipButton->OnClick().Where(isOn(skipButton)).As(int{Skip}),
                                      maxSkipButton->OnClick().Where(isOn(maxSkipButton)).As(int{MaxSkip})).First();
    // skipCount is read after the click, so it includes the steps made and any lowering of the
    // maximum during the wait.
    if (answer != MaxSkip) co_return answer == Skip ? skipCount : 0;
    const int asked = maxCount;  // the maximum can change while the question is open
    const std::string question = TextManager::Format("QUEST_SKIP_CONFIRM", asked);
    // After a no, the loop waits for the next click in the same dialog, with the chosen count
    // kept.
    if (co_await CommonDialog::ShowConfirmDialog(Text("COMMON_BUTTON_CONFIRM"), question)) co_return asked;
  }
}

// ---------------------------------------------------------------- result dialogs

void StoryQuestSkipResultDialogScrollItemView::Refresh(const StoryQuestSkipRoundResultData& round) {
  roundText->text = TextManager::Format("STORY_QUEST_SKIP_RESULT_DIALOG_ROUND", round.Round);
  for (std::size_t i = 0; i < rewardViews.size(); ++i) {
    // Each icon is switched on or off, so a view refreshed with a shorter round keeps no icons
    // from the previous one.
    rewardViews[i]->object->SetActive(i < round.Items.size());
    if (i < round.Items.size()) rewardViews[i]->Refresh(round.Items[i]);
  }
  nothing->SetActive(round.Items.empty());
  TypedViewBase::Refresh(round);
}

void StoryQuestSkipResultDialogView::SetParameters(const StoryQuestSkipResultDialogParameter& parameter) {
  const auto& user = GetDataStore<Model::UserDataStore>();
  const int next = user.GetOffsetNextExp();
  // If no experience is needed for a next level, the gauge is full and the division by zero is
  // avoided. Otherwise 250 of 1000 gives 0.25, shown as 25.
  const float ratio = next > 0 ? Clamp01(static_cast<float>(user.GetOffsetExp()) / static_cast<float>(next)) : 1;
  playerLvText->text = TextManager::Format("COMMON_RANK_VALUE", *user.Level);
  playerExpText->text = TextManager::Format("COMMON_PERCENT", static_cast<int>(ratio * 100));
  playerExpGaugeSlicer->Set(ratio);
  resultWinView->SetCharacterData(parameter.PrevCharacterData, parameter.AfterCharacterData);
  // Either flag makes the button visible; the second one also grays it out, even if both are set.
  retryButton->object->SetActive(parameter.IsActiveRetryButton || parameter.IsActiveRetryGrayoutButton);
  retryButton->SetGrayout(parameter.IsActiveRetryGrayoutButton);
  scrollView->Refresh(parameter.QuestDropItems);
}

Task<bool> StoryQuestSkipResultDialogView::Answer() const {
  // Not awaited, so that the dialog can be answered while the experience is still being animated.
  resultWinView->Play().Forget();
  for (;;) {
    const bool isRetry = co_await Merge(retryButton->OnClick().As(true), Merge(closeButton->OnClick(), OnClickModal()).As(false)).First();
    // A grayed-out retry button still takes clicks here: the player gets an explanation, and the
    // dialog goes on waiting.
    if (!isRetry || !retryButton->IsGrayout()) co_return isRetry;
    OverLayText::Show(Text("STORY_QUEST_SKIP_RESULT_DIALOG_CAN_NOT_RETRY"));
  }
}

void EventQuestSkipResultDialogView::SetParameters(const EventQuestSkipResultDialogParameter& parameter) {
  scoreText->text = TextManager::Format("COMMON_POINT", parameter.Point);
  totalScoreText->text = TextManager::Format("COMMON_POINT", parameter.TotalPoint);
  nextRewardScoreText->text = TextManager::Format("COMMON_POINT", parameter.NextRewardPoint);
  rewardsScrollViewEmpty->SetActive(parameter.Rewards.empty());
  retryButton->object->SetActive(parameter.IsActiveRetryButton);
  // The rewards are copied into the callback because the scroll view may ask for icons after this
  // method has returned. The cast throws if the list's item view isn't a RewardIconView.
  rewardsScrollView->Show(static_cast<int>(parameter.Rewards.size()), [rewards = parameter.Rewards](int index, ViewBase& icon) {
    dynamic_cast<RewardIconView&>(icon).Refresh(rewards[index]);
  });
}

// ---------------------------------------------------------------- skip flow

// The event that a quest belongs to; 0: none.
static int EventOf(const QuestOrigin& origin) {
  // For event quests the schedule id already is the event id. Advent quests have schedules of
  // their own, which name the event; one that isn't in the store counts as belonging to none.
  if (origin.Type == AppConst::QuestType::EventQuestStory) return origin.ScheduleId;
  if (origin.Type != AppConst::QuestType::AdventQuestStory) return 0;
  const auto* advent = GetDataStore<Model::AdventQuestDataStore>().AdventQuestSchedules->Find(origin.ScheduleId);
  return advent ? advent->EventQuestScheduleId : 0;
}

// Returns whether the player can buy another play for a retry. Quests of other weekdays offer none after a skip.
static bool CanBuyToday(const QuestOrigin& origin) {
  // Valid only for daily quests whose schedule is loaded, since the id is looked up among the
  // daily schedules and the result is used directly. The caller therefore tests the quest type
  // first.
  const auto& schedule = **GetDataStore<Model::DailyQuestDataStore>().Schedules->Find(MasterDailyQuestScheduleId(origin.ScheduleId));
  return !schedule.IsOfOtherDay(origin.DayOfWeek) && DailyPlays::CanBuy(schedule, origin.DayOfWeek);
}

static Task<bool> ShowEventSkipResultDialog(int eventId, SkippedQuest skipped, bool canRetry) {
  const auto& store = GetDataStore<Model::EventQuestDataStore>();
  const auto dialog = co_await CustomDialog<EventQuestSkipResultDialogView>::Open(
      {skipped.EventPoint, store.GetTotalPoint(eventId), store.GetNextRewardScore(eventId), skipped.EventRewards, canRetry});
  const bool isRetry = co_await dialog->Answer();
  co_await dialog->Close();
  co_return isRetry;
}

Task<> SkipQuest(Ref<QuestModelBase> model, QuestOrigin origin, int deckIndex) {
  for (bool isRetry = true; isRetry;) {
    // Looked up anew in each pass, as are the plays left, because the previous skip may have
    // changed them.
    const auto quest = FindQuest(origin);
    if (!quest) co_return;
    const auto dialog =
        co_await CustomDialog<StoryQuestSkipDialogView>::Open({quest->ActionPoint, SkipTicketOf(origin.Type), CountPlaysLeft(origin)});
    const int count = co_await dialog->Answer();
    // Compared with the maximum at the time of the answer, whichever button was used. Having
    // skipped everything possible rules out a normal retry.
    const bool isAll = count == dialog->MaxPlayableCount();
    co_await dialog->Close();
    if (!count) co_return;

    // Level and deck members are kept from before the request, for the level-up display and the
    // experience animation.
    const int level = *GetDataStore<Model::UserDataStore>().Level;
    StoryQuestSkipResultDialogParameter parameter{.PrevCharacterData = GetDataStore<Model::UserDeckDataStore>().MembersOf(deckIndex)};
    const auto skipped =
        co_await model->RequestSkipBattle(origin, deckIndex, count,
                                          StoryQuestSkipDialogView::CalculateActionPoint(count, quest->ActionPoint));
    if (!skipped) co_return;
    co_await ShowPlayerLevelUp(level, *GetDataStore<Model::UserDataStore>().Level);

    const bool isDaily = origin.Type == AppConst::QuestType::DailyQuestStory;
    parameter.AfterCharacterData = GetDataStore<Model::UserDeckDataStore>().MembersOf(deckIndex);
    const int eventId = EventOf(origin);
    parameter.IsActiveRetryButton = !isAll && !eventId;  // for events, the next dialog has the retry button
    // A daily quest with no plays left gets a visible but gray button if another play can be
    // bought today; otherwise the button stays hidden.
    parameter.IsActiveRetryGrayoutButton = isDaily && CountPlaysLeft(origin) == 0 && CanBuyToday(origin);
    // The size before the insertion gives the round number, starting from 1.
    for (auto& drops : skipped->Drops) parameter.QuestDropItems.push_back({static_cast<int>(parameter.QuestDropItems.size()) + 1, drops});
    const auto result = co_await CustomDialog<StoryQuestSkipResultDialogView>::Open(parameter);
    isRetry = co_await result->Answer();
    co_await result->Close();
    // Replaces the answer of the first dialog, which had no retry button for an event.
    if (eventId) isRetry = co_await ShowEventSkipResultDialog(eventId, *skipped, !isAll);
    if (isDaily && isAll) co_return GameManager::ChangeScene(SceneName::DailyQuest);  // more plays can be bought there
  }
}

}  // namespace Velnor
