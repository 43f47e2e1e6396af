/*
 * Checks how a message with readings is turned into text with spacing tags for the label.
 */
#include "scenario/adv_views.h"

#include <gtest/gtest.h>

using namespace Velnor;

// The widths fit 4em for a full-width character and 2em for V or a reading character. おきて takes
// 6em over the 4em of 掟: 1em goes before the word, and -5em returns over both.
TEST(AdvMessageWindow, WritesReadingsAboveTheirWords) {
  const std::string small = "<voffset=1.2em><size=50%><mspace=4em>", end = "</size></voffset></mspace>";
  const struct { std::string text, laidOut; } cases[] = {
      {"港の<ruby=おきて>掟</ruby>だ", "港の<space=1em>掟<space=-5em>" + small + "おきて" + end + "<space=0em>だ"},
      {"<ruby=しおさい>潮騒</ruby>", "<space=0em>潮騒<space=-8em>" + small + "しおさい" + end + "<space=0em>"},
      {"<ruby=ぶい>V</ruby>", "<space=1em>V<space=-3em>" + small + "ぶい" + end + "<space=0em>"},
      {"A\\nB/nC<b>D</b>", "A\nB\nCbD/b"},  // of other tags, only the brackets are removed
  };
  for (auto& [text, laidOut] : cases) EXPECT_EQ(AdvMessageWindow::LayOut(text), laidOut);
}
