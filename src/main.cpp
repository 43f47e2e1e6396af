// Desktop program: runs the game in a window, or a script without a display.
//   velnor [--scene NAME] [--data DIR | --fresh] [--drive FILE [--slow MILLISECONDS] [--clock SECONDS]]
//     --scene  first scene; default: TitleSplash
//     --data   folder for the saved files of game and local server; --fresh: uses a temporary one
//     --drive  script to play; --slow logs frames that take more CPU time; --clock sets the start time, in seconds since 1970
//   velnor --check  builds every layout and reports errors; part of the build
#include <SDL.h>
#include <malloc.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <map>
#include <set>
#include <sstream>
#include <thread>

#include "app/check_layouts.h"
#include "app/local_server.h"
#include "core/game_manager.h"
#include "core/velnor_scene_base.h"
#include "development/battle_trial.h"
#include "development/player.h"
#include "engine/base/config_node.h"
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/settings.h"
#include "engine/core/frame.h"
#include "engine/draw/graphics.h"
#include "engine/drive/driver.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/sound/sound.h"
#include "engine/ui/text_field.h"
#include "framework/files/save_utility.h"
#include "framework/orsik_framework.h"
#include "ui/camera_setter.h"

using namespace Engine;

static std::map<std::string, std::string> ReadArguments(int count, char** words) {
  static const std::set<std::string> single{"--fresh", "--check"};
  // A script's `restart` command passes --server and --line to the new process.
  static const std::set<std::string> paired{"--scene", "--data", "--drive", "--slow", "--clock", "--server", "--line"};
  std::map<std::string, std::string> arguments;
  for (int i = 1; i < count; ++i) {
    const std::string name = words[i];
    if (single.contains(name)) arguments[name] = "true";
    else if (paired.contains(name) && i + 1 < count) arguments[name] = words[++i];
    else throw ContentError("expected --scene NAME, --data DIR, --fresh or --drive FILE, found " + name);
  }
  return arguments;
}

// ---------------------------------------------------------------- window

static Vec2 ToPixels(float x, float y) { return {x, static_cast<float>(graphics->height) - y}; }

// Set when a text field gets the focus, until the next events are handled. Their text is ignored: an input method may still commit what was
// composed in the previous field.
static bool hasJustOpened = false;

static void HandleEvent(const SDL_Event& event) {
  static const std::map<SDL_Keycode, Key> keys{
      {SDLK_ESCAPE, Key::Back}, {SDLK_AC_BACK, Key::Back}, {SDLK_RETURN, Key::Enter}, {SDLK_KP_ENTER, Key::Enter},
      {SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete}, {SDLK_LEFT, Key::Left}, {SDLK_RIGHT, Key::Right},
      {SDLK_HOME, Key::Home}, {SDLK_END, Key::End}};
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) Input::Press(0, ToPixels(event.button.x, event.button.y));
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) Input::Release(0);
      break;
    case SDL_MOUSEMOTION:
      Input::Move(0, ToPixels(event.motion.x, event.motion.y));
      break;
    case SDL_MOUSEWHEEL: {
      int x, y;
      SDL_GetMouseState(&x, &y);
      Input::Scroll(ToPixels(x, y), event.wheel.preciseY);
      break;
    }
    case SDL_TEXTINPUT:
      if (!hasJustOpened) Input::Type(event.text.text);
      break;
    case SDL_TEXTEDITING:
      Input::Compose(event.edit.text);
      break;
    case SDL_TEXTEDITING_EXT:  // for long texts
      Input::Compose(event.editExt.text);
      SDL_free(event.editExt.text);
      break;
    case SDL_KEYDOWN:
      if (event.key.keysym.sym == SDLK_v && event.key.keysym.mod & KMOD_CTRL) Input::PressKey(Key::Paste);
      else if (const auto key = keys.find(event.key.keysym.sym); key != keys.end()) {
        const bool changesScreen = key->second == Key::Back || key->second == Key::Enter;
        if (!changesScreen || !event.key.repeat) Input::PressKey(key->second);  // holding the key changes the screen only once
      }
      break;
    case SDL_WINDOWEVENT:
      graphics->isStale = true;  // forces a redraw, since the window may have been covered
      graphics->isHidden = SDL_GetWindowFlags(SDL_GetWindowFromID(event.window.windowID)) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) graphics->width = event.window.data1, graphics->height = event.window.data2;
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Input::hasWindowFocus.Set(true);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::hasWindowFocus.Set(false);
      break;
  }
}

static void RunInWindow(LocalServer& server) {
  using Time = std::chrono::steady_clock;
  readClipboard = [] {
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    return std::string(text ? text.get() : "");
  };
  showKeyboard = [](bool isOpen) {
    hasJustOpened = isOpen;
    isOpen ? SDL_StartTextInput() : SDL_StopTextInput();
  };
  showKeyboard(false);  // on by default: an input method would take the keys even without a text field
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  placeCandidates = [](const Rect& caret) {
    const SDL_Rect place{ToInt(caret.x), graphics->height - ToInt(caret.y + caret.height), ToInt(caret.width), ToInt(caret.height)};
    SDL_SetTextInputRect(&place);
  };
  for (auto last = Time::now(), next = last;;) {
    for (SDL_Event event; SDL_PollEvent(&event);) {
      if (event.type == SDL_QUIT) return;
      HandleEvent(event);
    }
    hasJustOpened = false;
    keepsScreenOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    const auto now = Time::now();
    RunFrame(std::chrono::duration<float>(now - last).count());
    last = now;
    graphics->Present();
    server.Revive();
    next += std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(1.0 / targetFrameRate));
    next = std::max(next, Time::now());  // after a slow frame: don't catch up
    std::this_thread::sleep_until(next);
  }
}

// ---------------------------------------------------------------- script

// Commands in addition to those in engine/drive/driver.h:
//
//   player [new]                   logs in or signs up, and opens the home screen; new: with the dialogs that greet a new player
//   fight QUEST [SECONDS [STAGE]]  starts an automatic battle, see FightAsPlayer()
//   open_screen SCREEN             opens a screen that takes no arguments
//   load_scene SCENE               loads a scene that isn't a screen, e.g. a tool
//   restart                        restarts the program, with the same player
//   server COMMAND                 controls the local server, see LocalServer::Control(): down/3, give/1/2/100, clock/86400
//   corrupt_save FILE              corrupts a save file
//   block_save FILE                makes a save file unwritable, as if the disk was full
static void PlayScript(const std::string& path, std::map<std::string, std::string> arguments, char* program,
                       LocalServer& server) {
  const DateTime epoch(1970, 1, 1);
  const auto line = arguments.find("--line");  // line of the script at which to continue after a restart
  // Events and daily quests depend on the date. New games start at noon of a fixed day, unless --clock sets another time.
  if (arguments.contains("--fresh") && line == arguments.end()) {
    arguments.try_emplace("--clock", "1797908400");
    server.Control("clock_at/" + arguments["--clock"]);
  }
  if (const auto clock = arguments.find("--clock"); clock != arguments.end())
    utcClock = [start = epoch.AddSeconds(std::stoi(clock->second))] { return start; };
  const auto restart = [&](int line) {
    if (arguments.contains("--clock")) arguments["--clock"] = std::to_string((utcClock() - epoch).ticks / TimeSpan::perSecond);
    arguments["--line"] = std::to_string(line);
    arguments["--data"] = dataFolder.parent_path();
    arguments["--server"] = server.Address();
    std::vector<std::string> words{program};
    for (auto& [name, value] : arguments) {
      words.push_back(name);
      if (name != "--fresh") words.push_back(value);
    }
    std::vector<char*> raw;
    for (auto& word : words) raw.push_back(word.data());
    raw.push_back(nullptr);
    Scenes::End();
    execv("/proc/self/exe", raw.data());
    throw ContentError("the program can't start again");
  };
  Driver::hasEntered = [](const Object& scene) {
    const auto root = scene.GetInChildren<Velnor::VelnorSceneBase>();
    return !root || root->IsSeen();
  };
  if (const auto slow = arguments.find("--slow"); slow != arguments.end() && !ReadNumbers(slow->second, &Driver::slowFrame, 1))
    throw ContentError("--slow takes milliseconds, found " + slow->second);
  Driver::Play(path, line == arguments.end() ? 1 : std::stoi(line->second), [&](auto& word, auto& rest, int next) {
    if (word == "restart") restart(next);
    else if (word == "server") server.Control(rest);
    else if (word == "player") {
      Velnor::EnterAsPlayer(rest == "new").Forget();
      if (rest != "new") Driver::WaitFor("battleButton");  // visible once all greeting dialogs are closed
    }
    else if (word == "fight") {
      int quest = 0, seconds = 0;
      std::string stage;
      std::istringstream(rest) >> quest >> seconds >> stage;
      Velnor::FightAsPlayer(quest, seconds, stage).Forget();
    }
    else if (word == "open_screen") {
      const int* next = TableOf(SceneName()).Find(rest);
      if (!next) throw ContentError("there is no screen called " + rest);
      Velnor::GameManager::ChangeScene(SceneName(*next));
    }
    else if (word == "load_scene") Scenes::LoadOnly(rest);
    else if (word == "corrupt_save") WriteFile(Orsik::SaveUtility::GetEncryptSavePath(rest), "damaged");
    else if (word == "block_save") std::filesystem::create_directories(Orsik::SaveUtility::GetEncryptSavePath(rest).string() + "~");
    else return false;
    return true;
  });
}

// Temporary data folder for --fresh. Deleted at the end, also after an exception.
struct FreshFolder {
  std::filesystem::path path;
  ~FreshFolder() {
    std::error_code ignored;
    if (!path.empty()) std::filesystem::remove_all(path, ignored);
  }
};

static int Run(int count, char** words) {
  auto arguments = ReadArguments(count, words);
  const auto given = [&](const char* name, std::string otherwise) {
    const auto found = arguments.find(name);
    return found == arguments.end() ? otherwise : found->second;
  };
  layerNames = Velnor::LayerNames();
  if (arguments.contains("--check")) return CheckLayouts() ? 0 : 1;
  const std::string script = given("--drive", "");
  std::filesystem::path data = given("--data", "data");
  if (arguments.contains("--fresh") && !arguments.contains("--line")) {  // --line: restarted by a script, continues in the same folder
    if (arguments.contains("--data")) throw ContentError("expected --data or --fresh, not both: --fresh deletes its folder at the end");
    data = std::filesystem::temp_directory_path() / ("velnor-" + std::to_string(getpid()));
    std::filesystem::remove_all(data);
  }
  const FreshFolder fresh{arguments.contains("--fresh") ? data : ""};
  dataFolder = data / "client";
  Settings::Load("settings.local");

  graphics = script.empty() ? OpenWindow("Velnor", 1334, 750) : OpenOffscreen(1334, 750);
  Sound::Start(script.empty() ? Sound::Output::Device : Sound::Output::Frames);

  LocalServer server(given("--server", ""), data / "server");
  Orsik::FrameworkSettings::Object().LocalMasters = {"local_texts", "local_api_error_messages", "local_bgm_cues", "local_se_cues",
                                                     "local_movie_files"};
  auto& profile = Orsik::FrameworkSettings::Object().CurrentProfile;
  profile.BaseUri = server.Address();
  profile.HashSecret = Settings::Get("server_hash_secret");
  profile.CryptoCommonKey = Settings::Get("server_common_key");

  Orsik::OrsikFramework::Init();
  Scenes::LoadOnly(given("--scene", "TitleSplash"));
  script.empty() ? RunInWindow(server) : PlayScript(script, arguments, words[0], server);
  Scenes::End();
  Sound::End();
  return 0;
}

int main(int count, char** words) {
  mallopt(M_MMAP_THRESHOLD, 1 << 18);  // returns the memory of images to the system once they are on the GPU
  mallopt(M_TRIM_THRESHOLD, 1 << 24);  // software rendering allocates and frees some megabytes per frame
  try {
    return Run(count, words);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
  }
}
