#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"

namespace Engine {

NAMED_ENUM(CanvasMode, Overlay, Camera, World)  // over all cameras; fitted to one camera's screen; where its object stands
NAMED_ENUM(CanvasMatch, Expand, Shrink, Width)  // the reference size is all on the screen; it covers the screen; its width fits

// The sheet that graphics are laid out on. It is as large as the screen, measured in units of the reference size.
class Canvas : public Component {
 public:
  static constexpr Vec2 reference{1334, 750};

  CanvasMode mode = CanvasMode::Camera;
  Ref<Engine::Camera> camera;
  float planeDistance = 100;
  CanvasMatch match = CanvasMatch::Expand;
  int sortingOrder = 0;  // added to that of the canvas around it
  bool takesPointers = true;
  LAYOUT(Canvas, mode, camera, planeDistance, match, sortingOrder, takesPointers);

  View view;  // how it is seen; a canvas below another one shares its view

  void OnCreate() override { Fit(); }
  void OnDraw(Drawing& drawing) override;
  void Fit();  // to the screen as it is now
};

// Where a pointer is in an object's own space, as the object's canvas is seen.
std::optional<Vec2> ToLocal(const Object& object, Vec2 screen);
View ViewOf(const Object& object);  // of its canvas; without one, of the topmost camera that sees its layer

// Holds for all graphics below it.
class CanvasGroup : public Component {
 public:
  float alpha = 1;
  bool isInteractable = true;  // otherwise it swallows presses
  bool takesPointers = true;   // otherwise they go to what lies behind
  bool ignoresParents = false;
  LAYOUT(CanvasGroup, alpha, isInteractable, takesPointers, ignoresParents);

  void OnDraw(Drawing& drawing) override;
};

// Shows what lies below it only inside its rectangle.
class ClipArea : public Component {
 public:
  LAYOUT(ClipArea);
  void OnDraw(Drawing& drawing) override;
};

// What knows how large it wants to be, when it may not be wider than that: a text, a row of things.
struct IMeasured {
  virtual ~IMeasured() = default;
  virtual Vec2 PreferredSize(float width) = 0;
};

// Something that is drawn.
class Graphic : public Component {
 public:
  Color color;
  Color tint;  // what a control adds to it: pressed, off
  std::shared_ptr<Material> material;
  Properties overrides;  // of the material's values
  int sortingOrder = 0;  // added to that of its canvas
  bool takesPointers = true;
  LAYOUT_FIELDS(Component, color, sortingOrder, takesPointers);

  // `bounds` is its rectangle, in its own space; the batch has the matrix, the tint and the clip.
  virtual void Draw(Batch& batch, const Rect& bounds) = 0;
  virtual bool IsHit(Vec2) const { return true; }  // a point of its rectangle
  virtual Vec3 Stands(const Matrix& world) const { return world.origin; }  // its distance from the camera puts it in the draw order
  void OnDraw(Drawing& drawing) override;

 protected:
  void Use(Batch& batch, const Texture* texture) const {
    batch.Use(texture, material.get(), overrides.entries.empty() ? nullptr : &overrides);
  }
};

// Takes presses over the whole rectangle of an object that shows nothing itself.
class RaycastDetector : public Graphic {
 public:
  static void AddTo(Object& object) {
    if (!object.Get<Graphic>()) object.Add<RaycastDetector>();
  }
  void Draw(Batch&, const Rect&) override {}
};

// The same for a shape with corners, which lie around the object's place. The object becomes as large as they need.
struct Polygon {
  std::vector<Vec2> corners;
  bool Contains(Vec2 point) const;
  Rect Bounds() const;
};
bool FromText(const std::string& text, Polygon& polygon);  // "-1.8,0.8 0,1.5 1.8,0.8"

class PolygonArea : public RaycastDetector {
 public:
  LAYOUT_OF(RaycastDetector, PolygonArea, points);
  void OnCreate() override { Set(std::move(points)); }
  void Set(Polygon next);
  bool IsHit(Vec2 point) const override { return points.Contains(point); }

 private:
  Polygon points;
};

// How a picture fills its rectangle. In its own shape it stands at the object's pivot: anchor=Bottom keeps feet on the ground.
NAMED_ENUM(Fit, Stretch, Contain, Cover)  // whatever its shape; all of it is seen; all of the rectangle is filled

// A picture over its rectangle; without one, a plain rectangle.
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
  void OnCreate() override;  // without a size it takes the picture's
  void Draw(Batch& batch, const Rect& bounds) override;
};

// Over a whole canvas: what lies below it, out of focus and under this colour.
class BlurredGround : public Graphic {
 public:
  LAYOUT_OF(Graphic, BlurredGround);
  void Draw(Batch& batch, const Rect& bounds) override;
};

// A picture at its own size, whose pivot stands at the object's place.
class SpriteRenderer : public Graphic {
 public:
  std::shared_ptr<const Sprite> sprite;
  bool isFlipped = false;
  LAYOUT_OF(Graphic, SpriteRenderer, sprite, isFlipped);

  SpriteRenderer() { takesPointers = false; }
  void Draw(Batch& batch, const Rect& bounds) override;
};

}  // namespace Engine
