#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

// The canvas behind the fighters. The battle lends it the camera of its field.
class CharacterBackCanvasView : public ViewBase {
 public:
  void SetFieldCamera(Ref<Camera> camera) { canvas->camera = camera; }
  LAYOUT_OF(ViewBase, CharacterBackCanvasView, canvas);

 private:
  Ref<Canvas> canvas;
};

}  // namespace Velnor
