#pragma once
#include "engine/base/named_enum.h"
#include "engine/core/living.h"
#include "engine/draw/batch.h"

namespace Engine {

struct Borders {
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Borders&) const = default;
};

// A picture that can be drawn: a piece of a texture.
struct Sprite {
  std::string name;
  std::shared_ptr<Texture> texture;
  Rect uv{0, 0, 1, 1};  // from the upper left corner, in parts of the texture
  Vec2 size;            // as it was drawn, in units
  Borders borders;      // keep their size when it is stretched, in units
  Vec2 pivot{0.5f, 0.5f};

  // One of content/pictures/, by its path there without the ending; none, with a line in the log, when there is none. Its page
  // is read when the first of its pictures is asked for, and goes with the last.
  static std::shared_ptr<const Sprite> Find(const std::string& name);
  static Task<std::shared_ptr<const Sprite>> Load(std::string name);  // reads the page on a worker
  static bool Exists(const std::string& name);
  static std::shared_ptr<const Sprite> From(const Picture& picture);
};
bool FromText(const std::string& text, std::shared_ptr<const Sprite>& sprite);  // for layouts

// Reads the pages of all these pictures on workers. As long as they are held, Find has the pictures at once.
Task<std::vector<std::shared_ptr<Texture>>> LoadPages(std::vector<std::string> names);

// A small screen gets pictures of half the size, a quarter of the memory. When it has grown, this has them read again.
void KeepSharp();

// How much of an image is there: a gauge, a ring that runs out.
NAMED_ENUM(FillDirection, Whole, Horizontal, Vertical, Radial)  // from the left, from the bottom, clockwise from the top
struct Fill {
  FillDirection direction = FillDirection::Whole;
  float amount = 1;
  bool isReversed = false;
};
bool FromText(const std::string& text, Fill& fill);  // "Horizontal", "Radial reversed"

// Fills a rectangle with a picture; none gives a plain one. Borders keep their size, except in a radial image.
void DrawImage(Batch& batch, const Sprite* sprite, const Rect& place, Color32 color, const Fill& fill = {});
// Repeats it at its own size, from the lower left corner.
void DrawTiles(Batch& batch, const Sprite* sprite, const Rect& place, Color32 color);

}  // namespace Engine
