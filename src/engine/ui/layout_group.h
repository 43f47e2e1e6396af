#pragma once
#include "engine/core/stream.h"
#include "engine/draw/canvas.h"

namespace Engine {

// Returns the preferred size of the object's content for this maximum width, or the object's own size if it has no IMeasured component.
Vec2 PreferredSize(const Object& object, float width);

NAMED_ENUM(ArrangeDirection, Row, Column, Grid)

// Arranges its active children in a row, column or grid, in the order of the tree. Updated in every frame before drawing; Arrange() updates
// it immediately.
class LayoutGroup : public Component, public IMeasured {
 public:
  ArrangeDirection direction = ArrangeDirection::Row;
  float spacing = 0;
  float left = 0, top = 0, right = 0, bottom = 0;  // padding
  Vec2 align{0, 1};       // of the children in the free space; 0,1: upper left
  Vec2 cellSize;          // grid only; rows are filled from the left
  bool fitsSize = false;  // resizes the object to its children: the width of a row, else the height
  bool sizesChildren = false;  // gives the children their preferred size
  LAYOUT(LayoutGroup, direction, spacing, left, top, right, bottom, align, cellSize, fitsSize, sizesChildren);

  Vec2 PreferredSize(float width) override;
  void Arrange();
  void OnEnable() override;
  void OnLateFrame() override { Arrange(); }

 private:
  int Columns(float width) const;
  Subscription beforeDrawing;
};

// Resizes its object to the preferred size of its content, for example a label.
class SizeFitter : public Component {
 public:
  bool width = true, height = true;  // which of them to change
  Vec2 padding;
  LAYOUT(SizeFitter, width, height, padding);
  void Fit();
  void OnEnable() override;
  void OnLateFrame() override { Fit(); }

 private:
  Subscription beforeDrawing;
};

}  // namespace Engine
