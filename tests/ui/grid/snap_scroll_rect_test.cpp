/*
 * Simulates drags on a scroll area with whole pages and logs the page index each time a movement
 * finishes. The first test covers snapping, flicks and wrapping, the second the automatic turning
 * of pages. Play runs time forward and returns the indexes logged meanwhile, so an empty string
 * means that no movement finished. Each step begins on the page where the last one ended.
 */
#include "ui/grid/snap_scroll_rect.h"

#include "core/game_test.h"
#include "engine/core/clock.h"

namespace {

struct Page : ViewBase {
  LAYOUT_OF(ViewBase, Page);
};

class Pages : public GameTest {
 protected:
  Ref<SnapScrollRect> Open(const std::string& movement, const std::string& more = "") {
    // The area is 200 wide and its content 1000, so there are five pages, and their positions are
    // 0.25 apart.
    Write("scenes/Home", "Camera camera\nCanvas canvas camera=camera\n"
                         "  SnapScrollRect area content=pages horizontal=true vertical=false movement=" + movement +
                         " anchor=BottomLeft size=200,100\n    + Image\n" + more +
                         "    Object pages anchor=TopLeft size=1000,100\n      Object page anchor=TopLeft size=200,100\n        + Page\n");
    Scenes::LoadOnly("Home");
    Play(0.1f);
    const auto area = Scenes::Find("Home")->Find("area")->Get<SnapScrollRect>();
    area->Setup(5);
    area->OnFinishEvent().Subscribe([=] { LogEvent(std::to_string(*area->Index())); }).AddTo(*area);
    return area;
  }
  // The finger moves evenly for the given frames and then holds still for the rest frames, so that
  // its speed at release is zero.
  static void Drag(float by, int frames, int rest = 0) {
    Input::Press(0, {100, 50});
    for (int i = 0; i <= frames + rest; ++i) {
      Run(0.02f);
      Input::Move(0, {100 + by * static_cast<float>(std::min(i, frames)) / static_cast<float>(frames), 50});
    }
    Input::Release(0);
    Run(0.02f);
  }
};

TEST_F(Pages, SnapToAWholePage) {
  const auto area = Open("Elastic");
  // Position 0.6 is 480 of the 800 units that can be scrolled. Dragging back by 15 leaves 465,
  // which is closer to page 2 at 400 than to page 3 at 600.
  area->SetPosition({0.6f, 0});
  Drag(15, 15);
  EXPECT_EQ(Play(0.3f), "2");
  EXPECT_FLOAT_EQ(area->Position().x, 0.5f);
  Drag(-60, 3);
  EXPECT_EQ(Play(1.1f), "3") << "a flick turns the page";
  Drag(-60, 3, 10);
  EXPECT_EQ(Play(0.3f), "3") << "no flick if the finger rests before its release";
  area->MoveNext();
  Play(0.2f);
  Drag(100, 3);
  EXPECT_EQ(Play(1.1f), "3") << "a drag interrupts the movement to page 4";
  // Pages count from 0 to 4, so 5 is one past the last.
  area->MoveAt(5);
  EXPECT_EQ(Play(1.1f), "0") << "the first page follows the last";
  Drag(100, 3);
  EXPECT_EQ(Play(1.1f), "0") << "a drag doesn't wrap around";
  EXPECT_FLOAT_EQ(area->Position().x, 0);
}

TEST_F(Pages, AdvanceAutomaticallyUnlessTouched) {
  const auto area = Open("Unrestricted", "    + VelnorScrollView itemPrototype=page autoScrollType=Common\n");
  const auto list = area->object->Get<VelnorScrollView>();
  list->Refresh(std::vector<int>(3));
  // Slowing the game down must not slow the pages: the first turn still comes within 7.4 seconds.
  timeScale = 0.5f;
  EXPECT_EQ(Play(4.9f), "");
  EXPECT_EQ(Play(2.5f), "1");
  EXPECT_EQ(Play(10), "2 0") << "wraps around";
  timeScale = 1;
  Input::Press(0, {100, 50});
  Input::Move(0, {60, 50});
  // The touch outlasts the interval, yet no page turns until the finger is lifted.
  EXPECT_EQ(Play(6), "");
  Input::Release(0);
  EXPECT_EQ(Play(4.9f), "0");
  EXPECT_EQ(Play(1.5f), "1");
  Drag(15, 15);
  EXPECT_EQ(Play(4.5f), "1") << "after a drag, the page stays for the full interval";
  area->object->SetActive(false);
  EXPECT_EQ(Play(6), "");
  list->Refresh(std::vector<int>(1));
  area->object->SetActive(true);
  EXPECT_EQ(Play(6), "") << "a single page doesn't turn";
}

}  // namespace
