#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"

namespace Velnor {

using namespace Engine;

// Masks the images below its object with the alpha channel of its own image, except for those with a material of their own.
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
