/*
 * Queues input events and delivers them to components once per frame. The public functions only
 * append closures to `events`; Deliver runs them in order, and each finds its receivers at that
 * time. A touch fixes its receivers at the press, and later moves and the release go to these,
 * wherever the pointer is. Ended touches stay in `touches` until the next Deliver, but Find and
 * Pointers() no longer show them. Handlers may change the scene, the focus or the queue, so the
 * code works on copies and looks touches up again after calling them.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <functional>

#include "engine/core/frame.h"
#include "engine/draw/drawing.h"

namespace Engine {

static constexpr float dragThreshold = 10;  // units of the reference size

struct Touch : Pointer {
  Ref<Object> pressed, clicked, dragged;  // receivers of its next events
  Vec2 frameStart;  // position at the start of the frame
  bool hasEnded = false;
};

static auto& events = *new std::vector<std::function<void()>>;
static auto& touches = *new std::vector<Touch>;
static auto& pointers = *new std::vector<Pointer>;
static auto& pressedKeys = *new std::vector<Key>;
static auto& focus = *new Ref<IKeyboard>;
static std::optional<Vec2> pressedAt;

// Returns the nearest object with such a component: this one or an ancestor.
template <class T>
static Ref<Object> ReceiverOf(Object* object) {
  for (; object; object = object->Parent())
    if (object->Get<T>()) return object;
  return {};
}
// Components that are gone or not running by their turn are skipped, as an earlier handler may
// have stopped them.
template <class T>
static void Send(const Ref<Object>& receiver, const auto& action) {
  if (!receiver) return;
  for (auto& component : receiver->All<T>()) {
    if (component && dynamic_cast<Component&>(*component).IsRunning()) Step([&] { action(*component); });
  }
}

// Skips ended touches, so an id can be released and pressed again within one frame. The pointer is
// valid only until `touches` changes.
static Touch* Find(int id) {
  const auto found = std::ranges::find_if(touches, [=](const Touch& one) { return one.id == id && !one.hasEnded; });
  return found == touches.end() ? nullptr : &*found;
}

// Returns the topmost object at this position that takes pointers. Null if there is none, or if it isn't interactable.
static Object* ObjectAt(Vec2 position) {
  const auto targets = GraphicsAt(position);
  return targets.empty() || !targets[0].isInteractable ? nullptr : targets[0].graphic->object.Get();
}

static void BeginPress(int id, Vec2 position) {
  const bool isTouched = std::ranges::any_of(touches, [](const Touch& one) { return !one.hasEnded; });
  if (Find(id) || (!Input::isMultiTouch && isTouched)) return;
  Touch touch;
  touch.id = id;
  touch.position = touch.pressedAt = touch.frameStart = position;
  Object* hit = ObjectAt(position);
  touch.target = hit;
  touch.pressed = ReceiverOf<IPointerDown>(hit);
  touch.clicked = ReceiverOf<IPointerClick>(hit);
  touch.dragged = ReceiverOf<IDrag>(hit);
  // An object that only handles clicks counts as pressed too, so MoveTo can compare it with the
  // drag's receiver.
  if (!touch.pressed) touch.pressed = touch.clicked;
  if (!isTouched) pressedAt = touch.position;
  touches.push_back(touch);
  // A press outside the focused component takes its focus away. This happens before OnPointerDown,
  // so a handler can set a new focus.
  const Ref<Object> field = ReceiverOf<IKeyboard>(hit);
  if (focus && (!field || field->Get<IKeyboard>() != focus)) Input::SetFocus({});
  Send<IPointerDown>(touch.pressed, [&](auto& one) { one.OnPointerDown(touch); });
}

static void MoveTo(int id, Vec2 position) {
  Touch* touch = Find(id);
  if (!touch || position == touch->position) return;
  touch->delta = position - touch->position;
  touch->position = position;
  if (!touch->dragged) return;
  if (!touch->isDragging) {
    // The threshold grows with the screen: 10 units are 20 pixels at a height of 1500. It is
    // measured from the press, so slow movements add up.
    if ((position - touch->pressedAt).Length() < dragThreshold * graphics->height / 750) return;
    touch->isDragging = true;
    Touch begun = *touch;
    if (touch->dragged != touch->pressed) {  // the press has become a drag of another object, such as a scroll area: no click
      touch->pressed = touch->clicked = {};
      Send<IPointerUp>(begun.pressed, [&](auto& one) { one.OnPointerUp(begun); });
    }
    Send<IDrag>(begun.dragged, [&](auto& one) { one.OnDragBegin(begun); });
    // The handlers may have caused changes to `touches`, so the old pointer can't be used any
    // more.
    touch = Find(id);
    if (!touch) return;
  }
  const Touch now = *touch;
  Send<IDrag>(now.dragged, [&](auto& one) { one.OnDrag(now); });
}

// Compares with the nearest object that handles clicks, so a hit on a child without such a
// component counts for its ancestor.
bool Input::IsClickable(const Object& object, Vec2 position) {
  return ReceiverOf<IPointerClick>(ObjectAt(position)).Get() == &object;
}

static void EndPress(int id) {
  Touch* touch = Find(id);
  if (!touch) return;
  touch->hasEnded = true;
  const Touch last = *touch;
  // Decided before OnPointerUp, whose handler may move or hide the object. The release must hit
  // the same click receiver as the press.
  const bool isClick = last.clicked && Input::IsClickable(*last.clicked, last.position);
  Send<IPointerUp>(last.pressed, [&](auto& one) { one.OnPointerUp(last); });
  // Two passes: components that handle the click first, then the others.
  for (bool isFirst : {true, false}) {
    if (isClick) Send<IPointerClick>(last.clicked, [&](auto& one) { if (one.HandlesClickFirst() == isFirst) one.OnPointerClick(last); });
  }
  if (last.isDragging) Send<IDrag>(last.dragged, [&](auto& one) { one.OnDragEnd(last); });
}

void Input::Press(int id, Vec2 position) { events.push_back([=] { BeginPress(id, position); }); }
void Input::Move(int id, Vec2 position) { events.push_back([=] { MoveTo(id, position); }); }
void Input::Release(int id) { events.push_back([=] { EndPress(id); }); }
void Input::Scroll(Vec2 position, float notches) {
  events.push_back([=] {
    Send<IScroll>(ReceiverOf<IScroll>(ObjectAt(position)), [=](auto& one) { one.OnScroll(notches); });
  });
}
void Input::Type(std::string text) {
  events.push_back([text = std::move(text)] {
    if (focus) focus->OnText(text);
  });
}
void Input::Compose(std::string text) {
  events.push_back([text = std::move(text)] {
    if (focus) focus->OnCompose(text);
  });
}
void Input::PressKey(Key key) {
  events.push_back([=] {
    pressedKeys.push_back(key);
    if (focus) focus->OnKey(key);
  });
}

const std::vector<Pointer>& Input::Pointers() { return pointers; }
std::optional<Vec2> Input::PressedAt() { return pressedAt; }
bool Input::WasKeyPressed(Key key) { return std::ranges::count(pressedKeys, key) > 0; }

// The focus is switched before the callbacks run, so they already see the new one.
void Input::SetFocus(Ref<IKeyboard> next) {
  if (focus == next) return;
  const auto before = std::exchange(focus, next);
  if (before) before->OnFocus(false);
  if (next) next->OnFocus(true);
}

void Input::Deliver() {
  pressedAt.reset();
  pressedKeys.clear();
  std::erase_if(touches, [](const Touch& one) { return one.hasEnded; });
  for (Touch& touch : touches) touch.frameStart = touch.position;
  // Handlers may queue further events, which are handled in this same loop. That can move the
  // vector's storage, hence the index and the event moved out before it runs.
  for (std::size_t i = 0; i < events.size(); ++i) Step([event = std::move(events[i])] { event(); });
  events.clear();
  pointers.clear();
  for (const Touch& touch : touches) {
    if (touch.hasEnded) continue;
    pointers.push_back(touch);
    // Replaces the delta of the last event by that of the whole frame: moves from 100 to 105 and
    // 112 gave handlers 5 and 7, but give 12 here.
    pointers.back().delta = touch.position - touch.frameStart;
  }
}

}  // namespace Engine
