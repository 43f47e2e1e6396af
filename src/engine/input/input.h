#pragma once
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/core/object.h"
#include "engine/core/stream.h"

namespace Engine {

// Touch on the screen, or the mouse while its left button is pressed (id 0). Positions are in pixels from the lower left corner.
struct Pointer {
  int id = 0;
  Vec2 position, delta, pressedAt;  // delta: since the previous frame; in an event handler, since the previous event
  bool isDragging = false;
  Ref<Object> target;               // object that received the press
};

// Interfaces of components that handle pointer events. An event goes to the object under the pointer, or else to the nearest ancestor that
// has such a component.
struct IPointerDown { virtual void OnPointerDown(const Pointer&) = 0; };
struct IPointerUp { virtual void OnPointerUp(const Pointer&) = 0; };
struct IPointerClick {  // pressed and released on the same object
  virtual void OnPointerClick(const Pointer&) = 0;
  virtual bool HandlesClickFirst() const { return false; }  // true: called before the others, since a button may hide the object
};
struct IDrag {
  virtual void OnDragBegin(const Pointer&) {}
  virtual void OnDrag(const Pointer&) = 0;
  virtual void OnDragEnd(const Pointer&) {}
};
struct IScroll { virtual void OnScroll(float notches) = 0; };

enum class Key { Back, Enter, Backspace, Delete, Left, Right, Home, End, Paste };

// Receives keyboard input while it has the focus.
struct IKeyboard {
  virtual void OnText(const std::string& text) = 0;
  virtual void OnCompose(const std::string& text) = 0;
  virtual void OnKey(Key key) = 0;
  virtual void OnFocus(bool has) = 0;
};

// Queue of input events, and the state of the input in the current frame.
class Input {
 public:
  // Queue an event, from the window or the driver. It is handled at the start of the next frame.
  static void Press(int id, Vec2 position);
  static void Move(int id, Vec2 position);
  static void Release(int id);
  static void Scroll(Vec2 position, float notches);
  static void Type(std::string text);
  static void Compose(std::string text);  // text that an input method hasn't confirmed yet
  static void PressKey(Key key);

  // State in this frame.
  static const std::vector<Pointer>& Pointers();  // all current touches
  static std::optional<Vec2> PressedAt();         // where a first touch began in this frame, even if it has already ended
  static bool WasKeyPressed(Key key);
  static inline bool isMultiTouch = false;        // false: further touches are ignored

  static inline auto& hasWindowFocus = *new Observable<bool>(nullptr, true);  // false while another program is in front

  static void SetFocus(Ref<IKeyboard> next);

  // Returns true if a click at this screen position would reach the object: nothing covers it, and no canvas group blocks it.
  static bool IsClickable(const Object& object, Vec2 position);

  static void Deliver();  // step of the frame: handles the queued events
};

}  // namespace Engine
