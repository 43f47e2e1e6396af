#pragma once
#include "engine/ui/layout_group.h"
#include "gacha/gacha.h"
#include "ui/price_label.h"
#include "ui/velnor_button.h"

// A page of the gacha's screen: its picture, its words, and the buttons that draw.
namespace Velnor {

// What stands above a button for that many draws, if anything.
std::string GetBalloonText(const GachaRecordParameter& record, int playTimes);
std::string GetConfirmLotteryBalloonText(const GachaRecordParameter& record, int playTimes);

class GachaButtonView : public ViewBase {
 public:
  Ref<Label> timesText, priceText, freeText, balloonText;
  Ref<PriceIconView> priceIcon;
  Ref<Object> balloon;
  LAYOUT_OF(ViewBase, GachaButtonView, timesText, priceText, freeText, balloonText, priceIcon, balloon);

  Subject<GachaPlayParameter> OnClickGachaButton{this};
  void Set(const GachaRecordParameter& record, int playTimes);
  void SetPrice(int price);

  void OnStart() override;

 private:
  VelnorButton& Button() const { return *object->Get<VelnorButton>(); }
  GachaPlayParameter parameter;
};

// The dearest draw has the large button, the others stand beside it.
class GachaButtonGroupView : public ViewBase {
 public:
  Ref<GachaButtonView> largeButton;
  std::vector<Ref<GachaButtonView>> gachaButtonViewList;
  LAYOUT_OF(ViewBase, GachaButtonGroupView, largeButton, gachaButtonViewList);
  Stream<GachaPlayParameter> OnClickPlay() const;
  void Set(const GachaParameter& gacha);
};

// The balances: what the player has of all that this gacha takes.
class GachaCurrencyListView : public ViewBase {
 public:
  std::vector<Ref<CurrencyPriceLabel>> labels;
  LAYOUT_OF(ViewBase, GachaCurrencyListView, labels);
  void SetLabels(const std::vector<GachaRecordParameter>& details);
};

NAMED_ENUM(IconGachaTabKind, Normal = 1, Update, Pickup, Fes, Stepup, Box)

class GachaListScrollItemView : public TypedViewBase<GachaParameter> {
 public:
  Ref<Image> topImage, titleImage;
  Ref<Label> kindText, periodText, informationText;
  Ref<Object> sheet, kind, period;
  Ref<VelnorButton> detailButton, provisionRateButton;
  Ref<GachaButtonGroupView> buttons;
  LAYOUT_OF(ViewBase, GachaListScrollItemView, topImage, titleImage, kindText, periodText, informationText, sheet, kind, period,
            detailButton, provisionRateButton, buttons);

  Stream<int> OnClickGachaDetail() const { return IdOnClick(detailButton); }
  Stream<int> OnClickProvisionRate() const { return IdOnClick(provisionRateButton); }
  Stream<GachaPlayParameter> OnClickPlay() const { return buttons->OnClickPlay(); }
  void Refresh(const GachaParameter& gacha) override;

 private:
  Stream<int> IdOnClick(const Ref<VelnorButton>& button) const { return button->OnClick().Select([this](Unit) { return gachaId; }); }
  int gachaId = AppConst::InvalidGachaId;
  Subscription topPicture, titlePicture;
};

}  // namespace Velnor
