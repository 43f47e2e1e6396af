#pragma once
#include <map>

#include "scenario/script_command.h"

namespace Velnor {

struct ParsedScript {
  using Commands = std::vector<ScriptCommand>;
  Commands ScriptCommandActions;
  std::map<std::string, Commands> LabelActions;  // by the label, in capitals
  std::vector<const ScriptCommand*> All() const;  // those behind labels, too

  std::vector<std::string> slips;  // what the player passes over, and a writer would want to know: "Adv/story_1101:12: ..."
};

// The pictures that a command shows, by their names below pictures/Adv/.
std::vector<std::string> PicturesOf(const ScriptCommand& command);

// A scene is told line by line:
//
//   ; a note for other writers
//   [img_ch chara="asahi" file="grin" x="-300" y="0"]
//   [mes chara="アサヒ" text="よう！"]
//   [jump label="end"]
//   *end]                 everything down to [endsub] is only reached by a jump
//   [endsub]
//
// Only a decimal number such as 0.5 and a single digit may stand without quotes.
namespace ScriptParser {
ParsedScript ParseScript(const std::string& text, const std::string& name);  // raises a ContentError that names the line
}

}  // namespace Velnor
