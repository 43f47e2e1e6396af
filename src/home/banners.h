#pragma once
#include "net/records.h"
#include "ui/grid/snap_scroll_rect.h"
#include "ui/page_dots.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Decides whether banners follow a drag. Each method returns true to allow it.
struct IBannerHandler {
  virtual ~IBannerHandler() = default;
  virtual bool OnEndDragBanner() = 0;
  virtual bool OnBeginDragBanner() = 0;
  virtual bool OnDragBanner() = 0;
};
class UIBannerScrollRect : public SnapScrollRect {
 public:
  LAYOUT_OF(SnapScrollRect, UIBannerScrollRect);
  void OnDragBegin(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer& pointer) override;
};

// Carousel of banners from the server. It turns automatically.
class UIBannerListView : public ViewBase {
 public:
  void SetBanners(const std::vector<Server::Models::HomeBanner>& banners);
  Stream<Server::Models::HomeBanner> OnClickBanner() const { return clickBanner; }
  LAYOUT_OF(ViewBase, UIBannerListView, scrollView, scrollRect, dots, nextButton, prevButton);
  void OnStart() override;

 private:
  friend class UIBannerViewItem;
  Ref<VelnorScrollView> scrollView;
  Ref<SnapScrollRect> scrollRect;
  Ref<UIBannerDotListView> dots;
  Ref<VelnorButton> nextButton, prevButton;
  Subject<Server::Models::HomeBanner> clickBanner{this};
};

}  // namespace Velnor
