/*
 * Shows one still in a dialog and carries out what the player chooses there. The view handles
 * favorite, lock and image zoom itself; closing, redrawing and upgrading leave it as an Action,
 * which OpenWindow awaits. A redraw runs on top of this dialog, which stays open, while the other
 * two actions end it. Changes in the still store repaint the content through Draw.
 */
#include "still/still_detail_window.h"

#include "character/character_select.h"
#include "common/scene_name.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "dialog/character_dialogs.h"
#include "media/sound_manager.h"
#include "still/still_draw_effect.h"
#include "still/still_select.h"
#include "still/still_unit.h"

namespace Velnor {

class StillDetailWindowView : public VelnorDialogViewBase<StillDetailWindowPresenter::Arguments> {
 public:
  enum class Action { Close, Draw, Reinforce };  // Draw: redraw the effects

  Ref<StillDataSender> stillDataSender;
  Ref<StillNetworkModel> model;
  Ref<FactButton> favoriteButton, lockButton;
  Ref<VelnorButton> expandButton, drawButton, reinforceButton, closeButton;
  Ref<Label> sellPrice, wearer;
  LAYOUT_OF(CustomDialogViewBase, StillDetailWindowView, stillDataSender, model, favoriteButton, lockButton, expandButton, drawButton,
            reinforceButton, closeButton, sellPrice, wearer);

  Stream<Action> OnAction() const { return action; }
  void OnStart() override {
    CustomDialogViewBase::OnStart();
    favoriteButton->OnClick().Subscribe([this] { model->RequestToggleFavorite({shown.still}).Forget(); }).AddTo(*this);
    lockButton->OnClick().Subscribe([this] { model->RequestToggleLocked({shown.still}).Forget(); }).AddTo(*this);
    expandButton->OnClick().Subscribe([this] { ImageZoomDialog::Show(ImageKind::Still, Still()->ImagePath).Forget(); }).AddTo(*this);
    drawButton->OnClick().Subscribe([this] {
      Go(Action::Draw, StillSelectableCheckDrawEffect, "STILL_DRAW_EFFECT_ERROR_2551");
    }).AddTo(*this);
    reinforceButton->OnClick().Subscribe([this] {
      Go(Action::Reinforce, StillSelectableCheckLevelMax, StillSelectableCheckLevelMax.UnselectableMessage);
    }).AddTo(*this);
    Merge(closeButton->OnClick(), OnClickModal()).Subscribe([this] { action.Send(Action::Close); }).AddTo(*this);
    // A change of Stills repaints the dialog, so the button handlers need not call Draw
    // themselves.
    Model::GetDataStore<Model::Still::StillDataStore>().Stills.Subscribe([this] { Draw(); }).AddTo(*this);
  }

 protected:
  void SetParameters(const StillDetailWindowPresenter::Arguments& arguments) override {
    shown = arguments;
    Draw();
  }

 private:
  // Looked up by id on each call, so the handlers work with the store's current entry and not with
  // one kept from opening.
  std::shared_ptr<const StillData> Still() const { return Model::GetDataStore<Model::Still::StillDataStore>().Get(shown.still); }
  void Draw() {
    const auto still = Still();
    // Without an entry for the id, the previous content stays on screen.
    if (!still) return;
    stillDataSender->SetData(*still);
    sellPrice->text = TextManager::Format("COMMON_SET_COMMA", StillUnit::SellPrice(*still));
    const auto character = StillUnit::FindEquipCharacter(*still);
    wearer->text = character ? TextManager::Format("STILL_WORN_BY", character->Name) : "";
    for (auto& button : {drawButton, reinforceButton}) button->object->SetActive(shown.isChangeScene);
    // A grayed button still reacts to clicks; Go then explains the refusal.
    drawButton->SetGrayout(StillSelectableCheckDrawEffect.holds(*still));
    reinforceButton->SetGrayout(StillSelectableCheckLevelMax.holds(*still));
  }
  void Go(Action next, const IStillSelectableCheck& refusal, const char* message) {
    // The check runs again at click time. If it holds, no action is sent, so OpenWindow keeps
    // waiting and the dialog stays open.
    if (!refusal.holds(*Still())) return action.Send(next);
    OverLayText::Show(Text(message));
  }

  StillDetailWindowPresenter::Arguments shown;
  Subject<Action> action{this};
};

Task<> StillDetailWindowPresenter::OpenWindow(Arguments arguments) {
  using enum StillDetailWindowView::Action;
  PlaySE(SEType::SeDialogOpen);
  const auto window = co_await CustomDialog<StillDetailWindowView>::Open(arguments);
  auto action = co_await window->OnAction().First();
  // Each pass awaits one redraw dialog and then the next action: Draw, Draw, Close runs the body
  // twice and then leaves the loop.
  for (; action == Draw; action = co_await window->OnAction().First()) co_await StillDrawEffectWindowScene::ShowWindow(arguments.still);
  co_await window->Close();
  if (action == Reinforce) GameManager::ChangeScene(SceneName::StillReinforce, StillArguments{arguments.still});
}

}  // namespace Velnor
