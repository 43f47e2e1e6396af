/*
 * Fills the common parts of a unit's card and animates cards as they enter and leave a list. Cards
 * are reused, so marks are written in full each time, while an image is requested again only when
 * its name changes.
 */
#include "ui/grid/unit_grid.h"

#include "common/text_manager.h"
#include "engine/motion/tween.h"

namespace Velnor {

void UnitIconView::ShowMarks(const UnitMarks& marks) {
  // Relies on the order of SelectableState: Unselectable and the values after it count as refused.
  const bool isRefused = marks.state >= SelectableState::Unselectable;
  if (lock) lock->SetActive(marks.isLocked);
  if (heart) heart->SetActive(marks.isFavorite);
  badge->SetActive(marks.IsNew);
  veil->SetActive(isRefused);
  reason->text = isRefused && marks.UnselectableText ? Text(marks.UnselectableText) : "";
  chosen->SetActive(marks.state == SelectableState::Selected);
  Button()->ClickSound()->seType = isRefused ? SEType::SeNg : marks.sound;
  isRefreshed = true;
}

void UnitIconView::ShowImage(ImageKind kind, const std::string& image, const Ref<Image>& place) {
  // Only the name is compared, so a card has to keep to one kind of image.
  if (std::exchange(shownImage, image) != image) imageLoad = IconLoader::Load(kind, image, *place);
}

void EnterCards(const std::vector<Ref<Object>>& cards) {
  for (int i = 0; i < 8 && i < std::ssize(cards); ++i) {
    Object& card = *cards[i];
    const auto group = card.Get<CanvasGroup>();
    const float pivot = card.transform.pivot.y, delay = 0.03f * static_cast<float>(i);
    group->alpha = 0;
    // The shift is 24 units at any card height: for a height of 240, the pivot moves by 0.1 and
    // then returns.
    card.transform.pivot.y += 24 / card.Size().y;  // moves the pivot, since the list controls the position
    Fade(group, 1, 0.18f).SetDelay(delay);
    Change(card, card.transform.pivot.y, pivot, 0.18f).SetDelay(delay);
  }
}

void EmptyListView::Show(bool isEmpty, bool isFiltered) {
  noContents->SetActive(isEmpty);
  resetButton->object->SetActive(isFiltered);
}

void FadeAway(const std::vector<Ref<Object>>& cards, float seconds) {
  for (auto& card : cards) Fade(card->Get<CanvasGroup>(), 0, seconds).OnComplete([card] { card->Destroy(); });
}

}  // namespace Velnor
