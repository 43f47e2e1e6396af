/*
 * Runs the screen between choosing a quest and fighting it. Enter() looks up the quest, derives
 * from its missions whether repeating and skipping are allowed, and fills the detail half, the
 * deck half and the buttons. From then on, the subscriptions made in Initialize() redraw the
 * ticket count and the start button when items, VIP effects, action points or the deck change.
 * Skip() and MoveBattle() both have to pass CheckStart(); MoveBattle() then settles repeat mode
 * and stamina, requests the start and hands the result to the battle scene.
 */
#include "battle/battle.h"
#include "common/color_type.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "datastore/item_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/reward_dialogs.h"
#include "framework/files/save_utility.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/roster.h"
#include "media/sound_manager.h"
#include "quest/deck_select.h"
#include "quest/quest_repeat.h"
#include "quest/quest_skip.h"
#include "quest/recover_stamina.h"
#include "ui/character_skelar.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"
#include "ui/reward.h"

namespace Velnor {

using Model::GetDataStore;

// Right half of the screen: the quest, its boss and its drops.
class QuestDetailView : public ViewBase {
 public:
  Ref<Label> titleNameText, chapterNameText, powerNumText;
  Ref<Object> boss;
  Ref<Image> bossImage, emblemImage;
  Ref<CharacterSkelar> bossFigure;
  std::vector<Ref<RewardIconView>> dropRewardIcons;
  LAYOUT_OF(ViewBase, QuestDetailView, titleNameText, chapterNameText, powerNumText, boss, bossImage, bossFigure, emblemImage,
            dropRewardIcons);

  void Show(const Quest& quest, AppConst::Difficulty difficulty) {
    // A quest with ChapterNo 0 gets no number, so the line then holds just the name of the
    // difficulty.
    const std::string number = quest.ChapterNo ? TextManager::Format("COMMON_HYPHEN", quest.ChapterNo, quest.No) + "　" : "";
    chapterNameText->text = number + DifficultyName(difficulty);
    titleNameText->text = quest.Name;
    powerNumText->text = TextManager::Format("COMMON_SET_COMMA", quest.TotalPower);
    // The number of icons is fixed by the layout. With 5 icons and 3 drops, icons 0 to 2 are
    // filled and 3 and 4 are hidden; drops beyond the last icon are not shown.
    for (std::size_t i = 0; i < dropRewardIcons.size(); ++i) {
      dropRewardIcons[i]->object->SetActive(i < quest.Drops.size());
      if (i < quest.Drops.size()) dropRewardIcons[i]->Refresh(quest.Drops[i], false);
    }
    drops = quest.Drops;
    ShowBoss(quest.StageName).Forget();  // loads in the background; the rest is shown immediately
  }
  void OnStart() override {
    ViewBase::OnStart();
    for (std::size_t i = 0; i < dropRewardIcons.size(); ++i) {
      // Captures the index and not a reward, because OnStart() subscribes once while Show()
      // replaces drops each time.
      dropRewardIcons[i]->object->Get<Button>()->OnLongPress().Subscribe([this, i] {
        RewardDialogs::ShowDetails({drops[i].CategoryId, drops[i].ReferenceId}).Forget();
      }).AddTo(*this);
    }
  }

 private:
  // Takes the name by value: the task is not awaited, so it may still run when the quest passed to
  // Show() is gone.
  Task<> ShowBoss(std::string stageName) {
    // Both parts are hidden before the first wait, so a previous boss does not stay visible during
    // the lookup, and nothing is shown if there is no enemy.
    boss->SetActive(false);
    emblemImage->object->SetActive(false);
    const auto enemy = co_await FindBoss(stageName);
    if (!enemy) co_return;
    boss->SetActive(true);
    // The card image is a stopgap that is visible while the animated figure loads.
    imageLoad = CharacterCardLoader::LoadCharacterCardImage(enemy->IconName, *bossImage);
    const auto team = MasterDataManager::Get<MasterData::Teams>().ListByKey(enemy->TeamId);
    // A team whose icon is named "other" has no emblem; the image then stays hidden from above.
    if (team && team->IconName != "other") {
      emblemImage->object->SetActive(true);
      emblem = IconLoader::LoadMonoEmblem(team->IconName, *emblemImage);
    }
    if (!co_await CharacterSkelarLoader::LoadSkelarAsset(enemy->AvatarName)) co_return;  // keeps the card image
    co_await bossFigure->Load(enemy->AvatarName);
    bossFigure->Play("idle");
    // Hidden only after the figure plays, so that the boss's place is not empty in between.
    bossImage->object->SetActive(false);
  }
  std::vector<CommonItem> drops;
  Subscription imageLoad, emblem;
};

// Adds no state of its own; what the presenter calls on it, such as RequestStartBattle(), comes
// from QuestModelBase.
class StoryDeckReadyModel : public QuestModelBase {
 public:
  LAYOUT_OF(QuestModelBase, StoryDeckReadyModel);
};

class StoryDeckReadyView : public ViewBase {
 public:
  Ref<VelnorButton> moveBattleButton, skipButton, repeatOnButton, repeatOffButton, deckEditButton;
  Ref<Object> repeatOnObject, repeatOffObject;  // current state of the repeat switch
  Ref<Label> actionPointText, skipTicketText;
  Ref<Image> skipTicketIcon;
  Ref<CanvasGroup> startGlow;
  LAYOUT_OF(ViewBase, StoryDeckReadyView, moveBattleButton, skipButton, repeatOnButton, repeatOffButton, deckEditButton,
            repeatOnObject, repeatOffObject, actionPointText, skipTicketText, skipTicketIcon, startGlow);

  void SetActionPoint(int points) {
    // A countdown still running would overwrite the new number with its next step. MoveBattle()
    // relies on this to restore the cost after a failed start.
    countDown.Kill();
    ShowActionPoint(points);
  }
  void SetActionPointEnough(bool isEnough) {
    actionPointText->color = GetColor(isEnough ? ColorType::CommonWhiteText : ColorType::NumNotEnough);
    actionPointText->outline = isEnough ? 0 : 5;  // makes the red text legible on the red button
  }
  void CountDown(int points) {  // animates the cost down to 0 when the battle starts
    countDown = Count(this, points, 0, 0.2f, [this](int left) { ShowActionPoint(left); });
  }
  void Glow() {  // highlights the start button after stamina was restored
    // Ends at alpha 0, so the button looks as before once the glow is over.
    Sequence(startGlow.Get()).Append(Fade(startGlow, 1, 0.2f)).Append(Fade(startGlow, 0, 0.6f));
  }

  // Control type of the battle: automatic repeat if switched on here, otherwise as in the last battle.
  Battle::ControlType LoadLocalAutoMode() const {
    // Only AutoRepeat gets out here, since SetRepeat() sets no other value than this and Manual.
    if (controlType != Battle::ControlType::Manual) return controlType;
    // Read only while repeat is off. A saved true gives SemiAuto; false, or no saved value, gives
    // Manual.
    const bool wasAuto = VelnorSaveUtility::LoadOrDefault(StorageKey::BattleAutoModeKey, false);
    return wasAuto ? Battle::ControlType::SemiAuto : controlType;
  }
  void SetSkipTicket(MasterItemId ticket) {
    imageLoad = IconLoader::LoadSimpleItemIcon(MasterDataManager::Get<MasterData::Items>().ListByKey(ticket.Value)->Image, *skipTicketIcon);
  }
  void SetRepeat(bool repeat) {
    // Manual means no more than "repeat is off" here: LoadLocalAutoMode() may still turn it into
    // SemiAuto.
    controlType = repeat ? Battle::ControlType::AutoRepeat : Battle::ControlType::Manual;
    repeatOnObject->SetActive(repeat);
    repeatOffObject->SetActive(!repeat);
  }

 private:
  void ShowActionPoint(int points) { actionPointText->text = TextManager::Format("COMMON_SET_COMMA", points); }
  Tween countDown;
  Subscription imageLoad;
  Battle::ControlType controlType{};
};

class StoryDeckReadyPresenter : public ScreenPresenter {
 public:
  Ref<StoryDeckReadyModel> model;
  Ref<StoryDeckReadyView> view;
  Ref<QuestDetailView> detail;
  Ref<StoryDeckSelectPresenter> deck;
  LAYOUT_OF(ScreenPresenter, StoryDeckReadyPresenter, model, view, detail, deck);

  Task<> Enter() override;
  Task<> Exit(SceneName) override {
    // StoryDeckSelectModel::Initialize() loads this index again, so the same deck is selected the
    // next time.
    deck->model->SaveLastSelectDeckIndex();
    co_return;
  }

 protected:
  void Initialize() override;

 private:
  void ShowTickets();
  void ShowStart();
  // Needs a quest, as the optional is dereferenced unchecked. Having exactly the cost is enough:
  // 10 points allow a quest that costs 10.
  bool IsPerformableQuest() const { return *GetDataStore<Model::UserDataStore>().ActionPoint >= quest->ActionPoint; }
  Task<> Skip();
  Task<> MoveBattle();
  Task<bool> CheckStart(std::string emptyKey);
  void ChooseRepeat(bool repeat);

  QuestOrigin origin;
  // Empty until Enter() has found the quest; the subscriptions made in Initialize() can fire
  // before that.
  std::optional<Quest> quest;
  // The first two are derived from the cleared missions in Enter(). isStarting is true while
  // MoveBattle() runs and blocks further presses.
  bool isRepeatable = false, isReleaseSkip = false, isStarting = false;
};

void StoryDeckReadyPresenter::Initialize() {
  view->SetRepeat(false);
  view->moveBattleButton->OnClick().Subscribe([this] { MoveBattle().Forget(); }).AddTo(*this);
  // Shared by the edit button and the member slots. The index is read at the press, so the editor
  // gets the deck selected at that moment.
  const auto edit = [this] { GameManager::ChangeScene(SceneName::NormalDeckEdit, deck->model->UseDeckIndex); };
  view->deckEditButton->OnClick().Subscribe(edit).AddTo(*this);
  for (auto& member : deck->view->memberViews) member->OnClick().Subscribe(edit).AddTo(*this);
  view->repeatOnButton->OnClick().Subscribe([this] { ChooseRepeat(true); }).AddTo(*this);
  view->repeatOffButton->OnClick().Subscribe([this] { ChooseRepeat(false); }).AddTo(*this);
  view->skipButton->OnClick().Subscribe([this] { Skip().Forget(); }).AddTo(*this);
  GetDataStore<Model::Item::ItemDataStore>().Items.Subscribe([this](auto&) { ShowTickets(); }).AddTo(*this);
  GetDataStore<Model::UserVipDataStore>().UserVipEffects.Subscribe([this](auto&) { ShowTickets(); }).AddTo(*this);
  // Recovered stamina reaches the color of the cost this way; MoveBattle() does not have to redraw
  // it after the recovery dialog.
  GetDataStore<Model::UserDataStore>().ActionPoint.Subscribe([this](int) { ShowStart(); }).AddTo(*this);
  deck->model->OnChange.Subscribe([this] { ShowStart(); }).AddTo(*this);
}

Task<> StoryDeckReadyPresenter::Enter() {
  // Entered without arguments, the screen falls back to a fixed quest. An origin that FindQuest()
  // does not know ends in the exception below.
  origin = GameManager::GetArguments<QuestOrigin>().value_or(QuestOrigin{.QuestId = 1102, .ScheduleId = 1});
  quest = FindQuest(origin);
  if (!quest) throw MissingQuest(origin);
  model->SetSceneEnterDate();
  // Only missions 1 to 3 count. With 1 and 3 cleared the result is 2, which is enough for
  // repeating, as one would be; skipping needs the count to equal QuestMissionNum.
  const auto isClear = [](const Quest::Mission& mission) { return mission.Number >= 1 && mission.Number <= 3 && mission.IsClear; };
  const auto cleared = std::ranges::count_if(quest->Missions, isClear);
  isRepeatable = cleared > 0;
  isReleaseSkip = cleared == AppConst::QuestMissionNum;
  // Graying is just the look: ChooseRepeat() tests isRepeatable itself and answers a press with a
  // message.
  for (auto& half : {view->repeatOnButton, view->repeatOffButton}) half->SetGrayout(!isRepeatable);
  detail->Show(*quest, origin.Difficulty);
  deck->view->SetRecommendedPower(quest->TotalPower);
  view->SetActionPoint(quest->ActionPoint);
  view->SetSkipTicket(SkipTicketOf(origin.Type));
  SoundManager::Instance()->BGM->Play(BGMType(quest->ListBgmCueId), 0.5f);
  // These two come last because they read origin, quest and isReleaseSkip, which are set above.
  ShowTickets();
  ShowStart();
  co_return;
}

void StoryDeckReadyPresenter::ShowTickets() {
  const MasterItemId ticket = SkipTicketOf(origin.Type);
  // Free skips and owned tickets are shown as one number: 2 free skips and 5 tickets add up to 7.
  view->skipTicketText->text = TextManager::Format("COMMON_SET_COMMA", FreeSkipsLeft() + GetSkipTicketCount(ticket));
  // Gray has two possible causes, missing missions or no skips left. Skip() tells them apart to
  // choose its message.
  view->skipButton->SetGrayout(!isReleaseSkip || !SkipsLeft(ticket));
}

void StoryDeckReadyPresenter::ShowStart() {
  // Without this, a change of stamina or deck before Enter() would dereference the empty optional
  // in IsPerformableQuest().
  if (!quest) return;
  // Missing stamina does not gray the button, it only changes the color of the cost, because a
  // press then leads to the recovery dialog in MoveBattle().
  view->moveBattleButton->SetGrayout(deck->model->IsEmpty() || CountPlaysLeft(origin) == 0);
  view->SetActionPointEnough(IsPerformableQuest());
}

void StoryDeckReadyPresenter::ChooseRepeat(bool repeat) {
  if (!isRepeatable) return OverLayText::Show(Text("QUEST_REPEAT_CAN_NOT_SET_MESSAGE"));
  view->SetRepeat(repeat);
}

// Returns whether the quest can be started now. If not, notifies the player, and leaves the screen if the event or the day has ended.
Task<bool> StoryDeckReadyPresenter::CheckStart(std::string emptyKey) {
  if (deck->model->IsEmpty()) {
    // emptyKey names the message, and the title's key is built from it:
    // "DIALOG_BATTLE_DECK_NOT_MEMBER" takes its title from "DIALOG_BATTLE_DECK_NOT_MEMBER_TITLE".
    co_await CommonDialog::ShowErrorDialog(Text(emptyKey + "_TITLE"), Text(emptyKey), Size::SmallWide);
    co_return false;
  }
  if (CountPlaysLeft(origin) == 0) {
    OverLayText::Show(Text("STORY_QUEST_SKIP_RESULT_DIALOG_CAN_NOT_RETRY"));
    co_return false;
  }
  // Tested at the press and not just on entering, because an event can end while this screen is
  // open.
  if (!IsOpenNow(origin)) {
    co_await CommonDialog::ShowErrorDialog(Text("EVENT_INVALID_DIALOG_TITLE"), Text("EVENT_INVALID_DIALOG_MESSAGE"));
    GameManager::ChangeScene(SceneName::Home);
    co_return false;
  }
  // For story quests the || stops before the date check, so a new day does not hold them up. For
  // other types, a true result of CheckChangeDate() prevents the start.
  co_return origin.Type == AppConst::QuestType::QuestStory || !co_await model->CheckChangeDate(SceneName::Home);
}

Task<> StoryDeckReadyPresenter::Skip() {
  if (!isReleaseSkip) co_return OverLayText::Show(Text("QUEST_SKIP_TICKET_GRAYOUT_MESSAGE"));
  // isReleaseSkip is true from here on, so the button can only be gray because no skips are left.
  if (view->skipButton->IsGrayout()) co_return OverLayText::Show(Text("QUEST_SKIP_TICKET_GRAYOUT_MESSAGE_NO_TICKET"));
  if (co_await CheckStart("STORY_QUEST_SKIP_WINDOW_DECK_MEMBER_EMPTY")) co_await SkipQuest(model, origin, deck->model->UseDeckIndex);
}

Task<> StoryDeckReadyPresenter::MoveBattle() {
  // Sets the flag and reads its old value in one step. A second press during one of the waits
  // below finds true and ends here, before `end` exists, so it cannot reset the flag of the first.
  if (std::exchange(isStarting, true)) co_return;
  // Clears the flag when the coroutine ends, whichever co_return it takes.
  const Subscription end([this] { isStarting = false; });
  if (!co_await CheckStart("DIALOG_BATTLE_DECK_NOT_MEMBER")) co_return;
  // The dialog is opened in AutoRepeat only; in the other modes the && skips it.
  if (view->LoadLocalAutoMode() == Battle::ControlType::AutoRepeat && !co_await ShowRepeatConfirmDialog(*quest, origin.Difficulty))
    co_return;
  if (!IsPerformableQuest()) {
    // The battle does not start by itself after the recovery. The glow points to the start button,
    // which the player has to press again.
    if (co_await ShowRecoverStaminaConfirmDialog(model) && IsPerformableQuest()) view->Glow();
    co_return;
  }
  // Runs while the request is under way, without waiting for its result; if that fails,
  // SetActionPoint() stops the countdown and puts the cost back.
  view->CountDown(quest->ActionPoint);
  const auto start = co_await model->RequestStartBattle(origin, deck->model->UseDeckIndex);
  if (!start.IsSuccess) co_return view->SetActionPoint(quest->ActionPoint);

  auto arguments = std::make_shared<Battle::BattleArguments>(origin, *quest);
  arguments->SetStart(start);
  arguments->UseDeckIndex = deck->model->UseDeckIndex;
  arguments->TribePower = deck->model->TriveFinishPower;
  arguments->ControlType = view->LoadLocalAutoMode();
  GameManager::ChangeScene(SceneName::Battle, Battle::BattleArgumentsPointer(arguments));
}

// The screen before a battle: the team on the left, the boss on the right.
class StoryDeckReadyScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, StoryDeckReadyScene);
};

}  // namespace Velnor
