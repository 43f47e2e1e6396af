#pragma once
#include "engine/core/object.h"
#include "engine/draw/sprite.h"

namespace Engine {

// Pictures of something that a layout marks with active=later. They are read together, when the first of them is to be drawn, or
// before that:  co_await ReadPictures(window);
struct LaterPictures : std::enable_shared_from_this<LaterPictures> {
  std::vector<std::string> names;
  bool areRead = false;
  static inline LaterPictures* reading = nullptr;  // whose fields a layout sets now
};

// What a picture is drawn from; none, and nothing is drawn, as long as that is on its way.
const Texture* PageOf(const Sprite& sprite);

Task<> ReadPictures(Ref<Object> object);  // of all that stands below it

}  // namespace Engine
