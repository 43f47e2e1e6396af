/*
 * Plays a text script against the running game. Play prepares the random seed, clock, browser and
 * log, then passes lines one by one to Run, and words that Run doesn't know to the caller's
 * command function. Most commands find a shown object by name, queue input at its center and run
 * frames of fixed length, because queued input takes effect only when a frame runs. A failure is
 * thrown as a ContentError, to which Play adds the path, line number and text of the script line.
 * Exceptions that the game logs are collected by the log handler and checked after each line.
 */
#include "engine/drive/driver.h"

#include <fstream>
#include <sstream>

#include "engine/base/browser.h"
#include "engine/base/config_node.h"
#include "engine/base/date_time.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/draw/drawing.h"
#include "engine/drive/script_profiler.h"
#include "engine/drive/visibility_check.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "engine/scene/scope.h"
#include "engine/text/label.h"
#include "engine/ui/text_field.h"

namespace Engine {

static constexpr float frameTime = 1 / 60.0f, patience = 30;  // seconds
static bool isHeld = false;  // the first touch is held down by `press`, so taps use the second

// Exceptions logged since the previous line, and texts of exceptions that the script expects.
static std::vector<std::string> exceptions, expectedExceptions;

static std::string Joined(const std::vector<std::string>& lines) {
  std::string text;
  for (auto& line : lines) text += (text.empty() ? "" : "\n") + line;
  return text;
}

// An expected text matches any part of the message and is used up by the first match, so two such
// exceptions need two `expect_exception` lines. These must come before the command that causes the
// exception, as the comparison happens while it is logged.
static void RecordException(const std::string& failure) {
  const auto known = std::ranges::find_if(expectedExceptions, [&](auto& text) { return failure.find(text) != failure.npos; });
  if (known == expectedExceptions.end()) exceptions.push_back(failure);
  else expectedExceptions.erase(known);
}

// ---------------------------------------------------------------- objects by name

// Adds the object that a layout line refers to in this field: "goNextButton", or "TitleView.goNextButton".
static void AddReferred(const ConfigNode& line, const std::string& type, const LayoutSource& source, const std::string& name,
                        std::vector<Ref<Object>>& found) {
  // Without a dot the whole name is the field. In "TitleView.goNextButton", the part before the
  // dot must equal the type, and the field starts right after it.
  const auto dot = name.find('.');
  if (dot != std::string::npos && name.substr(0, dot) != type) return;
  if (const auto* text = line.Find(name.substr(dot == std::string::npos ? 0 : dot + 1)))
    if (auto object = source.scope->Find(*text)) found.push_back(object);
}

// Returns all shown objects with this name. "panel/title" is a `title` anywhere below `panel`.
static std::vector<Ref<Object>> FindAll(const std::string& name) {
  std::vector<Ref<Object>> found;
  // Splits at the last slash: "a/b/c" first finds all "a/b" by recursion, then adds at most one
  // `c` for each of them.
  if (const auto slash = name.rfind('/'); slash != std::string::npos) {
    for (auto& above : FindAll(name.substr(0, slash)))
      if (Ref<Object> object = above->Find(name.substr(slash + 1)); object && object->IsActiveInTree()) found.push_back(object);
    return found;
  }
  for (Object* root : Scenes::All()) {
    // An object can match by its own name and also by a field that refers to it, so the result may
    // contain it twice.
    root->Visit([&](const Object& object) {
      if (!object.IsActiveInTree()) return;
      if (object.name == name) found.push_back(const_cast<Object*>(&object));
      if (!object.source) return;
      AddReferred(*object.source->line, object.source->line->type, *object.source, name, found);
      // A line of type "+" below the object's line is matched under its own name instead of the
      // type.
      for (auto& below : object.source->line->lines)
        if (below.type == "+") AddReferred(below, below.name, *object.source, name, found);
    });
  }
  // AddReferred doesn't check whether the objects are active, so this is done here.
  std::erase_if(found, [](auto& object) { return !object || !object->IsActiveInTree(); });
  return found;
}

// Returns the object's center on the screen. An object outside of canvases that has no size is tapped at its RaycastDetector.
static Vec2 MiddleOf(const Object& object) {
  const Object* aim = &object;
  // If several detectors are running, the last one is the aim.
  if (!object.GetInParents<Canvas>() && object.Frame().size == Vec2())
    for (auto& area : object.AllInChildren<RaycastDetector>())
      if (area->IsRunning()) aim = area->object.Get();
  return ViewOf(*aim).WorldToScreen(aim->ToWorld().Point(aim->Frame().Bounds().Center())).XY();
}

// An object counts as being inside itself.
static bool IsInside(const Object& inner, const Object& outer) {
  for (const Object* one = &inner; one; one = one->Parent())
    if (one == &outer) return true;
  return false;
}

// Returns true if a tap on its center reaches it or a descendant.
static bool TakesInput(const Object& object) {
  // The topmost graphic comes first, so only this one decides. It may belong to a descendant, such
  // as the label of a button.
  const auto targets = GraphicsAt(MiddleOf(object));
  return !targets.empty() && targets[0].isInteractable && IsInside(*targets[0].graphic->object, object);
}

// Warns if another object will get the tap. Not an error, since the script may intend it.
static void WarnIfCovered(const Object& object) {
  const auto targets = GraphicsAt(MiddleOf(object));
  if (!targets.empty() && !IsInside(*targets[0].graphic->object, object))
    LogWarning(PathOf(*targets[0].graphic->object) + " covers " + object.name);
}

// Returns false for objects outside the screen, such as list rows that are scrolled out.
static bool IsOnScreen(const Object& object) {
  const Vec2 middle = MiddleOf(object);
  return middle.x >= 0 && middle.y >= 0 && middle.x < graphics->width && middle.y < graphics->height;
}

// Returns true if one of the scene's controls accepts input, or if it has none.
static bool SceneTakesInput(const Object& root) {
  if (!Driver::hasEntered(root)) return false;
  const auto controls = root.AllInChildren<Control>();
  if (std::ranges::none_of(controls, [](auto& one) { return one->IsRunning(); })) return true;
  // One reachable control is enough, since others may be covered or scrolled out.
  return std::ranges::any_of(controls, [](auto& one) { return one->IsRunning() && TakesInput(*one->object) && IsOnScreen(*one->object); });
}

// Prefers objects on the screen, and among these the topmost that accepts input.
static Ref<Object> FindTopmost(const std::string& name) {
  // Matches outside the screen are dropped only if another one is on it. Otherwise they stay, so
  // that Tap can give them time to move in.
  auto found = FindAll(name);
  if (std::ranges::any_of(found, [](auto& object) { return IsOnScreen(*object); }))
    std::erase_if(found, [](auto& object) { return !IsOnScreen(*object); });
  // If no match accepts input, the first one is returned all the same: a tap on a covered object
  // then gives a warning, not the error that the object is missing.
  for (auto& object : found)
    if (TakesInput(*object)) return object;
  return found.empty() ? Ref<Object>() : found[0];
}

static std::string ShownScreens() {
  std::string names;
  for (Object* root : Scenes::All())
    if (root != &Scenes::Persistent() && root->IsActiveInTree()) names += (names.empty() ? "" : ", ") + root->name;
  return names.empty() ? "nothing" : names;
}

// Doesn't wait: if the object appears later, the script needs a `wait` before the command.
static Object& Require(const std::string& name) {
  const auto object = FindTopmost(name);
  if (!object) throw ContentError("there is no " + name + "; shown: " + ShownScreens());
  return *object;
}

// ---------------------------------------------------------------- commands

static void Advance(float seconds) {
  // Half a frame of tolerance absorbs rounding errors in the sum. 0.08 s gives 5 frames, as 4
  // frames end at 0.067, still below the limit of 0.072; 0.3 s gives 18.
  for (float passed = 0; passed < seconds - frameTime / 2; passed += frameTime) RunFrame(frameTime);
}
static bool AdvanceUntil(const std::function<bool()>& condition, float patience = Engine::patience) {
  // The condition is checked before the first frame, so one that already holds takes no game time.
  // It is also checked after the last frame, before the time limit.
  for (float passed = 0; !condition(); passed += frameTime) {
    if (passed > patience) return false;
    RunFrame(frameTime);
  }
  return true;
}

// Presses for 0.08 s and waits for 0.3 s. Players aren't faster, and screens rely on that.
static void Tap(const Object& object) {
  // An object that is still moving in gets half a second to arrive.
  if (!AdvanceUntil([&] { return IsOnScreen(object); }, 0.5f)) throw ContentError(object.name + " is outside the screen");
  WarnIfCovered(object);
  // `isHeld` converts to the touch's id: 0 normally, 1 while `press` holds touch 0. Press and
  // release are only queued here; the first frame of the Advance that follows delivers each.
  Input::Press(isHeld, MiddleOf(object));
  Advance(0.08f);
  Input::Release(isHeld);
  Advance(0.3f);
}

static void Type(const Object& object, const std::string& text) {
  // The tap comes first because keys and text go only to the component that has the focus. All
  // that is queued after it is handled in order within the single frame at the end.
  Tap(object);
  Input::PressKey(Key::End);
  const auto field = object.GetInChildren<TextField>();
  for (auto left = field ? field->Text()->size() : 0; left; --left) Input::PressKey(Key::Backspace);
  Input::Type(text);
  RunFrame(frameTime);
}

static void WaitFor(const std::string& name, float patience) {
  const bool isThere = AdvanceUntil([&] {
    // An active scene with this name decides alone; objects of the same name are considered only
    // without one.
    const auto scene = Scenes::Find(name);
    if (scene && scene->IsActiveInTree()) return SceneTakesInput(*scene);
    const auto object = FindTopmost(name);
    return object && TakesInput(*object);
  }, patience);
  if (isThere) return;
  // Tells apart a name that can't be found from one that is found but covered, blocked or not yet
  // entered.
  const bool isHidden = FindAll(name).empty() && !Scenes::Find(name);
  throw ContentError(name + (isHidden ? " isn't shown" : " takes no input") + "; shown: " + ShownScreens());
}

static void Expect(const std::string& name, const std::string& text) {
  // Both keep the values of the last label that was compared, so that the error can tell what was
  // shown instead.
  std::string shown, where = name;
  const bool isThere = AdvanceUntil([&] {
    for (auto& object : FindAll(name)) {
      const auto label = object->GetInChildren<Label>();
      if (!label) continue;
      shown = label->ShownText();
      where = PathOf(*label->object);
      // A script line can't contain a line break, so the label's breaks are compared as spaces.
      std::ranges::replace(shown, '\n', ' ');
      if (shown == text) return true;
    }
    return false;
  });
  if (!isThere) throw ContentError(where + " shows \"" + shown + "\"");
}

// Returns the screen position of "667,375", in layout units, or the center of the object with this name.
static Vec2 PointOf(const std::string& place) {
  float numbers[2];
  if (!ReadNumbers(place, numbers, 2)) return MiddleOf(Require(place));
  // Layout units count down from the top, pixels up from the bottom. With a reference height of
  // 750 and a window 1500 pixels high, "667,375" becomes (1334, 750).
  return Vec2(numbers[0], Canvas::reference.y - numbers[1]) * (graphics->height / Canvas::reference.y);
}

static void Drag(std::istringstream& words) {
  std::string from, to;
  float seconds = 0;
  words >> from >> to >> seconds;
  if (!words) throw ContentError("expected: drag X,Y X,Y SECONDS");
  // Both ends are computed once before the press, so the path stays the same even if a named
  // object moves along with the drag.
  const auto at = [begin = PointOf(from), end = PointOf(to)](float part) { return Lerp(begin, end, part); };
  Input::Press(0, at(0));
  // Each round runs a frame and then queues the next position. For 0.04 s the parts are 0.42, 0.83
  // and 1, where the last would be 1.25 without the limit.
  for (float passed = 0; passed < seconds; passed += frameTime) {
    RunFrame(frameTime);
    Input::Move(0, at(std::min(1.0f, (passed + frameTime) / seconds)));
  }
  // Delivers the last position in a frame of its own, in which the touch is still down.
  RunFrame(frameTime);
  Input::Release(0);
  RunFrame(frameTime);
}

// `name` is the first word after the command, `text` the remainder with its inner spaces. Returns
// false for an unknown word, so that Play can try the program's own commands.
static bool Run(const std::string& word, const std::string& rest) {
  std::istringstream words(rest);
  std::string name, text;
  words >> name;
  std::getline(words >> std::ws, text);
  if (word == "wait") WaitFor(name, text.empty() ? patience : std::stof(text));
  else if (word == "tap") Tap(Require(name));
  else if (word == "type") Type(Require(name), text);
  else if (word == "drag") {
    // Drag reads all of its words itself, and `name` has already taken the first.
    words = std::istringstream(rest);
    Drag(words);
  } else if (word == "press" || word == "move" || word == "release") {
    isHeld = word != "release";
    if (word == "press") Input::Press(0, PointOf(name));
    else if (isHeld) Input::Move(0, PointOf(name));
    else Input::Release(0);
    RunFrame(frameTime);
  } else if (word == "back") {
    Input::PressKey(Key::Back);
    RunFrame(frameTime);
  } else if (word == "away") {  // the window loses the focus and gets it back
    for (const bool isBack : {false, true}) {
      Input::hasWindowFocus.Set(isBack);
      RunFrame(frameTime);
    }
  } else if (word == "step") Advance(std::stof(name));
  else if (word == "expect") Expect(name, text);
  else if (word == "shot") {
    // The picture is written before the check, so it exists even if this line then fails.
    WritePng(TakeScreenshot(), name);
    const auto hidden = FindHiddenContent();
    if (!hidden.empty()) throw ContentError(Joined(hidden));
  } else if (word == "expect_exception") expectedExceptions.push_back(rest);
  else if (word == "size") graphics->Resize(std::stoi(name), std::stoi(text));
  else return false;
  return true;
}

void Driver::WaitFor(const std::string& name) { Run("wait", name); }

void Driver::Play(const std::string& path, int fromLine, const Command& command) {
  isDriven = true;
  Random::Seed(1);
  // The old clock is read once, here. Since RealTime() is subtracted now and added again on each
  // call, the time doesn't jump at the switch.
  utcClock = [start = utcClock() - TimeSpan::FromSeconds(RealTime())] { return start + TimeSpan::FromSeconds(RealTime()); };
  openInBrowser = [](const std::string& url) { LogInfo("A browser would show " + url); };
  logHandler = [before = std::move(logHandler)](LogType type, const std::string& text) {
    before(type, text);
    if (type == LogType::Exception) RecordException(text);
  };
  std::ifstream script(path);
  if (!script) throw ContentError(path + ": there is no such script");
  std::vector<std::string> lines;
  for (std::string line; std::getline(script, line);) lines.push_back(line);

  // The profiler keeps a reference to this string for its log, so the loop assigns to it instead
  // of declaring its own.
  std::string line;
  ScriptProfiler profiler(line, slowFrame);
  std::size_t first = 0, rounds = 0;
  for (std::size_t i = fromLine - 1; i < lines.size(); ++i) {
    line = lines[i];
    std::istringstream words(line);
    std::string word, rest;
    words >> word;
    std::getline(words >> std::ws, rest);
    try {
      if (word == "repeat") first = i, rounds = std::stoul(rest);
      else if (!word.empty() && word[0] != '#' && !Run(word, rest) && !command(word, rest, static_cast<int>(i) + 2))
        throw ContentError("there is no such command");
      // Checked after each line, so that the error names the line during which the sound clipped
      // or the exception was logged.
      profiler.CheckSound();
      if (!exceptions.empty()) throw ContentError("unexpected exception: " + Joined(exceptions));
    } catch (const std::exception& failure) {
      // Also covers standard exceptions, such as the one std::stof throws for `step x`.
      throw ContentError(path + ":" + std::to_string(i + 1) + ": " + line + ": " + failure.what());
    }
    // Only the last line ends a round. With `repeat 3` the count goes from 3 to 2, 1 and 0, so the
    // lines are played three times; ++i then moves from the `repeat` line to the one after it.
    if (i + 1 < lines.size() || !rounds) continue;
    profiler.LogRound();
    if (--rounds) i = first;
  }
  // Expected exceptions that never came are an error too, but it shows only at the end of the
  // script.
  if (!expectedExceptions.empty()) throw ContentError(path + ": expected an exception with " + Joined(expectedExceptions));
}

}  // namespace Engine
