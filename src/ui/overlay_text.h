#pragma once
#include <cmath>

#include "engine/core/clock.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Short message on top of everything, e.g. why a grayed-out button does nothing. Disappears at the end of its animation, or on a tap.
namespace OverLayText {
void Show(const std::string& text);
}

class OverLayTextView : public ViewBase {
 public:
  void Show(const std::string& text);
  void Hide();
  LAYOUT_OF(ViewBase, OverLayTextView, modalTrigger, anima, message);
  void OnStart() override;

 private:
  Task<> HideLater();
  Ref<Button> modalTrigger;
  Ref<Timeline> anima;
  Ref<Label> message;
  Task<> hideDelay;
};

// Loading icon. All of them rotate in sync, once per second.
class LoadingRotationObject : public ViewBase {
 public:
  void OnFrame() override { object->transform.rotation.z = static_cast<float>(std::fmod(scaledClock.Now(), 1) * 360); }
  LAYOUT_OF(ViewBase, LoadingRotationObject);
};

class OverLayTextPresenter : public PresenterBase {
 public:
  void ShowOverLayText(const std::string& text);
  LAYOUT_OF(PresenterBase, OverLayTextPresenter, view);

 private:
  Ref<OverLayTextView> view;
};

}  // namespace Velnor
