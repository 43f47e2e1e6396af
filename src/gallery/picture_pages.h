#pragma once
#include "engine/text/label.h"
#include "ui/grid/snap_scroll_rect.h"
#include "ui/icon_loader.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Images on pages side by side, turned by swiping or with arrows. The first one follows the last.
struct GalleryPicture {
  PictureKind Kind{};
  std::string Image;
};
class GalleryPageView : public TypedViewBase<GalleryPicture> {
 public:
  Ref<Image> picture;
  LAYOUT_OF(ViewBase, GalleryPageView, picture);
  void Refresh(const GalleryPicture& next) override { load = IconLoader::Load(next.Kind, next.Image, *picture); }

 private:
  Subscription load;
};

class PicturePagesView : public ViewBase {
 public:
  Ref<VelnorScrollView> pages;
  Ref<Object> page;
  Ref<CanvasGroup> look;  // all images; transparent while something else is shown instead
  Ref<VelnorButton> prevArrow, nextArrow;
  LAYOUT_OF(ViewBase, PicturePagesView, pages, page, look, prevArrow, nextArrow);

  void Show(std::vector<GalleryPicture> next, int index);
  Stream<int> OnChangeIndex() const { return changeIndex; }
  void OnStart() override;
  void OnLateFrame() override;

 private:
  void Fill();
  Subject<int> changeIndex{this};
  std::vector<GalleryPicture> pictures;
  int first = 0;
  bool isTurnedByArrow = false, isSeen = false;
};

}  // namespace Velnor
