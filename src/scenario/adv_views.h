#pragma once
#include <map>

#include "engine/draw/canvas.h"
#include "engine/input/input.h"
#include "ui/velnor_button.h"

// Layers of a story scene, from back to front.
namespace Velnor {

class AdvBackgroundView : public ViewBase {
 public:
  void SetBackgroundSprite(std::shared_ptr<const Sprite> sprite);  // null: black
  void SetBackgroundColor(const std::string& colorCode);
  void ShowBackground() { backgroundBase->object->SetActive(true); }
  void HideBackground() { backgroundBase->object->SetActive(false); }
  LAYOUT_OF(ViewBase, AdvBackgroundView, backgroundBase);

 private:
  Ref<Image> backgroundBase;
};

// A character, from the waist up. Faces are separate small images that cover the one in the character's image.
class AdvCharacterView : public ViewBase {
 public:
  void SetCharacterSprite(std::shared_ptr<const Sprite> sprite);
  void SetFace(std::shared_ptr<const Sprite> sprite);  // null: the face in the character's image
  // `place`: bottom center of the character, relative to the bottom center of the screen. Also turns it towards the center.
  void MoveTo(Vec2 place, float duration);
  void FadeIn(float duration);
  void FadeOut(float duration);  // deactivates the object at the end
  void OnCreate() override;
  LAYOUT_OF(ViewBase, AdvCharacterView, group, character, face);

 private:
  Ref<CanvasGroup> group;
  Ref<Image> character, face;
  Tween move, fade;
};

class AdvCharacterController : public VorbexBase {
 public:
  Ref<AdvCharacterView> GetCharacterView(const std::string& id);  // created when first needed
  bool Contains(const std::string& id) const { return characterViewDic.contains(id); }
  void AllHide();
  LAYOUT_OF(VorbexBase, AdvCharacterController, characterViewTemplate);

 private:
  Ref<AdvCharacterView> characterViewTemplate;
  std::map<std::string, Ref<AdvCharacterView>> characterViewDic;
};

// Full-screen images in front of the characters.
class AdvStillPhotoView : public ViewBase {
 public:
  void SetStillPhoto(std::shared_ptr<const Sprite> sprite);
  Tween SetStillPhotoFade(std::shared_ptr<const Sprite> sprite, float duration);   // fades to black, then to the new image
  Tween SetStillPhotoCross(std::shared_ptr<const Sprite> sprite, float duration);  // crossfade
  Tween FadeIn(float duration, Color color, Ease ease = Ease::InOutQuint);         // from this color to the image
  Tween FadeOut(float duration, Color color, Ease ease = Ease::InOutQuint);        // to this color, which stays
  Tween Shake(float duration, int power, int vibrato, int randomness);
  void Show() { SetShown(true); }
  void Hide() { SetShown(false); }
  void OnCreate() override;
  LAYOUT_OF(ViewBase, AdvStillPhotoView, frontStillPhoto, backStillPhoto, fadeImage);

 private:
  void SetShown(bool isShown);
  Ref<Image> frontStillPhoto, backStillPhoto, fadeImage;
  Tween fade;
};

// Solid color over the whole scene.
class AdvEffectView : public ViewBase {
 public:
  Tween FadeIn(Color color, Ease ease, float duration);
  Tween FadeOut(Color color, Ease ease, float duration);  // the color stays
  LAYOUT_OF(ViewBase, AdvEffectView, screenFade);

 private:
  Ref<Image> screenFade;
  Tween fade;
};

// Window with the speaker's name and the text, which appears letter by letter.
class AdvMessageWindow : public ViewBase {
 public:
  Tween SetMessage(const std::string& text, float displaySpeedRate);  // completes shortly after the last letter
  void ShowAllMessage() { typewriter.Complete(); }
  void SetNameLabel(const std::string& name);
  void ShowNameLabel() { nameParent->SetActive(true); }
  void HideNameLabel() { nameParent->SetActive(false); }
  void Show();  // its ink background fills from the left
  void Hide() { object->SetActive(false); }
  void Clear();
  Tween FadeIn(float duration);
  Tween FadeOut(float duration);
  static std::string LayOut(const std::string& text);  // places the reading of <ruby=おきて>掟</ruby> above the word
  LAYOUT_OF(ViewBase, AdvMessageWindow, nameParent, nameLabel, textMessage, canvasGroup, ink);

 private:
  Ref<Object> nameParent;
  Ref<Label> nameLabel, textMessage;
  Ref<CanvasGroup> canvasGroup;
  Ref<Image> ink;
  Tween typewriter;
};

class AdvMenuView : public ViewBase {
 public:
  Stream<> OnClickSkipButton() const { return skipButton->OnClick(); }
  Stream<> OnClickHideButton() const { return hideButton->OnClick(); }
  Tween FadeIn(float duration);
  Tween FadeOut(float duration);
  void Show() { object->SetActive(true); }
  void Hide() { object->SetActive(false); }
  LAYOUT_OF(ViewBase, AdvMenuView, canvasGroup, skipButton, hideButton);

 private:
  Ref<CanvasGroup> canvasGroup;
  Ref<VelnorButton> skipButton, hideButton;
};

// Invisible area that receives all taps outside the buttons.
class AdvScreenInput : public Graphic, public IPointerClick {
 public:
  Subject<> OnClick{this};
  void OnPointerClick(const Pointer&) override { OnClick.Send(); }
  void Draw(Batch&, const Rect&) override {}
  LAYOUT_OF(Graphic, AdvScreenInput);
};

}  // namespace Velnor
