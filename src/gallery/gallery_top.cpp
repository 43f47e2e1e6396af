/*
 * Fetches the gallery data and shows the top menu with the numbers of characters and stills owned.
 * Enter is shared by the screens derived from GalleryPresenterBase: it requests the data if the
 * player comes from outside the gallery, then calls the screen's own Show. Show can then read the
 * data stores that RequestGalleryApi filled.
 */
#include "gallery/gallery_top.h"

#include "common/scene_number.h"
#include "common/text_manager.h"
#include "core/first_tutorial.h"
#include "core/game_manager.h"
#include "core/navigate_on_click.h"
#include "datastore/gallery_data_stores.h"
#include "engine/text/label.h"
#include "home/wallpapers.h"
#include "net/endpoints/still.h"

namespace Velnor {

using namespace Model::Gallery;
using Model::GetDataStore;

Task<bool> GalleryTopModel::RequestGalleryApi() {
  const auto reply = co_await CallApi(Server::Gallery::GalleryGetUserGalleriesPost);
  // A failed call leaves the stores as they were; they are set only from a reply.
  if (!reply) co_return false;
  GetDataStore<GalleryCharacterDataStore>().Set(reply->UserCharacterGalleries);
  GetDataStore<GalleryStillDataStore>().Set(reply->UserStillGalleries);
  GetDataStore<GalleryCountBonusDataStore>().Set(reply->UserGalleryCountBonuses);
  GetDataStore<GalleryBonusDataStore>().Set(reply->UserGalleryBonuses);
  co_return true;
}

Task<> GalleryPresenterBase::Enter() {
  const SceneName previous = GameManager::GetPreviousSceneName();
  // Relies on the order of SceneName: the values from GalleryTop to GalleryBonus count as gallery
  // screens. Coming from a scene outside that range requests the data again.
  const bool isKnown = previous >= SceneName::GalleryTop && previous <= SceneName::GalleryBonus;
  // The request runs only if the first test holds. If it fails, the player goes back and Show
  // isn't called.
  if (!isKnown && !co_await model->RequestGalleryApi()) co_return ReturnToPreviousScreen();
  Show();
}

// ---------------------------------------------------------------- top screen

class GalleryTopView : public ViewBase {
 public:
  Ref<VelnorButton> characterButton, stillButton, passiveButton, advScenarioButton, wallpaperButton;
  Ref<Label> characterCount, stillCount;
  LAYOUT_OF(ViewBase, GalleryTopView, characterButton, stillButton, passiveButton, advScenarioButton, wallpaperButton, characterCount,
            stillCount);
};

class GalleryTopPresenter : public GalleryPresenterBase {
 public:
  Ref<GalleryTopView> view;
  LAYOUT_OF(GalleryPresenterBase, GalleryTopPresenter, view);

  Task<> OnEntered() override { return ShowFirstTutorial(MasterConst::SceneNumber::GalleryTop); }

 protected:
  void Initialize() override {
    NavigateOnClick(*view->characterButton, SceneName::GalleryCharacter);
    NavigateOnClick(*view->stillButton, SceneName::GalleryStillSelect);
    NavigateOnClick(*view->passiveButton, SceneName::GalleryBonus);
    NavigateOnClick(*view->advScenarioButton, SceneName::AdvScenarioGallery);
    view->wallpaperButton->OnClick().Subscribe([] { ShowWallpaperSettingDialog().Forget(); }).AddTo(*this);
  }
  void Show() override {
    // Works for either store, as both have these two methods. With 12 of 40 owned it passes 12,
    // then 40.
    const auto count = [](auto& store) {
      return TextManager::Format("GALLERY_TOP_COUNT", store.GetPossessionKindNum(), store.GetTotalKindNum());
    };
    view->characterCount->text = count(GetDataStore<GalleryCharacterDataStore>());
    view->stillCount->text = count(GetDataStore<GalleryStillDataStore>());
  }
};

class GalleryTopScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, GalleryTopScene);
};

}  // namespace Velnor
