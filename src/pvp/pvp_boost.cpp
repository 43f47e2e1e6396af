/*
 * Two dialogs for the season's boost, both opened, awaited and closed by a free function. The
 * first shows the current effect, offers to change it for a price, and reports to its caller
 * whether the purchase was confirmed. The second animates a draw whose result is already in its
 * data: it finds the drawn effect's place among the season's four candidates, runs a cursor until
 * it is stopped or skipped, and then stamps the result.
 */
#include "common/game_constants.h"
#include "common/text_manager.h"
#include "dialog/purchase_dialogs.h"
#include "media/sound_manager.h"
#include "pvp/pvp_parts.h"
#include "pvp/pvp_windows.h"

namespace Velnor {

// ---------------------------------------------------------------- boost dialog

class PvpBoostStillDialogView : public ClosableDialogViewBase<PvpBoostStillData> {
 public:
  Ref<VelnorButton> effectChangeButton;
  LAYOUT_OF(ClosableDialogViewBase, PvpBoostStillDialogView, effectIcon, effect, effectScale, periodText, effectChangePrice,
            effectChangeButton, stillIconList);

 protected:
  void SetParameters(const PvpBoostStillData& data) override {
    effectIcon->sprite = data.EffectImage();
    effect->text = data.EffectValueText();
    // DrawnText also has wordings for no owned still and for a scale of 1 or less. The label stays
    // empty in these cases, so it appears just for a real multiplier, such as 2.
    effectScale->text = data.IsHaveBoostStill() && data.BoostStillEffectScale > 1 ? data.DrawnText() : "";
    periodText->text = data.PeriodText();
    effectChangePrice->text = TextManager::Format("COMMON_SET_COMMA", Constants::GetInt("PVP_BOOST_STILL_PRICE"));
    // Icons and stills are matched by index, so the data must hold a still for each icon.
    for (std::size_t i = 0; i < stillIconList.size(); ++i) stillIconList[i]->SetData(data.Stills[i]);
  }

 private:
  Ref<Image> effectIcon;
  Ref<Label> effect, effectScale, periodText, effectChangePrice;
  std::vector<Ref<PvpBoostStillIconView>> stillIconList;
};

Task<bool> ShowPvpBoostStill(PvpBoostStillData data) {
  const auto dialog = co_await CustomDialog<PvpBoostStillDialogView>::Open(std::move(data));
  bool isPaid = false;
  // FirstOf returns the index of the task that ended first: 0 is the change button, 1 the close
  // button. Declining the purchase leads back to the open dialog; the loop ends with a confirmed
  // purchase or with closing.
  while (!isPaid && co_await FirstOf(dialog->effectChangeButton->OnClick().First(), dialog->OnClickClose().First()) == 0)
    isPaid = co_await ConfirmPurchase({.Type = PurchaseDialogType::ConsumeRuby,
                                       .CostValue = Constants::GetInt("PVP_BOOST_STILL_PRICE"),
                                       .TitleText = Text("PVP_BOOSTSTILL_CHANGE_EFFECT_TITLE"),
                                       .MessageText = Text("PVP_BOOSTSTILL_CHANGE_EFFECT_MESSAGE"),
                                       .WariningText = Text("PVP_BOOSTSTILL_CHANGE_EFFECT_WARNING_MESSAGE")});
  co_await dialog->Close();
  co_return isPaid;
}

// ---------------------------------------------------------------- roulette

// Animation of a draw, whose result the server has already determined. A cursor runs over the four effects until the player stops it, slows
// down, and ends on the drawn one.
class PvpStillRouletteDialogView : public VelnorDialogViewBase<PvpBoostStillData> {
 public:
  Ref<VelnorButton> closeButton;
  LAYOUT_OF(CustomDialogViewBase, PvpStillRouletteDialogView, period, periodText, skipButton, stopButton, closeButton, effectResultImage,
            effectResultRateText, rouletteEffectImages, cursors, resultLight, stamps);
  Task<> Play();

 protected:
  void SetParameters(const PvpBoostStillData& data) override;

 private:
  Task<> Run();
  void SetCursor(int index) {
    for (std::size_t i = 0; i < cursors.size(); ++i) cursors[i]->SetActive(static_cast<int>(i) == index);
  }
  Task<> ShowResult();
  Task<> Stamp(Ref<Object> stamp);

  Ref<Object> period, resultLight;
  Ref<Label> periodText, effectResultRateText;
  Ref<VelnorButton> skipButton, stopButton;
  Ref<Image> effectResultImage;
  std::vector<Ref<Image>> rouletteEffectImages;
  std::vector<Ref<Object>> cursors;
  std::vector<std::shared_ptr<const Sprite>> stamps;  // by effect category
  int cursorIndex = 0;                                // of the drawn effect
};

// Prepares the dialog for a draw and needs data with a season, since the four candidates come from
// its row.
void PvpStillRouletteDialogView::SetParameters(const PvpBoostStillData& data) {
  const auto& season = *data.BoostStill;
  const int candidates[] = {season.BoostStillEffectId1, season.BoostStillEffectId2, season.BoostStillEffectId3, season.BoostStillEffectId4};
  // Stays 0 if the drawn effect isn't among the candidates; the cursor then ends on the first one.
  cursorIndex = 0;
  for (std::size_t i = 0; i < rouletteEffectImages.size(); ++i) {
    rouletteEffectImages[i]->sprite = PvpBoostStillData::ImageNameOf(candidates[i]);
    if (candidates[i] == data.BoostStillEffectId) cursorIndex = static_cast<int>(i);
  }
  // No cursor has the index -1, so this turns all of them off.
  SetCursor(-1);
  periodText->text = data.PeriodText();
  // Categories start at 1 and the list at 0: category 3 takes stamps[2]. A category without a
  // stamp makes at() throw.
  effectResultImage->sprite = stamps.at(data.BoostStillEffectCategory - 1);
  effectResultImage->SetNativeSize();
  effectResultRateText->text = data.DrawnText();
  // Scaled to 0 instead of deactivated, so that they keep their space in the layout.
  for (auto& stamp : {effectResultImage->object, effectResultRateText->object}) stamp->transform.scale = Vec3();
  for (auto& hidden : {closeButton->object, resultLight}) hidden->SetActive(false);
  for (auto& shown : {stopButton->object, skipButton->object, period}) shown->SetActive(true);
}

Task<> PvpStillRouletteDialogView::Run() {
  constexpr float StartWaitTime = 0.3f, LoopAnimTime = 0.05f, StopAnimTime = 0.3f, ResultStartWaitTime = 0.5f;
  constexpr int StopCursorCount = 3;
  bool isStopped = false;
  // The handler writes to a local variable of this coroutine. The subscription is local too, so
  // the handler can't outlive the flag it sets.
  const Subscription stop = stopButton->OnClick().Subscribe([&] {
    isStopped = true;
    stopButton->object->SetActive(false);
    SoundManager::Instance()->SE->Stop();
  });
  co_await Delay(StartWaitTime);
  for (int place = 0, slowed = 0;; place = (place + 1) % static_cast<int>(cursors.size())) {
    SetCursor(place);
    PlaySE(SEType::SePvpRouletteOne);
    // slowed counts the steps since the stop. The loop ends at the drawn place, but at the fourth
    // slow step at the earliest. With four cursors, a drawn place of 2 and the first slow step at
    // place 1, the cursor goes 1, 2, 3, 0, 1, 2: on the first visit to 2 slowed is just 1, so it
    // ends on the second. Four cursors thus give four to seven slow steps. Without a stop the
    // cursor circles until the player skips.
    if (isStopped && slowed++ >= StopCursorCount && place == cursorIndex) break;
    co_await Delay(isStopped ? StopAnimTime : LoopAnimTime);
  }
  co_await Delay(ResultStartWaitTime);
}

Task<> PvpStillRouletteDialogView::Stamp(Ref<Object> stamp) {
  // Replaces the scale of 0 that kept the stamp invisible since SetParameters, and starts at five
  // times the final size.
  stamp->transform.scale = Vec3(5, 5, 1);
  co_await Scale(stamp, 1, 0.3f);
  PlaySE(SEType::SeAny02);
}

Task<> PvpStillRouletteDialogView::ShowResult() {
  // After a skip the cursor may be anywhere or off, so it is put on the drawn effect here.
  SetCursor(cursorIndex);
  for (auto& hidden : {stopButton->object, skipButton->object, period}) hidden->SetActive(false);
  resultLight->SetActive(true);
  // Active before the stamps land, so the player needn't wait for them.
  closeButton->object->SetActive(true);
  co_await Stamp(effectResultImage->object);
  co_await Stamp(effectResultRateText->object);
}

Task<> PvpStillRouletteDialogView::Play() {
  SoundManager::Instance()->SE->PlayLoop(SEType::SePvpRoulette);
  co_await FirstOf(Run(), skipButton->OnClick().First());
  // Needed for a skip without a stop, when the looping sound from above is still playing.
  SoundManager::Instance()->SE->Stop();
  const Task<> stamping = ShowResult();  // canceled when the player closes the dialog
  co_await closeButton->OnClick().First();
}

Task<> ShowBoostStillRoulette(PvpBoostStillData drawn) {
  const auto dialog = co_await CustomDialog<PvpStillRouletteDialogView>::Open(std::move(drawn));
  co_await dialog->Play();
  co_await dialog->Close();
}

}  // namespace Velnor
