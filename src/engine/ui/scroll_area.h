#pragma once
#include "engine/draw/canvas.h"
#include "engine/input/input.h"

namespace Engine {

NAMED_ENUM(ScrollMovement, Unrestricted, Elastic, Clamped)  // content may go anywhere; it springs back; it stops

class Scrollbar;

// Moves its content under a finger, with some swing. A ClipArea on its viewport hides what lies outside.
class ScrollArea : public Component, public IDrag, public IScroll {
 public:
  Ref<Object> content, viewport;  // the viewport is the object itself, unless the layout names another
  Ref<Scrollbar> scrollbar;
  bool horizontal = false, vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  LAYOUT(ScrollArea, content, viewport, scrollbar, horizontal, vertical, movement);

  const Object& Viewport() const;
  Vec2 Position() const;  // parts of the way: 1 is the top, 0 the left
  void SetPosition(Vec2 position);
  void StopMovement() { speed = {}; }
  bool IsDragged() const { return isDragged; }
  Vec2 Overflow() const;  // how much larger the content is than the viewport

  void OnCreate() override { RaycastDetector::AddTo(*object); }
  void OnLateFrame() override;
  void OnDragBegin(const Pointer&) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer&) override;
  void OnScroll(float notches) override;

 private:
  Vec2 Beyond() const;  // how far the content has left its bounds
  void Shift(Vec2 by);
  void FollowSpeed();   // of the finger

  Vec2 speed, lastDrag, dragged;  // dragged: in this frame
  bool isDragged = false;
};

// Shows how much there is and where we are, and can be dragged. Its object is hidden while everything fits.
class Scrollbar : public Component, public IDrag {
 public:
  Ref<Object> knob;
  LAYOUT(Scrollbar, knob);

  void Show(ScrollArea& area);
  void OnDrag(const Pointer& pointer) override;

 private:
  Ref<ScrollArea> area;
};

}  // namespace Engine
