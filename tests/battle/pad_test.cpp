/*
 * Drives a VirtualPadView with simulated touches and compares the events it emits with expected
 * text. The fixture builds a small scene, turns the observables of the pad into log words, and
 * Play returns the words logged while the given time passes. The tests thus read as pairs of input
 * and expected words.
 */
#include "battle/hud/virtual_pad.h"
#include "core/game_test.h"
#include "engine/core/clock.h"

namespace Velnor::Battle::UI {
namespace {

// Touches on the virtual pad, and the events that the character receives.
class Pad : public GameTest {
 protected:
  Pad() {
    Engine::isDriven = true;  // makes the pad use the time of the frames instead of real time
    Write("scenes/Home",
          "Camera camera\nCanvas canvas camera=camera\n"
          "  VirtualPadView pad padBase=ring moveStick=knob padBaseGauge=gauge flicker=pad moveDecisionRange=0.04 anchor=Fill\n"
          "    + Flickable\n    Object ring size=224,224\n      Image gauge fill=Radial\n      Image knob size=96,100\n");
    Scenes::LoadOnly("Home");
    Play(0.1f);
    pad = Scenes::Find("Home")->Find("pad")->Get<VirtualPadView>();
    pad->Initialize();
    // Logs only when the direction differs from the last one, so a stick held still gives a single
    // word. Just the sign of x is judged: a vertical direction would count as left.
    pad->OnMove().Subscribe([](Vec2 way) { if (std::exchange(moved, way) != way) LogEvent(way.x > 0 ? "right" : "left"); }).AddTo(*pad);
    pad->OnMoveStop().Subscribe([] { LogEvent("stop"); }).AddTo(*pad);
    pad->OnUp().Subscribe([](float held) { LogEvent(held < pad->LaunchAttackTime() ? "tap" : "release"); }).AddTo(*pad);
    // Compares each rate with the one before it and logs only the step from below 1 to 1 or more,
    // so a rate that stays at 1 is not logged again.
    pad->LongPressRate().Pairwise().Subscribe([](auto& rates) {
      if (rates.first < 1 && rates.second >= 1) LogEvent("launch");
    }).AddTo(*pad);
    // moved is static: a direction left by the previous test would otherwise hide an equal first
    // direction in this one.
    moved = {};
  }
  // The flag is global and would otherwise stay set for tests of other fixtures.
  ~Pad() override { Engine::isDriven = false; }
  static inline Ref<VirtualPadView>& pad = *new Ref<VirtualPadView>;
  static inline Vec2 moved;
};

TEST_F(Pad, DistinguishesTapLongPressAndStick) {
  Input::Press(0, {300, 300});
  EXPECT_EQ(Play(0.1f), "");
  Input::Release(0);
  EXPECT_EQ(Play(0.1f), "tap");

  Input::Press(0, {300, 300});
  EXPECT_EQ(Play(0.6f), "launch") << "a long press launches only once";
  Input::Release(0);
  EXPECT_EQ(Play(0.1f), "release");

  Input::Press(0, {300, 300});
  Input::Move(0, {400, 300});
  EXPECT_EQ(Play(0.1f), "right");
  Input::Press(1, {600, 300});  // a second touch changes nothing
  Input::Move(0, {310, 300});
  EXPECT_EQ(Play(0.1f), "right") << "still steers when the touch returns to the center";
  Input::Release(1);
  Input::Release(0);
  EXPECT_EQ(Play(0.1f), "stop");
}

TEST_F(Pad, ReleasesATouchWhoseEndIsMissed) {
  Input::Press(0, {300, 300});
  Input::Move(0, {200, 300});
  EXPECT_EQ(Play(0.1f), "left");
  // The pad goes inactive while the touch is down and must report the stop itself, because the
  // release below comes while it is still inactive. The tap at the end shows that nothing of the
  // old touch remains.
  pad->object->SetActive(false);
  EXPECT_EQ(Play(0.1f), "stop");
  Input::Release(0);
  pad->object->SetActive(true);
  Input::Press(0, {300, 300});
  Input::Release(0);
  EXPECT_EQ(Play(0.1f), "tap");
}

}  // namespace
}  // namespace Velnor::Battle::UI
