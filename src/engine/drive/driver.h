#pragma once
#include <functional>
#include <string>

namespace Engine {

// Plays the game with a script, which has one command per line:
//
//   wait NAME [SECONDS]    waits until the scene or object is shown and accepts input; fails after 30 s of game time, or SECONDS
//   tap NAME               taps the center; an object on top of it gets the tap instead
//   type NAME TEXT         replaces the text of a text field
//   drag X,Y X,Y SECONDS   in layout units, from the upper left corner; here and below, a NAME stands for the object's center
//   press X,Y              holds the first touch down; taps then use a second one, which counts only on multi-touch screens
//   move X,Y
//   release
//   back                   presses the back key
//   away                   another program has the focus for a frame
//   step SECONDS           lets game time pass
//   expect NAME TEXT       waits until a label shows this text; fails after 30 s
//   shot FILE.png          saves a screenshot; fails if a text doesn't fit its box, or a text or image is outside the screen
//                          (visibility_check.h)
//   expect_exception TEXT  expects one logged exception with this text; any other exception fails the script
//   size W H               resizes the window, in pixels
//   repeat N               runs the rest of the script N times, and logs CPU time, memory, open files and sounds after each round
//
// NAME is a scene, an object, or a layout field that refers to an object: goNextButton, or TitleView.goNextButton. panel/title is the
// object `title` below `panel`. If several objects match, the topmost one that accepts input is used.
class Driver {
 public:
  // Executes the program's own commands; returns false if the command is unknown. `line`: line number at which the script continues.
  using Command = std::function<bool(const std::string& word, const std::string& rest, int line)>;

  // Returns true once a loaded scene has been entered and is visible.
  static inline std::function<bool(const class Object& scene)> hasEntered = [](auto&) { return true; };

  static inline float slowFrame = 0;  // logs each frame that takes more milliseconds of CPU time; 0: off

  // Runs the script from this line on. Throws ContentError at the first line that fails; its message contains the actual state.
  static void Play(const std::string& path, int fromLine, const Command& command);
  static void WaitFor(const std::string& name);  // same as the command `wait`
};

}  // namespace Engine
