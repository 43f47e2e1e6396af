/*
 * Draws a label on an otherwise empty screen and compares screenshots, either pixel by pixel or by
 * their total brightness. Look() runs a frame before it takes the picture; TakeScreenshot() alone
 * shows the label without that frame's work.
 */
#include "engine/text/label.h"

#include <numeric>

#include "engine/base/utf8.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/draw/drawing.h"
#include "engine/scene/scenes.h"
#include "engine/draw/screen.h"

using namespace Engine;

struct LabelTest : ScreenTest {
  LabelTest() : ScreenTest(300, 200) {
    isDriven = true;
    screen.Add<Canvas>().mode = CanvasMode::Overlay;
    label.fontSize = 60;
  }
  // The extra frame runs after Destroy() and before isDriven is reset, so the removal is processed
  // while the test still drives the frames.
  ~LabelTest() override {
    screen.Destroy();
    RunFrame(0);
    isDriven = false;
  }
  std::vector<uint8_t> Look() {
    RunFrame(1 / 60.0f);
    return TakeScreenshot().pixels;
  }
  // The 0L makes the sum a long; with a plain 0 it would be added up as int.
  static long Light(const std::vector<uint8_t>& pixels) { return std::accumulate(pixels.begin(), pixels.end(), 0L); }

  // Must stay above `label`, which is created as its child.
  Object& screen = Object::Create("screen", &Scenes::Persistent());
  Label& label = Object::Create("label", &screen).Add<Label>();
};

TEST_F(LabelTest, ChangedFieldsTakeEffectImmediately) {
  const long nothing = Light(Look());
  label.text = "夜の雨";
  // Three characters of 60 each. At size 30, the same text measures 90.
  EXPECT_FLOAT_EQ(label.PreferredSize().x, 180);
  const long all = Light(Look());
  label.visibleCharacters = 1;
  const long one = Light(Look());
  // A number above the length of the text shows all of it.
  label.visibleCharacters = 99;
  EXPECT_EQ(Light(Look()), all);
  EXPECT_GT(all, one);
  EXPECT_GT(one, nothing);
  label.fontSize = 30;
  EXPECT_FLOAT_EQ(label.PreferredSize().x, 90);
  EXPECT_LT(Light(Look()), all);
  label.visibleCharacters = 0;
  EXPECT_EQ(Light(Look()), nothing);
}

TEST_F(LabelTest, IsAlignedToWholePixels) {
  label.text = "路地";
  const auto sharp = Look();
  Transform& transform = label.object->transform;
  transform.position.x = 0.3f;
  EXPECT_NE(TakeScreenshot().pixels, sharp);  // not aligned to whole pixels while it moves
  // The label has stopped moving by this frame, so the 0.3 is rounded away and the picture equals
  // the first.
  EXPECT_EQ(Look(), sharp);
}

// More glyphs than the atlas can hold: those not used for some time are removed, and drawn again when needed.
TEST_F(LabelTest, ShowsEvictedGlyphsAgain) {
  label.text = "雨の夜";
  const auto before = Look();
  // Twelve rounds of 100 new characters. Each lasts a full second, so the glyphs of earlier rounds
  // go unused for long enough to be removed.
  for (char32_t first = U'一'; first < U'一' + 1200; first += 100) {
    std::u32string characters;
    for (char32_t i = 0; i < 100; ++i) characters += first + i;
    label.text = ToUtf8(characters);
    RunFrame(1);
    TakeScreenshot();
  }
  label.text = "雨の夜";
  EXPECT_EQ(Look(), before);
}
