/*
 * Lets the player pay to replace a still's effects and compare the old ones with the new.
 * ShowWindow drives the dialog: it awaits a click, asks for the payment, sends the request and, on
 * success, switches the view from its offer state to its result state. The view reads the still
 * from the store when it opens and again for the result, so the two halves show different moments
 * of the same still.
 */
#include "still/still_draw_effect.h"

#include "common/color_type.h"
#include "common/game_constants.h"
#include "common/scene_number.h"
#include "common/text_manager.h"
#include "core/first_tutorial.h"
#include "datastore/still_data_store.h"
#include "dialog/purchase_dialogs.h"
#include "engine/motion/tween.h"
#include "media/sound_manager.h"
#include "still/still_network_model.h"
#include "ui/facts.h"

namespace Velnor {

using Model::Still::StillData;

// Effects of a still, or placeholders for those that the redraw will bring.
class StillEffectView : public ViewBase {
 public:
  std::vector<Ref<Label>> names, values;
  LAYOUT_OF(ViewBase, StillEffectView, names, values);

  void SetStillData(const StillData& still, ColorType color = ColorType::CommonWhiteText) { Show(still, true, color); }
  void SetUndefinedText(const StillData& still) { Show(still, false, ColorType::CommonWhiteText); }

 private:
  void Show(const StillData& still, bool isKnown, ColorType color) {
    for (int i = 0; i < 2; ++i) {
      // Id 0 means that this place has no effect, and it stays blank even among placeholders: ids
      // {7, 0} with isKnown false give one placeholder and one empty row.
      const int id = still.StillEffectIds[i];
      const std::string unknown = Text("STILL_DRAW_EFFECT_UNKNOWN_EFFECT");
      names[i]->text = !id ? "" : isKnown ? StillEffectsExtensions::GetStillEffectName(id) : unknown;
      values[i]->color = GetColor(color);
      values[i]->text = !id ? "" : isKnown ? StillEffectsExtensions::GetValueText(id, still.StillEffectValues[i]) : unknown;
    }
  }
};

class StillDrawEffectWindowView : public VelnorDialogViewBase<UserStillId> {
 public:
  Ref<StillNetworkModel> model;
  Ref<StillDataSender> still;
  Ref<StillEffectView> beforeView, afterView;
  Ref<Label> title, currentCurrencyCount;
  Ref<Object> message, cost;
  Ref<CanvasGroup> shine;
  Ref<Image> arrow;
  Ref<VelnorButton> drawButton, closeButton;
  LAYOUT_OF(CustomDialogViewBase, StillDrawEffectWindowView, model, still, beforeView, afterView, title, message, currentCurrencyCount,
            cost, shine, arrow, drawButton, closeButton);

  Stream<> OnClickDraw() const { return drawButton->OnClick(); }
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }

  void OnStart() override {
    CustomDialogViewBase::OnStart();
    Fade(arrow, 0, 1, Ease::InOutQuad).SetLoops(0, true);
  }
  // Shows the new effects. From now on, the dialog can only be closed.
  void SetAfterView() {
    SetState(true);
    // Reads the store again, so the request must have succeeded before this call. beforeView isn't
    // touched and keeps the old effects for comparison.
    afterView->SetStillData(Still(), ColorType::Increase);
    PlaySE(SEType::SeCmEvtPos);
    shine->alpha = 1;
    glow = Fade(shine, 0, 1, Ease::InOutQuint).SetLoops(0, true);
  }

 protected:
  void SetParameters(const UserStillId& id) override {
    shown = id;
    const StillData data = Still();
    still->SetData(data);
    // Both views get the same data, but afterView takes from it just which places have an effect.
    beforeView->SetStillData(data);
    afterView->SetUndefinedText(data);
    const int price = Constants::GetInt("STILL_DRAW_STILL_EFFECT_PRICE");
    currentCurrencyCount->text = TextManager::Format("COMMON_SET_COMMA", price);
    // The color is a hint that the crystals don't suffice; the draw button stays usable, and the
    // payment is settled in ConfirmPurchase.
    currentCurrencyCount->color =
        GetColor(PaymentUtility::CalcPaymentFreeCrystal(price).CanPayment ? ColorType::CommonWhiteText : ColorType::NumNotEnough);
    // Stops the endless fade that SetAfterView may have started, before the shine is hidden again.
    glow.Kill();
    SetState(false);
  }

 private:
  // Dereferences the result without a test, so the store must contain the shown still.
  StillData Still() const { return *Model::GetDataStore<Model::Still::StillDataStore>().Get(shown); }
  // Switches everything that differs between offer (false) and result (true), so that no part is
  // left over from the other state.
  void SetState(bool isDrawn) {
    title->text = Text(isDrawn ? "STILL_DRAW_EFFECT_RESULT_TITLE" : "STILL_DRAW_EFFECT_TITLE");
    message->SetActive(!isDrawn);
    cost->SetActive(!isDrawn);
    shine->object->SetActive(isDrawn);
    drawButton->object->SetActive(!isDrawn);
    closeButton->SetText(Text(isDrawn ? "DIALOG_COMMON_CLOSE" : "DIALOG_COMMON_CANCEL"));
  }
  UserStillId shown;
  Tween glow;
};

Task<> StillDrawEffectWindowScene::ShowWindow(UserStillId id) {
  const auto window = co_await CustomDialog<StillDrawEffectWindowView>::Open(id);
  co_await ShowFirstTutorial(MasterConst::SceneNumber::StillDrawEffect);
  // True stands for a click on draw, false for closing. After a successful draw the loop goes on,
  // but the draw button is hidden, so the next click closes.
  while (co_await Merge(window->OnClickDraw().As(true), window->OnClickClose().As(false)).First()) {
    const bool pays = co_await ConfirmPurchase({.Type = PurchaseDialogType::ConsumeFreeCrystal,
                                                .CostValue = Constants::GetInt("STILL_DRAW_STILL_EFFECT_PRICE"),
                                                .TitleText = Text("STILL_DRAW_EFFECT_CONFIRM_TITLE"),
                                                .MessageText = Text("STILL_DRAW_EFFECT_CONFIRM_BODY"),
                                                .Order = "STILL_DRAW_EFFECT_EXPLAIN_PAYMENT_ALERT"});
    // The request is sent after consent alone. If the player declines or the request fails, the
    // offer stays and can be tried again.
    if (pays && co_await window->model->RequestDrawStillEffect(id)) window->SetAfterView();
  }
  co_await window->Close();
}

}  // namespace Velnor
