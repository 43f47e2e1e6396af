#pragma once
#include "engine/core/object.h"
#include "engine/draw/sprite.h"

namespace Engine {

// Images in a part of a layout that is marked active=later. They are loaded together, when the first of them is drawn; to load them
// earlier:  co_await LoadDeferredImages(window);
struct DeferredImages : std::enable_shared_from_this<DeferredImages> {
  std::vector<std::string> names;
  bool isRequested = false;  // loading has started
  static inline DeferredImages* reading = nullptr;  // group that receives the images of the fields being set; null: not in such a part
};

// Returns the sprite's texture, or null while it is loading: then nothing is drawn. Starts loading a deferred image.
const Texture* TextureOf(const Sprite& sprite);

Task<> LoadDeferredImages(Ref<Object> object);  // loads the deferred images of the object and its descendants

}  // namespace Engine
