/*
 * Plays short scenario scripts in a small scene and checks that the player gets back to it: after
 * errors, after skipping and at the end of a script. Begin writes the script to a file and starts
 * it, Play lets time pass and returns what was logged meanwhile, and the tests look for the "over"
 * that is logged when the scenario has ended.
 */
#include "scenario/adv_manager.h"

#include <gmock/gmock.h>

#include "core/fade_manager.h"
#include "core/game_test.h"
#include "dialog/common_dialog.h"
#include "engine/text/label.h"
#include "scenario/adv_views.h"

class Scenario : public GameTest {
 protected:
  Scenario() {
    Write("scenes/Shop", "SampleDialogScene root\nCamera camera layer=Scene-middle\n  + CameraSetter\n"
                         "Canvas canvas camera=camera layer=Scene-middle\n  PrimaryButton askButton\nCommonDialog commonDialog\n");
    Scenes::LoadOnly("Shop");
    Play(3);
  }
  void Begin(const std::string& script) {
    WriteFile(folder + "/assets/Adv/scene", script);
    // The scene is a parameter and not a capture, because the lambda is gone after this statement
    // while its coroutine goes on.
    [](AdvCommonData scene) -> Task<> {
      // Held until the coroutine ends, so it still exists when "over" is logged.
      const auto cover = co_await AdvManager::Play(scene);
      LogEvent("over");
    }({.Name = "scene", .AssetAddress = "Adv/scene"}).Forget();
  }
  static bool IsDark() { return FadeManager::Instance()->Alpha() > 0; }
  static void Press(const char* button) { Tap(*Scenes::Find("Shop")->Find(button)); }
};

TEST_F(Scenario, ShowsAnErrorIfTheScriptIsDamaged) {
  const struct { std::string script, reason; } cases[] = {
      {"[mes text=\"cut o", "[Adv/scene:1: missing closing quote of text]"},
      {"*end]\n[wait time=1]\n[endsub]", "[実行するコマンドが見つかりませんでした。ADVシナリオスクリプトを確認してください]"},
  };
  for (auto& [script, reason] : cases) {
    Begin(script);
    EXPECT_THAT(Play(3), testing::HasSubstr(reason));
    EXPECT_FALSE(IsDark());
    Press("neutral");
    EXPECT_THAT(Play(3), testing::HasSubstr("over"));
    EXPECT_FALSE(IsDark());
    EXPECT_FALSE(Scenes::Find("Shop")->Find("Adv"));
  }
}

TEST_F(Scenario, FadesInIfTheScriptLeavesTheScreenCovered) {
  Begin("[wait time=\"99999\"]");
  Play(2);
  // The script never uncovers the screen itself: it is still dark after 2 s and must be clear
  // after 6 s.
  EXPECT_TRUE(IsDark());
  Play(4);
  EXPECT_FALSE(IsDark());
  Press("skip");
  Play(2);
  Press("positive");
  EXPECT_THAT(Play(4), testing::HasSubstr("over"));

  Begin("[screen_system_fade fade=\"IN\"]\n[img_ch chara=\"nobody\" x=1 y=0]\n[wait time=1]");  // without [script_end]
  EXPECT_THAT(Play(8), testing::HasSubstr("over"));
}

TEST_F(Scenario, KeepsTheHiddenNameDuringNarration) {
  // The second message has no speaker. The name is then hidden but its text stays, so that
  // mes_ch_name_show can bring it back.
  Begin("[mes chara=\"アサヒ\" text=\"…\"]\n[mes text=\"…\"]\n[mes_ch_name_show]\n[wait time=99]");
  const auto part = [](const char* name) { return Scenes::Find("Shop")->Find(name); };
  const auto read = [&] {
    Play(1);
    part("input")->Get<AdvScreenInput>()->OnPointerClick({});
    Play(0.1f);
    return (part("name")->IsActive() ? "" : "hidden ") + part("speaker")->Get<Label>()->text;
  };
  Play(1);
  EXPECT_EQ(read(), "hidden アサヒ");
  EXPECT_EQ(read(), "アサヒ");
}
