#include "gallery/image_pages.h"

#include "media/sound_manager.h"

namespace Velnor {

void ImagePagesView::OnStart() {
  ViewBase::OnStart();
  const auto scroll = pages->object->Get<SnapScrollRect>();
  const auto turnBy = [=, this](VelnorButton& arrow, void (SnapScrollRect::*move)()) {
    arrow.OnClick().Subscribe([=, this] {
      isTurnedByArrow = true;
      ((*scroll).*move)();
    }).AddTo(*this);
  };
  turnBy(*prevArrow, &SnapScrollRect::MovePrev);
  turnBy(*nextArrow, &SnapScrollRect::MoveNext);
  scroll->Index().Skip(1).Subscribe([this](int index) {
    first = index;
    changeIndex.Send(index);
  }).AddTo(*this);
  scroll->OnFinishEvent().Subscribe([this] {
    if (!std::exchange(isTurnedByArrow, false)) PlaySE(SEType::SeCmSwipe);  // an arrow has its own sound
  }).AddTo(*this);
  pages->OnInstantiateItem.Subscribe([this](const Ref<Object>& cell) { cell->SetSize(page->Size()); }).AddTo(*this);
  isSeen = true;  // the size of the screen is known only now
  Fill();
}

void ImagePagesView::Show(std::vector<GalleryImage> next, int index) {
  images = std::move(next);
  first = index;
  if (isSeen) Fill();
}

void ImagePagesView::OnLateFrame() {
  if (isSeen && page->Size() != pages->object->Size()) Fill();  // the window was resized
}

void ImagePagesView::Fill() {
  const bool isWider = page->Size() != pages->object->Size();
  for (auto& arrow : {prevArrow, nextArrow}) arrow->object->SetActive(images.size() > 1);
  page->SetSize(pages->object->Size());
  pages->InfiniteScrollView::Refresh(images);
  const auto scroll = pages->object->Get<SnapScrollRect>();
  if (first == *scroll->Index() && !isWider) return;
  isTurnedByArrow = true;
  scroll->MoveAt(first, true);
}

}  // namespace Velnor
