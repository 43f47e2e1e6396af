#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

using namespace Engine;

// Shows the images below it only as far as its own picture covers them, softly. Those with a material of their own are left alone.
class RectAlphaMask : public Component {
 public:
  LAYOUT(RectAlphaMask);
  void OnLateFrame() override;
  ~RectAlphaMask() override { Release(); }

 private:
  void Release();
  std::shared_ptr<Material> material;
  std::vector<Ref<Image>> targetImageList;
};

}  // namespace Velnor
