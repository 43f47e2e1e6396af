#pragma once
#include "engine/ui/layout_group.h"
#include "gacha/gacha.h"
#include "ui/price_label.h"
#include "ui/velnor_button.h"

// Page of the gacha screen: banner, description, draw buttons.
namespace Velnor {

// Text of the balloon above a button for this number of draws; empty: no balloon. The second function is for guaranteed results.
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

// The draw buttons of a gacha. The large one is for the option with the most draws; if there are several, for the most expensive.
class GachaButtonGroupView : public ViewBase {
 public:
  Ref<GachaButtonView> largeButton;
  std::vector<Ref<GachaButtonView>> gachaButtonViewList;
  LAYOUT_OF(ViewBase, GachaButtonGroupView, largeButton, gachaButtonViewList);
  Stream<GachaPlayParameter> OnClickPlay() const;
  void Set(const GachaParameter& gacha);
};

// The player's balances of all currencies and tickets that a gacha accepts.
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
  Subscription topImageLoad, titleImageLoad;
};

}  // namespace Velnor
