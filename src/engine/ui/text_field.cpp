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
  if (hasFocus) Input::SetFocus({});
}

void TextField::SetText(const std::string& next) {
  characters = ToCharacters(next);
  place = static_cast<int>(characters.size());
  ShowText();
  text.Set(next);
}

void TextField::SetPassword(bool value) {
  isPassword = value;
  ShowText();
}

void TextField::ShowText() {
  label->text = isPassword ? ToUtf8(std::u32string(characters.size(), U'●')) : ToUtf8(characters);
  if (placeholder) placeholder->SetActive(characters.empty());
  shownAt = RealTime();
}

void TextField::OnLateFrame() {
  const float left = label->Placed().Caret(0).x, at = label->Placed().Caret(place).x;
  const float room = label->object->Size().x, used = label->PreferredSize().x;
  // A text that is too long moves so that the caret stays in sight.
  label->object->transform.position.x = used > room ? -std::clamp(at - left - room, 0.0f, used - room) : 0;
  if (!caret) return;
  caret->SetActive(hasFocus && std::fmod(RealTime() - shownAt, 1.0) < 0.5);
  caret->SetWorldPosition(label->object->ToWorld().Point({at, label->Placed().Caret(place).Center().y}));
}

void TextField::OnPointerClick(const Pointer& pointer) {
  if (!isInteractable) return;
  Select();
  if (const auto point = ToLocal(*label->object, pointer.position)) place = label->Placed().CaretNear(*point);
}

void TextField::OnFocus(bool has) {
  hasFocus = has;
  if (focusMark) focusMark->SetActive(has);
  shownAt = RealTime();
  showKeyboard(has);
}

void TextField::OnText(const std::string& typed) {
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
