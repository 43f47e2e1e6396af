/*
 * Prepares a game that runs without a window of time of its own: content is linked into the test's
 * folder, managers get their settings, and log messages become events. A test writes its layouts,
 * loads a screen and then calls Play, which advances fixed steps and returns what was logged.
 */
#pragma once
#include "core/game_manager.h"
#include "engine/base/settings.h"
#include "engine/input/input.h"
#include "engine/scene/layout_files.h"
#include "engine/sound/sound.h"
#include "framework/orsik_framework.h"
#include "own_data_folder.h"
#include "ui/camera_setter.h"

using namespace Velnor;

// The game's own managers, with screens that the test writes itself.
class GameTest : public LayoutFilesTest {
 protected:
  GameTest() {
    Settings::Load("settings.local");
    layerNames = LayerNames();
    Sound::Start(Sound::Output::Frames);
    FrameworkSettings::Object().LocalMasters = {
        "local_texts", "local_api_error_messages", "local_bgm_cues", "local_se_cues", "local_movie_files"};
    std::filesystem::create_directories(folder);
    for (const char* part : {"resources", "animators", "clips", "images", "MasterData", "Sound", "pieces"})
      std::filesystem::create_directory_symlink(std::filesystem::absolute("build/content") / part, folder + "/" + part);
    // Unexpected warnings and errors thus land in the compared strings and make a test fail.
    logHandler = [](LogType type, const std::string& text) { if (type != LogType::Info) LogEvent("[" + text + "]"); };
  }
  ~GameTest() override { Sound::End(); }
  static std::string Play(float seconds) {
    for (float passed = 0; passed < seconds; passed += 0.05f) {
      // Background work finishes before each frame, so results arrive in the same frame on each
      // run.
      ThreadPool::AwaitAll();
      RunFrame(0.05f);
    }
    return TakeEvents();
  }
  // Taps the center of an object.
  static void Tap(const Object& object) {
    Input::Press(0, ViewOf(object).WorldToScreen(object.ToWorld().Point(object.Frame().Bounds().Center())).XY());
    Input::Release(0);
  }
  OwnDataFolder data;
};
