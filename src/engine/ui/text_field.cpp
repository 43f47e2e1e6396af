/*
 * Edits one line of text as an array of code points with a caret index, and mirrors it in a label.
 * Typing, pasting and committed compositions go through OnText, other edits through OnKey; both
 * end by redrawing with ShowText and publishing the result in `text`. Composed characters stay
 * apart from the text and are only merged in for display. The caret, underline and scrolling
 * follow in OnLateFrame.
 */
#include "engine/ui/text_field.h"

#include "engine/base/utf8.h"
#include "engine/core/clock.h"

namespace Engine {

void TextField::OnCreate() {
  Control::OnCreate();
  label->hasTags = label->wraps = false;
  characters = ToCharacters(label->text);
  place = static_cast<int>(characters.size());
  text.Set(label->text);
  ShowText();
}

void TextField::OnDisable() {
  Control::OnDisable();
  // Cleared before the focus is given up, because OnFocus would insert a pending composition into
  // the text.
  composed.clear();
  if (hasFocus) Input::SetFocus({});
}

void TextField::SetText(const std::string& next) {
  characters = ToCharacters(next);
  // Must be set before ShowText, which inserts at this index: one left beyond the end of a shorter
  // text would make the insertion throw.
  place = static_cast<int>(characters.size());
  ShowText();
  text.Set(next);
}

void TextField::SetPassword(bool value) {
  isPassword = value;
  ShowText();
}

void TextField::ShowText() {
  std::u32string shown = characters;
  shown.insert(static_cast<std::size_t>(place), composed);
  // One dot replaces each code point, so caret indexes fit the masked text too.
  label->text = isPassword ? ToUtf8(std::u32string(shown.size(), U'●')) : ToUtf8(shown);
  if (placeholder) placeholder->SetActive(shown.empty());
  shownAt = RealTime();
  visibleText.Set(ToUtf8(shown));
}

// If 200 units are available and 300 used, a caret at 250 moves the label by -50 and one at 100
// leaves it at 0. The test for used > available also keeps the bounds of the clamp in order.
void TextField::OnLateFrame() {
  const float left = label->Placed().Caret(0).x, at = label->Placed().Caret(place + static_cast<int>(composed.size())).x;
  const float available = label->object->Size().x, used = label->PreferredSize().x;
  // Scrolls a text that is too long, so that the caret stays visible.
  label->object->transform.position.x = used > available ? -std::clamp(at - left - available, 0.0f, used - available) : 0;
  if (caret) ShowCaret();
}

void TextField::ShowCaret() {
  const Rect from = label->Placed().Caret(place), to = label->Placed().Caret(place + static_cast<int>(composed.size()));
  const Matrix world = label->object->ToWorld();
  const float bottom = from.y - from.height / 4;  // below the descenders
  caret->SetActive(hasFocus && std::fmod(RealTime() - shownAt, 1.0) < 0.5);
  caret->SetWorldPosition(world.Point(to.Center()));
  if (underline) {
    underline->SetActive(!composed.empty());
    underline->SetWorldPosition(world.Point({from.x, bottom}));
    underline->SetSize({to.x - from.x, underline->Size().y});
  }
  if (!hasFocus) return;
  const View& view = ViewOf(*object);
  const Vec3 low = view.WorldToScreen(world.Point({from.x, bottom})), high = view.WorldToScreen(world.Point({to.x, to.y + to.height}));
  const Rect now{low.x, low.y, high.x - low.x, high.y - low.y};
  // Reports the rectangle only when it has changed, not in every frame.
  if (std::exchange(caretOnScreen, now) != now) placeCandidates(now);
}

void TextField::OnPointerClick(const Pointer& pointer) {
  if (!isInteractable) return;
  Select();
  if (!composed.empty()) return;  // an input method can't continue at another position
  if (const auto point = ToLocal(*label->object, pointer.position)) place = label->Placed().CaretNear(*point);
}

void TextField::OnFocus(bool has) {
  hasFocus = has;
  if (!composed.empty()) OnText(ToUtf8(composed));
  if (focusMark) focusMark->SetActive(has);
  shownAt = RealTime();
  showKeyboard(has);
}

void TextField::OnCompose(const std::string& text) {
  composed = ToCharacters(text);
  ShowText();
}

// Inserts one character at a time, so the limit can cut a paste short: with a limit of 5 and "abc"
// present, pasting "defg" adds "de". The filter sees the characters already inserted by the same
// call.
void TextField::OnText(const std::string& typed) {
  composed.clear();
  for (char32_t character : ToCharacters(typed)) {
    if (characterLimit > 0 && static_cast<int>(characters.size()) >= characterLimit) break;
    if (character == U'\n' || character == U'\r') continue;
    if (filter) {
      const auto accepted = filter(characters, place, character);
      if (!accepted) continue;
      character = *accepted;
    }
    characters.insert(characters.begin() + place++, character);
  }
  ShowText();
  text.Set(ToUtf8(characters));
}

void TextField::OnKey(Key key) {
  const int length = static_cast<int>(characters.size());
  // Moves the caret to the erased index. In "abcd" with the caret at 3, Backspace removes index 2
  // and leaves the caret there; at either end the range check makes it do nothing.
  const auto erase = [&](int at) {
    if (at >= 0 && at < length) characters.erase(characters.begin() + (place = at));
  };
  switch (key) {
    case Key::Backspace: erase(place - 1); break;
    case Key::Delete: erase(place); break;
    case Key::Left: place = std::max(0, place - 1); break;
    case Key::Right: place = std::min(length, place + 1); break;
    case Key::Home: place = 0; break;
    case Key::End: place = length; break;
    case Key::Paste: return OnText(readClipboard());
    case Key::Enter: return Input::SetFocus({});
    default: return;
  }
  ShowText();
  text.Set(ToUtf8(characters));
}

}  // namespace Engine
