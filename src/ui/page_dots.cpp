/*
 * Keeps a pool of dots that grows but doesn't shrink: SetNum adds missing copies and hides surplus
 * ones, and SetOnIndex moves the light. SetNum has to come first, since SetOnIndex throws while
 * the pool is empty.
 */
#include "ui/page_dots.h"

#include "engine/base/format.h"
#include "engine/scene/template.h"
#include "engine/ui/layout_group.h"

namespace Velnor {

void UIBannerDotListView::SetNum(int num) {
  const auto row = object->Get<LayoutGroup>();
  // Width and spacing are read just once, before the first scaling; otherwise each call would
  // shrink them further.
  if (dotList.empty()) {
    dotList.push_back(prefab);
    width = prefab->Size().x;
    gap = row->spacing;
  }
  if (currentOnIndex >= num) currentOnIndex = 0;
  while (static_cast<int>(dotList.size()) < num) dotList.push_back(&Copy(*prefab, object.Get()));
  // 20 dots of width 16 and gap 4 need 400; in a row of 200 the scale is 0.5, so they become 8
  // wide and 2 apart.
  const float scale = std::min(1.0f, object->Size().x / (static_cast<float>(num) * (width + gap)));
  for (int i = 0; i < static_cast<int>(dotList.size()); ++i) {
    dotList[i]->SetActive(i < num);
    dotList[i]->Find("on")->SetActive(i == currentOnIndex);
    dotList[i]->SetSize({width * scale, prefab->Size().y});
  }
  row->spacing = gap * scale;
}

void UIBannerDotListView::SetOnIndex(int index) {
  if (index < 0 || index >= static_cast<int>(dotList.size()))
    throw OutOfRange(Format("ArgumentOutOfRange count = {0} / index = {1}", dotList.size(), index));
  dotList[currentOnIndex]->Find("on")->SetActive(false);
  dotList[index]->Find("on")->SetActive(true);
  currentOnIndex = index;
}

}  // namespace Velnor
