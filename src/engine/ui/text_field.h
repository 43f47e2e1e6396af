#pragma once
#include <optional>

#include "engine/text/label.h"
#include "engine/ui/button.h"

namespace Engine {

// Single-line text field, shown by a label. It needs a ClipArea if the text can be wider than the field.
class TextField : public Control, public IPointerClick, public IKeyboard {
 public:
  // Returns the character to insert for one that is typed or pasted at `place`, or nothing to reject it.
  using Filter = std::function<std::optional<char32_t>(std::u32string_view text, int place, char32_t character)>;

  Ref<Label> label;
  Ref<Object> placeholder;  // shown while it is empty
  Ref<Object> caret;
  Ref<Object> underline;    // marks the text that an input method is composing
  Ref<Object> focusMark;    // shown while the field has the focus
  int characterLimit = 0;  // 0: none
  bool isPassword = false;
  Filter filter;
  LAYOUT_OF(Control, TextField, label, placeholder, caret, underline, focusMark, characterLimit, isPassword);

  const Observable<std::string>& Text() const { return text; }
  const Observable<std::string>& VisibleText() const { return visibleText; }  // includes text that is being composed
  void SetText(const std::string& next);  // ignores the filter and the character limit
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
  std::u32string characters, composed;  // composed: by an input method, shown at the caret, not part of the text yet
  int place = 0;  // caret position
  Rect caretOnScreen;
  bool hasFocus = false;
  double shownAt = 0;  // start of the caret's blinking
  Observable<std::string> text{this}, visibleText{this};
};

// Functions of the window, set by the desktop program.
inline std::function<std::string()> readClipboard = [] { return std::string(); };
inline std::function<void(bool isOpen)> showKeyboard = [](bool) {};
// Reports the caret's rectangle, in pixels from the lower left corner. The input method shows its candidate list beside it.
inline std::function<void(const Rect& caret)> placeCandidates = [](auto&) {};

}  // namespace Engine
