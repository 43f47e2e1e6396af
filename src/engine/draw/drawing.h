#pragma once
#include "engine/draw/canvas.h"

namespace Engine {

// One walk down the scenes. On its way each component adds what it shows, or changes what holds for all below it.
class Drawing {
 public:
  struct Scope {
    Matrix matrix;  // to the world
    Frame2D frame;
    const Canvas* canvas = nullptr;  // the outermost
    Vec3 canvasPlace;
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
  friend Picture TakePicture();
  friend std::vector<struct PointerTarget> GraphicsAt(Vec2 screen);

  struct Eye {
    const Camera* camera;  // none: over all cameras
    View view;
  };
  struct Item {
    Graphic* graphic;
    Scope scope;
  };
  struct Place {  // in the order in which one camera draws
    int sortingOrder;
    float distance;
    int item;
    bool operator<(const Place& other) const;
  };
  void Walk();
  void Visit(Object& object);
  bool Sees(const Eye& eye, const Item& item) const;
  void Sort(const Eye& eye);  // what it sees, into `order`
  void Draw();

  std::vector<Eye> eyes;  // the last one draws on top
  std::vector<Item> items;
  std::vector<Place> order;
  Batch batch, shown;  // shown: what the screen has
};

// A step of the frame. It draws only what the screen doesn't show yet, and under the driver only what somebody looks at.
void DrawFrame();

// What the screen shows now.
Picture TakePicture();

// The graphics under a point of the screen that take pointers, the topmost first.
struct PointerTarget {
  Ref<Graphic> graphic;
  bool isInteractable;  // otherwise the press ends here
};
std::vector<PointerTarget> GraphicsAt(Vec2 screen);

}  // namespace Engine
