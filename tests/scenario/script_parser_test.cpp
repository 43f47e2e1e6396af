/*
 * Checks how ParseScript turns the text of a scenario into commands, label blocks and warnings.
 * Mistakes that a scene can survive become warnings with the scene's name and line; others throw a
 * ContentError of the same form. The tests cover parameters, grouping, warnings and failures in
 * this order.
 */
#include "scenario/script_parser.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/error.h"

using namespace Velnor;
using namespace Velnor::ScriptCommandConst;
using namespace testing;

template <class Command>
static Command Only(const std::string& text) {
  // The command must stand alone in the script; std::get throws if it is of another type than
  // expected.
  const auto script = ScriptParser::ParseScript(text, "scene");
  EXPECT_EQ(script.ScriptCommandActions.size(), 1u) << text;
  return std::get<Command>(script.ScriptCommandActions.at(0).what);
}

TEST(ScriptParser, ReadsParameters) {
  const auto message = Only<ScriptCommandMessage>(R"([mes chara="アサヒ" text="a = b, c" count=12 time=0.5 displaySpeed=2])");
  EXPECT_EQ(message.Type, MessageType::MES);
  EXPECT_EQ(message.CharaName, "アサヒ");
  EXPECT_EQ(message.Text, "a = b, c");
  EXPECT_EQ(message.Count, 1);  // only a single digit may be without quotes
  EXPECT_EQ(message.Time, 0.5f);
  EXPECT_EQ(message.DisplaySpeedRate, 2);
  // The clearing command drops a text that is given to it.
  EXPECT_EQ(Only<ScriptCommandMessage>(R"([mes_clear text="gone"])").Text, "");

  const auto image = Only<ScriptCommandImage>(R"([img_ch chara="asahi" x="-330" y="12"])");
  EXPECT_EQ(image.SetPosition, Vec2(-330, 12));
  // A position needs both coordinates; with one missing there is none, instead of a 0 for the
  // other.
  EXPECT_FALSE(Only<ScriptCommandImage>(R"([img_ch chara="asahi" x="-330"])").SetPosition);

  const auto sound = Only<ScriptCommandSound>(R"([sound_stop target="BGM, SE,LoopSE" fade_time_out="soon"])");
  EXPECT_TRUE(sound.IsTarget("BGM"));
  EXPECT_FALSE(sound.IsTarget("SE"));  // has a leading space in the list
  EXPECT_TRUE(sound.IsTarget("LoopSE"));
  // An unreadable fade time falls back to 0.2 s, whereas an unreadable time of a wait makes the
  // parser throw.
  EXPECT_EQ(sound.FadeOutTime, 0.2f);

  EXPECT_TRUE(Only<ScriptCommandControl>("[gosub wait=\"TRUE\"]").IsWait);
  // Windows line ends, empty lines and notes after a semicolon add no commands.
  EXPECT_EQ(Only<ScriptCommandPlot>("\r\n; a note\r\n[plot body=\"p\"]\r\n").PlotText, "p");
}

TEST(ScriptParser, GroupsCommandsByLabel) {
  const auto script = ScriptParser::ParseScript(R"([jump label="end"]
*end]
[wait time=1]
*again
[wait time=2]
[jump label="end"]
[endsub]
[choices id=4]
[CHOICES_SELECT opt=1 label="end" text="はい"]
[wait time=9]
[/CHOICES]
[script_end])",
                                                "scene");
  // The jump, the choices and script_end. Commands after a label go to its block until endsub,
  // which itself isn't counted, and labels are stored in upper case.
  EXPECT_EQ(script.ScriptCommandActions.size(), 3u);
  EXPECT_EQ(script.LabelActions.at("END").size(), 1u);
  EXPECT_EQ(script.LabelActions.at("AGAIN").size(), 2u);
  const auto& choice = std::get<ScriptCommandChoice>(script.ScriptCommandActions[1].what);
  // The wait between the choices and their end is dropped without a warning.
  ASSERT_EQ(choice.Select.size(), 1u);
  EXPECT_EQ(choice.Select[0].SelectLabel, "END");
  EXPECT_THAT(script.warnings, IsEmpty());
}

// Script errors don't stop the scene, but are reported to the author.
TEST(ScriptParser, ReportsScriptErrors) {
  const struct {
    std::string line, warning;
  } cases[] = {
      {"[MES text=\"two words\"]", "unknown command [MES"},
      {"アサヒ「よう！」", "expected a command, a label or a comment"},
      {"[jump label=\"nowhere\"]", "JUMPコマンドが指定されましたが、ジャンプ先が見つかりませんでした: NOWHERE"},
      {"[img_ch_jump]", "定義されていないコマンドタイプが指定されました:IMG_CH_JUMP"},
      {"[img_bg_fade fade=IN color=\"#FFF\"]", "fade needs quotes"},
      {"[screen_system_fade fade=\"in\"]", "fade must be IN or OUT"},
      {"[img_bg color=\"blueish\"]", "color must be like #FF4B3E"},
      {"[mes chara=\"アサヒ\" text=\"\"]", "missing text"},
  };
  for (auto& [line, warning] : cases) {
    const auto script = ScriptParser::ParseScript("[wait time=1]\n" + line, "scene");
    EXPECT_THAT(script.warnings, Contains("scene:2: " + warning));
  }
}

TEST(ScriptParser, RefusesADamagedScript) {
  const struct {
    std::string text, failure;
  } cases[] = {
      {"[mess text=\"a\"]", "scene:1: unknown command MESS"},
      {"[wait time=\"soon\"]", "scene:1: invalid value of time: soon"},
      {"[wait time=1 time=2]", "scene:1: duplicate parameter time"},
      {"\n[mes text=\"cut o", "scene:2: missing closing quote of text"},
      {"*a]\n[wait]\n*a]\n[wait]", "scene:3: duplicate label A"},
      {"*a]\n[endsub]", "scene:1: no commands after the label"},
      {"[choices]\n[wait]", "scene:1: missing [/CHOICES]"},
      {"[choices]\n[CHOICES_SELECT opt=1]\n[/CHOICES]", "scene:2: missing parameter label"},
  };
  for (auto& [text, failure] : cases)
    EXPECT_THAT([&] { ScriptParser::ParseScript(text, "scene"); }, ThrowsMessage<ContentError>(failure)) << text;
}
