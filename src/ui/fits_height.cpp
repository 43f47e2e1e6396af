#include "engine/draw/canvas.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Engine;

// Scales its object from the reference height to the height of its parent, and adjusts its width so that it still fills the parent.
class FitsHeight : public Orsik::ViewBase {
 public:
  LAYOUT_OF(ViewBase, FitsHeight);
  void OnFrame() override {
    const Vec2 parentSize = object->Parent()->Size();
    const float scale = parentSize.y / Canvas::reference.y;
    object->transform.scale = Vec3(scale, scale, scale);
    object->transform.size = parentSize * (1 / scale - 1);
  }
};

}  // namespace Velnor
