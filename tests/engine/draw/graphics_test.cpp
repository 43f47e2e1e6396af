/*
 * Checks drawing by rendering small scenes offscreen and comparing the result, pixel by pixel,
 * with rows of letters. A test opens a pass with Begin(), records textures, clips and quads in the
 * fixture's batch, and calls Screen(), which draws the recorded list and reads the pixels back.
 * Nothing is drawn before that, so one batch can hold a pass for a texture and then one that shows
 * it. The number of draw calls is compared as well, because merging quads must not change what
 * covers what. The last test needs no screen and covers image files.
 */
#include "engine/draw/graphics.h"

#include <fstream>

#include "engine/base/error.h"
#include "engine/draw/batch.h"
#include "engine/draw/screen.h"

using namespace Engine;

namespace {

// Screen of 8 x 4 pixels. One unit is one pixel; the origin is the lower left corner.
struct GraphicsTest : ScreenTest {
  GraphicsTest() : ScreenTest(8, 4) {}

  static Projection Pixels(float width, float height) {
    // Column by column, with the translation in the last four numbers: x from 0 to width becomes
    // -1 to 1. With a width of 8, x = 6 gives 6 * 0.25 - 1 = 0.5.
    return {2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, 0, 0, -1, -1, 0, 1};
  }
  void Begin(const Texture* target = nullptr) {
    // A target gets a projection of its own size, so that one unit is one pixel there too. The
    // black background makes untouched pixels read as dots.
    batch.BeginPass(target, Color{0, 0, 0, 1}, target ? Pixels(float(target->width), float(target->height)) : Pixels(8, 4));
  }
  std::string Screen() {
    graphics->Draw(batch.List());
    return Letters(graphics->ReadScreen());
  }
  Batch batch;
  const Rect whole{0, 0, 1, 1};
  const Color32 white;
};

TEST_F(GraphicsTest, PutsImagesUprightOnScreenAndTarget) {
  const uint8_t pixels[] = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255};  // red, green; blue, white
  const Texture image(2, 2, Texture::Kind::Image, pixels);
  const Texture target(8, 4, Texture::Kind::Target);
  Begin(&target);
  batch.Use(&image);
  // The clip counts its rows from the top, unlike the quads: it keeps the upper three of four
  // rows. The image covers the lower two, so its blue and white row is cut off.
  batch.clip = {0, 0, 8, 3};
  batch.Quad({0, 0, 2, 2}, whole, white);
  // An empty rectangle means no clipping, not that nothing is drawn.
  batch.clip = {};
  Begin();
  batch.Use(&target);
  batch.Quad({0, 0, 8, 4}, whole, white);
  batch.Use(&image);
  batch.Quad({4, 2, 2, 2}, whole, white);
  EXPECT_EQ(Screen(),
            "....rg..\n"
            "....bw..\n"
            "rg......\n"
            "........\n");
}

TEST_F(GraphicsTest, BlursWhatIsAlreadyDrawn) {
  std::vector<std::unique_ptr<Texture>> copies;
  for (const int size : {4, 2}) copies.push_back(std::make_unique<Texture>(size, size / 2, Texture::Kind::Target));
  Begin();
  batch.Use(nullptr);
  batch.Quad({0, 0, 4, 4}, whole, Color32({1, 0, 0, 1}));
  batch.Quad({4, 2, 4, 2}, whole, Color32({0, 1, 0, 1}));
  // The first copy, 4 x 2 pixels, ends up holding the screen at half size, so one of its pixels
  // stands for 2 x 2. It is then drawn over the red lower left corner, without a new pass.
  batch.Blur(copies);
  batch.Use(copies[0].get());
  batch.Quad({0, 0, 4, 2}, whole, white);
  EXPECT_EQ(Screen(),
            "rrrrgggg\n"
            "rrrrgggg\n"
            "rrgg....\n"
            "rr......\n");
}

TEST_F(GraphicsTest, BlendsAndClipsShapesAndUpdatesTextures) {
  Texture glyphs(2, 1, Texture::Kind::Glyphs, "\0\0");
  // Sets the right one of two empty texels, so the blue quad below colours x = 1 and leaves x = 0
  // black.
  glyphs.Update(1, 0, 1, 1, "\xff");
  Begin();
  batch.clip = {1, 1, 4, 2};
  batch.Use(nullptr);
  batch.Quad({0, 0, 8, 4}, whole, Color32({1, 0, 0, 1}));
  batch.tint.a = 0.2f;
  batch.Quad({0, 0, 8, 4}, whole, batch.Tint({0, 0, 1, 1}));  // below 50 %: not visible in the result
  batch.tint.a = 1;
  Color32 light({0, 1, 0, 1});
  // Cleared after the conversion, so that the green itself stays. It is added to the red at x = 4,
  // and both together read as y.
  light.a = 0;  // additive blending
  batch.Quad({4, 0, 4, 4}, whole, light);
  batch.clip = {};
  batch.Use(&glyphs);
  batch.Quad({0, 0, 2, 1}, whole, Color32({0, 0, 1, 1}));
  EXPECT_EQ(Screen(),
            "........\n"
            ".rrry...\n"
            ".rrry...\n"
            ".b......\n");
  EXPECT_EQ(batch.List().calls.size(), 2u) << "shapes with the same texture and clip share a draw call";
}

TEST_F(GraphicsTest, QuadsWithTheSameTextureShareACallUnlessOverlapped) {
  const uint8_t green[] = {0, 255, 0, 255};
  const Texture icon(1, 1, Texture::Kind::Image, green);
  Begin();
  // The second background doesn't touch the first icon, so it can join the call of the first
  // background although it is recorded after that icon.
  for (const float row : {2.0f, 0.0f}) {  // a background with an icon on it
    batch.Use(nullptr);
    batch.Quad({0, row, 4, 2}, whole, Color32({1, 0, 0, 1}));
    batch.Use(&icon);
    batch.Quad({1, row, 2, 1}, whole, white);
  }
  EXPECT_EQ(batch.List().calls.size(), 2u);
  batch.Use(nullptr);
  // It covers x = 2 of both icons, so it must be drawn after them and needs a third call.
  batch.Quad({2, 0, 4, 4}, whole, Color32({0, 0, 1, 1}));  // over both icons
  batch.Use(&icon);
  // Clear of the blue rectangle, so it still joins the earlier icons. The next one overlaps blue
  // at x = 5 and would vanish beneath it there, which makes a fourth call.
  batch.Quad({7, 0, 1, 1}, whole, white);
  batch.Quad({5, 3, 2, 1}, whole, white);  // over the blue rectangle
  EXPECT_EQ(Screen(),
            "rrbbbgg.\n"
            "rgbbbb..\n"
            "rrbbbb..\n"
            "rgbbbb.g\n");
  EXPECT_EQ(batch.List().calls.size(), 4u);
}

TEST_F(GraphicsTest, OverridesReplaceMaterialProperties) {
  const auto shader = std::make_shared<Shader>(
      "uniform vec4 _Color; uniform float _Far; void main() { pixel = world.x < _Far ? _Color : vec4(0); }");
  Material material{shader, {}};
  material.properties.Set("_Color", Color{1, 0, 0, 1});
  // Pixel centres lie at 0.5, 1.5 and so on, so six pixels are left of 6. The green row ends there
  // too: what the overrides leave out comes from the material.
  material.properties.Set("_Far", 6.0f);
  Properties overrides;
  overrides.Set("_Color", Color{0, 1, 0, 1});
  Begin();
  batch.Use(nullptr, &material);
  batch.Quad({0, 3, 8, 1}, whole, white);
  batch.Use(nullptr, &material, &overrides);
  batch.Quad({0, 2, 8, 1}, whole, white);
  EXPECT_EQ(Screen(),
            "rrrrrr..\n"
            "gggggg..\n"
            "........\n"
            "........\n");
  EXPECT_THROW(Shader("void main() { pixel = nothing; }"), ContentError);
}

TEST_F(GraphicsTest, MasksAndFills) {
  const uint8_t left[] = {255, 255, 255, 255, 0, 0, 0, 0};
  Material mask{Shader::Find("AlphaMask"), {}}, tint{Shader::Find("Tint"), {}};
  mask.properties.Set("_MaskTex", std::make_shared<Texture>(2, 1, Texture::Kind::Image, left));
  // The inverse leads from world to mask coordinates: x from 2 to 6 becomes 0 to 1. The opaque
  // left half thus shows x = 2 and 3, and what lies outside the mask is hidden.
  mask.properties.Set("_MaskMatrix", Matrix::Place({2, 0, 0}, {}, {4, 4, 1}).Inverse());
  tint.properties.Set("_FillColor", Color{0, 0, 1, 1});
  Properties filled;
  filled.Set("_FillPhase", 1.0f);
  Begin();
  batch.Use(nullptr, &mask);
  batch.Quad({0, 2, 8, 2}, whole, white);
  batch.Use(nullptr, &tint);
  batch.Quad({0, 1, 8, 1}, whole, Color32({1, 0, 0, 1}));
  batch.Use(nullptr, &tint, &filled);
  batch.Quad({0, 0, 8, 1}, whole, Color32({1, 0, 0, 1}));
  EXPECT_EQ(Screen(),
            "..ww....\n"
            "..ww....\n"
            "rrrrrrrr\n"
            "bbbbbbbb\n");
}

TEST(Bitmap, PngRoundTripAndErrorsForBrokenFiles) {
  Bitmap image(2, 1);
  // The first pixel is half transparent, and its colours must come back unchanged rather than
  // multiplied by alpha.
  image.pixels = {128, 0, 64, 128, 10, 20, 30, 255};
  const std::string path = testing::TempDir() + "image_test.png";
  WritePng(image, path);
  std::ifstream in(path, std::ios::binary);
  std::vector<uint8_t> file(std::istreambuf_iterator<char>(in), {});
  EXPECT_EQ(ReadBitmap(file).pixels, image.pixels);
  // Half of the file still begins like a PNG, so the error has to come from the missing rest.
  file.resize(file.size() / 2);
  EXPECT_THROW(ReadBitmap(file), ContentError);
  EXPECT_THROW(ReadBitmap(std::vector<uint8_t>{0xFF, 0xD8, 0xFF, 0}), ContentError);
  EXPECT_THROW(ReadBitmap({}), ContentError);
}

}  // namespace
