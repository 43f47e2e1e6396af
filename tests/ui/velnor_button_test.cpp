/*
 * Taps buttons, tabs and switches at screen positions and compares the clicks they emit. The
 * fixture opens a scene with two buttons, one with a press animation and one without, and logs
 * their clicks by name; some tests replace it with a scene of their own. Play runs frames and
 * returns what was logged, so the time given to it decides whether a delayed click has arrived or
 * a cooldown is over.
 */
#include "core/game_test.h"
#include "ui/velnor_button.h"

class Buttons : public GameTest {
 protected:
  Buttons() {
    Write("scenes/Home", "Camera camera\nCanvas canvas camera=camera\n"
                         "  VelnorButton first anchor=BottomLeft size=450,120\n    + Image\n"
                         "  VelnorButton second isScaleAnimation=false anchor=BottomLeft at=500,0 size=100,100\n    + Image\n");
    Scenes::LoadOnly("Home");
    Play(0.5f);
    for (const char* name : {"first", "second"}) Find(name)->OnClick().Subscribe([name] { LogEvent(name); }).AddTo(*Find(name));
  }
  static Ref<VelnorButton> Find(const char* name) { return Scenes::Find("Home")->Find(name)->Get<VelnorButton>(); }
  // At a height of 50 both buttons can be hit: x 50 lies on the first, which spans 0 to 450, and x
  // 550 on the second, which spans 500 to 600.
  static void Tap(float x, int finger = 0) {
    Input::Press(finger, {x, 50});
    Input::Release(finger);
  }
};

TEST_F(Buttons, IgnoreClicksShortlyAfterAnyClick) {
  Tap(50);
  Tap(550);
  EXPECT_EQ(Play(0.25f), "second") << "the first button's click is delayed by its animation, and then ignored";
  Tap(550);
  EXPECT_EQ(Play(0.5f), "");
  Tap(50);
  EXPECT_EQ(Play(0.5f), "first");
  Find("second")->SetGrayout(true);
  Tap(550);
  EXPECT_EQ(Play(0.1f), "second") << "a grayed-out button still emits clicks";
  Find("first")->SetInteractable(false);
  Tap(50);
  EXPECT_EQ(Play(0.5f), "");
}

TEST_F(Buttons, DropADelayedClickIfADialogHasOpened) {
  Tap(50);
  // This is shorter than the delay of the click, so the dialog covers the button while the click
  // is still pending.
  Play(0.05f);
  Object& dialog = Object::Create("dialog", Scenes::Find("Home")->Find("canvas").Get());
  dialog.Add<Image>();
  dialog.SetSize({1334, 750});
  EXPECT_EQ(Play(0.5f), "");
  dialog.Destroy();
  Play(0.05f);
  Tap(50);
  EXPECT_EQ(Play(0.5f), "first");
}

TEST_F(Buttons, StayDisabledWhenTheirClickDisablesThem) {
  // This runs after the logging subscriber from the fixture, in the middle of the button's own
  // click handling, which must not enable it again afterwards.
  Find("first")->OnClick().Subscribe([] { Find("first")->SetInteractable(false); }).AddTo(*Find("first"));
  Tap(50);
  EXPECT_EQ(Play(0.5f), "first");
  Tap(50);
  EXPECT_EQ(Play(0.5f), "");
}

TEST_F(Buttons, WorkAfterTheClickedButtonIsDestroyed) {
  Find("second")->OnClick().Subscribe([] { Find("second")->object->Destroy(); }).AddTo(*Find("second"));
  Tap(550);
  EXPECT_EQ(Play(0.5f), "second");
  Tap(50);
  EXPECT_EQ(Play(0.5f), "first");
}

TEST_F(Buttons, DimTheirContentWhileGrayedOut) {
  Write("scenes/Vip", "Camera camera\nCanvas canvas camera=camera\n"
                      "  VelnorButton way grayoutSprite=kit/button_off face=face label=word\n    + Image\n"
                      "    Object face\n      Image icon\n      Label word\n");
  Scenes::LoadOnly("Vip");
  Play(0.5f);  // its images may need some frames to load
  const auto way = Scenes::Find("Vip")->Find("way");
  // Gray comes first, so the second round shows that the original tints return.
  for (const bool isGrey : {true, false}) {
    way->Get<VelnorButton>()->SetGrayout(isGrey);
    for (const char* part : {"icon", "word"}) EXPECT_EQ(way->Find(part)->Get<Graphic>()->tint != Color(), isGrey) << part;
  }
}

TEST_F(Buttons, DarkenWhilePressedIfNothingElseShowsThePress) {
  Write("scenes/Vip", "Camera camera\nCanvas canvas camera=camera\n"
                      "  VelnorButton card isScaleAnimation=false anchor=BottomLeft size=100,100\n    + Image\n    Image face anchor=Fill\n");
  Scenes::LoadOnly("Vip");
  Play(0.5f);
  const auto card = Scenes::Find("Vip")->Find("card");
  const auto face = card->Find("face")->Get<Image>();
  Input::Press(0, {50, 50});
  Play(0.1f);
  EXPECT_LT(face->tint.r, 0.9f);
  Input::Release(0);
  Play(0.1f);
  EXPECT_EQ(face->tint, Color());

  Input::Press(0, {50, 50});
  Play(0.1f);
  // The release normally restores the tint from before the press, which would wipe out the gray
  // set in between.
  card->Get<VelnorButton>()->SetGrayout(true);
  const Color gray = face->tint;
  Input::Release(0);
  Play(0.1f);
  EXPECT_EQ(face->tint, gray) << "grayed out during the press";
}

TEST_F(Buttons, GrowWhilePressedTheLargeOnesLess) {
  Input::Press(0, {50, 50});
  Play(0.2f);
  EXPECT_NEAR(Find("first")->object->transform.scale.x, 1.055f, 0.0001f);
  // The canvas is 1334 wide with its origin in the middle, so adding 667 measures from the left
  // edge. The center of a button 450 wide is at 225 and must stay there as it grows.
  EXPECT_EQ(Find("first")->object->WorldPosition().x + 667, 225) << "grows about its center";
  Input::Release(0);
  Play(0.2f);
  EXPECT_EQ(Find("first")->object->transform.scale.x, 1);
}

TEST_F(Buttons, OneTabIsSelectedAndSwitchesIgnoreDoubleTaps) {
  Write("scenes/Vip", "Camera camera\nCanvas canvas camera=camera\n"
                      "  Tabs tabs anchor=BottomLeft\n    Tab all group=tabs isOn=true\n    Tab new group=tabs\n"
                      "  Switch sound anchor=BottomLeft at=500,0\n");
  Scenes::LoadOnly("Vip");
  Play(0.5f);
  const auto find = [](const char* name) { return Scenes::Find("Vip")->Find(name)->Get<VelnorRadioButton>(); };
  for (const char* name : {"all", "new", "sound"})
    find(name)->OnClick().Subscribe([name](bool on) { LogEvent(name + std::string(on ? "+" : "-")); }).AddTo(*find(name));
  const auto tap = [](float x) {
    Input::Press(0, {x, 24});
    Input::Release(0);
    return Play(0.1f);
  };
  // Only the tapped tab reports a change; the one that it switches off does so without an event.
  EXPECT_EQ(tap(200), "new+");
  EXPECT_FALSE(*find("all")->IsOn());
  EXPECT_EQ(tap(80), "all+") << "tabs have no cooldown";
  EXPECT_EQ(tap(550), "sound+");
  EXPECT_EQ(tap(550), "") << "a double tap counts once";
  Play(0.5f);
  // The half second before this tap lets the cooldown run out, so the switch responds again and
  // turns off.
  EXPECT_EQ(tap(550), "sound-");
}
