#pragma once
#include "engine/draw/canvas.h"

namespace Engine {

// Traversal of all active objects that collects what to draw. Each component adds a camera or graphic, or changes the state that its
// descendants inherit.
class Drawing {
 public:
  struct Scope {  // state that descendants inherit
    Matrix matrix;  // to the world
    Frame2D frame;
    const Canvas* canvas = nullptr;  // outermost canvas above the object; null: none
    Vec3 canvasPlace;  // position of that canvas, for depth sorting
    int sortingOrder = 0;
    float alpha = 1;
    PixelRect clip;
    bool takesPointers = true, isInteractable = true;
  };
  Scope scope;

  void Add(const Camera& camera);
  void Add(Graphic& graphic);

 private:
  friend void DrawFrame();
  friend Bitmap TakeScreenshot();
  friend std::vector<struct PointerTarget> GraphicsAt(Vec2 screen);

  struct CameraView {
    const Camera* camera;  // null: overlay canvases, in front of all cameras
    View view;
  };
  struct Item {
    Graphic* graphic;
    Scope scope;
  };
  struct SortKey {  // drawing order for one camera
    int sortingOrder;
    float distance;  // from the camera, in 1/1024 units
    int item;
    bool operator<(const SortKey& other) const;
  };
  void Walk();
  void Visit(Object& object);
  bool Sees(const CameraView& cameraView, const Item& item) const;
  void Sort(const CameraView& cameraView);  // fills `order` with the items that this camera renders
  void Draw();

  std::vector<CameraView> cameraViews;  // in drawing order, the topmost last
  std::vector<Item> items;
  std::vector<SortKey> order;
  Batch batch, shown;  // shown: the last one that was rendered
};

// Step of the frame loop. Renders the active scenes if the image has changed; scripted runs render only in TakeScreenshot().
void DrawFrame();

// Renders the current state and returns the screen's pixels.
Bitmap TakeScreenshot();

// Graphic under a pointer.
struct PointerTarget {
  Ref<Graphic> graphic;
  bool isInteractable;  // false: blocks the press without a reaction
};
// Returns the graphics at a screen position (in pixels from the lower left corner) that accept pointer events, topmost first.
std::vector<PointerTarget> GraphicsAt(Vec2 screen);

}  // namespace Engine
