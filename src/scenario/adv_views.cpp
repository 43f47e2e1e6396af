/*
 * Draws the layers of a story scene and animates them with tweens. Setters change an image or text
 * at once; fades, moves and shakes start a tween, which is returned where the caller may want to
 * wait for its end. Tweens kept in a member are killed before the next one of their kind starts,
 * so that an old one can't go on writing the same value or run its closing step late. Visibility
 * has separate switches: an object's active state, an image's enabled state and the alpha of a
 * color or group.
 */
#include "scenario/adv_views.h"

#include "engine/base/color.h"
#include "engine/base/format.h"
#include "engine/base/utf8.h"
#include "engine/scene/template.h"

namespace Velnor {

using SpritePtr = std::shared_ptr<const Sprite>;

// ---------------------------------------------------------------- images

static void Show(Image& image, SpritePtr sprite) {
  image.sprite = std::move(sprite);
  image.SetEnabled(image.sprite != nullptr);  // without a sprite it would be a white box
}

// Fades a solid color in or out. Stops the previous fade.
static Tween Cover(Tween& fade, Ref<Image> cover, Color color, bool covers, float duration, Ease ease) {
  // Has to come first: a running fade would overwrite the new alpha, and one that uncovers would
  // later switch off the object under the new fade.
  fade.Kill();
  // Replaces the alpha of the given color. Covering runs from 0 to 1 and leaves the object active;
  // uncovering runs from 1 to 0 and then deactivates it.
  color.a = covers ? 0 : 1;
  cover->color = color;
  cover->object->SetActive(true);
  fade = Fade(cover, covers ? 1 : 0, duration, ease);
  if (!covers) fade.OnComplete([cover] { cover->object->SetActive(false); });
  return fade;
}

void AdvBackgroundView::SetBackgroundSprite(SpritePtr sprite) {
  // Must be decided before the move below, which leaves `sprite` null. With a sprite it also
  // removes the tint of an earlier SetBackgroundColor().
  backgroundBase->color = sprite ? Color() : Color{0, 0, 0, 1};
  backgroundBase->sprite = std::move(sprite);
}

void AdvBackgroundView::SetBackgroundColor(const std::string& colorCode) {
  const auto color = ReadColor(colorCode);
  // Thrown before anything is changed, so the previous background stays.
  if (!color) throw ArgumentError("指定されたカラーコードをColorに変換できませんでした");
  backgroundBase->sprite = nullptr;
  backgroundBase->color = *color;
}

void AdvStillPhotoView::OnCreate() {
  ViewBase::OnCreate();
  // The namespace is needed because the member Show() hides the free function of that name.
  for (auto& still : {frontStillPhoto, backStillPhoto}) Velnor::Show(*still, nullptr);
}

void AdvStillPhotoView::SetStillPhoto(SpritePtr sprite) { Velnor::Show(*frontStillPhoto, std::move(sprite)); }

Tween AdvStillPhotoView::SetStillPhotoFade(SpritePtr sprite, float duration) {
  fadeImage->color = {0, 0, 0, 0};
  fadeImage->object->SetActive(true);
  // Each half takes half the time, and the image is swapped while the screen is fully black: with
  // a duration of 1, after 0.5. The callback holds the sprite until then.
  return Sequence(this)
      .Append(Fade(fadeImage, 1, duration / 2))
      .AppendCallback([this, sprite] { SetStillPhoto(sprite); })
      .Append(Fade(fadeImage, 0, duration / 2))
      .OnComplete([this] { fadeImage->object->SetActive(false); });
}

Tween AdvStillPhotoView::SetStillPhotoCross(SpritePtr sprite, float duration) {
  // The order matters: the old image is copied to the back before the front one is replaced. It
  // stays visible behind the transparent new image and is removed once that is opaque.
  Velnor::Show(*backStillPhoto, frontStillPhoto->sprite);
  Velnor::Show(*frontStillPhoto, std::move(sprite));
  frontStillPhoto->color = {1, 1, 1, 0};
  return Fade(frontStillPhoto, 1, duration).OnComplete([this] { Velnor::Show(*backStillPhoto, nullptr); });
}

Tween AdvStillPhotoView::FadeIn(float duration, Color color, Ease ease) {
  return Cover(fade, fadeImage, color, false, duration, ease);
}
Tween AdvStillPhotoView::FadeOut(float duration, Color color, Ease ease) {
  return Cover(fade, fadeImage, color, true, duration, ease);
}

Tween AdvStillPhotoView::Shake(float duration, int power, int vibrato, int randomness) {
  // A duration of 25 becomes 10 and a vibrato of 0 becomes 1; power and randomness pass unchanged.
  return Engine::Shake(frontStillPhoto->object, static_cast<float>(power), std::clamp(duration, 0.0f, 10.0f),
                       std::clamp(vibrato, 1, 60), static_cast<float>(randomness));  // scripts can contain any value
}

void AdvStillPhotoView::SetShown(bool isShown) {
  // Switches the objects and leaves the sprites alone, so a still that is set while hidden appears
  // with the next Show().
  for (auto& still : {frontStillPhoto, backStillPhoto}) still->object->SetActive(isShown);
}

Tween AdvEffectView::FadeIn(Color color, Ease ease, float duration) {
  return Cover(fade, screenFade, color, false, duration, ease);
}
Tween AdvEffectView::FadeOut(Color color, Ease ease, float duration) {
  return Cover(fade, screenFade, color, true, duration, ease);
}

// ---------------------------------------------------------------- characters

void AdvCharacterView::OnCreate() {
  ViewBase::OnCreate();
  // Keeps a face that was set before this call.
  if (!face->sprite) SetFace(nullptr);
}
void AdvCharacterView::SetCharacterSprite(SpritePtr sprite) {
  Show(*character, std::move(sprite));
  character->SetNativeSize();
}
void AdvCharacterView::SetFace(SpritePtr sprite) { Show(*face, std::move(sprite)); }

void AdvCharacterView::MoveTo(Vec2 place, float duration) {
  const float side = place.x > 0 ? -1 : 1;
  object->transform.scale.x = side;
  // For x = 200 `side` is -1, so the slide starts at 224; for x = -200 it starts at -224. Since
  // being inactive marks a character as new, this has to run before FadeIn() activates the object.
  if (!object->IsActive()) {  // new characters slide in from their side
    object->transform.position = Vec2{place.x - 24 * side, place.y};
    duration = 0.18f;
  }
  move.Kill();
  move = Move(object, place, duration);
}

void AdvCharacterView::FadeIn(float duration) {
  fade.Kill();
  // A character that is still fading out keeps its current alpha, so it returns without a jump.
  if (!object->IsActive()) group->alpha = 0;  // AllHide() doesn't reset it
  object->SetActive(true);
  fade = Fade(group, 1, duration);
}

void AdvCharacterView::FadeOut(float duration) {
  fade.Kill();
  // FadeIn() kills this tween, which keeps a character that returns during the fade from being
  // deactivated at its end.
  fade = Fade(group, 0, duration).OnComplete([this] { object->SetActive(false); });
}

Ref<AdvCharacterView> AdvCharacterController::GetCharacterView(const std::string& id) {
  // operator[] adds an empty entry for a new id, and the reference lets the copy be stored in it.
  // From then on Contains() is true for this id.
  auto& view = characterViewDic[id];
  if (!view) {
    Object& copy = Copy(*characterViewTemplate->object);
    copy.name = id;
    view = copy.Get<AdvCharacterView>();
  }
  return view;
}

void AdvCharacterController::AllHide() {
  for (auto& [id, view] : characterViewDic) view->object->SetActive(false);
}

// ---------------------------------------------------------------- text

static int Length(const std::string& text) { return static_cast<int>(ToCharacters(text).size()); }

static bool IsFullWidth(const std::string& text) {
  // Rejects ASCII and half-width katakana. One such character makes the whole word count as
  // narrow.
  return std::ranges::none_of(ToCharacters(text), [](char32_t one) { return one < 0x80 || (one >= 0xFF61 && one <= 0xFF9F); });
}

// Places the reading above its word, in small letters and aligned to the left. Lengths are in half-width characters.
static std::string WithReading(const std::string& word, const std::string& reading) {
  // 掟 with the reading おきて gives wide = 2 and small = 3, so the spaces are 1, -5 and 0. The outer
  // two don't go below 0: the first widens the word for a longer reading, the last makes up for a
  // shorter one.
  const int wide = Length(word) * (IsFullWidth(word) ? 2 : 1), small = Length(reading);
  return Format("<space={0}em>{1}<space=-{2}em><voffset=1.2em><size=50%><mspace=4em>{3}</size></voffset></mspace><space={4}em>",
                std::max(small - wide, 0), word, small + wide, reading, std::max(wide - small, 0));
}

std::string AdvMessageWindow::LayOut(const std::string& text) {
  const std::string lines = ReplaceAll(ReplaceAll(text, "\\n", "\n"), "/n", "\n");
  std::string laidOut, reading;
  // Splits at both brackets, so tags and text arrive as pieces. "<ruby=おきて>掟</ruby>" yields
  // "ruby=おきて", which sets the reading, then "掟", which is laid out with it, then "/ruby", which
  // clears it.
  for (size_t start = 0, end; start < lines.size(); start = end + 1) {
    end = std::min(lines.find_first_of("<>", start), lines.size());
    const std::string piece = lines.substr(start, end - start);
    if (piece.empty()) continue;
    if (piece.find("ruby=") != piece.npos) reading = piece.substr(piece.find('=') + 1);
    else if (piece.find("/ruby") != piece.npos) reading.clear();
    else laidOut += reading.empty() ? piece : WithReading(piece, reading);
  }
  return laidOut;
}

Tween AdvMessageWindow::SetMessage(const std::string& text, float displaySpeedRate) {
  textMessage->text = LayOut(text);
  const int end = Length(textMessage->ShownText()) + 2;  // completes shortly after the last letter
  textMessage->visibleCharacters = 0;
  typewriter.Kill();
  // The rate multiplies the time, so 2 is slower than 1. Ten letters at rate 1 give end = 12 and a
  // duration of 0.36.
  typewriter = Count(
      this, 0, end, 0.03f * displaySpeedRate * static_cast<float>(end),
      [this](int now) { textMessage->visibleCharacters = now; }, Ease::Linear);
  return typewriter;
}

void AdvMessageWindow::SetNameLabel(const std::string& name) {
  nameLabel->text = name;
  // Names shorter than 5 characters get the width of 5: at font size 30, 3 characters give 230 and
  // 8 give 320.
  nameParent->SetSize({nameLabel->fontSize * static_cast<float>(std::max(Length(name), 5)) + 80, nameParent->Size().y});
}

void AdvMessageWindow::Clear() {
  nameLabel->text.clear();
  textMessage->text.clear();
}

static Tween FadeGroup(Ref<CanvasGroup> group, bool isShown, float duration, Ease ease) {
  group->object->SetActive(true);
  group->alpha = isShown ? 0 : 1;
  return Fade(group, isShown ? 1 : 0, duration, ease);
}

void AdvMessageWindow::Show() {
  // Comes before the early return because FadeOut() leaves the alpha at 0 without deactivating
  // anything.
  canvasGroup->alpha = 1;
  if (object->IsActive()) return;
  ink->fill.amount = 0;
  Change(*ink, ink->fill.amount, 1, 0.2f);
  object->SetActive(true);
}
Tween AdvMessageWindow::FadeIn(float duration) { return FadeGroup(canvasGroup, true, duration, Ease::OutQuad); }
Tween AdvMessageWindow::FadeOut(float duration) { return FadeGroup(canvasGroup, false, duration, Ease::OutQuad); }

Tween AdvMenuView::FadeIn(float duration) { return FadeGroup(canvasGroup, true, duration, Ease::OutQuint); }
Tween AdvMenuView::FadeOut(float duration) { return FadeGroup(canvasGroup, false, duration, Ease::OutQuint); }

}  // namespace Velnor
