/*
 * Holds the data of parsed script lines, on which the playback code acts. A ScriptCommand contains
 * one parameter struct in its variant: the struct's type tells the kind of command, and its Type
 * field the exact command. Readers find the kind with get_if, switch on Type and use the fields
 * that matter to it; the rest keep their defaults, so these must be recognizable as missing or be
 * usable values. A new kind needs a struct, an entry in the variant and a branch in
 * AdvManager::PlayCommand().
 */
#pragma once
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/named_enum.h"

namespace Velnor {

using namespace Engine;

// All commands of a script. A member is the tag in capitals: [img_bg bg="alley"] is IMG_BG.
namespace ScriptCommandConst {
// clang-format off
NAMED_ENUM(MessageType, MES, MES_CH_NAME, MES_CH_NAME_ONLY, MES_CH_EXTRA_NAME_ONLY, MES_CH_NAME_FADE, MES_CH_NAME_FADE_END,
           MES_CH_NAME_SHOW, MES_CH_NAME_HIDE, MES_CLEAR, MES_DELAY, MES_ALL_WINDOW_SHOW, MES_ALL_WINDOW_HIDE,
           MES_ALL_WINDOW_FADE, MES_ALL_WINDOW_OPEN, MES_ALL_WINDOW_CLOSE, MES_ALL_WINDOW_SHAKE, MES_ALL_WINDOW_SHAKE_END,
           MES_ALL_WINDOW_JUMP, MES_ALL_WINDOW_JUMP_END, MES_NAME_WINDOW_SHOW, MES_NAME_WINDOW_HIDE, MES_NAME_WINDOW_FADE,
           MES_TALK_WINDOW_SHOW, MES_TALK_WINDOW_HIDE, MES_TALK_WINDOW_FADE, MES_NA)
NAMED_ENUM(ImageType, IMG, IMG_BG, IMG_BG_SHOW, IMG_BG_HIDE, IMG_BG_FADE, IMG_BG_FADE_END, IMG_BG_CHANGE_OVERWRAP,
           IMG_BG_CHANGE_PAN, IMG_BG_ZOOM, IMG_BG_ZOOM_END, IMG_CH, IMG_CH_FADE, IMG_CH_SHOW, IMG_CH_HIDE, IMG_CH_SHAKE,
           IMG_CH_SHAKE_END, IMG_CH_JUMP, IMG_CH_JUMP_END, IMG_CH_SIZE_UP, IMG_CH_SIZE_DOWN, IMG_CH_SIZE_END, IMG_CH_COLOR,
           IMG_CH_COLOR_END, IMG_TH, IMG_TH_SHOW, IMG_TH_HIDE, IMG_TH_FADE, IMG_TH_FADE_END, IMG_STILL, IMG_STILL_SHOW,
           IMG_STILL_HIDE)
NAMED_ENUM(SoundType, SOUND, SOUND_PLAY_BGM, SOUND_PLAY_SE, SOUND_PLAY_LOOP_SE, SOUND_STOP, SOUND_STOP_BGM, SOUND_STOP_SE,
           SOUND_STOP_LOOP_SE, SOUND_CHANGE_VOLUME)
NAMED_ENUM(ScreenEffectType, SCREEN, SCREEN_STILL_FADE, SCREEN_STILL_SHAKE, SCREEN_FADE_END, SCREEN_SYSTEM_FADE, SCREEN_COLOR,
           SCREEN_COLOR_END, SCREEN_FLASH, SCREEN_ZOOM, SCREEN_ZOOM_END, SCREEN_WIPE, SCREEN_WIPE_SHAPE, SCREEN_SEPIA,
           SCREEN_SEPIA_END)
NAMED_ENUM(ControllType, JUMP, GOSUB, ENDSUB, WAIT, SCRIPT_START, SCRIPT_END)
NAMED_ENUM(ChoicesType, CHOICES, CHOICES_SELECT)
NAMED_ENUM(MenuType, MENU, MENU_FADE, MENU_SHOW, MENU_HIDE)
NAMED_ENUM(EffectType, EFFECT, EFFECT_END)
NAMED_ENUM(EmoticonType, EMO, EMO_SHOW, EMO_HIDE)
NAMED_ENUM(PlotType, PLOT)
// clang-format on
}  // namespace ScriptCommandConst

// Parameters of the commands, by kind. Those that a line doesn't contain keep these defaults.
struct ScriptCommandMessage {
  ScriptCommandConst::MessageType Type{};
  // An empty string means that the parameter is missing. For MES, an empty CharaName hides the
  // name label, while an empty Text is an error.
  std::string CharaName, OverrideCharaName, CharaNameAnimation, FadeType, Text, VoiceName, ShakeType, JumpType, FileName;
  // DisplaySpeedRate multiplies the typing time, so larger values are slower.
  float Time = 0, DisplaySpeedRate = 1;
  int Count = 1;
};
struct ScriptCommandImage {
  ScriptCommandConst::ImageType Type{};
  // CharaName is a key for the view and the image here, not a label as in messages. FadeType is IN
  // or OUT for fades, but "fade", "cross", "default" or empty for IMG_STILL.
  std::string ColorCode, BeforeCharaColorCode, AfterCharaColorCode, BackgroundName, FadeType, Direction, CharaName,
      OverrideCharaName, FileName, StillPhotoName;
  float Time = 0, Scale = 1;
  // Optional because {0, 0} is a real place, the bottom center of the screen. Without a value the
  // character stays where it is.
  std::optional<Vec2> SetPosition;
};
struct ScriptCommandSound {
  ScriptCommandConst::SoundType Type{};
  std::string CueName;
  // FadeTime is for volume changes, the other two for starting and stopping. Without a parameter,
  // background music and loops thus fade out over 0.2.
  float FadeTime = 0, FadeInTime = 0, FadeOutTime = 0.2f, Volume = -1;  // Volume: play commands ignore it unless above 0
  std::vector<std::string> Target;
  // Compares the exact name. "All" gets no special treatment here; the caller has to ask for it
  // separately.
  bool IsTarget(const std::string& targetName) const { return std::ranges::count(Target, targetName); }
};
struct ScriptCommandScreenEffect {
  ScriptCommandConst::ScreenEffectType Type{};
  std::string FadeType, WipeType, Position, ColorCode, Direction;
  float Time = 0, Scale = 1;
  Vec3 ZoomPosition;
  // Raw values from the script; AdvStillPhotoView::Shake() brings Vibrato into its range, so the
  // default 0 acts as 1.
  int Power = 0, Vibrato = 0, Randomness = 0;
};
struct ScriptCommandControl {
  ScriptCommandConst::ControllType Type{};
  std::string Label;
  float Time = 0;
  bool IsWait = false;
};
struct ScriptCommandMenu {
  ScriptCommandConst::MenuType Type{};
  // MENU_FADE requires IN or OUT, so the empty default is rejected there.
  std::string FadeType;
  float Time = 0;
};
struct ScriptCommandEffect {
  ScriptCommandConst::EffectType Type{};
  std::string EffectName;
  std::optional<Vec2> SetPosition;
};
struct ScriptCommandEmoticon {
  ScriptCommandConst::EmoticonType Type{};
  std::string EmoticionName;
  std::optional<Vec2> SetPosition;
};
struct ScriptCommandPlot {
  ScriptCommandConst::PlotType Type{};
  std::string Title, PlotText;
};
struct ScriptCommandChoice {
  struct ChoicesSelect {
    int SelectID = 0;
    std::string SelectLabel, DisplayText;
  };
  ScriptCommandConst::ChoicesType Type{};
  int ID = 0;
  std::vector<ChoicesSelect> Select;
};

struct ScriptCommand {
  // A default-constructed command holds the first entry, a control command. Each struct may appear
  // once, since get_if by type doesn't compile for duplicates.
  std::variant<ScriptCommandControl, ScriptCommandMessage, ScriptCommandImage, ScriptCommandSound, ScriptCommandScreenEffect,
               ScriptCommandMenu, ScriptCommandEffect, ScriptCommandEmoticon, ScriptCommandPlot, ScriptCommandChoice>
      what;
  std::string where;  // script and line number: "Adv/story_1101:12"
};

}  // namespace Velnor
