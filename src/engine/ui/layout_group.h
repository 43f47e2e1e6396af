#pragma once
#include "engine/core/stream.h"
#include "engine/draw/canvas.h"

namespace Engine {

// What an object's components want when it may not be wider than that, else the size that it has.
Vec2 PreferredSize(const Object& object, float width);

NAMED_ENUM(ArrangeDirection, Row, Column, Grid)

// Places its children side by side, in the order of the tree; hidden ones take no room. It does so in every frame before drawing, and
// at once when asked.
class LayoutGroup : public Component, public IMeasured {
 public:
  ArrangeDirection direction = ArrangeDirection::Row;
  float spacing = 0;
  float left = 0, top = 0, right = 0, bottom = 0;
  Vec2 align{0, 1};       // where the children stand in the room that is left: 0, 1 is the upper left corner
  Vec2 cellSize;          // of a grid, which fills its rows from the left
  bool fitsSize = false;  // the object is as long as its children need
  bool sizesChildren = false;  // children get the size that they prefer
  LAYOUT(LayoutGroup, direction, spacing, left, top, right, bottom, align, cellSize, fitsSize, sizesChildren);

  Vec2 PreferredSize(float width) override;
  void Arrange();
  void OnEnable() override;
  void OnLateFrame() override { Arrange(); }

 private:
  int Columns(float width) const;
  Subscription beforeDrawing;
};

// Gives the object the size that its content wants, a text for example.
class SizeFitter : public Component {
 public:
  bool width = true, height = true;
  Vec2 padding;
  LAYOUT(SizeFitter, width, height, padding);
  void Fit();
  void OnEnable() override;
  void OnLateFrame() override { Fit(); }

 private:
  Subscription beforeDrawing;
};

}  // namespace Engine
