#pragma once
#include <functional>
#include <string>

namespace Engine {

// Plays a script of plain lines, as a person would play the game:
//
//   wait NAME [SECONDS]    until that scene or object is shown and takes input (30 s of game time at most)
//   tap NAME               in its middle, as a finger would: whatever lies on top takes it
//   type NAME TEXT         into a text field, in place of what it holds
//   drag X,Y X,Y SECONDS   in units of the layouts, from the upper left corner; a NAME stands for its middle, here and below
//   press X,Y              the first finger comes down and stays; a tap is the second one's meanwhile, if the screen takes two
//   move X,Y
//   release
//   back                   the back key
//   step SECONDS
//   expect NAME TEXT       what a label shows, or comes to show within 30 s
//   shot FILE.png          the screen as a player sees it; fails when something on it can't be seen or read (sight.h)
//   breaks TEXT            announces a logged exception with this text, once; any other one fails the script
//   size W H
//   repeat N               from here to the end N times; the log tells what each round takes, and what is held after it
//
// NAME is a scene, an object, or a component's layout field that refers to one: goNextButton, or TitleView.goNextButton. Where it fits
// several objects, the topmost that takes input is meant.
class Driver {
 public:
  // Lines that only the program can carry out; false: it doesn't know the word. `line` is where the script goes on afterwards.
  using Command = std::function<bool(const std::string& word, const std::string& rest, int line)>;

  // Whether a scene that is loaded has begun to show itself.
  static inline std::function<bool(const class Object& scene)> hasEntered = [](auto&) { return true; };

  static inline float slowFrame = 0;  // milliseconds; the log tells of each frame whose own work takes longer. 0: of none

  // Runs the script from that line on. Raises a ContentError at the first line that fails, with what it found instead.
  static void Play(const std::string& path, int fromLine, const Command& command);
  static void WaitFor(const std::string& name);  // what the line `wait` does
};

}  // namespace Engine
