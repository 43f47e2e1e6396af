#pragma once
#include "dialog/dialog.h"
#include "net/records.h"
#include "ui/velnor_button.h"

namespace Velnor {

using Server::Models::OfferWall;

// Advertisement from the server: an image, with a button to the advertised screen.
class OfferWallDialogView : public VelnorDialogViewBase<OfferWall> {
 public:
  Stream<> OnClickCloseButton() const { return Merge(closeButton->OnClick(), OnClickModal()); }
  Stream<> OnClickChangeSceneButton() const { return changeSceneButton->OnClick(); }
  LAYOUT_OF(CustomDialogViewBase, OfferWallDialogView, closeButton, changeSceneButton, image);

 protected:
  void SetParameters(const OfferWall& offer) override;

 private:
  Ref<VelnorButton> closeButton, changeSceneButton;
  Ref<Image> image;
  Subscription imageLoad;
};

// Stores the date on which the player last saw an offer.
namespace OfferWallUtility {
void SaveReadDate(int offerWallId, DateTime dateTime);
std::optional<DateTime> LoadReadDate(int offerWallId);
}  // namespace OfferWallUtility

}  // namespace Velnor
