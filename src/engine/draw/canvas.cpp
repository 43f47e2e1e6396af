/*
 * Turns UI components into changes of the inherited drawing scope and into textured quads. During
 * a walk of the object tree, a canvas first fits its object to a view and anchors the scope there;
 * groups and clip areas then narrow that scope for their descendants. Graphics merely enlist
 * themselves at that point, and their Draw() runs later with matrix, tint and clip taken from the
 * scope they were enlisted with. Pointer code uses the view that the last Fit() stored.
 */
#include "engine/draw/canvas.h"

#include <sstream>

#include "engine/base/config_node.h"
#include "engine/draw/deferred_images.h"
#include "engine/draw/drawing.h"
#include "engine/scene/scenes.h"

namespace Engine {

// A nested canvas copies the outer view and keeps its own transform. In mode World the view is
// stored as well, since ToLocal() needs it, but the object stays where it was placed.
void Canvas::Fit() {
  if (const auto around = object->Parent() ? object->Parent()->GetInParents<Canvas>() : nullptr) {
    view = around->view;
    return;
  }
  view = mode != CanvasMode::Overlay && camera ? camera->View() : View::OfScreen();
  if (mode == CanvasMode::World) return;
  const float byWidth = view.pixels.x / reference.x, byHeight = view.pixels.y / reference.y;
  // On a screen of 1334x1500 pixels the ratios are 1 and 2. Expand takes 1, so the canvas measures
  // 1334x1500 units; Shrink takes 2, which gives 667x750.
  float scale = std::min(byWidth, byHeight);
  if (match == CanvasMatch::Shrink) scale = std::max(byWidth, byHeight);
  if (match == CanvasMatch::Width) scale = byWidth;
  const float unit = scale * view.UnitsPerPixel(planeDistance);
  const Matrix fromCamera = view.toCamera.Inverse();
  Matrix place = fromCamera * Matrix::Place({0, 0, planeDistance}, {}, {unit, unit, unit});
  // The transform is relative to the parent, so the parent's own placement has to be taken out
  // first.
  if (object->Parent()) place = object->Parent()->ToWorld().Inverse() * place;
  object->transform.rotation = place.Degrees();
  object->transform.scale = place.Scale();
  object->SetLocalPosition(place.origin);
  object->SetSize(view.pixels * (1 / scale));
}

void Canvas::OnDraw(Drawing& drawing) {
  auto& scope = drawing.scope;
  Fit();
  // Visit() composed matrix and frame before Fit() moved the object, so the outermost canvas
  // replaces both. A nested one was not moved and leaves them, along with the sorting position, to
  // the outer canvas.
  if (!scope.canvas) {
    scope.canvas = this;
    scope.matrix = object->ToWorld();
    scope.canvasPlace = scope.matrix.origin;
    scope.frame = object->Frame();
  }
  scope.sortingOrder += sortingOrder;
  scope.takesPointers &= takesPointers;
}

std::optional<Vec2> ToLocal(const Object& object, Vec2 screen) {
  return ViewOf(object).ScreenToLocal(screen, object.ToWorld());
}
// Cameras that render to a texture are passed over because they don't show on the screen. Among
// equal depths the first one found wins.
View ViewOf(const Object& object) {
  if (const auto canvas = object.GetInParents<Canvas>()) return canvas->view;
  Ref<Camera> topmost;
  for (Object* scene : Scenes::All())
    for (auto& camera : scene->AllInChildren<Camera>())
      if (camera->IsRunning() && !camera->target && camera->layers.Has(object.layer) && (!topmost || camera->depth > topmost->depth))
        topmost = camera;
  return topmost ? topmost->View() : View::OfScreen();
}

// Counts the edges to the right of the point: an odd number means inside. For the square from 0,0
// to 2,2 and the point 1,1, the right edge counts and the left one doesn't. Without corners the
// loop doesn't run.
bool Polygon::Contains(Vec2 point) const {
  bool isInside = false;
  for (std::size_t i = 0, before = corners.size() - 1; i < corners.size(); before = i++) {
    const Vec2 a = corners[i], b = corners[before];
    // The first test is true only if the edge's ends lie on different sides of the point's height,
    // so a horizontal edge never leads to a division by zero.
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y)) isInside = !isInside;
  }
  return isInside;
}
Rect Polygon::Bounds() const {
  if (corners.empty()) return {};
  const auto [left, right] = std::ranges::minmax(corners, {}, &Vec2::x);
  const auto [low, high] = std::ranges::minmax(corners, {}, &Vec2::y);
  return {left.x, low.y, right.x - left.x, high.y - low.y};
}
// Expects one "x,y" pair per word and at least three pairs. After a failure the corners read so
// far remain in the polygon.
bool FromText(const std::string& text, Polygon& polygon) {
  std::istringstream words(text);
  polygon.corners.clear();
  for (std::string word; words >> word;) {
    float place[2];
    if (!ReadNumbers(word, place, 2)) return false;
    polygon.corners.emplace_back(place[0], place[1]);
  }
  return polygon.corners.size() > 2;
}

static const bool isKnown = RegisterComponent("RaycastDetector", &TypeOf<RaycastDetector>);

void PolygonArea::Set(Polygon next) {
  points = std::move(next);
  const Rect bounds = points.Bounds();
  if (bounds.width <= 0 || bounds.height <= 0) return;
  // Puts the pivot where the corners have their origin, so they stay relative to the object's
  // position. Bounds from -1.8 with a width of 3.6 give 0.5; values outside 0 to 1 are possible.
  object->transform.pivot = {-bounds.x / bounds.width, -bounds.y / bounds.height};
  object->SetSize({bounds.width, bounds.height});
}

void CanvasGroup::OnDraw(Drawing& drawing) {
  auto& scope = drawing.scope;
  // Starting afresh also drops a takesPointers=false of the enclosing canvas. The group's own
  // settings still apply below.
  if (ignoresParents) {
    scope.alpha = 1;
    scope.isInteractable = scope.takesPointers = true;
  }
  scope.alpha *= alpha;
  scope.isInteractable &= isInteractable;
  scope.takesPointers &= takesPointers;
}

void ClipArea::OnDraw(Drawing& drawing) {
  auto& scope = drawing.scope;
  if (!scope.canvas) return;  // the clip is in pixels of the canvas's view
  const View& view = scope.canvas->view;
  const Rect bounds = scope.frame.Bounds();
  const Vec3 a = view.WorldToScreen(scope.matrix.Point({bounds.x, bounds.y}));
  const Vec3 b = view.WorldToScreen(scope.matrix.Point({bounds.x + bounds.width, bounds.y + bounds.height}));
  // Rounds edges rather than sizes, so two areas that share an edge also share the pixel border.
  const auto whole = [](float pixels) { return ToInt(std::round(pixels)); };
  const int left = whole(std::min(a.x, b.x)), right = whole(std::max(a.x, b.x));
  // Clip rectangles count from the top, screen positions from the bottom: in a view 750 high,
  // heights 100 to 300 become 450 to 650.
  const int top = whole(view.pixels.y - std::max(a.y, b.y)), bottom = whole(view.pixels.y - std::min(a.y, b.y));
  scope.clip = scope.clip.Within({left, top, right - left, bottom - top});
}

void Graphic::OnDraw(Drawing& drawing) { drawing.Add(*this); }

void Image::OnCreate() {
  if (object->Size() == Vec2()) SetNativeSize();
}

void Image::Draw(Batch& batch, const Rect& bounds) {
  if (sprite && !TextureOf(*sprite)) return;
  Use(batch, sprite ? TextureOf(*sprite) : nullptr);
  if (sprite && fit != Fit::Stretch && bounds.width > 0 && bounds.height > 0) {
    const auto [width, height] = sprite->size;
    const float byWidth = bounds.width / width, byHeight = bounds.height / height;
    const float scale = fit == Fit::Contain ? std::min(byWidth, byHeight) : std::max(byWidth, byHeight);
    const Vec2 pivot = object->transform.pivot;
    if (fit == Fit::Cover) {  // crops the sprite to the rectangle
      // Visible share of the sprite. For 200x100 in a square of 100, the scale is 1 and columns is
      // 0.5; a centered pivot then skips a quarter of the width at the left.
      const float columns = bounds.width / (width * scale), rows = bounds.height / (height * scale);
      const Rect& uv = sprite->uv;
      const Rect part{uv.x + uv.width * (1 - columns) * pivot.x, uv.y + uv.height * (1 - rows) * (1 - pivot.y), uv.width * columns,
                      uv.height * rows};
      batch.Quad(bounds, part, batch.Tint(color));
      return batch.SoftenEdge(bounds, part, batch.Tint(color));
    }
    const Vec2 size = sprite->size * scale, free = Vec2(bounds.width, bounds.height) - size;
    return DrawImage(batch, sprite.get(), {bounds.x + free.x * pivot.x, bounds.y + free.y * pivot.y, size.x, size.y},
                     batch.Tint(color), fill);
  }
  if (isTiled) return DrawTiles(batch, sprite.get(), bounds, batch.Tint(color));
  DrawImage(batch, sprite.get(), bounds, batch.Tint(color), fill);
}

// Blurs reduced copies of the screen: that looks like a much wider blur at full size, which would be slow.
void BlurredGround::Draw(Batch& batch, const Rect& bounds) {
  static auto& copies = *new std::vector<std::unique_ptr<Texture>>;
  const int width = graphics->width / 2, height = graphics->height / 2;
  // The copies are shared by all instances and rebuilt when the screen size changes. At 1600x900
  // they measure 800x450, 400x225 and again 400x225.
  if (copies.empty() || copies[0]->width != width || copies[0]->height != height) {
    copies.clear();
    for (const int halvings : {0, 1, 1})
      copies.push_back(std::make_unique<Texture>(std::max(1, width >> halvings), std::max(1, height >> halvings), Texture::Kind::Target));
  }
  batch.Blur(copies);
  Use(batch, copies.back().get());
  batch.Quad(bounds, {0, 0, 1, 1}, batch.Tint({}));
  Use(batch, nullptr);
  batch.Quad(bounds, {}, batch.Tint(color));
}

void SpriteRenderer::Draw(Batch& batch, const Rect&) {
  if (!sprite || !TextureOf(*sprite)) return;
  const auto [width, height] = sprite->size;
  Use(batch, TextureOf(*sprite));
  Rect place{-width * sprite->pivot.x, -height * sprite->pivot.y, width, height};
  // Mirrors around the pivot through a negative width: 100 wide with pivot 0.25, the quad runs
  // from 25 to -75 instead of from -25 to 75.
  if (isFlipped) place = {-place.x, place.y, -width, height};
  const Rect& uv = sprite->uv;
  batch.Quad(place, uv, batch.Tint(color));
}

}  // namespace Engine
