/*
 * Fills the dialog of an offer with its banner and button, and remembers per offer the day on
 * which it was read.
 */
#include "home/offer_wall.h"

#include "common/constants/shop.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "framework/files/save_utility.h"
#include "ui/icon_loader.h"

namespace Velnor {

static const char* ButtonText(int category) {
  using Category = Server::Const::AppConst::OfferWallCategory;
  switch (category) {
    case Category::Event: return "OFFER_WALL_EVENT_BUTTON_TEXT";
    case Category::Gacha: return "OFFER_WALL_GACHA_BUTTON_TEXT";
    case Category::Shop: return "OFFER_WALL_SHOP_BUTTON_TEXT";
    // Notice ends up here too, so callers have to rule it out first, as SetParameters does.
    default: throw InvalidOperation(Engine::Format("不正なcase文です。{0}", category));
  }
}

void OfferWallDialogView::SetParameters(const OfferWall& offer) {
  imageLoad = BannerLoader::LoadBanner(offer.BannerUrl, *image);
  // A notice leads to no screen, so its button is hidden and gets no text.
  const bool hasTarget = offer.CategoryId != Server::Const::AppConst::OfferWallCategory::Notice;
  changeSceneButton->object->SetActive(hasTarget);
  if (hasTarget) changeSceneButton->SetText(Text(ButtonText(offer.CategoryId)));
}

void OfferWallUtility::SaveReadDate(int offerWallId, DateTime dateTime) {
  // Only the day is kept: 09:00 and 23:00 of one day store the same value.
  SaveUtility::Save(StorageKey::GetOfferWallDataKey(offerWallId), dateTime.Date());
}
std::optional<DateTime> OfferWallUtility::LoadReadDate(int offerWallId) {
  return SaveUtility::TryLoad<DateTime>(StorageKey::GetOfferWallDataKey(offerWallId));
}

}  // namespace Velnor
