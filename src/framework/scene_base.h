#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/stream.h"
#include "framework/vorbex_base.h"

namespace Orsik {

enum class ChangeSceneOption { Unload = 0, Reuse = 1 };

// The root of a screen, and the registry of all roots by the name of their scene. A screen lists the scenes that it needs beside it;
// the whole screen is ready when all these are in and every presenter says so.
class SceneBase : public VorbexBase {
 public:
  bool _dontDestroy = false;                // its scene stays through changes of the screen
  std::vector<std::string> PreloadScenes;   // may be changed until the first frame
  Subject<> OnPreload{this};                // all of them are in

  bool IsLoaded() const { return isLoaded; }
  const std::string& GetSceneName() const { return sceneName; }

  virtual void ChangeScene(const std::string& toScene);  // nothing happens while another change runs
  void ChangeScene(const std::string& toScene, ChangeSceneOption option);
  Task<> AddScenes(std::vector<std::string> scenes);  // beside those that are loaded

  static Ref<SceneBase> ActiveScene() { return GetSceneBaseByName(CurrentSceneName()); }
  static Ref<SceneBase> GetSceneBaseByName(const std::string& sceneName);
  static bool IsInitialized();      // no change runs, and every presenter is ready
  static Task<> AwaitInitialized();  // fails when a presenter has
  static bool IsSceneChange() { return isSceneChange; }
  static const std::string& CurrentSceneName() { return currentSceneName; }
  static const std::string& PrevSceneName() { return prevSceneName; }
  static Stream<> OnLoadScene() { return onLoadScene; }
  static Stream<> OnUnloadScene() { return onUnloadScene; }
  static Stream<> OnUnloadUnusedScene() { return onUnloadUnusedScene; }  // the scenes are gone, what they used not yet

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
