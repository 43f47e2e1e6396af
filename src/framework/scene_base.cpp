/*
 * Switches between screens, each of them a scene that can pull in further scenes, and tracks when
 * the result is usable. ChangeScene() sets a shared flag and starts loading; the new root
 * registers itself in OnCreate(), and its OnStart() runs Preload(), which unloads leftovers, adds
 * the listed scenes and clears the flag. Preload() also runs in the added scenes, but there it
 * neither unloads nor touches the flag. Finally, WatchInitialized() waits until all receivers are
 * initialized and notifies them.
 */
#include "framework/scene_base.h"

#include <algorithm>

#include "engine/base/type_name.h"
#include "engine/core/clock.h"
#include "engine/scene/scenes.h"
#include "framework/events.h"

namespace Orsik {

Ref<SceneBase> SceneBase::GetSceneBaseByName(const std::string& sceneName) {
  const auto found = sceneReferences.find(sceneName);
  return found == sceneReferences.end() ? Ref<SceneBase>() : found->second;
}

bool SceneBase::IsInitialized() {
  if (isSceneChange) return false;
  bool isReady = true;
  Events::Execute<IInitializeNotification>([&](auto& receiver) { isReady = isReady && receiver.IsInitialized(); });
  return isReady;
}

Task<> SceneBase::AwaitInitialized() {
  while (!IsInitialized()) {
    Events::Execute<IInitializeNotification>([](auto& receiver) {
      if (receiver.HasFailed()) throw InvalidOperation(TypeName(typeid(receiver)) + " could not be initialized");
    });
    co_await Engine::NextFrame();
  }
}

// ---------------------------------------------------------------- scene lifecycle

void SceneBase::OnCreate() {
  VorbexBase::OnCreate();
  sceneName = object->Root().name;
  sceneReferences[sceneName] = this;
}

void SceneBase::OnStart() {
  VorbexBase::OnStart();
  if (currentSceneName.empty()) {  // the first scene of the program
    // No ChangeScene() has run yet, so the flag is raised here, and IsInitialized() stays false
    // until Preload() is through.
    isSceneChange = true;
    currentSceneName = Scenes::Active().name;
  }
  Preload().Forget();
}

Task<> SceneBase::Preload() {
  if (currentSceneName == sceneName) co_await UnloadUnused();
  co_await AddScenes(PreloadScenes);
  // AddScenes() in other scenes waits for this, so a screen counts as loaded only after the scenes
  // that its preloaded scenes need.
  isLoaded = true;
  if (sceneName == currentSceneName) {
    isSceneChange = false;
    Scenes::SetActive(object->Root());
    WatchInitialized().Forget();
  }
  OnPreload.Send();
}

Task<> SceneBase::WatchInitialized() {
  try {
    do co_await NextFrame();
    while (!IsInitialized());
  } catch (const Cancelled&) {
    LogWarning("シーンの初期化完了前にシーンが破棄されました。\n"
               "PresenterBase継承クラスなどのIsInitializedが設定されていない可能性があります。");
    throw;
  }
  Events::Execute<IInitializeNotification>([](auto& receiver) { receiver.OnInitializedScene(); });
}

void SceneBase::OnDestroy() {
  VorbexBase::OnDestroy();
  // Compares instances, not names: if a reloaded scene has already registered a new root under the
  // same name, that entry stays.
  std::erase_if(sceneReferences, [this](auto& one) { return one.second.Get() == this; });
  if (!sceneReferences.empty()) return;
  isSceneChange = false;  // no scene is left: the game can be started again
  currentSceneName.clear();
  prevSceneName.clear();
}

// ---------------------------------------------------------------- loading and unloading

Task<> SceneBase::AddScenes(std::vector<std::string> scenes) {
  std::vector<std::shared_ptr<SceneLoad>> loads, startedElsewhere;
  for (auto& name : scenes) {
    if (name.empty() || Scenes::Find(name) || std::ranges::count(loads, name, &SceneLoad::name)) continue;
    if (!Scenes::Exists(name)) {
      LogError("there is no scene called " + name);
      continue;
    }
    if (const auto running = Scenes::FindLoad(name)) {
      startedElsewhere.push_back(running);
      continue;
    }
    loads.push_back(Scenes::Load(name));
    loads.back()->allowsActivation = false;  // all are activated together, see below
  }
  // A load that has ended counts too, so one that never reaches 0.9 can't block the others.
  for (auto& load : loads) co_await WaitUntil([load] { return load->progress >= 0.9f || load->done.HasHappened(); });
  for (auto& load : loads) load->allowsActivation = true;
  for (auto& load : loads) {
    co_await WaitUntil([load] { return load->done.HasHappened(); });
    onLoadScene.Send();
  }
  for (auto& load : startedElsewhere) co_await WaitUntil([load] { return load->done.HasHappened(); });
  for (auto& name : scenes) {
    const auto root = GetSceneBaseByName(name);
    // The root may be destroyed during the wait, which ends it as well.
    if (root) co_await WaitUntil([root] { return !root || root->IsLoaded(); });
  }
}

// Returns the scenes to unload: all but the current one, those in `kept`, and those whose root sets _dontDestroy.
static std::vector<Ref<Object>> Outdated(const std::vector<std::string>& kept) {
  std::vector<Ref<Object>> outdated;
  for (Object* scene : Scenes::All()) {
    const auto root = SceneBase::GetSceneBaseByName(scene->name);
    const bool isKept = scene == &Scenes::Persistent() || scene->name == SceneBase::CurrentSceneName() ||
                        std::ranges::count(kept, scene->name) || (root && root->_dontDestroy);
    if (!isKept) outdated.push_back(scene);
  }
  return outdated;
}

Task<> SceneBase::Unload(std::vector<Ref<Object>> scenes) {
  std::vector<Task<>> unloads;
  for (auto& scene : scenes) unloads.push_back(Scenes::Unload(scene));
  for (auto& unload : unloads) {
    co_await std::move(unload);
    onUnloadScene.Send();
  }
}

Task<> SceneBase::UnloadUnused() {
  co_await Unload(Outdated(PreloadScenes));
  onUnloadUnusedScene.Send();
}

// ---------------------------------------------------------------- scene changes

void SceneBase::ChangeScene(const std::string& toScene) { ChangeScene(toScene, ChangeSceneOption::Unload); }

// Example: screen A with scene P changes to B, which also preloads P. Unload removes P now, and B
// loads it again. Reuse passes an empty list, and P survives because UnloadUnused() of B keeps its
// PreloadScenes. In both cases A itself goes only then, unless it sets _dontDestroy.
void SceneBase::ChangeScene(const std::string& toScene, ChangeSceneOption option) {
  if (isSceneChange) return;
  // Checked before the flag is set; otherwise the exception would block all later changes.
  if (!Scenes::Exists(toScene)) throw InvalidOperation("there is no scene called " + toScene);
  isSceneChange = true;
  // The outgoing screen stays visible until the new one unloads it.
  Change(toScene, option == ChangeSceneOption::Unload ? Outdated({}) : std::vector<Ref<Object>>()).Forget();
}

Task<> SceneBase::Change(std::string toScene, std::vector<Ref<Object>> outdated) {
  co_await Unload(std::move(outdated));
  LogInfo("ChangeScene " + toScene);
  prevSceneName = currentSceneName;
  // The name must change before the load, because the new root compares itself with it to decide
  // whether it is the screen.
  const bool isSame = std::exchange(currentSceneName, toScene) == toScene;
  const auto load = isSame ? Scenes::LoadOnly(toScene) : Scenes::Load(toScene);
  // After success the flag stays set until Preload() of the new root clears it; after a failure no
  // root would.
  if (!co_await load->done.First()) isSceneChange = false;
  onLoadScene.Send();
}

}  // namespace Orsik
