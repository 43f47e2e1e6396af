#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

using namespace Engine;

// Covers everything but one thing, and only that can be pressed.
class TutorialMask : public Graphic {
 public:
  Ref<Object> target;  // none, or a hidden one: everything is covered
  LAYOUT_OF(Graphic, TutorialMask, target);
  void Draw(Batch& batch, const Rect& bounds) override;
  bool IsHit(Vec2 point) const override { return !Hole().Contains(point); }

 private:
  Rect Hole() const;  // in its own space
};

}  // namespace Velnor
