#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

using namespace Engine;

// Covers everything except one object, which is the only one that can be tapped.
class TutorialMask : public Graphic {
 public:
  Ref<Object> target;  // null or hidden: everything is covered
  LAYOUT_OF(Graphic, TutorialMask, target);
  void Draw(Batch& batch, const Rect& bounds) override;
  bool IsHit(Vec2 point) const override { return !Hole().Contains(point); }

 private:
  Rect Hole() const;  // the target's rectangle, in local space
};

}  // namespace Velnor
