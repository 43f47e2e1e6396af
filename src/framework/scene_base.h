#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/stream.h"
#include "framework/vorbex_base.h"

namespace Orsik {

// Applies to all scenes but the current one and those with _dontDestroy. Unload: they are destroyed before the next screen is loaded.
// Reuse: those that the next screen preloads are kept.
enum class ChangeSceneOption { Unload = 0, Reuse = 1 };

// Root component of a scene, and registry of all roots by scene name. A screen lists the other scenes that it needs in PreloadScenes. It is
// ready when all of them are loaded and every presenter is initialized.
class SceneBase : public VorbexBase {
 public:
  bool _dontDestroy = false;                // keeps the scene loaded when the screen changes
  std::vector<std::string> PreloadScenes;   // can be changed until OnStart()
  Subject<> OnPreload{this};                // all PreloadScenes are loaded

  bool IsLoaded() const { return isLoaded; }
  const std::string& GetSceneName() const { return sceneName; }

  virtual void ChangeScene(const std::string& toScene);  // ignored while another change is running
  void ChangeScene(const std::string& toScene, ChangeSceneOption option);
  Task<> AddScenes(std::vector<std::string> scenes);  // loads them in addition to the current ones

  static Ref<SceneBase> ActiveScene() { return GetSceneBaseByName(CurrentSceneName()); }
  static Ref<SceneBase> GetSceneBaseByName(const std::string& sceneName);
  static bool IsInitialized();      // no scene change is running, and every presenter is initialized
  static Task<> AwaitInitialized();  // throws if a presenter has failed
  static bool IsSceneChange() { return isSceneChange; }
  static const std::string& CurrentSceneName() { return currentSceneName; }
  static const std::string& PrevSceneName() { return prevSceneName; }
  static Stream<> OnLoadScene() { return onLoadScene; }
  static Stream<> OnUnloadScene() { return onUnloadScene; }
  // The scenes that the new screen doesn't need are unloaded. The game then releases their assets.
  static Stream<> OnUnloadUnusedScene() { return onUnloadUnusedScene; }

  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;
  LAYOUT_FIELDS(VorbexBase, _dontDestroy, PreloadScenes)

 private:
  Task<> Preload();
  Task<> UnloadUnused();
  Task<> WatchInitialized();
  static Task<> Unload(std::vector<Ref<Object>> scenes);
  static Task<> Change(std::string toScene, std::vector<Ref<Object>> outdated);

  static inline bool isSceneChange = false;
  static inline std::string& currentSceneName = *new std::string;
  static inline std::string& prevSceneName = *new std::string;
  static inline auto& sceneReferences = *new std::map<std::string, Ref<SceneBase>>;
  static inline auto& onLoadScene = *new Subject<>(nullptr);
  static inline auto& onUnloadScene = *new Subject<>(nullptr);
  static inline auto& onUnloadUnusedScene = *new Subject<>(nullptr);

  std::string sceneName;
  bool isLoaded = false;
};

}  // namespace Orsik
