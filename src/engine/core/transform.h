#pragma once
#include "engine/base/math.h"

namespace Engine {

// Placement of an object in its parent. Every object has a rectangle, by default of size 0: a point at `position`.
struct Transform {
  Vec3 position;       // of the pivot, relative to the anchors
  Vec3 rotation;       // degrees
  Vec3 scale{1, 1, 1};
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // in the parent's rectangle, from (0, 0) at the lower left to (1, 1)
  Vec2 pivot{0.5f, 0.5f};
  Vec2 size;           // added to the size of the rectangle between the anchors
  bool operator==(const Transform&) const = default;
};

// Rectangle of an object in its local space, where its pivot is the origin. Children are positioned in it.
struct Frame2D {
  Vec2 size, pivot{0.5f, 0.5f};
  Rect Bounds() const { return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y}; }

  Frame2D Of(const Transform& child) const { return {(child.anchorMax - child.anchorMin) * size + child.size, child.pivot}; }
  // The point that the child's `position` is relative to.
  Vec2 AnchorOf(const Transform& child) const {
    return (child.anchorMin + (child.anchorMax - child.anchorMin) * child.pivot - pivot) * size;
  }
  Matrix MatrixOf(const Transform& child) const {
    return Matrix::Place(child.position + Vec3(AnchorOf(child)), child.rotation, child.scale);
  }
};

}  // namespace Engine
