#pragma once
#include "engine/motion/timeline.h"
#include "engine/sound/sound.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/text_field.h"
#include "framework/infinite_scroll_view.h"

namespace Velnor {

using namespace Engine;

class PlaygroundRow : public Orsik::TypedViewBase<int> {
 public:
  Ref<Label> caption;
  LAYOUT_OF(ViewBase, PlaygroundRow, caption);
  void Refresh(const int& number) override { caption->text = "行 " + std::to_string(number); }
};

// Demo of the engine without the game: buttons, a list, a text field, a dialog, music and a sound effect. Start it with --scene Playground.
class Playground : public Component {
 public:
  Ref<Button> greetButton, musicButton, closeButton;
  Ref<TextField> nameField;
  Ref<Label> message, counter;
  Ref<Orsik::InfiniteScrollView> list;
  Ref<Timeline> dialog;
  Ref<Slider> volume;
  LAYOUT(Playground, greetButton, musicButton, closeButton, nameField, message, counter, list, dialog, volume);

  void OnStart() override;

 private:
  Task<> Greet();
  std::vector<std::shared_ptr<CueSheet>> sheets;
  AudioSource music{0}, effects{1};
};

}  // namespace Velnor
