#pragma once
#include "calls/network_model_base.h"
#include "core/presented_scene.h"

// Gallery: everything that the player has ever collected.
namespace Velnor {

class GalleryTopModel : public NetworkModelBase {
 public:
  Task<bool> RequestGalleryApi();  // updates the four data stores that the gallery screens read
  LAYOUT_OF(NetworkModelBase, GalleryTopModel);
};

// Base class of the gallery screens. The first one that the player enters requests the data.
class GalleryPresenterBase : public ScreenPresenter {
 public:
  Ref<GalleryTopModel> model;
  LAYOUT_FIELDS(ScreenPresenter, model)
  Task<> Enter() final;

 protected:
  virtual void Show() = 0;
};

}  // namespace Velnor
