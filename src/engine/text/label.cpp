/*
 * Draws marked-up text in three cached steps: Shape builds the layout when text or style have
 * changed, Place fits it into the bounds, and PickGlyphs chooses atlas glyphs for the current
 * scale. A step that runs again invalidates the later ones, so size, links and drawing can be
 * requested in any order. Letters are stored in pixels, and Draw scales its matrix to match.
 */
#include "engine/text/label.h"

#include "engine/base/utf8.h"
#include "engine/text/glyph_atlas.h"

namespace Engine {

static constexpr int maxGlyphSize = 400;  // in pixels; larger text is scaled up

void Label::Shape() {
  if (text == shapedText && shapedStyle == *this) return;
  shapedText = text;
  shapedStyle = *this;
  layout = TextLayout(text, *this);
  // Makes the next Place run even for the same bounds, which also clears the letters.
  placedIn.reset();
  measuredFor = -1;
}

void Label::Place(const Rect& bounds) {
  Shape();
  if (placedIn == bounds) return;
  layout.Place(bounds);
  placedIn = bounds;
  letters.clear();
}

Vec2 Label::PreferredSize(float width) {
  Shape();
  if (std::exchange(measuredFor, width) != width) measured = layout.Measure(width);
  return measured;
}

const TextLayout& Label::Placed() {
  Place(object->Frame().Bounds());
  return layout;
}

std::string Label::ShownText() const {
  const MarkedText marked = ReadMarkup(text, {}, hasTags);
  std::u32string shown;
  for (auto& character : marked.characters)
    if (character.code) shown += character.code;
  return ToUtf8(shown);
}

const std::string* Label::LinkAt(Vec2 screen) {
  const auto point = ToLocal(*object, screen);
  return point ? Placed().LinkAt(*point) : nullptr;
}

void Label::PickGlyphs() {
  pickedOutline = outline;
  letters.clear();
  for (auto& glyph : layout.Glyphs()) {
    const int pixels = std::clamp(ToInt(std::round(glyph.size * scale)), 1, maxGlyphSize);
    // Quarter pixels limit the number of outline widths in the atlas: 1.3 at scale 2 is 2.6 and
    // becomes 2.5.
    const float width = std::round(outline * scale * 4) / 4;
    letters.push_back({&FindGlyph(glyph.index, glyph.weight, pixels, 0),
                       width > 0 ? &FindGlyph(glyph.index, glyph.weight, pixels, width) : nullptr,
                       {std::round(glyph.position.x * scale), std::round(glyph.position.y * scale)},
                       glyph.character,
                       glyph.color});
  }
}

// Rounds the origin to a whole pixel.
static Vec3 Snap(Vec3 origin, float pixel) {
  // Positions count from the middle of the screen, which lies inside a pixel if the size is odd:
  // with a width of 1281, 10.2 pixels become 10.5.
  const auto snap = [pixel](float place, float middle) { return (std::round(place / pixel + middle) - middle) * pixel; };
  return {snap(origin.x, graphics->width / 2.0f), snap(origin.y, graphics->height / 2.0f), origin.z};
}

void Label::Draw(Batch& batch, const Rect& bounds) {
  Place(bounds);
  // A font size of 300 at 2 pixels per unit would need 600 pixels, so the scale is limited to 1.33
  // and the matrix enlarges the rest.
  const float wantedScale = std::min(batch.pixelsPerUnit, maxGlyphSize / std::max(fontSize, 1.0f));
  if (!(wantedScale > 0)) return;
  // Static text is aligned to the pixel grid. Text that moves or grows keeps its glyphs and isn't aligned, so that the motion is smooth.
  const bool isStatic = scale == 0 || (lastMatrix == batch.matrix && lastWantedScale == wantedScale);
  lastMatrix = batch.matrix;
  lastWantedScale = wantedScale;
  // Moving text gets new glyphs only when the old ones would be enlarged more than twofold. Once
  // it rests for a draw, it gets the exact scale.
  if (letters.empty() || outline != pickedOutline || (isStatic ? scale != wantedScale : scale * 2 < wantedScale)) {
    scale = wantedScale;
    PickGlyphs();
  }

  const Matrix place = batch.matrix;
  const float pixel = 1 / scale;
  batch.matrix = {place.x * pixel, place.y * pixel, place.z, place.origin};
  if (isStatic && place.x.y == 0 && place.y.x == 0) batch.matrix.origin = Snap(place.origin, place.y.Length() * pixel);

  const Texture* texture = nullptr;
  const auto draw = [&](bool isFace, Vec2 offset, const Color& tint) {
    for (const Letter& letter : letters) {
      if (letter.character >= visibleCharacters) break;
      AtlasGlyph& glyph = isFace || !letter.outline ? *letter.face : *letter.outline;
      if (!UseGlyph(*letter.face) || (letter.outline && !UseGlyph(*letter.outline))) continue;  // waits until both are in the atlas
      // UseGlyph may just have set the texture, so it is read only now.
      if (std::exchange(texture, glyph.texture) != glyph.texture) Use(batch, texture);
      const auto& [x, y, width, height] = glyph.place;
      // A letter's own color replaces the label's but is multiplied by its alpha, so that marked
      // text fades too.
      const Color own = isFace && letter.color ? *letter.color * Color{1, 1, 1, tint.a} : tint;
      batch.Quad({letter.pen.x + offset.x + x, letter.pen.y + offset.y + y, width, height}, glyph.uv, batch.Tint(own));
    }
  };
  const Color fade{1, 1, 1, color.a};
  if (shadow != Vec2()) draw(false, {std::round(shadow.x * scale), std::round(shadow.y * scale)}, shadowColor * fade);
  if (outline > 0) draw(false, {}, outlineColor * fade);
  draw(true, {}, color);
  batch.matrix = place;
}

}  // namespace Engine
