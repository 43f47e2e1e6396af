#include "engine/core/clock.h"
#include "engine/input/input.h"
#include "engine/scene/layout_files.h"
#include "engine/ui/button.h"
#include "engine/ui/layout_group.h"
#include "engine/ui/scroll_area.h"
#include "engine/ui/text_field.h"

using namespace Engine;

struct Receiver : Component, IPointerDown, IPointerUp, IPointerClick {
  void OnPointerDown(const Pointer&) override { LogEvent("down"); }
  void OnPointerUp(const Pointer&) override { LogEvent("up"); }
  void OnPointerClick(const Pointer&) override { LogEvent("click"); }
  LAYOUT(Receiver);
};
struct Dragged : Component, IDrag {
  void OnDragBegin(const Pointer&) override { LogEvent("begin"); }
  void OnDrag(const Pointer&) override {}
  void OnDragEnd(const Pointer&) override { LogEvent("end"); }
  LAYOUT(Dragged);
};

class Widgets : public LayoutFilesTest {
 protected:
  // Builds a layout on a canvas of 1334 x 750, the size of the screen.
  Object& Show(const std::string& lines) {
    const std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
    Write("resources/" + name, "Object screen\n  Camera camera\n  Canvas canvas camera=camera\n" + lines);
    Object& screen = *Instantiate(name, nullptr);
    Run(0.02f);
    return screen;
  }
  // Simulates a touch that moves from point to point, one per frame. In pixels from the lower left corner.
  static void Touch(std::vector<Vec2> points) {
    Input::Press(0, points[0]);
    for (std::size_t i = 1; i < points.size(); ++i) {
      Run(0.02f);
      Input::Move(0, points[i]);
    }
    Run(0.02f);
    Input::Release(0);
    Run(0.02f);
  }
};

TEST_F(Widgets, EventsGoToTheTopmostGraphicThenToItsAncestors) {
  Object& screen = Show(R"(
    Image below anchor=BottomLeft size=200,200
      + Receiver
    CanvasGroup group anchor=BottomLeft at=0,0 size=100,100
      Image above anchor=BottomLeft size=100,100
        + Dragged
        + Receiver
        Image inner anchor=Fill
)");
  Touch({{50, 50}});
  EXPECT_EQ(TakeEvents(), "down up click");
  Touch({{50, 50}, {90, 50}});
  EXPECT_EQ(TakeEvents(), "down begin up click end") << "the same object handles click and drag";
  Touch({{50, 50}, {150, 50}});
  EXPECT_EQ(TakeEvents(), "down begin up end") << "released outside: no click";
  screen.Find("group")->Get<CanvasGroup>()->isInteractable = false;
  Touch({{50, 50}});
  EXPECT_EQ(TakeEvents(), "") << "blocked by a group that isn't interactable";
  screen.Find("group")->Get<CanvasGroup>()->takesPointers = false;
  Touch({{50, 50}});
  EXPECT_EQ(TakeEvents(), "down up click") << "passes through a group with takesPointers=false";
}

TEST_F(Widgets, ControlsReactToTouches) {
  Object& screen = Show(R"(
    Button button anchor=BottomLeft size=100,50
      + Image
    Object tabs anchor=Fill
      + ToggleGroup
      Toggle first isOn group=tabs anchor=BottomLeft at=100,0 size=50,50
        + Image
      Toggle second group=tabs mark=dot anchor=BottomLeft at=150,0 size=50,50
        + Image
        Object dot
    Slider slider start=0.25 fill=bar anchor=BottomLeft at=200,0 size=100,50
      + Image
      Image bar anchor=Fill takesPointers=false
)");
  const auto button = screen.Find("button")->Get<Button>();
  button->OnClick().Subscribe([] { LogEvent("click"); }).AddTo(*button);
  [](Ref<Button> button) -> Task<> {
    co_await button->OnClick().First();
    LogEvent("task");
  }(button).Forget();
  Touch({{50, 25}});
  EXPECT_EQ(TakeEvents(), "click task");

  button->OnLongPress().Subscribe([] { LogEvent("long"); }).AddTo(*button);
  button->OnShortClick().Subscribe([] { LogEvent("short"); }).AddTo(*button);
  for (const int frames : {3, 30}) {
    Input::Press(0, {50, 25});
    for (int i = 0; i < frames; ++i) Run(0.05f);
    Input::Release(0);
    Run(0.05f);
  }
  EXPECT_EQ(TakeEvents(), "click short long click");
  button->SetInteractable(false);
  Touch({{50, 25}});
  EXPECT_EQ(TakeEvents(), "");

  const auto first = screen.Find("first")->Get<Toggle>(), second = screen.Find("second")->Get<Toggle>();
  Touch({{125, 25}});
  EXPECT_TRUE(*first->IsOn()) << "a tap can't turn off the active toggle of a group";
  Touch({{175, 25}});
  EXPECT_TRUE(*second->IsOn() && !*first->IsOn() && screen.Find("dot")->IsActive());

  const auto slider = screen.Find("slider")->Get<Slider>();
  EXPECT_EQ(screen.Find("bar")->Size().x, 25);
  Touch({{210, 25}, {275, 25}});
  EXPECT_EQ(*slider->Value(), 0.75f);
  Touch({{210, 25}, {500, 25}});
  EXPECT_EQ(*slider->Value(), 1);
}

TEST_F(Widgets, ScrollingSpringsBackAndCancelsTheClickOfAButton) {
  Object& screen = Show(R"(
    ScrollArea list content=rows scrollbar=bar anchor=BottomLeft size=200,300
      + Image
      + ClipArea
      LayoutGroup rows direction=Column spacing=10 fitsSize anchor=FillTop size=0,0
        Object a size=200,190
          + Receiver
          + Image
        Object b size=200,190
        Object c size=200,190
      Scrollbar bar knob=knob anchor=FillRight size=10,0
        Image knob anchor=Fill
)");
  const auto list = screen.Find("list")->Get<ScrollArea>();
  EXPECT_EQ(screen.Find("rows")->Size().y, 590);
  EXPECT_EQ(list->Position().y, 1);
  EXPECT_LT(std::abs(screen.Find("knob")->Size().y - 300 * 300 / 590.0f), 0.01f);
  EXPECT_EQ(screen.Find("b")->WorldPosition().y, screen.Find("a")->WorldPosition().y - 200);

  Touch({{100, 200}, {100, 229}, {100, 258}});
  EXPECT_EQ(TakeEvents(), "down up") << "a press that becomes a scroll isn't a click";
  EXPECT_LT(list->Position().y, 0.95f);
  for (int i = 0; i < 200; ++i) Run(0.02f);
  list->SetPosition({0, 1});
  Touch({{100, 200}, {100, 220}, {100, 240}, {100, 240}, {100, 240}, {100, 240}, {100, 240}, {100, 240}, {100, 240}, {100, 240}});
  const float resting = list->Position().y;
  Run(0.02f);
  EXPECT_NEAR(list->Position().y, resting, 0.001f) << "no inertia if the touch rests before its release";
  list->SetPosition({0, 1});
  Input::Press(0, {100, 100});
  Run(0.05f);
  for (float y : {115, 145}) Input::Move(0, {100, y});
  Input::Release(0);
  Run(0.05f);
  const float thrown = list->Position().y;
  Run(0.05f);
  EXPECT_LT(list->Position().y, thrown - 0.01f) << "inertia after a drag within a single frame";
  list->StopMovement();
  list->SetPosition({0, 1});
  Touch({{100, 250}, {100, 200}, {100, 100}});
  EXPECT_GT(list->Position().y, 1);
  for (int i = 0; i < 100; ++i) Run(0.02f);
  EXPECT_FLOAT_EQ(list->Position().y, 1) << "springs back to the end";
  Input::Scroll({100, 100}, -1);
  Run(0.02f);
  EXPECT_FLOAT_EQ(list->Position().y, 1 - 80 / 290.0f);
}

TEST_F(Widgets, NestedLayoutGroupsAreUpdatedInTheSameFrame) {
  Object& screen = Show(R"(
    LayoutGroup outer direction=Column fitsSize size=100,0
      LayoutGroup inner direction=Column fitsSize size=100,0
        Object a size=100,50
        Object b size=100,40
      Object below size=100,30
)");
  EXPECT_EQ(screen.Find("outer")->Size().y, 120);
  screen.Find("b")->SetActive(false);
  Run(0.02f);
  EXPECT_EQ(screen.Find("outer")->Size().y, 80);
}

TEST_F(Widgets, ObjectsShownInAFrameAreLaidOutBeforeItIsDrawn) {
  Object& screen = Show("    LayoutGroup row fitsSize sizesChildren active=false\n      Label text text=a fontSize=20\n");
  const auto row = screen.Find("row"), text = screen.Find("text");
  const auto late = EveryFrame().Take(1).Subscribe([&] {
    row->SetActive(true);
    text->Get<Label>()->text = "とても長い題名";
  });
  Run(0.02f);
  EXPECT_NEAR(row->Size().x, 140, 1);
}

TEST_F(Widgets, ControlWithoutAGraphicIsHitInItsRectangle) {
  Object& screen = Show("    Button button anchor=BottomLeft size=100,100\n      Image mark anchor=BottomLeft size=10,10\n");
  screen.Find("button")->Get<Button>()->OnClick().Subscribe([] { LogEvent("click"); }).AddTo(screen);
  Touch({{80, 80}});
  EXPECT_EQ(TakeEvents(), "click");
}

TEST_F(Widgets, TextFieldInsertsWhatItsFilterAccepts) {
  Object& screen = Show(R"(
    TextField field label=text placeholder=hint characterLimit=5 anchor=BottomLeft size=200,50
      + Image
      Label text anchor=Fill
      Label hint text=名前 anchor=Fill
)");
  const auto field = screen.Find("field")->Get<TextField>();
  const auto label = screen.Find("text")->Get<Label>();
  field->filter = [](std::u32string_view, int, char32_t character) {
    return character == U' ' ? std::nullopt : std::optional(character == U'a' ? U'A' : character);
  };
  field->Text().Subscribe([](const std::string& text) { LogEvent("'" + text + "'"); }).AddTo(*field);
  Input::Type("lost");
  Run(0.02f);
  EXPECT_TRUE(screen.Find("hint")->IsActive());
  Touch({{50, 25}});
  for (const char* typed : {"a b", "火", "cdefg"}) Input::Type(typed);
  Run(0.02f);
  EXPECT_EQ(TakeEvents(), "'' 'Ab' 'Ab火' 'Ab火cd'");
  for (Key key : {Key::Left, Key::Left, Key::Backspace, Key::Home, Key::Delete}) Input::PressKey(key);
  Run(0.02f);
  EXPECT_EQ(*field->Text(), "bcd");
  field->SetPassword(true);
  EXPECT_EQ(label->text, "●●●");
  EXPECT_EQ(*field->Text(), "bcd");
  field->SetPassword(false);
  Input::Compose("か");
  Run(0.02f);
  EXPECT_EQ(*field->VisibleText() + " " + *field->Text(), "かbcd bcd") << "text that is being composed isn't part of the value";
  Touch({{50, 25}});
  EXPECT_EQ(*field->Text(), "bcd") << "a tap on the field leaves the composed text to the input method";
  Touch({{800, 600}});
  Input::Type("x");
  Run(0.02f);
  EXPECT_EQ(*field->Text(), "かbcd") << "a tap elsewhere ends the input and keeps the visible text";
}
