#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "engine/core/stream.h"

namespace Engine {

// State of a scene that is being loaded. It is built inactive, and activated at the start of a frame if `allowsActivation` is set.
struct SceneLoad {
  std::string name;
  bool allowsActivation = true;
  bool replacesAll = false;  // its activation destroys all other scenes
  float progress = 0;  // 0 to 1; 0.9: built, but not activated yet
  bool isDone = false;
  Once<bool> done{nullptr};  // false: it failed, as the log explains, or the program is exiting
  Ref<Object> root;
};

// Loads and unloads scenes. Each is a tree of objects whose root has the scene's name; several can be loaded at the same time.
class Scenes {
 public:
  static bool Exists(const std::string& name);
  static std::shared_ptr<SceneLoad> Load(const std::string& name);  // throws InvalidOperation if it doesn't exist
  static std::shared_ptr<SceneLoad> FindLoad(const std::string& name);  // null unless the scene is being loaded
  static Task<> Unload(Ref<Object> root);                            // completes when the scene is destroyed
  static std::shared_ptr<SceneLoad> LoadOnly(const std::string& name);  // replaces all other scenes

  static const std::vector<Object*>& All();  // roots in order of activation, after Persistent()
  static Ref<Object> Find(const std::string& name);
  static Object& Persistent();  // root of the objects that persist across scene changes
  static Object& Active();      // default parent of new objects
  static void SetActive(Object& root);

  // Returns the first component that is a T, on active objects only.
  template <class T>
  static Ref<T> FindComponent() {
    for (Object* root : All())
      if (auto found = FindShown<T>(*root)) return found;
    return {};
  }

  static void FinishLoads();  // step of the frame: activates the scenes that are built
  static void End();          // at exit: destroys all scenes, cancels timers and tweens, and finishes all jobs of the workers

 private:
  template <class T>
  static Ref<T> FindShown(const Object& object) {
    if (!object.IsActiveInTree()) return {};
    if (auto found = object.Get<T>()) return found;
    for (const Object* child : object.Children())
      if (auto found = FindShown<T>(*child)) return found;
    return {};
  }
};

}  // namespace Engine
