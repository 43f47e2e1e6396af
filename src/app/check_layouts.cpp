#include "app/check_layouts.h"

#include <cstdio>

#include "engine/base/files.h"
#include "engine/scene/scenes.h"
#include "engine/scene/scope.h"
#include "engine/scene/template.h"

using namespace Engine;

bool CheckLayouts() {
  static int faults = 0;
  logHandler = [](LogType type, const std::string& text) {
    if (type == LogType::Info) return;
    std::fprintf(stderr, "%s\n", text.c_str());
    ++faults;
  };
  for (const char* folder : {"/scenes", "/resources"}) {
    for (auto& file : std::filesystem::recursive_directory_iterator(contentFolder + folder)) {
      if (file.path().extension() != ".layout") continue;
      Object& top = Object::Create("", nullptr);
      Guarded([&] { BuildLayout(std::make_shared<const Outline>(Outline::Read(file.path())), top); });
      top.Destroy();
      Living::DestroyMarked();
    }
  }
  Scenes::End();
  return faults == 0;
}
