#include "engine/text/glyph_atlas.h"

#include <map>
#include <tuple>

#include "engine/core/clock.h"

namespace Engine {
namespace {

constexpr int pageWidth = 2048, pageHeight = 512;  // 1 MB per page
constexpr int cellStep = 8;         // cells are squares whose sizes are multiples of this
constexpr double keptFor = 10;      // seconds since its last use, after which a glyph may be replaced
constexpr double perFrame = 0.004;  // seconds that rendering new glyphs may take in a frame

struct Cell {
  Texture* page;
  int x, y;
  AtlasGlyph* glyph = nullptr;
};

struct Atlas {
  static constexpr int full = 1 << 20;  // value of `nextRow` without a page
  std::map<std::tuple<uint32_t, Weight, int, float>, AtlasGlyph> glyphs;
  std::vector<std::unique_ptr<Texture>> pages;
  int nextRow = full;  // start of the free part of the last page
  std::map<int, std::vector<Cell>> cells;  // by their size

  const Graphics* device = nullptr;
  double frame = -1, spent = 0;  // time of the last frame with new glyphs; seconds that they took

  // Resets the atlas for a new graphics device: the textures of the old one are lost.
  void Reset() {
    device = graphics.get();
    cells.clear();
    nextRow = full;
    for (auto& [_, glyph] : glyphs) glyph.texture = nullptr;
  }

  // Returns the cell of a glyph that hasn't been used for a while, or a new cell.
  Cell& FreeCell(int size) {
    std::vector<Cell>& all = cells[size];
    const auto lastUse = [](const Cell& cell) { return cell.glyph ? cell.glyph->lastUse : -keptFor; };
    const auto oldest = std::ranges::min_element(all, {}, lastUse);
    if (oldest != all.end() && unscaledClock.Now() - lastUse(*oldest) >= keptFor) return *oldest;

    if (nextRow == full || nextRow + size > pages.back()->height) {
      pages.push_back(std::make_unique<Texture>(pageWidth, std::max(pageHeight, size), Texture::Kind::Glyphs));
      nextRow = 0;
    }
    const size_t first = all.size();
    for (int x = 0; x + size <= pageWidth; x += size) all.push_back({pages.back().get(), x, nextRow});
    nextRow += size;
    return all[first];
  }
};
Atlas& atlas = *new Atlas;

}  // namespace

AtlasGlyph& FindGlyph(uint32_t index, Weight weight, int size, float outline) {
  return atlas.glyphs.try_emplace({index, weight, size, outline}, AtlasGlyph{index, weight, size, outline}).first->second;
}

bool UseGlyph(AtlasGlyph& glyph) {
  if (atlas.device != graphics.get()) atlas.Reset();
  const double now = unscaledClock.Now();
  glyph.lastUse = now;
  if (glyph.texture) return true;
  if (std::exchange(atlas.frame, now) != now) atlas.spent = 0;
  if (atlas.spent > perFrame) return false;

  const double start = RealTime();
  const GlyphBitmap bitmap = DrawGlyph(glyph.index, glyph.weight, glyph.size, glyph.outline);
  const int width = bitmap.width + 2, height = bitmap.height + 2;  // an empty pixel on each side keeps the edges of moving text smooth
  const int size = (std::max(width, height) + cellStep - 1) / cellStep * cellStep;
  Cell& cell = atlas.FreeCell(size);
  if (cell.glyph) cell.glyph->texture = nullptr;
  cell.glyph = &glyph;
  std::vector<uint8_t> pixels(size_t(size) * size);
  for (int y = 0; y < bitmap.height; ++y) {
    std::copy_n(&bitmap.pixels[size_t(y) * bitmap.width], bitmap.width, &pixels[size_t(y + 1) * size + 1]);
  }
  cell.page->Update(cell.x, cell.y, size, size, pixels.data());
  glyph.texture = cell.page;
  glyph.place = {bitmap.left - 1.0f, bitmap.top + 1.0f - height, float(width), float(height)};
  const float across = 1.0f / pageWidth, down = 1.0f / cell.page->height;
  glyph.uv = {cell.x * across, cell.y * down, width * across, height * down};
  atlas.spent += RealTime() - start;
  return true;
}

}  // namespace Engine
