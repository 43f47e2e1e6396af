/*
 * Fills a pager with images and reports page turns. Show may come before OnStart; it then only
 * stores the images and the index, and OnStart fills the pages. Arrows and swipes both end in the
 * scroll's Index, which updates current and feeds changeIndex.
 */
#include "gallery/image_pages.h"

#include "media/sound_manager.h"

namespace Velnor {

void ImagePagesView::OnStart() {
  ViewBase::OnStart();
  const auto scroll = pages->object->Get<SnapScrollRect>();
  const auto turnBy = [=, this](VelnorButton& arrow, void (SnapScrollRect::*move)()) {
    arrow.OnClick().Subscribe([=, this] {
      skipsSwipeSound = true;
      ((*scroll).*move)();
    }).AddTo(*this);
  };
  turnBy(*prevArrow, &SnapScrollRect::MovePrev);
  turnBy(*nextArrow, &SnapScrollRect::MoveNext);
  // Skips the index delivered on subscribing, which would overwrite one already stored by Show.
  scroll->Index().Skip(1).Subscribe([this](int index) {
    current = index;
    changeIndex.Send(index);
  }).AddTo(*this);
  scroll->OnFinishEvent().Subscribe([this] {
    if (!std::exchange(skipsSwipeSound, false)) PlaySE(SEType::SeCmSwipe);  // arrows have their own sound
  }).AddTo(*this);
  pages->OnInstantiateItem.Subscribe([this](const Ref<Object>& cell) { cell->SetSize(page->Size()); }).AddTo(*this);
  isStarted = true;  // earlier, the size of the pages isn't known
  Fill();
}

void ImagePagesView::Show(std::vector<GalleryImage> next, int index) {
  images = std::move(next);
  current = index;
  if (isStarted) Fill();
}

void ImagePagesView::OnLateFrame() {
  if (isStarted && page->Size() != pages->object->Size()) Fill();  // the window was resized
}

void ImagePagesView::Fill() {
  // Compared before SetSize below makes both equal. After a resize the pager must move even if the
  // index is the same.
  const bool isResized = page->Size() != pages->object->Size();
  for (auto& arrow : {prevArrow, nextArrow}) arrow->object->SetActive(images.size() > 1);
  page->SetSize(pages->object->Size());
  pages->InfiniteScrollView::Refresh(images);
  const auto scroll = pages->object->Get<SnapScrollRect>();
  if (current == *scroll->Index() && !isResized) return;
  // This jump isn't a swipe, so its finish event must stay silent.
  skipsSwipeSound = true;
  scroll->MoveAt(current, true);
}

}  // namespace Velnor
