#pragma once
#include "net/records.h"
#include "ui/grid/snap_scroll_rect.h"
#include "ui/page_dots.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Pictures of the server, side by side. They turn by themselves, but not under an open window.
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
