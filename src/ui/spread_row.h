#pragma once
#include "engine/core/object.h"
#include "engine/scene/layout.h"

namespace Velnor {

// Distributes its width evenly among its children. Moving a child to the front later doesn't change its position.
class SpreadRow : public Engine::Component {
 public:
  float spacing = 0;
  LAYOUT(SpreadRow, spacing);
  void OnEnable() override { Spread(); }
  void OnLateFrame() override { Spread(); }

 private:
  void Spread() {
    if (children.empty()) children.assign(object->Children().begin(), object->Children().end());
    const float count = static_cast<float>(children.size()), width = (object->Size().x - spacing * (count - 1)) / count;
    for (std::size_t i = 0; i < children.size(); ++i) {
      Engine::Transform& place = children[i]->transform;
      place.anchorMin.x = place.anchorMax.x = place.pivot.x = 0;
      place.position.x = (width + spacing) * static_cast<float>(i);
      place.size.x = width;
    }
  }
  std::vector<Engine::Ref<Engine::Object>> children;
};

}  // namespace Velnor
