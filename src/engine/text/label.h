#pragma once
#include "engine/draw/canvas.h"
#include "engine/text/text_layout.h"

namespace Engine {

struct AtlasGlyph;

// Text in the object's rectangle. Changed fields take effect immediately, also for measurements; the layout is updated only when needed.
class Label : public Graphic, public TextStyle, public IMeasured {
 public:
  std::string text;
  int visibleCharacters = std::numeric_limits<int>::max();  // tags don't count
  float outline = 0;  // width; 0: none
  Color outlineColor{0, 0, 0, 1};
  Vec2 shadow;        // offset; 0,0: none
  Color shadowColor{0, 0, 0, 1};
  LAYOUT_OF(Graphic, Label, text, fontSize, weight, align, verticalAlign, overflow, lineSpacing, letterSpacing, wraps, hasTags,
            outline, outlineColor, shadow, shadowColor);

  Label() { takesPointers = false; }
  Vec2 PreferredSize(float width = TextLayout::unlimited) override;
  const TextLayout& Placed();              // layout in the object's rectangle, in local space
  std::string ShownText() const;           // without its tags
  const std::string* LinkAt(Vec2 screen);  // id of the link at a screen position; null: none
  void Draw(Batch& batch, const Rect& bounds) override;

 private:
  struct Letter {
    AtlasGlyph* face;
    AtlasGlyph* outline;  // null: no outline
    Vec2 pen;             // in whole pixels, relative to the object's position
    int character;
    std::optional<Color> color;
  };
  void Shape();
  void Place(const Rect& bounds);
  void PickGlyphs();

  std::string shapedText;
  TextStyle shapedStyle;
  std::optional<Rect> placedIn;
  float measuredFor = -1;  // width that `measured` was calculated for
  Vec2 measured;
  TextLayout layout;

  std::vector<Letter> letters;  // empty: glyphs not chosen yet
  float scale = 0;              // pixels per unit that they were chosen for
  float pickedOutline = 0;
  Matrix lastMatrix;
  float lastWantedScale = 0;    // pixels per unit in the last frame; `scale` follows it once the text is static
};

}  // namespace Engine
