/*
 * Builds small scenes from layout text, advances them by frames and checks what the components
 * made of them. Many tests turn the visible state into text through LogEvent, and TakeEvents
 * returns the entries joined by spaces and starts afresh. Layout, scrolling, tweens and clips
 * progress during Run, so a check has to come after the frames it depends on.
 */
#include "framework/scene_components.h"

#include <numeric>

#include "engine/base/files.h"
#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "engine/scene/layout_files.h"
#include "engine/sound/audio_listener.h"
#include "engine/ui/button.h"
#include "framework/dialogs.h"
#include "framework/infinite_scroll_view.h"
#include "framework/orsik_framework.h"
#include "framework/scene_base.h"

using namespace Orsik;
using namespace Orsik::Dialogs;

// Keeps the value it was given last, which shows what entry a reused row stands for at the moment.
struct NumberRow : TypedViewBase<int> {
  int number = 0;
  void Refresh(const int& next) override { number = next; }
  LAYOUT_OF(ViewBase, NumberRow);
};

class SceneComponents : public LayoutFilesTest {
 protected:
  // The given lines become children of the screen object, so they must be indented by at least two
  // spaces. One frame has passed when the screen is returned.
  Object& Show(const std::string& lines) {
    Write("resources/Screen", "Object screen\n" + lines);
    Object& screen = *Instantiate("Screen", &Scenes::Persistent());
    Run(0.02f);
    return screen;
  }
};

// ---------------------------------------------------------------- lists

class EndlessList : public SceneComponents {
 protected:
  // Rows are 90 high with a space of 10, so row n starts at 100 * n. The area is 250 high and five
  // cells serve any number of entries.
  void Open(const std::string& movement) {
    screen = &Show("  ScrollArea area size=100,250 content=content movement=" + movement + R"(
    Object content anchor=Top pivot=0.5,1 size=100,0
      Object row anchor=Top pivot=0.5,1 size=100,90
        + NumberRow
  InfiniteScrollView list itemPrototype=row scrollRect=area instantateItemCount=5 space=10
)");
    list = screen->Find("list")->Get<InfiniteScrollView>();
    content = screen->Find("content");
  }
  // Scrolls, and returns the visible rows as number@height.
  std::string Rows(float scrolled) {
    content->transform.position.y = scrolled;
    Run(0.02f);
    // Cells without an entry are inactive and left out. The order is that of Items(), which the
    // tests rely on to see how cells rotate.
    for (auto& row : list->Items())
      if (row->IsActive()) LogEvent(std::to_string(row->Get<NumberRow>()->number) + "@" + std::to_string(ToInt(row->transform.position.y)));
    return TakeEvents();
  }
  Ref<Object> screen, content;
  Ref<InfiniteScrollView> list;
};

TEST_F(EndlessList, ShowsAnyNumberOfRowsWithAFewObjects) {
  Open("Elastic");
  int made = 0;
  list->OnInstantiateItem.Subscribe([&] { ++made; }).AddTo(*list);
  list->Refresh(std::vector{10, 11, 12});
  EXPECT_EQ(Rows(0), "10@0 11@-100 12@-200");
  // Three rows and the two spaces between them: 3 * 90 + 2 * 10 = 290, with no space after the
  // last row.
  EXPECT_EQ(content->Size(), Vec2(100, 290));

  std::vector<int> many(1000);
  for (int i = 0; i < 1000; ++i) many[i] = i;
  list->Refresh(many);
  EXPECT_EQ(Rows(0), "0@0 1@-100 2@-200 3@-300 4@-400");
  // The cell of row 2. After scrolling by 250, rows 0 and 1 lie above the area and their cells
  // move to the end, so this one must become the first without being replaced.
  const auto kept = list->Items()[2];
  EXPECT_EQ(Rows(250), "2@-200 3@-300 4@-400 5@-500 6@-600");
  EXPECT_EQ(list->Items()[0], kept);
  // 99,700 / 100 makes 997 the first row. Only three entries are left from there, so two of the
  // five cells are hidden.
  EXPECT_EQ(Rows(99'700), "997@-99700 998@-99800 999@-99900") << "scrolled over many rows in one frame";
  EXPECT_EQ(Rows(0), "0@0 1@-100 2@-200 3@-300 4@-400");
  // The short list, the long one and all the scrolling were served by the same five cells.
  EXPECT_EQ(made, 5);

  // An empty list needs its own case: the sum of rows and spaces would give a height of -10
  // instead of 0.
  list->Refresh(std::vector<int>());
  EXPECT_EQ(Rows(0), "");
  EXPECT_EQ(content->Size().y, 0);
}

TEST_F(EndlessList, HidesOnlyTheRowThatFails) {
  Open("Elastic");
  // The callback fills one row by its index. When it throws, the message is logged in brackets and
  // only that row is hidden, while the rows after it are still filled.
  list->Show(8, [](int index, ViewBase& row) {
    if (index == 1) throw InvalidOperation("the tables don't know it");
    row.Refresh(index);
  });
  EXPECT_EQ(Rows(0), "[the tables don't know it] 0@0 2@-200 3@-300 4@-400");
  EXPECT_EQ(Rows(300), "3@-300 4@-400 5@-500 6@-600 7@-700") << "the hidden cell shows its next row";
}

TEST_F(EndlessList, WrapsAroundWhenUnrestricted) {
  Open("Unrestricted");
  list->Refresh(std::vector{10, 11, 12});
  // Indices may be negative here and are taken modulo the number of entries. Scrolled to -150, the
  // first index is -2, which stands for entry 1 and lies at height 200.
  EXPECT_EQ(Rows(-150), "11@200 12@100 10@0 11@-100 12@-200");
  EXPECT_EQ(Rows(300), "10@-300 11@-400 12@-500 10@-600 11@-700");

  screen->Find("row")->SetSize({100, 190});  // rows that have become higher, as after a resize of the window
  // Refresh measures the prototype again and resizes the existing cells too: a row now takes 190 +
  // 10 = 200.
  list->Refresh(std::vector{10, 11, 12});
  EXPECT_EQ(Rows(0), "10@0 11@-200 12@-400 10@-600 11@-800");
  EXPECT_EQ(list->Items()[1]->Size(), Vec2(100, 190));
}

TEST_F(SceneComponents, GridColumnsDependOnTheWidth) {
  // Four columns fit into the width of 640, as 4 * 150 + 3 * 10 = 630. The columns are then spread
  // evenly, (640 - 150) / 3 = 163.3 apart. The padding of 20 shows only in the heights.
  Object& screen = Show(R"(
  Camera camera
  Canvas canvas camera=camera
    ScrollArea area content=content anchor=TopLeft size=640,500
      + InfiniteScrollView space=10 padding=20 isGrid=true
      Object content anchor=FillTop size=0,0
        Object cell size=150,150
          + NumberRow
)");
  const auto list = screen.Find("area")->Get<InfiniteScrollView>();
  const auto area = screen.Find("area")->Get<ScrollArea>();
  // Takes the relative scroll position, where 1 is the top and 0 the bottom, and logs heights as
  // positive distances from the top of the content.
  const auto cells = [&](float position) {
    area->SetPosition({0, position});
    Run(0.02f);
    for (auto& cell : list->Items()) {
      const Vec3 at = cell->transform.position;
      if (cell->IsActive())
        LogEvent(std::to_string(cell->Get<NumberRow>()->number) + "@" + std::to_string(ToInt(at.x)) + "," + std::to_string(ToInt(-at.y)));
    }
    return TakeEvents();
  };
  std::vector<int> many(2000);
  std::iota(many.begin(), many.end(), 0);
  list->Refresh(std::vector(many.begin(), many.begin() + 6));
  EXPECT_EQ(cells(1), "0@0,20 1@163,20 2@326,20 3@490,20 4@0,180 5@163,180") << "columns spread to both edges";
  EXPECT_EQ(area->content->Size().y, 20 + 150 + 10 + 150 + 20);
  list->Refresh(many);
  // 2000 entries make 500 rows and a height of 80,030. Halfway, the content is scrolled by (80,030
  // - 500) / 2 = 39,765, which lies in row 248, and 248 * 4 = 992.
  EXPECT_EQ(cells(0.5f).substr(0, 4), "992@");
  // The last row starts at 20 + 499 * 160 = 79,860.
  EXPECT_TRUE(cells(0).ends_with(" 1999@490,79860"));
  list->ScrollTo(13);
  // Entry 13 is in row 3, which gives 3 * 160 = 480. The padding isn't added, so the row appears
  // 20 below the upper edge.
  EXPECT_TRUE(area->content->transform.position.y == 480);
  list->ScrollTo(13);
  screen.Find("area")->SetSize({380, 500});
  EXPECT_EQ(cells(1), "0@10,20 1@220,20 2@10,180 3@220,180 4@10,340 5@220,340 6@10,500 7@220,500") << "rearranged after a resize";
  EXPECT_EQ(list->Items().size(), 10u);
}

// ---------------------------------------------------------------- dialogs

TEST_F(SceneComponents, DialogsOfOneKindAreStacked) {
  Object& screen = Show(R"(
  Dialogs::DialogPresenter presenter view=dialog
  Canvas dialog sortingOrder=7
    + Dialogs::DialogView title=title
    Label title
    Button ok
      + Dialogs::DialogButton ButtonType=Cancel
)");
  const auto shown = [&] {
    // The search also finds the canvases of closed dialogs, so they have to be filtered out.
    for (auto& canvas : screen.AllInChildren<Canvas>())
      if (canvas->object->IsActiveInTree())
        LogEvent(canvas->object->GetInChildren<Label>()->text + "@" + std::to_string(canvas->sortingOrder));
    return TakeEvents();
  };
  // The place counts the buttons of hidden dialogs as well: 0 belongs to the dialog from the
  // layout, 1 to its copy.
  const auto press = [&](int place) {
    screen.AllInChildren<Button>()[place]->OnPointerClick({});
    return shown();
  };
  EXPECT_EQ(shown(), "");
  Dialog::Open<DialogView>({.Title = "A", .Body = "no label for it"});
  Dialog::Open<DialogView>({.Title = "B"}, [](DialogButton& button) { LogEvent(NameOf(button.ButtonType)); });
  Run(0.02f);
  // The second dialog is a copy of the first and sorted one higher, so that it covers it.
  EXPECT_EQ(shown(), "A@7 B@8");
  EXPECT_EQ(press(1), "Cancel A@7 B@8") << "with a callback, a click doesn't close it";
  // Closes the topmost dialog, B. The click on the button of A then leaves nothing open, so
  // another Close has to throw.
  Dialog::Close<DialogView>();
  EXPECT_EQ(press(0), "") << "without a callback, any button closes it";
  EXPECT_THROW(Dialog::Close<DialogView>(), InvalidOperation);
  Dialog::Open<DialogView>({.Title = "C"});
  Dialog::Open<DialogView>({.Title = "D"});
  EXPECT_EQ(shown(), "C@7 D@8");
  EXPECT_EQ(screen.AllInChildren<Canvas>().size(), 2u) << "the copy is reused";
}

// ---------------------------------------------------------------- gestures, animation, audio

TEST_F(SceneComponents, PinchedGridReturnsToItsScaleRange) {
  Object& screen = Show(R"(
  Object wrapper
    LayoutGroup grid direction=Grid cellSize=100,100
  PinchScaler pinch content=grid wrapper=wrapper rangeScale=0.5,3 rangeLimitedScale=1,2 tweenSecond=0.1
)");
  const auto grid = screen.Find("grid")->Get<LayoutGroup>();
  Input::isMultiTouch = true;
  Input::Press(0, {100, 100});
  Input::Press(1, {200, 100});
  // This frame sees the fingers 100 apart, which is the distance that later ones are compared
  // with: 150 apart gives cells of 150.
  Run(0.02f);
  Input::Move(1, {250, 100});
  Run(0.02f);
  EXPECT_FLOAT_EQ(grid->cellSize.x, 150);
  // The fingers are now 800 apart. That would be a scale of 8, but rangeScale stops it at 3.
  Input::Move(1, {900, 100});
  Run(0.02f);
  EXPECT_FLOAT_EQ(screen.Find("wrapper")->transform.scale.x, 3);
  Input::Release(0);
  Input::Release(1);
  // The flag is static and would otherwise stay set for the tests that run later.
  Input::isMultiTouch = false;
  // Half of the tween of 0.1 seconds: from a scale of 3 back to 2, the upper end of
  // rangeLimitedScale, the cells are at 250 on their way from 300 to 200.
  Run(0.05f);
  EXPECT_FLOAT_EQ(grid->cellSize.x, 250);
  Run(0.2f);
  EXPECT_FLOAT_EQ(grid->cellSize.x, 200);
}

struct Teller : Component, IClipEvents {  // logs the clip events of a figure
  void OnClipEvent(const std::string& name, int) override { LogEvent(name); }
  LAYOUT(Teller);
};

TEST_F(SceneComponents, OneShotAnimationReturnsToTheDefaultOne) {
  WriteFile(folder + "/clips/idle.clip", "length 0.2\nloop\nevent idle 0.1:1\n");
  WriteFile(folder + "/clips/strike.clip", "length 0.2\nevent strike 0.1:1\n");
  Object& screen = Show("  Object figure\n    + Timeline\n    + Teller\n    + SkelarAnimationController defaultAnimationName=idle\n");
  const auto play = [](int frames) {
    for (int i = 0; i < frames; ++i) Run(0.02f);
    return TakeEvents();
  };
  // 17 frames are 0.34 seconds, and the loop of 0.2 seconds sends its event at 0.1 and 0.3.
  EXPECT_EQ(play(17), "idle idle");
  const auto controller = screen.Find("figure")->Get<SkelarAnimationController>();
  controller->PlayOneShot("strike");
  EXPECT_EQ(play(7), "strike");
  controller->PlayOneShot("strike");  // before the first has ended
  // 28 frames are 0.56 seconds. The restarted strike sends its event at 0.1 and ends at 0.2, then
  // idle begins anew and sends its own at 0.3 and 0.5. A second strike in the log would mean that
  // the interrupted one went on.
  EXPECT_EQ(play(28), "strike idle idle");
}

TEST_F(SceneComponents, OnlyOneAudioListenerIsEnabled) {
  Write("scenes/Field", "Camera camera isMain=true\n  + AudioListener\n");
  OrsikFramework::Instance();
  Run(0.02f);
  const auto own = OrsikFramework::Instance()->object->Get<AudioListener>();
  // The framework has a listener of its own, which stays enabled as long as no scene brings
  // another.
  EXPECT_TRUE(own->IsEnabled());
  struct Root : SceneBase {};
  auto* root = Make<Root>();
  auto added = root->AddScenes({"Field"});
  // Gives the scene some frames to load and its listener time to take over.
  RunFrames(5);
  EXPECT_FALSE(own->IsEnabled());
  EXPECT_TRUE(Camera::Main());
  // The instance is shared by the whole process, so its object is removed before other tests run.
  OrsikFramework::Instance()->object->Destroy();
}
