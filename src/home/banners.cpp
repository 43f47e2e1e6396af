/*
 * Runs the banner carousel and the wallpapers of the home screen. A drag on a banner reaches
 * SnapScrollRect only if the IBannerHandler allows it. A click goes from the cell up to its
 * UIBannerListView, whose stream passes on the banner. The wallpaper presenter rebuilds its pages
 * when the stored list or the size of its area changes.
 */
#include "home/banners.h"

#include "datastore/gallery_data_stores.h"
#include "framework/events.h"
#include "masterdata/master_data_manager.h"
#include "ui/icon_loader.h"

namespace Velnor {

// With no handler listening, the drag is allowed.
static bool IsAllowed(bool (IBannerHandler::*step)()) {
  bool isAllowed = true;
  Events::Execute<IBannerHandler>([&](IBannerHandler& handler) { isAllowed = (handler.*step)(); });  // the last handler decides
  return isAllowed;
}
void UIBannerScrollRect::OnDragBegin(const Pointer& pointer) {
  if (IsAllowed(&IBannerHandler::OnBeginDragBanner)) SnapScrollRect::OnDragBegin(pointer);
}
void UIBannerScrollRect::OnDrag(const Pointer& pointer) {
  if (IsAllowed(&IBannerHandler::OnDragBanner)) SnapScrollRect::OnDrag(pointer);
}
void UIBannerScrollRect::OnDragEnd(const Pointer& pointer) {
  // Comes before the check, so that the movement also stops when the handler refuses and the base
  // class isn't told.
  StopMovement();
  if (IsAllowed(&IBannerHandler::OnEndDragBanner)) SnapScrollRect::OnDragEnd(pointer);
}

using Server::Models::HomeBanner;

// ---------------------------------------------------------------- banners

class UIBannerViewItem : public TypedViewBase<HomeBanner> {
 public:
  LAYOUT_OF(ViewBase, UIBannerViewItem, image);
  void OnStart() override {
    TypedViewBase::OnStart();
    object->Get<VelnorButton>()->OnClick().Subscribe([this] {
      // The cell holds no link to its list and finds it among its parents; being a friend, it may
      // send on the private subject.
      object->GetInParents<UIBannerListView>()->clickBanner.Send(bannerData);
    }).AddTo(*this);
  }
  void Refresh(const HomeBanner& banner) override {
    // Kept for the click handler, which is connected once in OnStart while the banner may change
    // with each refresh.
    bannerData = banner;
    imageLoad = BannerLoader::LoadBanner(banner.Image, *image);
  }

 private:
  Ref<Image> image;
  HomeBanner bannerData;
  Subscription imageLoad;
};

void UIBannerListView::OnStart() {
  ViewBase::OnStart();
  nextButton->OnClick().Subscribe([this] { scrollRect->MoveNext(); }).AddTo(*this);
  prevButton->OnClick().Subscribe([this] { scrollRect->MovePrev(); }).AddTo(*this);
  scrollRect->Index().Skip(1).Subscribe([this](int index) { dots->SetOnIndex(index); }).AddTo(*this);
}

void UIBannerListView::SetBanners(const std::vector<HomeBanner>& banners) {
  const int count = static_cast<int>(banners.size());
  // An empty list hides the whole carousel and leaves the old cells and dots alone.
  object->SetActive(count > 0);
  if (!count) return;
  scrollView->InfiniteScrollView::Refresh(banners);
  dots->SetNum(count);
  dots->SetOnIndex(0);
  nextButton->object->SetActive(count > 1);
  prevButton->object->SetActive(count > 1);
}

// ---------------------------------------------------------------- wallpapers

class HomeBGScrollViewItem : public TypedViewBase<MasterStillId> {
 public:
  LAYOUT_OF(ViewBase, HomeBGScrollViewItem, bg);
  void Refresh(const MasterStillId& id) override {
    imageLoad = StillLoader::LoadStill(MasterDataManager::Get<MasterData::Stills>().FindOrEmpty(id.Value).Image, *bg);
  }

 private:
  Ref<Image> bg;
  Subscription imageLoad;
};

static auto& Wallpapers() { return Model::GetDataStore<Model::Gallery::GalleryStillDataStore>().WallpaperStillIds; }

// Wallpapers of the home screen. They turn only when the player swipes beside the buttons.
class HomeBGScrollPresenter : public PresenterBase {
 public:
  LAYOUT_OF(PresenterBase, HomeBGScrollPresenter, scroll, page, sky);

 protected:
  void Initialize() override {
    // Cells take the size that page has when they are made, so SetWallpapers must size page before
    // it refreshes the scroll view.
    scroll->OnInstantiateItem.Subscribe([this](const Ref<Object>& cell) { cell->SetSize(page->Size()); }).AddTo(*this);
    Wallpapers().Subscribe([this](auto& stills) { SetWallpapers(stills); }).AddTo(*this);
    // The first size is skipped, so only a later change rebuilds the pages.
    EveryFrame()
        .Select([this](float) { return object->Size(); })
        .DistinctUntilChanged()
        .Skip(1)
        .Subscribe([this] { SetWallpapers(*Wallpapers()); })
        .AddTo(*this);
  }

 private:
  void SetWallpapers(const std::vector<MasterStillId>& stills) {
    if (stills.empty()) return;
    // As large as the screen. In an upright window they are square and at the bottom, or the characters would be cut off at the sides.
    const auto [width, height] = object->Size();
    // At 1080 by 1920 the page is 1080 by 1080 and the sky 840 high; at 1920 by 1080 the page
    // fills the area and the sky is hidden.
    page->SetSize({width, std::min(width, height)});
    sky->SetSize({width, std::max(0.0f, height - width)});
    sky->SetActive(height > width);
    scroll->InfiniteScrollView::Refresh(stills);
    scroll->MoveFirst();
  }

  Ref<VelnorScrollView> scroll;
  Ref<Object> page, sky;  // sky: the area above them
};

}  // namespace Velnor
