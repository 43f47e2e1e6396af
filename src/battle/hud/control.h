#pragma once
#include "battle/flow/control_model.h"
#include "battle/hud/overlays.h"
#include "dialog/dialog.h"
#include "ui/velnor_button.h"

namespace Velnor::Battle::UI {

Subscription DisableMultiTouch();  // turns off multi-touch until disposed, for dialogs

// Pause dialog. Empty texts are hidden.
struct PauseDialogParametor {
  std::string SeasonName, ChapterName, EpisodeName, BattleStageName;
};
class PauseDialogView : public VelnorDialogViewBase<PauseDialogParametor> {
 public:
  Ref<Label> seasonName, chapterName, episodeName, battleStageName;
  Ref<VelnorButton> backButton, retireButton;
  LAYOUT_OF(CustomDialogViewBase, PauseDialogView, seasonName, chapterName, episodeName, battleStageName, backButton, retireButton);
  Stream<> OnClickBackButton() const { return Merge(backButton->OnClick(), OnClickModal()); }
  Stream<> OnClickRetireButton() const { return retireButton->OnClick(); }

 protected:
  void SetParameters(const PauseDialogParametor& parameter) override;
};

// Buttons for pause, auto mode and speed; in the tutorial also for skipping it.
class ControlView : public ViewBase {
 public:
  Ref<VelnorButton> pauseButton, autoButton, speedButton, skipButton;
  Ref<Object> controlAuto, controlManual, controlAutoRepeat;  // states of the auto button
  Ref<Label> speedText;
  LAYOUT_OF(ViewBase, ControlView, pauseButton, autoButton, speedButton, skipButton, controlAuto, controlManual, controlAutoRepeat,
            speedText);
  void SetControlType(ControlType type);
  void SetSpeed(float speed);
  void HideSkipButton() { skipButton->object->SetActive(false); }
};

class ControlPresenter : public PresenterBase {
 public:
  Ref<ControlView> view;
  LAYOUT_OF(PresenterBase, ControlPresenter, view);
  void SetControlModel(ControlModel& model);
  void SetTutorialMode(bool isTutorial);

 protected:
  void Initialize() override;

 private:
  Ref<ControlModel> model;
  void ShowPopup(std::string_view key) const;
  void Pause() { model->Pause(); }
  void ChangeSpeed() { model->ChangeSpeed(); }
  void Skip() { ShowSkipDialog().Forget(); }
  void ChangeControlType();
  Task<> ShowPauseDialog();  // completes when the player resumes or retires
  Task<> ShowSkipDialog();
  bool isTutorial = false;
};

}  // namespace Velnor::Battle::UI
