// The desktop program: the game in a window, or played by a script.
//   velnor [--scene NAME] [--data DIR | --fresh] [--drive FILE [--slow MILLISECONDS] [--clock SECONDS]]
//   velnor --check  builds every layout, for the build to stop at a wrong one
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
#include "engine/base/error.h"
#include "engine/base/files.h"
#include "engine/base/outline.h"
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

// ---------------------------------------------------------------- a window

static Vec2 ToPixels(float x, float y) { return {x, static_cast<float>(graphics->height) - y}; }

// The keyboard, for another field: an input method still confirms what the one before has kept.
static bool hasJustOpened = false;

static void Hear(const SDL_Event& event) {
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
    case SDL_TEXTEDITING_EXT:  // a long one
      Input::Compose(event.editExt.text);
      SDL_free(event.editExt.text);
      break;
    case SDL_KEYDOWN:
      if (event.key.keysym.sym == SDLK_v && event.key.keysym.mod & KMOD_CTRL) Input::Strike(Key::Paste);
      else if (const auto key = keys.find(event.key.keysym.sym); key != keys.end()) {
        const bool leadsOn = key->second == Key::Back || key->second == Key::Enter;  // held down, through one screen after another
        if (!leadsOn || !event.key.repeat) Input::Strike(key->second);
      }
      break;
    case SDL_WINDOWEVENT:
      graphics->isStale = true;  // what lay over it may be gone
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
  showKeyboard(false);  // or an input method takes keys before anything can be written
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  placeCandidates = [](const Rect& caret) {
    const SDL_Rect place{ToInt(caret.x), graphics->height - ToInt(caret.y + caret.height), ToInt(caret.width), ToInt(caret.height)};
    SDL_SetTextInputRect(&place);
  };
  for (auto last = Time::now(), next = last;;) {
    for (SDL_Event event; SDL_PollEvent(&event);) {
      if (event.type == SDL_QUIT) return;
      Hear(event);
    }
    hasJustOpened = false;
    keepsScreenOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    const auto now = Time::now();
    RunFrame(std::chrono::duration<float>(now - last).count());
    last = now;
    graphics->Present();
    server.Revive();
    next += std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(1.0 / targetFrameRate));
    next = std::max(next, Time::now());  // after a late one
    std::this_thread::sleep_until(next);
  }
}

// ---------------------------------------------------------------- a script

// Besides the driver's own words:
//
//   player [new]                     signs up and begins at home; a new one is still greeted there
//   fight QUEST [SECONDS [STAGE]]    a battle on auto, as battle_trial.h says
//   go SCREEN                        one that takes no arguments
//   open SCENE                       a tool, which is no screen of the game
//   restart                          the program ends and starts again, with the same player
//   server COMMAND                   to the local server (GameServer::Control): down/3, give/1/2/100, clock/86400
//   damage FILE                      a save file is no longer what it was
//   full FILE                        it can't be written any more
static void PlayScript(const std::string& path, std::map<std::string, std::string> arguments, char* program,
                       LocalServer& server) {
  const DateTime epoch(1970, 1, 1);
  const auto line = arguments.find("--line");  // where it goes on after a restart
  // What is open depends on the day: noon of the same one, unless --clock tells another.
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
    const auto root = scene.GetBelow<Velnor::VelnorSceneBase>();
    return !root || root->IsSeen();
  };
  if (const auto slow = arguments.find("--slow"); slow != arguments.end() && !ReadNumbers(slow->second, &Driver::slowFrame, 1))
    throw ContentError("--slow takes milliseconds, found " + slow->second);
  Driver::Play(path, line == arguments.end() ? 1 : std::stoi(line->second), [&](auto& word, auto& rest, int next) {
    if (word == "restart") restart(next);
    else if (word == "server") server.Control(rest);
    else if (word == "player") {
      Velnor::EnterAsPlayer(rest == "new").Forget();
      if (rest != "new") Driver::WaitFor("battleButton");  // which home shows when nothing greets the player any more
    }
    else if (word == "fight") {
      int quest = 0, seconds = 0;
      std::string stage;
      std::istringstream(rest) >> quest >> seconds >> stage;
      Velnor::FightAsPlayer(quest, seconds, stage).Forget();
    }
    else if (word == "go") {
      const int* next = TableOf(SceneName()).Find(rest);
      if (!next) throw ContentError("there is no screen called " + rest);
      Velnor::GameManager::ChangeScene(SceneName(*next));
    }
    else if (word == "open") Scenes::LoadOnly(rest);
    else if (word == "damage") WriteFile(Orsik::SaveUtility::GetEncryptSavePath(rest), "damaged");
    else if (word == "full") std::filesystem::create_directories(Orsik::SaveUtility::GetEncryptSavePath(rest).string() + "~");
    else return false;
    return true;
  });
}

// A new player's, who is forgotten at the end, whatever that is.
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
  if (arguments.contains("--fresh") && !arguments.contains("--data")) {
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
  mallopt(M_MMAP_THRESHOLD, 1 << 18);  // pictures leave our memory as soon as the GPU has them
  mallopt(M_TRIM_THRESHOLD, 1 << 24);  // drawing in software takes and frees some megabytes in every frame
  try {
    return Run(count, words);
  } catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 1;
  }
}
