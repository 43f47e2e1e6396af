#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/stream.h"

namespace Engine {

// A scene on its way. It is built hidden, and shown in the first frame that begins with `allowsActivation`.
struct SceneLoad {
  std::string name;
  bool allowsActivation = true;
  bool replacesAll = false;  // the other scenes go when this one is shown
  float progress = 0;  // 0.9: all that is left is to show it
  bool isDone = false;
  Once<bool> done{nullptr};  // false: it could not be built, and the log says why
  Ref<Object> root;
};

// The loaded scenes: trees whose roots have the scene's name. All stand side by side.
class Scenes {
 public:
  static bool Exists(const std::string& name);
  static std::shared_ptr<SceneLoad> Load(const std::string& name);  // raises an error when there is no such scene
  static std::shared_ptr<SceneLoad> FindLoad(const std::string& name);  // one that is still on its way
  static Task<> Unload(Ref<Object> root);                            // gone when it ends
  static std::shared_ptr<SceneLoad> LoadOnly(const std::string& name);  // in place of all others

  static const std::vector<Object*>& All();  // in the order in which they were shown; the one that survives changes is the first
  static Ref<Object> Find(const std::string& name);
  static Object& Surviving();  // what stands in this scene survives scene changes
  static Object& Active();     // where new objects without a parent belong
  static void SetActive(Object& root);

  // The first component that is a T, hidden objects left out.
  template <class T>
  static Ref<T> FindComponent() {
    for (Object* root : All())
      if (auto found = FindShown<T>(*root)) return found;
    return {};
  }

  static void FinishLoads();  // a step of the frame
  static void End();          // destroys all scenes and ends every flow that waits for time, as when the window closes

 private:
  template <class T>
  static Ref<T> FindShown(const Object& object) {
    if (!object.IsShown()) return {};
    if (auto found = object.Get<T>()) return found;
    for (const Object* child : object.Children())
      if (auto found = FindShown<T>(*child)) return found;
    return {};
  }
};

}  // namespace Engine
