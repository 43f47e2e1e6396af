#pragma once
#include "ui/velnor_button.h"

namespace Velnor {

using namespace Orsik;

// Row of tabs. A tap only emits OnClickTab(); the screen responds with Select().
class TabButtonGroup : public ViewBase {
 public:
  Stream<int> OnClickTab() const { return clickTab; }
  void Select(int index);  // out of range: none is selected
  int Selected() const { return selected; }
  const std::vector<Ref<VelnorRadioButton>>& TabButtons() const { return tabButtons; }

  void OnStart() override;
  LAYOUT_OF(ViewBase, TabButtonGroup);

 private:
  std::vector<Ref<VelnorRadioButton>> tabButtons;
  int selected = 0;
  Subject<int> clickTab{this};
};

// Keeps the selected tab. A screen only subscribes to SelectedIndex.
class TabPresenter : public PresenterBase {
 public:
  Observable<int> SelectedIndex{this, 0};
  LAYOUT_OF(PresenterBase, TabPresenter, view);

 protected:
  void Initialize() override;

 private:
  Ref<TabButtonGroup> view;
};

// Button with a different look while it is selected.
class TabButtonView : public ViewBase {
 public:
  Stream<> OnClick() const { return tabButton->OnClick(); }
  void SetText(const std::string& words) { text->text = words; }
  void SetSelected(bool isSelected);
  LAYOUT_OF(ViewBase, TabButtonView, tabButton, selectedObject, nonSelectedObject, text);

 private:
  Ref<VelnorButton> tabButton;
  Ref<Object> selectedObject, nonSelectedObject;
  Ref<Label> text;
};
class ItemTabButtonView : public TabButtonView {
 public:
  void SetNewBatch(bool isShown) { newBatchObject->SetActive(isShown); }
  LAYOUT_OF(TabButtonView, ItemTabButtonView, newBatchObject);

 private:
  Ref<Object> newBatchObject;
};
class FilterButtonView : public TabButtonView {
 public:
  LAYOUT_OF(TabButtonView, FilterButtonView);
};

// Passes its tint on to all graphics below it. Used as the `graphic` of a control, which then tints all of them.
class TransitionColorGraphicGroup : public Graphic {
 public:
  LAYOUT_OF(Graphic, TransitionColorGraphicGroup);
  void Draw(Batch&, const Rect&) override {}
  void OnLateFrame() override {
    for (auto& one : object->AllInChildren<Graphic>())
      if (one.Get() != this) one->tint = tint;
  }
};

// Two buttons in one place. A tap switches to the other one; OnClick() emits true if `onButton` was tapped.
class ToggleButton : public ViewBase {
 public:
  Stream<bool> OnClick() const { return click; }
  void SetToggle(bool dispOnButton) { onButton->object->SetActive(dispOnButton); }  // offButton stays active below it
  LAYOUT_OF(ViewBase, ToggleButton, onButton, offButton);
  void OnStart() override;

 private:
  Ref<VelnorButton> onButton, offButton;
  Subject<bool> click{this};
};

// Switches between the figure and the image of a character.
class SwitchCharaViewButton : public ViewBase {
 public:
  // Emits true to show the figure, false to show the image.
  Stream<bool> OnClickCharaView() const { return Merge(sdButton->OnClick().As(true), pictureButton->OnClick().As(false)); }
  void ChangeButton(bool isSdShow);
  LAYOUT_OF(ViewBase, SwitchCharaViewButton, sdButton, pictureButton);

 private:
  Ref<VelnorButton> sdButton, pictureButton;
};

// Shows one of its objects.
class SwitchView : public ViewBase {
 public:
  void SetState(int index);
  LAYOUT_OF(ViewBase, SwitchView, objects);

 private:
  std::vector<Ref<Object>> objects;
};

class OnOffView : public ViewBase {
 public:
  void SetState(bool isOn);
  void On() { SetState(true); }
  void Off() { SetState(false); }
  LAYOUT_OF(ViewBase, OnOffView, on, off);

 private:
  Ref<Object> on, off;
};

}  // namespace Velnor
