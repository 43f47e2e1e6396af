#include "ui/page_dots.h"

#include "engine/base/format.h"
#include "engine/scene/template.h"

namespace Velnor {

void UIBannerDotListView::SetNum(int num) {
  if (dotList.empty()) dotList.push_back(prefab);
  if (currentOnIndex >= num) currentOnIndex = 0;
  while (static_cast<int>(dotList.size()) < num) dotList.push_back(&Copy(*prefab, object.Get()));
  for (int i = 0; i < static_cast<int>(dotList.size()); ++i) {
    dotList[i]->SetActive(i < num);
    dotList[i]->Find("on")->SetActive(i == currentOnIndex);
  }
}

void UIBannerDotListView::SetOnIndex(int index) {
  if (index < 0 || index >= static_cast<int>(dotList.size()))
    throw OutOfRange(Format("ArgumentOutOfRange count = {0} / index = {1}", dotList.size(), index));
  dotList[currentOnIndex]->Find("on")->SetActive(false);
  dotList[index]->Find("on")->SetActive(true);
  currentOnIndex = index;
}

}  // namespace Velnor
