/*
 * Turns script text into the command lists of a ParsedScript. Reader takes the text line by line,
 * ConvertLine splits a line into command name and parameters, and ReadAny finds the kind of
 * command whose Read overload fills in the fields. Each finished command goes to the main list or
 * to the list of the current label. Jumps are checked after the last line, because a label may
 * stand below its jump. Errors that end the parsing go through Line::Fail as a ContentError; the
 * others are collected as warnings.
 */
#include "scenario/script_parser.h"

#include <charconv>

#include "engine/base/color.h"
#include "engine/base/config_node.h"
#include "engine/base/error.h"

namespace Velnor {

using namespace ScriptCommandConst;

namespace {

// Capitals and digits don't belong to a tag, so ConvertLine finds no name in "[Mes" or "[mes2".
bool IsTagCharacter(char letter) { return (letter >= 'a' && letter <= 'z') || letter == '_'; }
bool IsKeyCharacter(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }
bool IsDigit(char letter) { return letter >= '0' && letter <= '9'; }

// The cast to unsigned char is needed because std::toupper is undefined for the negative values
// that UTF-8 bytes can have as char.
std::string Capitals(std::string text) {
  for (char& letter : text) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
  return text;
}

// The overloads of ReadValue return whether the whole text is a valid value of the target's type;
// Line::Set picks one by the type of the field.
bool ReadValue(const std::string& text, std::string& target) {
  target = text;
  return true;
}
// Text left over after the number makes it invalid: "12" is read, "12a" and "+12" are refused. The
// target may already be changed on failure, which does no harm in Set because it throws then.
bool ReadValue(const std::string& text, int& target) {
  const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), target);
  return failure == std::errc() && end == text.data() + text.size();
}
bool ReadValue(const std::string& text, float& target) { return ReadNumbers(text, &target, 1); }
// Accepts true and false in any mix of cases, but not 1 or 0. Invalid text leaves the target
// false.
bool ReadValue(const std::string& text, bool& target) {
  target = Capitals(text) == "TRUE";
  return target || Capitals(text) == "FALSE";
}

// A line of the script, with its command and parameters.
struct Line {
  // The place "name:line" goes in front of messages. The action name is in capitals, and empty if
  // the line has no valid tag.
  std::string text, where, actionName;
  std::map<std::string, std::string> values;

  [[noreturn]] void Fail(const std::string& what) const { throw ContentError(where + ": " + what); }

  // A missing parameter leaves the target as it is, so the default in the command's struct stays
  // in force. A value that is present but invalid throws.
  template <class T>
  void Set(const char* key, T& target) const {
    const auto found = values.find(key);
    if (found != values.end() && !ReadValue(found->second, target)) Fail(std::string("invalid value of ") + key + ": " + found->second);
  }
  // ConvertLine doesn't store empty values, so opt="" counts as missing here too.
  template <class T>
  void Require(const char* key, T& target) const {
    if (!values.contains(key)) Fail(std::string("missing parameter ") + key);
    Set(key, target);
  }
  void SetIfValid(const char* key, float& target) const {  // ignores invalid values
    // Reads into a local variable first, so that a failed attempt can't overwrite the default in
    // the target.
    float value;
    if (const auto found = values.find(key); found != values.end() && ReadValue(found->second, value)) target = value;
  }
  // A position needs both coordinates: with x="-300" alone it stays unset, and no error is raised.
  void Set(std::optional<Vec2>& position) const {
    if (!values.contains("x") || !values.contains("y")) return;
    Set("x", position.emplace().x);
    Set("y", position->y);
  }
};

// ---------------------------------------------------------------- parameters by kind of command

void Read(const Line& line, ScriptCommandMessage& command) {
  if (command.Type == MessageType::MES_CLEAR) return;
  line.Set("chara", command.CharaName);
  line.Set("name", command.OverrideCharaName);
  line.Set("nameAnime", command.CharaNameAnimation);
  line.Set("fade", command.FadeType);
  line.Set("time", command.Time);
  line.Set("text", command.Text);
  line.Set("voice", command.VoiceName);
  line.Set("shake", command.ShakeType);
  line.Set("jump", command.JumpType);
  line.Set("count", command.Count);
  line.Set("file", command.FileName);
  line.Set("displaySpeed", command.DisplaySpeedRate);
}
void Read(const Line& line, ScriptCommandImage& command) {
  line.Set("color", command.ColorCode);
  line.Set("color1", command.BeforeCharaColorCode);
  line.Set("color2", command.AfterCharaColorCode);
  line.Set("bg", command.BackgroundName);
  line.Set("fade", command.FadeType);
  line.Set("time", command.Time);
  line.Set("dir", command.Direction);
  line.Set(command.SetPosition);
  line.Set("scale", command.Scale);
  line.Set("chara", command.CharaName);
  line.Set("name", command.OverrideCharaName);
  line.Set("file", command.FileName);
  line.Set("still", command.StillPhotoName);
}
void Read(const Line& line, ScriptCommandSound& command) {
  line.Set("name", command.CueName);
  line.SetIfValid("fade_time", command.FadeTime);
  line.SetIfValid("fade_time_in", command.FadeInTime);
  line.SetIfValid("fade_time_out", command.FadeOutTime);
  line.SetIfValid("volume", command.Volume);
  std::string targets;
  line.Set("target", targets);
  // Splits at commas. For "a,b" the first round takes 0 to 1 and continues at 2; the second finds
  // no comma, so the end is the size 3, and start becomes 4, which ends the loop. An empty part
  // between two commas is kept, but a comma at the end adds nothing.
  for (size_t start = 0, end; start < targets.size(); start = end + 1) {
    end = std::min(targets.find(',', start), targets.size());
    command.Target.push_back(targets.substr(start, end - start));
  }
}
void Read(const Line& line, ScriptCommandScreenEffect& command) {
  line.Set("fade", command.FadeType);
  line.Set("wipe", command.WipeType);
  line.Set("pos", command.Position);
  line.Set("time", command.Time);
  line.Set("color", command.ColorCode);
  line.Set("dir", command.Direction);
  line.Set("scale", command.Scale);
  line.Set("zoomX", command.ZoomPosition.x);
  line.Set("zoomY", command.ZoomPosition.y);
  line.Set("zoomZ", command.ZoomPosition.z);
  line.Set("power", command.Power);
  line.Set("vibrato", command.Vibrato);
  line.Set("random", command.Randomness);
}
void Read(const Line& line, ScriptCommandControl& command) {
  line.Set("label", command.Label);
  // Label names are stored in capitals by ConvertLine, so a jump has to use the same form to find
  // its target.
  command.Label = Capitals(command.Label);
  line.Set("time", command.Time);
  line.Set("wait", command.IsWait);
}
void Read(const Line& line, ScriptCommandMenu& command) {
  line.Set("fade", command.FadeType);
  line.Set("time", command.Time);
}
void Read(const Line& line, ScriptCommandEffect& command) {
  line.Set("effect", command.EffectName);
  line.Set(command.SetPosition);
}
void Read(const Line& line, ScriptCommandEmoticon& command) {
  if (command.Type != EmoticonType::EMO) return;
  line.Set("emo", command.EmoticionName);
  line.Set(command.SetPosition);
}
void Read(const Line& line, ScriptCommandPlot& command) {
  line.Set("title", command.Title);
  line.Set("body", command.PlotText);
}
void Read(const Line& line, ScriptCommandChoice& command) { line.Set("id", command.ID); }

// The name of a kind's first command is the prefix of all others, except for ScriptCommandControl.
template <class Command>
bool IsKind(const std::string& actionName) {
  // The default command is only created to select the table of its enum. An empty action name,
  // from a line without a valid tag, fits no prefix.
  const EnumTable& members = TableOf(Command().Type);
  if constexpr (std::is_same_v<Command, ScriptCommandControl>) return members.Find(actionName);
  else return actionName.starts_with(members.Members()[0].first);
}

// Returns false if the command is of another kind, so that the next one can be tried. A name that
// has the prefix of this kind but isn't in its table throws, while a name that fits no kind at all
// only leads to a warning in Reader::Read.
template <class Command>
bool ReadAs(const Line& line, ScriptCommand& target) {
  if (!IsKind<Command>(line.actionName)) return false;
  Command command;
  const int* type = TableOf(command.Type).Find(line.actionName);
  if (!type) line.Fail("unknown command " + line.actionName);
  // The type must be set before Read, since the overloads for messages and emoticons decide by it
  // which parameters to take.
  command.Type = static_cast<decltype(command.Type)>(*type);
  Read(line, command);
  // The place is kept with the command for warnings that come after its line is gone, as in
  // RemoveInvalidJumps.
  target = {std::move(command), line.where};
  return true;
}
// The unused variant only provides the list of kinds.
template <class... Kinds>
bool ReadAny(const Line& line, ScriptCommand& target, const std::variant<Kinds...>&) {
  // The fold stops at the first kind that accepts the line, so if two prefixes overlap, the order
  // of the variant's types decides.
  return (ReadAs<Kinds>(line, target) || ...);
}

// Commands without an effect: some are only prefixes of others, the rest isn't supported.
const std::vector<std::string> unsupported = SplitNames(
    "MES_ALL_WINDOW_CLOSE IMG IMG_BG_ZOOM IMG_BG_ZOOM_END IMG_CH_SHAKE IMG_CH_SHAKE_END IMG_CH_JUMP IMG_CH_JUMP_END "
    "IMG_CH_SIZE_UP IMG_CH_SIZE_DOWN IMG_CH_SIZE_END IMG_TH IMG_TH_SHOW IMG_TH_HIDE IMG_TH_FADE IMG_TH_FADE_END SOUND SCREEN "
    "MENU");

// ---------------------------------------------------------------- reader

struct Reader {
  // Both are references, so the caller's strings must outlive the reader.
  const std::string &text, &name;
  ParsedScript result;
  size_t place = 0;  // start of the next line
  int lineNumber = 0;

  // Skips empty lines and comments.
  std::optional<Line> GetNextLine() {
    while (place < text.size()) {
      const size_t end = std::min(text.find_first_of("\r\n", place), text.size());
      // The number also rises for lines that are skipped, so that messages give the line as an
      // editor counts it.
      Line line{text.substr(place, end - place), name + ":" + std::to_string(++lineNumber), {}, {}};
      // Takes "\r\n" as one line end. In "a\r\nb" the first line ends at 1 and the next starts at
      // 3. After the last line, place is beyond the size, which ends the loop; compare accepts a
      // start equal to the size.
      place = end + (text.compare(end, 2, "\r\n") == 0 ? 2 : 1);
      // Lines aren't trimmed: one that holds only spaces is returned, and a semicolon after a
      // space doesn't start a comment.
      if (!line.text.empty() && line.text[0] != ';') return line;
    }
    return {};
  }

  void Warn(const Line& line, const std::string& what) { result.warnings.push_back(line.where + ": " + what); }

  // Reads command and parameters of a line such as [tag key="words" key=0.5 key=3].
  void ConvertLine(Line& line) {
    const std::string& text = line.text;
    // Starts at 1 to skip the leading bracket or asterisk.
    const size_t tagEnd = EndOf(text, 1, IsTagCharacter);
    // The name counts only if a separator or the end of the line follows; otherwise it stays empty
    // and the caller reports the line.
    if (tagEnd == text.size() || std::string_view(" \t|]").find(text[tagEnd]) != std::string::npos)
      line.actionName = Capitals(text.substr(1, tagEnd - 1));

    // Finds each equals sign and walks back over the key, but not past the end of the previous
    // value. In [img_ch chara="asahi" x="-300"] the tag ends at 7, the first sign is at 13 and the
    // key starts at 8. The search goes on behind the closing quote, so a sign within quotes isn't
    // taken for a parameter.
    for (size_t end = tagEnd, at; (at = text.find('=', end)) != std::string::npos;) {
      size_t start = at;
      while (start > end && IsKeyCharacter(text[start - 1])) --start;
      const std::string key = text.substr(start, at - start);
      end = at + 1;
      // A sign without a key is passed over; end is already behind it, so the loop makes progress.
      if (key.empty()) continue;
      const std::string value = text[end] == '"' ? TakeQuoted(line, key, end) : TakeNumber(line, key, end);
      // Empty values are dropped, which makes them the same as missing ones for Set, Require and
      // Check.
      if (!value.empty() && !line.values.emplace(key, value).second) line.Fail("duplicate parameter " + key);
    }
  }

  static size_t EndOf(const std::string& text, size_t from, bool (*belongs)(char)) {
    while (from < text.size() && belongs(text[from])) ++from;
    return from;
  }
  // There is no escape for quotes: the value ends at the next one. On return, place is behind the
  // closing quote, where ConvertLine goes on.
  static std::string TakeQuoted(const Line& line, const std::string& key, size_t& place) {
    const size_t start = place + 1, close = line.text.find('"', start);
    if (close == std::string::npos) line.Fail("missing closing quote of " + key);
    place = close + 1;
    return line.text.substr(start, close - start);
  }
  // Reads a decimal number, or only the first digit of an integer.
  std::string TakeNumber(const Line& line, const std::string& key, size_t& place) {
    // Here place is the position within the line; it hides the member of the same name, which
    // counts through the whole text.
    const std::string& text = line.text;
    const size_t start = place, whole = EndOf(text, start, IsDigit);
    const size_t part = whole > start && text[whole] == '.' ? EndOf(text, whole + 1, IsDigit) : whole;
    // For 0.5 the digits after the dot end at start + 3, beyond whole + 1, so all of it is taken.
    // For 12 only the 1 is taken, and the 2 that follows causes the warning. For -5 no digit is
    // found, so the value is empty and the minus sign causes the warning.
    place = part > whole + 1 ? part : std::min(start + 1, whole);
    if (place < text.size() && text[place] != ' ' && text[place] != ']') Warn(line, key + " needs quotes");
    return text.substr(start, place - start);
  }

  // Reports values that would otherwise fail only during playback.
  void Check(const Line& line) {
    const auto value = [&](const char* key) {
      const auto found = line.values.find(key);
      return found == line.values.end() ? "" : found->second;
    };
    const std::string fade = value("fade"), color = value("color");
    // The comparison is exact, so fade="in" is reported as well. The command is kept all the same.
    if (line.actionName.ends_with("_FADE") && fade != "IN" && fade != "OUT") Warn(line, "fade must be IN or OUT");
    const bool needsColor = line.actionName == "IMG_BG_FADE" || line.actionName == "SCREEN_STILL_FADE";
    // Two commands have their color checked even when it is absent, the others only when one is
    // given.
    if ((needsColor || !color.empty()) && !ReadColor(color)) Warn(line, "color must be like #FF4B3E");
    if (line.actionName == "MES" && value("text").empty()) Warn(line, "missing text");
  }

  // Takes lines from the same reader until the block is closed, so Read continues behind it. Other
  // lines within the block are skipped without a warning. If the text ends first, the error names
  // the line that opened the block.
  void ConvertChoices(ScriptCommandChoice& choice, const Line& first) {
    while (auto line = GetNextLine()) {
      if (line->text.starts_with("[/CHOICES")) return;
      if (!line->text.starts_with("[CHOICES_SELECT")) continue;
      // The tag is in capitals here, so no action name results; only the parameters are used.
      ConvertLine(*line);
      auto& select = choice.Select.emplace_back();
      line->Require("opt", select.SelectID);
      line->Require("label", select.SelectLabel);
      select.SelectLabel = Capitals(select.SelectLabel);
      line->Set("text", select.DisplayText);
    }
    first.Fail("missing [/CHOICES]");
  }

  void Read() {
    // Points to the list that receives the commands. It stays valid while labels are added,
    // because std::map doesn't move its elements.
    ParsedScript::Commands* commands = &result.ScriptCommandActions;
    std::optional<Line> label;
    while (auto line = GetNextLine()) {
      if (label && line->text.starts_with("[endsub")) {
        // A label closed without any command ends the parsing. The error names the line of the
        // label, not that of [endsub].
        if (commands->empty()) label->Fail("no commands after the label");
        commands = &result.ScriptCommandActions;
        label.reset();
        continue;
      }
      // The first character can be read without a check, since GetNextLine returns no empty lines.
      if (line->text[0] != '[' && line->text[0] != '*') {
        Warn(*line, "expected a command, a label or a comment");
        continue;
      }
      ConvertLine(*line);
      if (line->text[0] == '*') {
        if (line->actionName.empty()) line->Fail("expected a label, in lower case");
        if (result.LabelActions.contains(line->actionName)) line->Fail("duplicate label " + line->actionName);
        // Creates the entry at once, so the label is known as a jump target before any command
        // follows it.
        commands = &result.LabelActions[line->actionName];
        label = std::move(line);
        continue;
      }
      ScriptCommand command;
      if (!ReadAny(*line, command, command.what)) {
        Warn(*line, "unknown command " + line->text.substr(0, line->text.find(' ')));
        continue;
      }
      if (std::ranges::count(unsupported, line->actionName)) {
        Warn(*line, "定義されていないコマンドタイプが指定されました:" + line->actionName);
        continue;
      }
      Check(*line);
      // The choices must be filled in before the command is moved into the list, as the pointer
      // refers to the local command.
      if (auto* choice = std::get_if<ScriptCommandChoice>(&command.what)) ConvertChoices(*choice, *line);
      commands->push_back(std::move(command));
    }
    RemoveInvalidJumps(result.ScriptCommandActions);
    for (auto& [name, afterLabel] : result.LabelActions) RemoveInvalidJumps(afterLabel);
  }

  // Drops jumps whose label doesn't exist, with one warning for each, so that playback doesn't
  // meet them. Labels of all lists must be known by now.
  void RemoveInvalidJumps(ParsedScript::Commands& commands) {
    std::erase_if(commands, [&](const ScriptCommand& command) {
      const auto* control = std::get_if<ScriptCommandControl>(&command.what);
      if (!control || control->Type != ControllType::JUMP || result.LabelActions.contains(control->Label)) return false;
      result.warnings.push_back(command.where + ": JUMPコマンドが指定されましたが、ジャンプ先が見つかりませんでした: " + control->Label);
      return true;
    });
  }
};

}  // namespace

// The pointers refer to the commands in this object and become invalid when its lists change.
// Commands after labels follow the main list in the alphabetical order of the labels, not in the
// order of the script.
std::vector<const ScriptCommand*> ParsedScript::All() const {
  std::vector<const ScriptCommand*> all;
  const auto add = [&](const Commands& commands) {
    for (auto& command : commands) all.push_back(&command);
  };
  add(ScriptCommandActions);
  for (auto& [label, commands] : LabelActions) add(commands);
  return all;
}

std::vector<std::string> ImagesOf(const ScriptCommand& command) {
  const auto* image = std::get_if<ScriptCommandImage>(&command.what);
  if (!image) return {};
  std::vector<std::string> names{image->BackgroundName, image->StillPhotoName};
  // Only this type adds character images: chara="asahi" with file="grin" gives both "asahi" and
  // "asahi_grin".
  if (image->Type == ImageType::IMG_CH) {
    names.push_back(image->CharaName);
    if (!image->FileName.empty()) names.push_back(image->CharaName + "_" + image->FileName);
  }
  // Fields that the script left out are empty and don't name an image.
  std::erase(names, "");
  return names;
}

ParsedScript ScriptParser::ParseScript(const std::string& text, const std::string& name) {
  Reader reader{text, name, {}};
  reader.Read();
  // The result is a member of a local object, which would be copied without the explicit move.
  return std::move(reader.result);
}

}  // namespace Velnor
