#pragma once
#include "ui/velnor_button.h"

namespace Velnor {

using namespace Orsik;

// Stands on a row of the kit's tabs. A tap only asks: the screen answers it with Select.
class TabButtonGroup : public ViewBase {
 public:
  Stream<int> OnClickTab() const { return clickTab; }
  void Select(int index);  // one that isn't there: none is on
  int Selected() const { return selected; }
  const std::vector<Ref<VelnorRadioButton>>& TabButtons() const { return tabButtons; }

  void OnStart() override;
  LAYOUT_OF(ViewBase, TabButtonGroup);

 private:
  std::vector<Ref<VelnorRadioButton>> tabButtons;
  int selected = 0;
  Subject<int> clickTab{this};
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
