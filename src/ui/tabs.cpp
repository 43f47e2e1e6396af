/*
 * Handles tabs and buttons with two states. With a TabPresenter, a tap goes from clickTab to
 * SelectedIndex and from there back to Select(), so a change of SelectedIndex by code takes the
 * same path.
 */
#include "ui/tabs.h"

namespace Velnor {

void TabButtonGroup::OnStart() {
  ViewBase::OnStart();
  tabButtons = object->AllInChildren<VelnorRadioButton>();
  for (std::size_t i = 0; i < tabButtons.size(); ++i) {
    tabButtons[i]->OnClick().Subscribe([this, i] {
      // Restores the old selection before emitting, so the tapped tab is only selected once a
      // subscriber calls Select().
      Select(selected);
      clickTab.Send(static_cast<int>(i));
    }).AddTo(*this);
  }
  // Applies an index that was set by Select() before the buttons were collected.
  Select(selected);
}

void TabButtonGroup::Select(int index) {
  selected = index;
  for (std::size_t i = 0; i < tabButtons.size(); ++i) tabButtons[i]->Set(static_cast<int>(i) == index);
}

void TabPresenter::Initialize() {
  view->OnClickTab().Subscribe([this](int tab) { SelectedIndex.Set(tab); }).AddTo(*this);
  SelectedIndex.Subscribe([this](int tab) { view->Select(tab); }).AddTo(*this);
}

void TabButtonView::SetSelected(bool isSelected) {
  selectedObject->SetActive(isSelected);
  nonSelectedObject->SetActive(!isSelected);
}

void ToggleButton::OnStart() {
  ViewBase::OnStart();
  const auto bind = [this](const Ref<VelnorButton>& button, bool isOn) {
    button->OnClick().Subscribe([this, isOn] {
      // Switches before emitting, so a subscriber can still overrule it with SetToggle().
      SetToggle(!isOn);
      click.Send(isOn);
    }).AddTo(*this);
  };
  bind(onButton, true);
  bind(offButton, false);
}

void SwitchCharaViewButton::ChangeButton(bool isSdShow) {
  // The visible button is the one that leads to the other view.
  sdButton->object->SetActive(!isSdShow);
  pictureButton->object->SetActive(isSdShow);
}

void SwitchView::SetState(int index) {
  for (std::size_t i = 0; i < objects.size(); ++i) objects[i]->SetActive(static_cast<int>(i) == index);
}

void OnOffView::SetState(bool isOn) {
  on->SetActive(isOn);
  off->SetActive(!isOn);
}

}  // namespace Velnor
