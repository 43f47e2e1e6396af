#pragma once
#include "engine/base/math.h"

namespace Engine {

// Where an object stands in its parent. Every object has a rectangle; without a size it is a point, and `position` simply its place.
struct Transform {
  Vec3 position;       // of the pivot, measured from the anchors
  Vec3 rotation;       // degrees
  Vec3 scale{1, 1, 1};
  Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // shares of the parent's rectangle: 0, 0 is its lower left corner
  Vec2 pivot{0.5f, 0.5f};
  Vec2 size;           // added to the rectangle that the anchors span
  bool operator==(const Transform&) const = default;
};

// What a child's place follows from: the parent's rectangle, with the parent's pivot at 0, 0.
struct Frame2D {
  Vec2 size, pivot{0.5f, 0.5f};
  Rect Bounds() const { return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y}; }

  Frame2D Of(const Transform& child) const { return {(child.anchorMax - child.anchorMin) * size + child.size, child.pivot}; }
  // Where the child's anchors put its pivot, before its own position is added.
  Vec2 AnchorOf(const Transform& child) const {
    return (child.anchorMin + (child.anchorMax - child.anchorMin) * child.pivot - pivot) * size;
  }
  Matrix MatrixOf(const Transform& child) const {
    return Matrix::Place(child.position + Vec3(AnchorOf(child)), child.rotation, child.scale);
  }
};

}  // namespace Engine
