/*
 * Lends one shared AlphaMask material to the images below the object each late frame, then updates
 * its texture, rectangle and matrix. Release() takes it back from the listed images once there is
 * no mask sprite, and on destruction.
 */
#include "ui/rect_alpha_mask.h"

namespace Velnor {

void RectAlphaMask::Release() {
  for (auto& image : targetImageList)
    if (image) image->material.reset();
  targetImageList.clear();
}

void RectAlphaMask::OnLateFrame() {
  const auto maskImage = object->Get<Image>();
  if (!maskImage || !maskImage->sprite) return Release();
  if (!material) material = std::make_shared<Material>(Material{Shader::Find("AlphaMask"), {}});
  for (auto& image : object->AllInChildren<Image>()) {  // in every frame, to include new images
    // Images that already received the shared material are skipped as well, so each loan enters
    // the list once.
    if (image->object == object || image->material) continue;
    image->material = material;
    targetImageList.push_back(image);
  }
  const Sprite& sprite = *maskImage->sprite;
  const Rect bounds = object->Frame().Bounds(), uv = sprite.uv;
  const Matrix toWorld = object->ToWorld() * Matrix::Place({bounds.x, bounds.y, 0}, {}, {bounds.width, bounds.height, 1});
  material->properties.Set("_MaskTex", sprite.texture);
  material->properties.Set("_MaskRect", Color{uv.x, uv.y, uv.width, uv.height});
  material->properties.Set("_MaskMatrix", toWorld.Inverse());  // from world space to the mask's texture space, 0 to 1
}

}  // namespace Velnor
