/*
 * Connects the battle's control buttons and dialogs to the control model. Clicks go through one
 * shared check and then to the model, whose streams of speed, control type and pause state update
 * the view in turn. The pause dialog is opened by the model's pause state, not by the button, and
 * it decides whether the battle resumes or is retired. SetControlModel has to be called before
 * clicks have an effect.
 */
#include "battle/hud/control.h"

#include "common/text_manager.h"
#include "dialog/common_dialog.h"
#include "framework/events.h"

namespace Velnor::Battle::UI {

void PauseDialogView::SetParameters(const PauseDialogParametor& parameter) {
  const auto show = [](const Ref<Label>& label, const std::string& text) {
    label->text = text;
    label->object->SetActive(!text.empty());
  };
  show(seasonName, parameter.SeasonName);
  show(chapterName, parameter.ChapterName);
  show(episodeName, parameter.EpisodeName);
  show(battleStageName, parameter.BattleStageName);
}

void ControlView::SetControlType(ControlType type) {
  controlManual->SetActive(type == ControlType::Manual);
  controlAuto->SetActive(type == ControlType::SemiAuto);
  controlAutoRepeat->SetActive(type == ControlType::AutoRepeat);
}

// Every speed above 1 reads as double, for example also 1.5.
void ControlView::SetSpeed(float speed) { speedText->text = speed > 1 ? "×2" : "×1"; }

// The switch is static and so applies to all buttons. The caller must keep the result, because
// disposing it turns multi-tap on again.
Subscription DisableMultiTouch() {
  VelnorButton::SetMultiTapActive(false);
  return Subscription([] { VelnorButton::SetMultiTapActive(true); });
}

void ControlPresenter::Initialize() {
  if (std::exchange(isInitialized, true)) throw InvalidOperation("初期化済みです。");
  // `refusal`: message that the tutorial shows instead of performing the action; null: always allowed
  const auto on = [this](const Ref<VelnorButton>& button, const char* refusal, void (ControlPresenter::*action)()) {
    // The captures are copies, since the handler runs long after this lambda and its parameters
    // are gone.
    button->OnClick().Subscribe([=, this] {
      if (!model) return;
      if (isTutorial && refusal) ShowPopup(refusal);
      else (this->*action)();
    }).AddTo(*this);
  };
  on(view->pauseButton, "BATTLE_POPUP_TUTORIAL_PAUSE", &ControlPresenter::Pause);
  on(view->autoButton, "BATTLE_POPUP_TUTORIAL_AUTO", &ControlPresenter::ChangeControlType);
  on(view->speedButton, nullptr, &ControlPresenter::ChangeSpeed);
  on(view->skipButton, nullptr, &ControlPresenter::Skip);
}

void ControlPresenter::SetControlModel(ControlModel& controls) {
  model = &controls;
  model->Speed.Subscribe([this](float speed) { view->SetSpeed(speed); }).AddTo(*this);
  model->ControlType.Subscribe([this](Battle::ControlType type) { view->SetControlType(type); }).AddTo(*this);
  model->IsPaused.Subscribe([this](bool isPaused) { if (isPaused) ShowPauseDialog().Forget(); }).AddTo(*this);
}

// Hides the skip button outside the tutorial, but doesn't show it again when called with true
// later.
void ControlPresenter::SetTutorialMode(bool isTutorial) {
  this->isTutorial = isTutorial;
  if (!isTutorial) view->HideSkipButton();
}

void ControlPresenter::ShowPopup(std::string_view key) const {
  if (const auto popup = Events::GetReference<PopupView>()) popup->ShowMessage(Text(key));
}

void ControlPresenter::ChangeControlType() {
  // The enum value is used as the index without a check, so a new control type needs its row here,
  // in the order of the enum.
  static constexpr struct { Battle::ControlType next; const char* popup; } changes[] = {  // by the current type
      {ControlType::SemiAuto, "BATTLE_POPUP_AUTO_ON"},
      {ControlType::AutoRepeat, "BATTLE_POPUP_REPEAT_ON"},
      {ControlType::Manual, "BATTLE_POPUP_REPEAT_AND_AUTO_OFF"}};
  const auto& [next, popup] = changes[static_cast<int>(*model->ControlType)];
  ShowPopup(popup);
  model->SetControlType(next);
}

Task<> ControlPresenter::ShowPauseDialog() {
  // Lives as long as the coroutine, so multi-tap stays off across reopened dialogs and returns on
  // both ways out.
  const auto singleTouch = DisableMultiTouch();
  while (true) {
    const auto dialog = co_await CustomDialog<PauseDialogView>::Open(
        {model->QuestSeasonName, model->QuestChapterName, model->QuestEpisodeName, model->BattleStageName});
    const bool resumes = co_await Merge(dialog->OnClickBackButton().As(true), dialog->OnClickRetireButton().As(false)).First();
    co_await dialog->Close();  // the battle stays paused until the dialog has closed
    if (resumes) break;
    // If the player declines, the loop opens the pause dialog again. After retiring, Resume is not
    // called.
    if (co_await CommonDialog::ShowConfirmDialog(Text("DIALOG_BATTLE_RETIRE"), Text("DIALOG_BATTLE_MESSAGE_RETIRE"))) {
      model->Retire();
      co_return;
    }
  }
  model->Resume();
}

Task<> ControlPresenter::ShowSkipDialog() {
  const auto singleTouch = DisableMultiTouch();
  const auto confirm = co_await CommonDialog::OpenConfirmDialog(
      Text("DIALOG_TUTORIAL_SKIP_BATTLE_TITLE"), Text("DIALOG_TUTORIAL_SKIP_BATTLE_MESSAGE"),
      {.PositiveText = Text("DIALOG_TUTORIAL_SKIP_BATTLE_SKIP"), .NegativeText = Text("DIALOG_TUTORIAL_SKIP_BATTLE_CANCEL"),
       .DialogSize = Size::Small});
  // Only an explicit decision skips; other answers just close the dialog.
  const bool skips = co_await confirm->Answer() == Answer::Decision;
  co_await confirm->Close();
  if (skips) model->Skip();
}

}  // namespace Velnor::Battle::UI
