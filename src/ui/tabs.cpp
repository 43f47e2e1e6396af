#include "ui/tabs.h"

namespace Velnor {

void TabButtonGroup::OnStart() {
  ViewBase::OnStart();
  tabButtons = object->AllBelow<VelnorRadioButton>();
  for (std::size_t i = 0; i < tabButtons.size(); ++i) {
    tabButtons[i]->OnClick().Subscribe([this, i] {
      Select(selected);
      clickTab.Send(static_cast<int>(i));
    }).AddTo(*this);
  }
  Select(selected);
}

void TabButtonGroup::Select(int index) {
  selected = index;
  for (std::size_t i = 0; i < tabButtons.size(); ++i) tabButtons[i]->Set(static_cast<int>(i) == index);
}

void SwitchView::SetState(int index) {
  for (std::size_t i = 0; i < objects.size(); ++i) objects[i]->SetActive(static_cast<int>(i) == index);
}

void OnOffView::SetState(bool isOn) {
  on->SetActive(isOn);
  off->SetActive(!isOn);
}

}  // namespace Velnor
