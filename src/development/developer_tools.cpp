/*
 * Small diagnostic helpers that write to the log or read memory figures from Linux's proc files.
 * They are independent of one another and keep no state.
 */
#include "development/developer_tools.h"

#include <fstream>

#include "engine/base/format.h"
#include "engine/draw/canvas.h"
#include "engine/scene/scenes.h"

namespace Velnor::Development {

void MockPrefabChecker::OnCreate() {
  VorbexBase::OnCreate();
  // Checks the root's name, so the depth of the object in the scene doesn't matter.
  if (!object->Root().name.starts_with("Mock")) LogWarning("this is Mock!! " + object->name);
}

// Reads word by word until the name appears and returns the number after it: "VmRSS: 5120 kB"
// gives 5120. A missing file or name gives 0.
static int64_t ReadSize(const char* path, const std::string& name) {
  std::ifstream file(path);
  for (std::string word; file >> word;)
    if (int64_t size = 0; word == name && file >> size) return size;
  return 0;
}
int64_t NativeMemoryInfo::GetUseMemorySize() { return ReadSize("/proc/self/status", "VmRSS:"); }
int64_t NativeMemoryInfo::GetFreeMemorySize() { return ReadSize("/proc/meminfo", "MemAvailable:"); }

void OutputUIInfo::Output() {
  LogInfo("【OUT PUT SPRITE INFO】Scene Name : " + Scenes::Active().name);
  for (const Object* scene : Scenes::All()) {
    for (auto& image : scene->AllInChildren<Image>()) {
      if (!image->sprite) continue;
      const auto& [x, y, width, height] = image->sprite->uv;
      // A sprite that covers its whole texture, from 0 to 1 both ways, counts as not packed.
      std::string text = "##### " + image->sprite->name +
                         " #####\nIsPacked = " + (image->sprite->uv == Rect{0, 0, 1, 1} ? "False" : "True") +
                         "\n===== UV ===== \n";
      // The rectangle holds a corner and a size: x 0.25 with width 0.5 gives corners at 0.25 and
      // 0.75.
      for (const Vec2 corner : {Vec2(x, y), Vec2(x + width, y), Vec2(x, y + height), Vec2(x + width, y + height)})
        text += Format("x : {0}, y : {1}\n", corner.x, corner.y);
      LogInfo(text + "============== ");
    }
  }
}

}  // namespace Velnor::Development
