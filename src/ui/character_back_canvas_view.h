#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

// Canvas behind the fighters of a battle, drawn by the camera of the battlefield.
class CharacterBackCanvasView : public ViewBase {
 public:
  void SetFieldCamera(Ref<Camera> camera) { canvas->camera = camera; }
  LAYOUT_OF(ViewBase, CharacterBackCanvasView, canvas);

 private:
  Ref<Canvas> canvas;
};

}  // namespace Velnor
