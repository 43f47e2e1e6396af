#pragma once
#include "engine/draw/canvas.h"
#include "engine/input/input.h"

namespace Engine {

NAMED_ENUM(ScrollMovement, Unrestricted, Elastic, Clamped)  // at its ends the content: moves on; springs back; stops

class Scrollbar;

// Scrolls its content by dragging, with inertia, or by mouse wheel. The viewport needs a ClipArea to hide the rest of the content.
class ScrollArea : public Component, public IDrag, public IScroll {
 public:
  Ref<Object> content, viewport;  // viewport: by default its own object
  Ref<Scrollbar> scrollbar;
  bool horizontal = false, vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  LAYOUT(ScrollArea, content, viewport, scrollbar, horizontal, vertical, movement);

  const Object& Viewport() const;
  Vec2 Position() const;  // 0 to 1; x 0 is the left end, y 1 the top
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
  Vec2 Beyond() const;  // distance by which the content is past its ends
  void Shift(Vec2 by);
  void FollowSpeed();   // updates `speed` from the drag

  Vec2 speed, lastDrag, dragged;  // dragged: distance in this frame
  bool isDragged = false;
};

// Draggable scrollbar, whose knob shows the visible part of the content. Its object is hidden while everything fits.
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
