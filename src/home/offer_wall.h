#pragma once
#include "dialog/dialog.h"
#include "net/records.h"
#include "ui/velnor_button.h"

namespace Velnor {

using Server::Models::OfferWall;

// A picture of the server that advertises something, with the way there.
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
  Subscription picture;
};

// On which day the player has seen an offer last.
namespace OfferWallUtility {
void SaveReadDate(int offerWallId, DateTime dateTime);
std::optional<DateTime> LoadReadDate(int offerWallId);
}  // namespace OfferWallUtility

}  // namespace Velnor
