/*
 * Walks the active objects of the scenes, collects cameras and graphics, and turns them into one
 * batch per frame. Walk() must come first, because it rebuilds the lists that Sort() and Draw()
 * read; Sort() then refills `order` for one camera at a time. Rendering and pointer lookup share
 * this path, so the lookup reverses exactly the order in which things are drawn.
 */
#include "engine/draw/drawing.h"

#include "engine/core/clock.h"
#include "engine/draw/sprite.h"
#include "engine/scene/scenes.h"

namespace Engine {

static Drawing& drawing = *new Drawing;

void Drawing::Add(const Camera& camera) {
  // A camera goes behind those of equal depth in the list, so the later one draws on top.
  const auto above = std::ranges::upper_bound(cameraViews, camera.depth, {}, [](auto& one) { return one.camera->depth; });
  cameraViews.insert(above, {&camera, camera.View()});
}

// The item keeps a copy of the scope, as Visit() goes on changing it for other objects.
void Drawing::Add(Graphic& graphic) { items.push_back({&graphic, scope}); }

void Drawing::Walk() {
  cameraViews.clear();
  items.clear();
  for (Object* root : Scenes::All()) {
    scope = {};
    Visit(*root);
  }
  cameraViews.push_back({nullptr, View::OfScreen()});
}

void Drawing::Visit(Object& object) {
  if (!object.IsActive()) return;
  const Scope outer = scope;
  // Needs the parent's frame, so it has to come before the frame is replaced.
  scope.matrix = scope.matrix * scope.frame.MatrixOf(object.transform);
  scope.frame = scope.frame.Of(object.transform);
  const std::size_t own = items.size();
  for (Component* component : object.Components()) {
    if (component->IsRunning()) component->OnDraw(*this);
  }
  // Must run before the children are visited: until then, the items from `own` on belong to this
  // object alone.
  for (std::size_t i = own; i < items.size(); ++i) items[i].scope.alpha = scope.alpha;  // a CanvasGroup may come after the graphic
  for (Object* child : object.Children()) Visit(*child);
  scope = outer;
}

// Outside mode World the canvas's camera decides and layers don't matter. A canvas without a
// camera matches the null entry that Walk() adds last.
bool Drawing::Sees(const CameraView& cameraView, const Item& item) const {
  const Canvas* canvas = item.scope.canvas;
  if (canvas && canvas->mode != CanvasMode::World) return canvas->camera.Get() == cameraView.camera;
  return cameraView.camera && cameraView.camera->layers.Has(item.graphic->object->layer);
}

// Lower sorting orders come first, then farther items. The item index settles ties, which
// std::sort would otherwise leave in any order.
bool Drawing::SortKey::operator<(const SortKey& other) const {
  return std::tuple(sortingOrder, -distance, item) < std::tuple(other.sortingOrder, -other.distance, other.item);
}

void Drawing::Sort(const CameraView& cameraView) {
  order.clear();
  for (const Item& item : items) {
    if (!Sees(cameraView, item)) continue;
    // All graphics of a canvas have its distance. Distances are rounded, so that objects in one plane are drawn in the order of the tree.
    const Vec3 place = item.scope.canvas ? item.scope.canvasPlace : item.graphic->SortPosition(item.scope.matrix);
    const float distance = std::round(cameraView.view.toCamera.Point(place).z * 1024);
    order.push_back({item.scope.sortingOrder + item.graphic->sortingOrder, distance, static_cast<int>(&item - items.data())});
  }
  std::sort(order.begin(), order.end());
}

void Drawing::Draw() {
  batch.Clear();
  batch.BeginPass(nullptr, Color{0, 0, 0, 1}, {});
  for (const CameraView& cameraView : cameraViews) {
    Sort(cameraView);
    const Camera* camera = cameraView.camera;
    const bool clears = camera && camera->clears;
    if (order.empty() && !clears) continue;
    batch.BeginPass(camera ? camera->target.get() : nullptr, clears ? std::optional(camera->background) : std::nullopt,
                    cameraView.view.ToScreen());
    for (const SortKey& key : order) {
      const auto& [graphic, at] = items[key.item];
      batch.tint = graphic->tint * Color{1, 1, 1, at.alpha};
      // Nothing would be visible. GraphicsAt() has no such test, so transparent graphics still
      // accept pointers.
      if (batch.tint.a * graphic->color.a <= 0) continue;
      batch.matrix = at.matrix;
      batch.clip = at.clip;
      // Dividing by 1024 turns the sort key's distance back into world units.
      batch.pixelsPerUnit = at.matrix.y.Length() / cameraView.view.UnitsPerPixel(key.distance / 1024);
      LogExceptions([&] { graphic->Draw(batch, at.frame.Bounds()); });
    }
  }
}

void DrawFrame() {
  UpdateTextureResolution();
  drawing.Walk();
  drawing.Draw();
  // The batch is built even if it isn't rendered, because comparing it with the last one is how a
  // change is noticed.
  if (isDriven || graphics->isHidden || (!graphics->isStale && drawing.batch.List().ShowsTheSame(drawing.shown.List()))) return;
  graphics->isStale = false;
  graphics->Draw(drawing.batch.List());
  // Keeps the rendered batch for the next comparison; the old one is cleared and refilled by the
  // next Draw().
  std::swap(drawing.batch, drawing.shown);
}

Bitmap TakeScreenshot() {
  UpdateTextureResolution();
  drawing.Walk();
  drawing.Draw();
  graphics->Draw(drawing.batch.List());
  return graphics->ReadScreen();
}

std::vector<PointerTarget> GraphicsAt(Vec2 screen) {
  std::vector<PointerTarget> found;
  drawing.Walk();
  // Clips count rows from the top: with a height of 750, the lowest row is 749.
  const int x = FloorToInt(screen.x), y = graphics->height - 1 - FloorToInt(screen.y);
  for (auto cameraView = drawing.cameraViews.rbegin(); cameraView != drawing.cameraViews.rend(); ++cameraView) {
    if (cameraView->camera && cameraView->camera->target) continue;
    drawing.Sort(*cameraView);
    for (auto key = drawing.order.rbegin(); key != drawing.order.rend(); ++key) {
      const auto& [graphic, at] = drawing.items[key->item];
      if (!graphic->takesPointers || !at.takesPointers || !at.clip.Contains(x, y)) continue;
      const auto point = cameraView->view.ScreenToLocal(screen, at.matrix);
      // IsHit() is asked only for points inside the rectangle. A graphic that two cameras show can
      // be listed twice.
      if (point && at.frame.Bounds().Contains(*point) && graphic->IsHit(*point)) found.push_back({graphic, at.isInteractable});
    }
  }
  return found;
}

}  // namespace Engine
