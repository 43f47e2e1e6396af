#pragma once
#include <cmath>

#include "engine/core/clock.h"
#include "engine/motion/timeline.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Says something short over everything: why a grey button does nothing, for example. It stays as long as its clip, or until a tap.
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

// A sign of loading. All of them turn in step, once a second.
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
