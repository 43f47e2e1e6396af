#pragma once
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/core/object.h"
#include "engine/core/stream.h"

namespace Engine {

// A finger, or the mouse with its left button down, which acts as the first finger. Points are pixels from the lower left corner.
struct Pointer {
  int id = 0;
  Vec2 position, delta, pressedAt;  // delta: since the frame before; within an event, since the event before
  bool isDragging = false;
  Ref<Object> target;               // what took the press
};

// What components hear that stand on the object under a pointer, or else on the nearest one above it that has such a component.
struct IPointerDown { virtual void OnPointerDown(const Pointer&) = 0; };
struct IPointerUp { virtual void OnPointerUp(const Pointer&) = 0; };
struct IPointerClick {  // pressed and released on the same object
  virtual void OnPointerClick(const Pointer&) = 0;
  virtual bool HearsFirst() const { return false; }  // before a control acts, which may hide itself
};
struct IDrag {
  virtual void OnDragBegin(const Pointer&) {}
  virtual void OnDrag(const Pointer&) = 0;
  virtual void OnDragEnd(const Pointer&) {}
};
struct IScroll { virtual void OnScroll(float notches) = 0; };

enum class Key { Back, Enter, Backspace, Delete, Left, Right, Home, End, Paste };

// What hears the keyboard while it has the focus.
struct IKeyboard {
  virtual void OnText(const std::string& text) = 0;
  virtual void OnCompose(const std::string& text) = 0;
  virtual void OnKey(Key key) = 0;
  virtual void OnFocus(bool has) = 0;
};

// Input as it comes in, and what it is in this frame.
class Input {
 public:
  // From the window or from the driver; it takes effect as the next frame begins.
  static void Press(int id, Vec2 position);
  static void Move(int id, Vec2 position);
  static void Release(int id);
  static void Scroll(Vec2 position, float notches);
  static void Type(std::string text);
  static void Compose(std::string text);  // what an input method shows before it is confirmed
  static void Strike(Key key);

  // In this frame.
  static const std::vector<Pointer>& Pointers();  // those that touch the screen
  static std::optional<Vec2> PressedAt();         // where the first finger has come down; it may have left again
  static bool HasStruck(Key key);
  static inline bool isMultiTouch = false;        // otherwise only one finger counts

  static inline auto& hasWindowFocus = *new Observable<bool>(nullptr, true);  // the player looks at the game, not at another program

  static void SetFocus(Ref<IKeyboard> next);

  static void Deliver();  // a step of the frame
};

}  // namespace Engine
