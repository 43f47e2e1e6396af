#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"

namespace Engine {

NAMED_ENUM(CanvasMode, Overlay, Camera, World)  // in front of all cameras; fills the view of one camera; placed like any object
NAMED_ENUM(CanvasMatch, Expand, Shrink, Width)  // the reference size: fits into the screen; covers it; fits its width

// Surface for UI graphics. Fills the screen, in units chosen so that the reference size fits as set by `match`; not in mode World.
class Canvas : public Component {
 public:
  static constexpr Vec2 reference{1334, 750};

  CanvasMode mode = CanvasMode::Camera;
  Ref<Engine::Camera> camera;
  float planeDistance = 100;  // from the camera, in world units
  CanvasMatch match = CanvasMatch::Expand;
  int sortingOrder = 0;  // added to that of the enclosing canvas
  bool takesPointers = true;
  LAYOUT(Canvas, mode, camera, planeDistance, match, sortingOrder, takesPointers);

  View view;  // set by Fit(); a nested canvas has the view of the outer one

  void OnCreate() override { Fit(); }
  void OnDraw(Drawing& drawing) override;
  void Fit();  // adapts it to the current size of the screen
};

// Converts a screen position to a point on the object's plane, in its local space. Empty if the view is parallel to the plane.
std::optional<Vec2> ToLocal(const Object& object, Vec2 screen);
View ViewOf(const Object& object);  // that of its canvas, or else of the topmost camera that renders its layer

// Opacity and input settings for the graphics of its object and all descendants.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool isInteractable = true;  // false: blocks presses without a reaction
  bool takesPointers = true;   // false: presses go through to the graphics behind
  bool ignoresParents = false;
  LAYOUT(CanvasGroup, alpha, isInteractable, takesPointers, ignoresParents);

  void OnDraw(Drawing& drawing) override;
};

// Clips its descendants to its rectangle. Has no effect without a canvas.
class ClipArea : public Component {
 public:
  LAYOUT(ClipArea);
  void OnDraw(Drawing& drawing) override;
};

// Component with a preferred size that depends on the available width: a label, a layout group.
struct IMeasured {
  virtual ~IMeasured() = default;
  virtual Vec2 PreferredSize(float width) = 0;
};

// Base class of everything that is drawn.
class Graphic : public Component {
 public:
  Color color;
  Color tint;  // multiplies `color`; set by controls to show that they are pressed or disabled
  std::shared_ptr<Material> material;
  Properties overrides;  // take precedence over the material's properties
  int sortingOrder = 0;  // added to that of its canvas
  bool takesPointers = true;
  LAYOUT_FIELDS(Component, color, sortingOrder, takesPointers);

  // Adds its shapes to the batch, whose matrix, tint and clip are set already. `bounds`: the object's rectangle in local space.
  virtual void Draw(Batch& batch, const Rect& bounds) = 0;
  virtual bool IsHit(Vec2) const { return true; }  // local position inside its rectangle
  virtual Vec3 SortPosition(const Matrix& world) const { return world.origin; }  // position used for depth sorting
  void OnDraw(Drawing& drawing) override;

 protected:
  void Use(Batch& batch, const Texture* texture) const {
    batch.Use(texture, material.get(), overrides.entries.empty() ? nullptr : &overrides);
  }
};

// Invisible graphic that accepts pointer events in the object's whole rectangle.
class RaycastDetector : public Graphic {
 public:
  static void AddTo(Object& object) {
    if (!object.Get<Graphic>()) object.Add<RaycastDetector>();
  }
  void Draw(Batch&, const Rect&) override {}
};

// Corners relative to the object's position.
struct Polygon {
  std::vector<Vec2> corners;
  bool Contains(Vec2 point) const;
  Rect Bounds() const;
};
bool FromText(const std::string& text, Polygon& polygon);  // "-1.8,0.8 0,1.5 1.8,0.8"

// Invisible graphic that accepts pointer events inside a polygon. Resizes its object to the polygon's bounds.
class PolygonArea : public RaycastDetector {
 public:
  LAYOUT_OF(RaycastDetector, PolygonArea, points);
  void OnCreate() override { Set(std::move(points)); }
  void Set(Polygon next);
  bool IsHit(Vec2 point) const override { return points.Contains(point); }

 private:
  Polygon points;
};

// Scaling of an image to its rectangle. Contain and Cover align it at the object's pivot: anchor=Bottom keeps feet on the ground.
NAMED_ENUM(Fit, Stretch, Contain, Cover)  // ignores the aspect ratio; shows the whole image; fills the rectangle and crops the image

// Draws a sprite in its rectangle, or a plain rectangle without a sprite.
class Image : public Graphic {
 public:
  std::shared_ptr<const Sprite> sprite;
  Fit fit = Fit::Stretch;
  Fill fill;
  bool isTiled = false;
  LAYOUT_OF(Graphic, Image, sprite, fit, fill, isTiled);

  void SetNativeSize() {
    if (sprite) object->SetSize(sprite->size);
  }
  void OnCreate() override;  // an object without a size gets that of the sprite
  void Draw(Batch& batch, const Rect& bounds) override;
};

// Blurs everything drawn below it and tints it with `color`. Its object must fill the canvas.
class BlurredGround : public Graphic {
 public:
  LAYOUT_OF(Graphic, BlurredGround);
  void Draw(Batch& batch, const Rect& bounds) override;
};

// Draws a sprite in its native size, with the sprite's pivot at the object's position.
class SpriteRenderer : public Graphic {
 public:
  std::shared_ptr<const Sprite> sprite;
  bool isFlipped = false;
  LAYOUT_OF(Graphic, SpriteRenderer, sprite, isFlipped);

  SpriteRenderer() { takesPointers = false; }
  void Draw(Batch& batch, const Rect& bounds) override;
};

}  // namespace Engine
