/*
 * Wires three buttons to one action each on the components of the layout, and lets one toggle
 * drive a group of on/off views. Clicks on the lamp go through Show, which sets the whole group
 * from a single bool, so its parts can't disagree.
 */
#include "core/velnor_scene_base.h"
#include "framework/scene_components.h"
#include "ui/billboard_base.h"
#include "ui/num_image.h"
#include "ui/tabs.h"

namespace Velnor {

// Demo of small animated UI components that any layout can use: --scene PartSample
class PartSampleScene : public VelnorSceneBase {
 public:
  Ref<VelnorButton> nextButton, onceButton, turnButton;
  Ref<SwitchActiveObject> stars;
  Ref<SkelarAnimationController> figure;
  Ref<SetDeviceRotate> device;
  Ref<ToggleButton> lamp;
  Ref<OnOffView> light;
  Ref<SwitchView> images;
  Ref<TextImage> word;
  Ref<FilterButtonView> filter;
  LAYOUT_OF(VelnorSceneBase, PartSampleScene, nextButton, onceButton, turnButton, stars, figure, device, lamp, light, images, word,
            filter);

 protected:
  Task<> OnStartAsync() override {
    nextButton->OnClick().Subscribe([this] { stars->Next(); }).AddTo(*this);
    onceButton->OnClick().Subscribe([this] { figure->PlayOneShot("appear"); }).AddTo(*this);
    turnButton->OnClick().Subscribe([this] { device->ToggleRotate(); }).AddTo(*this);
    // The handler gets the state from before the click and inverts it: a lamp that was on leads to
    // Show(false).
    lamp->OnClick().Subscribe([this](bool wasOn) { Show(!wasOn); }).AddTo(*this);
    // Brings the whole group into one state before the first click.
    Show(false);
    co_return;
  }

 private:
  void Show(bool isOn) {
    lamp->SetToggle(isOn);
    light->SetState(isOn);
    images->SetState(isOn);
    filter->SetSelected(isOn);
    word->SetText(isOn ? "点灯" : "消灯");
  }
};

}  // namespace Velnor
