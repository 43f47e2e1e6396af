#pragma once
#include <map>

#include "scenario/script_command.h"

namespace Velnor {

struct ParsedScript {
  using Commands = std::vector<ScriptCommand>;
  Commands ScriptCommandActions;
  std::map<std::string, Commands> LabelActions;  // by the label, in capitals
  std::vector<const ScriptCommand*> All() const;  // including those after labels

  std::vector<std::string> warnings;  // errors that don't stop the scene: "Adv/story_1101:12: ..."
};

// Images that a command shows, as paths below images/Adv/.
std::vector<std::string> ImagesOf(const ScriptCommand& command);

// Script format, one command per line:
//
//   ; a comment
//   [img_ch chara="asahi" file="grin" x="-300" y="0"]
//   [mes chara="アサヒ" text="よう！"]
//   [jump label="end"]
//   *end]                 the lines down to [endsub] are only reached by a jump
//   [endsub]
//
// Only decimal numbers such as 0.5 and single digits can be written without quotes.
namespace ScriptParser {
ParsedScript ParseScript(const std::string& text, const std::string& name);  // throws a ContentError that names the line
}

}  // namespace Velnor
