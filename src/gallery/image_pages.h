#pragma once
#include "engine/text/label.h"
#include "ui/grid/snap_scroll_rect.h"
#include "ui/icon_loader.h"
#include "ui/velnor_button.h"

namespace Velnor {

struct GalleryImage {
  ImageKind Kind{};
  std::string Image;
};
class GalleryPageView : public TypedViewBase<GalleryImage> {
 public:
  Ref<Image> image;
  LAYOUT_OF(ViewBase, GalleryPageView, image);
  void Refresh(const GalleryImage& next) override { load = IconLoader::Load(next.Kind, next.Image, *image); }

 private:
  Subscription load;
};

// Images on pages side by side, turned by swiping or with arrows. The first one follows the last.
class ImagePagesView : public ViewBase {
 public:
  Ref<VelnorScrollView> pages;
  Ref<Object> page;
  Ref<CanvasGroup> look;  // all images; transparent while something else is shown instead
  Ref<VelnorButton> prevArrow, nextArrow;
  LAYOUT_OF(ViewBase, ImagePagesView, pages, page, look, prevArrow, nextArrow);

  void Show(std::vector<GalleryImage> next, int index);
  Stream<int> OnChangeIndex() const { return changeIndex; }
  void OnStart() override;
  void OnLateFrame() override;

 private:
  void Fill();
  Subject<int> changeIndex{this};
  std::vector<GalleryImage> images;
  int current = 0;
  bool skipsSwipeSound = false;  // for the next page turn
  bool isStarted = false;
};

}  // namespace Velnor
