/*
 * Starts a staggered entrance of list rows and scrolls the list while it runs. The entrance must
 * finish with fully visible rows, without moving rows which the list has placed elsewhere in the
 * meantime.
 */
#include "ui/ui_direction.h"

#include "core/game_test.h"
#include "engine/draw/canvas.h"
#include "framework/infinite_scroll_view.h"

namespace {

struct Row : ViewBase {
  LAYOUT_OF(ViewBase, Row);
};
using Entrance = GameTest;

TEST_F(Entrance, KeepsPositionsSetByTheList) {
  Write("scenes/Home",
        "Camera camera\nCanvas canvas camera=camera\n"
        "  UIDirection entrance list=list gap=0.1 duration=0.2\n"
        "  ScrollArea list content=rows anchor=TopLeft size=200,200\n    + InfiniteScrollView instantateItemCount=3\n"
        "    Object rows anchor=FillTop\n      Object row anchor=Top size=200,100\n        + Row\n");
  Scenes::LoadOnly("Home");
  Play(0.1f);
  const auto list = Scenes::Find("Home")->Find("list")->Get<InfiniteScrollView>();
  list->Refresh(std::vector<int>(9));
  Scenes::Find("Home")->Find("entrance")->Get<UIDirection>()->Play().Forget();
  // Rows start 0.1 apart and take 0.2 each, so the first is furthest along, the second has just
  // begun and the third is still waiting.
  Play(0.15f);
  const std::vector<Ref<Object>> rows = list->Items();
  const auto alpha = [&](int row) { return rows[row]->Get<CanvasGroup>()->alpha; };
  EXPECT_GT(alpha(0), alpha(1));
  EXPECT_GT(alpha(1), alpha(2));
  list->ScrollTo(5);  // the objects of the first rows are reused for later ones
  Play(0.5f);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(alpha(i), 1);
    // After scrolling, the three objects show rows 4 to 6, each 100 high, at -400, -500 and -600.
    EXPECT_FLOAT_EQ(list->Items()[i]->transform.position.y, -100.0f * static_cast<float>(4 + i));
  }
}

}  // namespace
