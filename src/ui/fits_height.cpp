#include "engine/draw/canvas.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Engine;

// Fills its parent with what is drawn for the reference height: on a higher screen all of it is larger, and less of its width is seen.
class FitsHeight : public Orsik::ViewBase {
 public:
  LAYOUT_OF(ViewBase, FitsHeight);
  void OnFrame() override {
    const Vec2 room = object->Parent()->Size();
    const float scale = room.y / Canvas::reference.y;
    object->transform.scale = Vec3(scale, scale, scale);
    object->transform.size = room * (1 / scale - 1);
  }
};

}  // namespace Velnor
