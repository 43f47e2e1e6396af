#pragma once
#include "calls/network_model_base.h"
#include "core/presented_scene.h"

// What the player has ever collected, to be looked at again.
namespace Velnor {

class GalleryTopModel : public NetworkModelBase {
 public:
  Task<bool> RequestGalleryApi();  // fills the four stores that all screens of the gallery read
  LAYOUT_OF(NetworkModelBase, GalleryTopModel);
};

// Whichever screen of the gallery one comes to first asks for it.
class GalleryPresenterBase : public ScreenPresenter {
 public:
  Ref<GalleryTopModel> model;
  LAYOUT_FIELDS(ScreenPresenter, model)
  Task<> Enter() final;

 protected:
  virtual void Show() = 0;
};

}  // namespace Velnor
