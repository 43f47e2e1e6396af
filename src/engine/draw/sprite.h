#pragma once
#include "engine/base/named_enum.h"
#include "engine/core/lifetime.h"
#include "engine/draw/batch.h"

namespace Engine {

struct Borders {
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Borders&) const = default;
};

// Image that can be drawn: a region of a texture.
struct Sprite {
  std::string name;
  std::shared_ptr<Texture> texture;
  Rect uv{0, 0, 1, 1};  // from the upper left corner, 0 to 1
  Vec2 size;            // native size, in units
  Borders borders;      // nine-slice borders, in units
  Vec2 pivot{0.5f, 0.5f};

  // Returns an image by its path in content/images/, without extension. If it doesn't exist, logs an error and returns null. Its atlas
  // page is loaded with the first sprite and freed with the last.
  static std::shared_ptr<const Sprite> Find(const std::string& name);
  static Task<std::shared_ptr<const Sprite>> Load(std::string name);  // loads the page on a worker thread
  static bool Exists(const std::string& name);
  static std::shared_ptr<const Sprite> From(const Bitmap& image);
};
bool FromText(const std::string& text, std::shared_ptr<const Sprite>& sprite);  // for layouts

// Loads the atlas pages of these images on worker threads. While the result is kept alive, Sprite::Find needs no file access for them.
Task<std::vector<std::shared_ptr<Texture>>> LoadPages(std::vector<std::string> names);

// Adapts the resolution of all loaded pages to the screen: small screens use reduced images, to save memory. Called in every frame; after
// a resize it reloads them in the background.
void UpdateTextureResolution();

// Visible part of an image, for gauges and countdown rings.
NAMED_ENUM(FillDirection, Whole, Horizontal, Vertical, Radial)  // all of it; from the left; from the bottom; clockwise from the top
struct Fill {
  FillDirection direction = FillDirection::Whole;
  float amount = 1;
  bool isReversed = false;
};
bool FromText(const std::string& text, Fill& fill);  // "Horizontal", "Radial reversed"

// Draws a sprite in a rectangle; null: a plain color. The borders keep their size, except with a radial fill.
void DrawImage(Batch& batch, const Sprite* sprite, const Rect& place, Color32 color, const Fill& fill = {});
// Tiles the rectangle with the sprite in its native size, from the lower left corner.
void DrawTiles(Batch& batch, const Sprite* sprite, const Rect& place, Color32 color);

}  // namespace Engine
