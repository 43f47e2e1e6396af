#pragma once
#include "common/constants.h"
#include "engine/text/label.h"
#include "ui/icon_loader.h"

namespace Velnor {

using namespace Server::Const;

// Icon of the currency or item that a price is in.
class PriceIconView : public ViewBase {
 public:
  void HidePriceIcon() { icon->object->SetActive(false); }
  void SetCurrencyIcon(AppConst::CurrencyId currencyId);
  void SetItemIcon(int itemId);
  LAYOUT_OF(ViewBase, PriceIconView, icon);

 private:
  void Show(const std::string& image);
  Ref<Image> icon;
  Subscription loading;
};

// Price with its icon:  price->Set(AppConst::Category::Currency, AppConst::CurrencyId::Gold, Text("..."), 300)
class CurrencyPriceLabel : public ViewBase {
 public:
  void Set(AppConst::Category category, int referenceId, const std::string& label, int price);
  void SetIcon(AppConst::Category category, int referenceId);  // a currency or an item
  void SetLabel(const std::string& label) { labelText->text = label; }
  void SetPrice(int price);
  void Show() { object->SetActive(true); }
  void Hide() { object->SetActive(false); }
  LAYOUT_OF(ViewBase, CurrencyPriceLabel, priceIconView, labelText, priceText);

 private:
  Ref<PriceIconView> priceIconView;
  Ref<Label> labelText, priceText;
};
using GachaPriceLabel = CurrencyPriceLabel;

}  // namespace Velnor
