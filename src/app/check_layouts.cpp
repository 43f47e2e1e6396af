/*
 * Builds the layout files of the scenes and resources folders one after the other, without a
 * screen, and counts what gets logged meanwhile. Problems reach the result through the log handler
 * alone, so a new check just has to log an error. It replaces the program's log handler and ends
 * the scenes, so it suits a run that does nothing else.
 */
#include "app/check_layouts.h"

#include <cstdio>

#include "calls/network_model_base.h"
#include "dialog/common_dialog.h"
#include "engine/base/files.h"
#include "engine/draw/deferred_images.h"
#include "engine/scene/scenes.h"
#include "engine/scene/scope.h"
#include "engine/scene/template.h"
#include "framework/scene_base.h"

using namespace Engine;

// Finds errors that would otherwise only appear when the player opens the screen.
static void CheckScene(const std::filesystem::path& file, const Object& top) {
  for (auto& scene : top.AllInChildren<Orsik::SceneBase>())
    for (auto& name : scene->PreloadScenes)
      if (!Scenes::Exists(name)) LogError(file.string() + ": there is no scene called " + name);
  if (top.GetInChildren<Velnor::NetworkModelBase>() && !top.GetInChildren<Velnor::CommonDialogView>())
    LogError(file.string() + ": a screen that talks to the server needs a CommonDialog, for its errors");
}

bool CheckLayouts() {
  // Static, so that the handler can count without a capture. It isn't reset: after a run with
  // faults, a later call returns false too.
  static int faults = 0;
  logHandler = [](LogType type, const std::string& text) {
    if (type == LogType::Info) return;
    std::fprintf(stderr, "%s\n", text.c_str());
    ++faults;
  };
  const auto unread = std::make_shared<DeferredImages>();
  DeferredImages::reading = unread.get();  // checks that images exist, without reading them
  for (const char* folder : {"/scenes", "/resources"}) {
    for (auto& file : std::filesystem::recursive_directory_iterator(contentFolder + folder)) {
      if (file.path().extension() != ".layout") continue;
      Object& top = Object::Create("", nullptr);
      // Exceptions are logged here, so one broken file counts as a fault and doesn't keep the
      // others from being checked.
      LogExceptions([&] { BuildLayout(std::make_shared<const ConfigNode>(ConfigNode::Read(file.path())), top); });
      CheckScene(file.path(), top);
      top.Destroy();
      Destroyable::DestroyMarked();
    }
  }
  Scenes::End();
  return faults == 0;
}
