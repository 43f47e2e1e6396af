#pragma once
#include <optional>

#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace Engine {

// One line that can be typed. Its label shows the text; it holds a ClipArea when texts may be longer than the field.
class TextField : public Control, public IPointerClick, public IKeyboard {
 public:
  // What becomes of a character that is typed or pasted there; nothing: it is refused.
  using Filter = std::function<std::optional<char32_t>(std::u32string_view text, int place, char32_t character)>;

  Ref<Label> label;
  Ref<Object> placeholder;  // shown while it is empty
  Ref<Object> caret;
  Ref<Object> underline;    // of what isn't confirmed yet
  Ref<Object> focusMark;    // shown while it is written in
  int characterLimit = 0;  // 0: none
  bool isPassword = false;
  Filter filter;
  LAYOUT_OF(Control, TextField, label, placeholder, caret, underline, focusMark, characterLimit, isPassword);

  const Observable<std::string>& Text() const { return text; }
  const Observable<std::string>& Seen() const { return seen; }  // with what an input method composes
  void SetText(const std::string& next);  // unfiltered
  void SetPassword(bool value);
  void Select() { Input::SetFocus(this); }

  void OnCreate() override;
  void OnDisable() override;
  void OnLateFrame() override;
  void OnPointerClick(const Pointer& pointer) override;
  void OnText(const std::string& typed) override;
  void OnCompose(const std::string& text) override;
  void OnKey(Key key) override;
  void OnFocus(bool has) override;

 private:
  void ShowText();
  void ShowCaret();
  std::u32string characters, composed;  // composed: by an input method, at the caret; not in the text yet
  int place = 0;  // of the caret
  Rect caretOnScreen;
  bool hasFocus = false;
  double shownAt = 0;  // the caret, which blinks
  Observable<std::string> text{this}, seen{this};
};

// What only the window can do; it sets all three.
inline std::function<std::string()> readClipboard = [] { return std::string(); };
inline std::function<void(bool isOpen)> showKeyboard = [](bool) {};
inline std::function<void(const Rect& caret)> placeCandidates = [](auto&) {};  // an input method lists its words there; in pixels

}  // namespace Engine
