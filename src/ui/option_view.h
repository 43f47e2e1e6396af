/*
 * Combines an icon, a caption and two state objects into a button with an on and an off look. Show
 * sets the content and SetOn the look, in either order; a click just reaches the subscribers and
 * changes nothing here.
 */
#pragma once
#include "engine/text/label.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Option button. Its screen sets whether it is on.
class OptionView : public Component {
 public:
  Ref<Image> icon;
  Ref<Label> caption;
  Ref<Object> on, off;
  Color iconColor{1, 1, 1, 1}, captionColor{1, 1, 1, 1};  // while it is off
  LAYOUT(OptionView, icon, caption, on, off, iconColor, captionColor);

  Stream<> OnClick() const { return object->Get<VelnorButton>()->OnClick(); }
  void Show(const std::string& text, const std::string& image) {
    caption->text = text;
    // Without an image, the icon is hidden but keeps its former sprite.
    icon->object->SetActive(!image.empty());
    if (!image.empty()) icon->sprite = Sprite::Find(image);
  }
  void SetOn(bool isOn) {
    on->SetActive(isOn);
    off->SetActive(!isOn);
    icon->color = isOn ? Color{1, 1, 1, 1} : iconColor;
    caption->color = isOn ? Color{1, 1, 1, 1} : captionColor;
  }
};

}  // namespace Velnor
