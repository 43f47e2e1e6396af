/*
 * Draws a 5 x 5 image in different ways on an 8 x 4 screen and compares the pixels as letters. Its
 * corners and edges have several colours, so that a stretched, cut or flipped part shows in the
 * text. Shown() sets up a fresh batch for each picture and lets the caller add the drawing. The
 * sprite is shared within a test, so its borders must be set before a picture that depends on
 * them.
 */
#include "engine/draw/sprite.h"

#include "engine/draw/screen.h"

using namespace Engine;

namespace {

struct Images : ScreenTest {
  Images() : ScreenTest(8, 4) {
    Bitmap image(5, 5);
    const std::string letters = "rgggb" "gwwwg" "gwwwg" "gwwwg" "brrrg";
    for (size_t i = 0; i < letters.size(); ++i) {
      // The index holds the colour in bits, red 1, green 2 and blue 4: y is 3, so red and green
      // are set. Letters() uses the same table the other way round.
      const size_t color = std::string(".rgybpcw").find(letters[i]);
      for (size_t channel = 0; channel < 3; ++channel) image.pixels[4 * i + channel] = color >> channel & 1 ? 255 : 0;
      image.pixels[4 * i + 3] = 255;
    }
    // A copy of its own, as the tests change its borders.
    sprite = std::make_shared<Sprite>(*Sprite::From(image));
  }
  std::string Shown(const auto& draw) {
    Batch batch;
    batch.BeginPass(nullptr, Color{0, 0, 0, 1}, {0.25f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0, 0, -1, -1, 0, 1});
    batch.Use(sprite->texture.get());
    draw(batch);
    graphics->Draw(batch.List());
    return Letters(graphics->ReadScreen());
  }
  std::shared_ptr<Sprite> sprite;
};

TEST_F(Images, StretchSliceFillAndTile) {
  const Borders sliced{1, 1, 1, 1};
  const Fill left{FillDirection::Horizontal, 0.5f}, top{FillDirection::Vertical, 0.25f, true}, none{FillDirection::Radial, -1};
  // At its own size the image loses its top row, as the screen is 4 high. A fill cuts the finished
  // layout rather than squeezing it: half of 8 columns shows the left border and three of the six
  // middle columns.
  const struct { const char* name; Borders borders; Rect place; Fill fill; const char* shown; } cases[] = {
      {"own size", {}, {0, 0, 5, 5}, {}, "gwwwg...\ngwwwg...\ngwwwg...\nbrrrg...\n"},
      {"borders keep their size", sliced, {0, 0, 8, 4}, {}, "rggggggb\ngwwwwwwg\ngwwwwwwg\nbrrrrrrg\n"},
      {"from the left", sliced, {0, 0, 8, 4}, left, "rggg....\ngwww....\ngwww....\nbrrr....\n"},
      {"from the top", sliced, {0, 0, 8, 4}, top, "rggggggb\n........\n........\n........\n"},
      {"nothing", {}, {0, 0, 8, 4}, none, "........\n........\n........\n........\n"},
  };
  for (auto& [name, borders, place, part, shown] : cases) {
    sprite->borders = borders;
    EXPECT_EQ(Shown([&](Batch& batch) { DrawImage(batch, sprite.get(), place, Color32(), part); }), shown) << name;
  }
  sprite->borders = {};
  // Tiles start at the lower left corner, x = 1 and y = -4. The lower tiles end at y = 1, so their
  // top row is the lowest one visible, and the right ones are cut off at x = 8.
  EXPECT_EQ(Shown([&](Batch& batch) { DrawTiles(batch, sprite.get(), {1, -4, 7, 8}, Color32()); }),
            ".gwwwggw\n.gwwwggw\n.brrrgbr\n.rgggbrg\n");
  // The borders need 8 pixels and the rectangle has 2, so they have to be squeezed into it.
  sprite->borders = {4, 0, 4, 0};
  EXPECT_EQ(Shown([&](Batch& batch) { DrawImage(batch, sprite.get(), {0, 0, 2, 4}, Color32()); }).substr(0, 9), "gg......\n")
      << "narrower than its borders";
}

TEST_F(Images, RadialFillIsClockwise) {
  const auto shown = [&](float amount, bool isReversed) {
    return Shown([&](Batch& batch) {
      batch.Use(nullptr);
      DrawImage(batch, nullptr, {0, 0, 8, 4}, Color32(), {FillDirection::Radial, amount, isReversed});
    });
  };
  // The fill starts at the top, so a quarter covers the upper right. Reversed, half of it covers
  // the left side.
  EXPECT_EQ(shown(0.25f, false), "....wwww\n....wwww\n........\n........\n");
  EXPECT_EQ(shown(0.75f, false), "....wwww\n....wwww\nwwwwwwww\nwwwwwwww\n");
  EXPECT_EQ(shown(0.5f, true), "wwww....\nwwww....\nwwww....\nwwww....\n");
  EXPECT_EQ(shown(1, false), "wwwwwwww\nwwwwwwww\nwwwwwwww\nwwwwwwww\n");
}

}  // namespace
