/*
 * Shows a price as icon, caption and amount. CurrencyPriceLabel passes the category and id on to
 * PriceIconView, which finds the image name, by currency or in the item table, and loads the
 * image.
 */
#include "ui/price_label.h"

#include "common/item_utility.h"
#include "common/text_manager.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/items.h"

namespace Velnor {

void PriceIconView::Show(const std::string& image) {
  // An earlier unknown currency may have hidden the icon.
  icon->object->SetActive(true);
  loading = IconLoader::LoadSimpleItemIcon(image, *icon);
}

void PriceIconView::SetCurrencyIcon(AppConst::CurrencyId currencyId) {
  switch (currencyId) {
    case AppConst::CurrencyId::Gold:
    case AppConst::CurrencyId::FreeCrystal:
    case AppConst::CurrencyId::Crystal:
    case AppConst::CurrencyId::Ruby: return Show(CurrencyIdExtensions::ToIconFileName(currencyId));
    default:
      // Keeps the icon of an earlier price from standing next to this one.
      HidePriceIcon();
      LogError("未知の通貨ID " + std::to_string(currencyId) + " が設定されています\nマスターデータの設定を確認してください");
  }
}

void PriceIconView::SetItemIcon(int itemId) { Show(MasterDataManager::Get<MasterData::Items>().FindOrEmpty(itemId).Image); }

void CurrencyPriceLabel::Set(AppConst::Category category, int referenceId, const std::string& label, int price) {
  SetIcon(category, referenceId);
  SetLabel(label);
  SetPrice(price);
}

void CurrencyPriceLabel::SetIcon(AppConst::Category category, int referenceId) {
  // The category decides how the id is read: as an item id or as a CurrencyId value. For others,
  // an error is logged and the icon stays unchanged.
  if (category == AppConst::Category::Item) priceIconView->SetItemIcon(referenceId);
  else if (category == AppConst::Category::Currency) priceIconView->SetCurrencyIcon(AppConst::CurrencyId(referenceId));
  else LogError("カレンシー、アイテム以外は非対応");
}

void CurrencyPriceLabel::SetPrice(int price) { priceText->text = TextManager::Format("COMMON_SET_COMMA", price); }

}  // namespace Velnor
