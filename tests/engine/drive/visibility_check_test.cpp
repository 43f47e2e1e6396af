/*
 * Builds a small interface and changes it step by step, comparing what FindHiddenContent()
 * reports. A longer text and a moved object give one message each, in the order of the objects;
 * shrinking text and a scroll area clear both again.
 */
#include "engine/drive/visibility_check.h"

#include <gmock/gmock.h>

#include "engine/core/frame.h"
#include "engine/draw/screen.h"
#include "engine/scene/scenes.h"
#include "engine/text/label.h"
#include "engine/ui/scroll_area.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(VisibilityCheckTest, ReportsHiddenContentAndUnreadableText) {
  // testing::Test is abstract, so TestBody() has to be defined. The local object keeps the screen
  // set up until the end of the function, after the last frame.
  struct Screen : ScreenTest {
    Screen() : ScreenTest(1334, 750) {}
    void TestBody() override {}
  } screen;
  Object& canvas = Object::Create("screen", &Scenes::Persistent());
  canvas.Add<Canvas>().mode = CanvasMode::Overlay;

  auto& damage = Object::Create("damage", &canvas).Add<Label>();
  damage.object->SetSize({60, 40});
  damage.text = "9999";
  Object& log = Object::Create("log", &canvas);
  auto& line = Object::Create("line", &log).Add<Image>();
  line.object->SetSize({300, 30});
  EXPECT_THAT(FindHiddenContent(), ElementsAre());

  damage.text = "14875";
  // Positions count from the middle, so the right edge is at 667 and the line, 300 wide, is wholly
  // beyond it.
  log.transform.position.x = 900;
  EXPECT_THAT(FindHiddenContent(), ElementsAre(HasSubstr("damage is too small for \"14875\""), HasSubstr("log/line is outside")));

  damage.wraps = false;
  EXPECT_THAT(FindHiddenContent(), ElementsAre(HasSubstr("damage"), HasSubstr("line"))) << "the text is larger than its box";
  damage.overflow = Overflow::Shrink;
  log.Add<ScrollArea>();
  EXPECT_THAT(FindHiddenContent(), ElementsAre());
  canvas.Destroy();
  RunFrame(0);
}
