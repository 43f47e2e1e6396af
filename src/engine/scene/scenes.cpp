/*
 * Loads scenes in stages and keeps their roots. Load() puts a SceneLoad into `loads`, and Build()
 * reads its files on workers and creates the tree; FinishLoads(), a step of the frame, moves built
 * scenes to `loaded` and activates them. Being listed in `loads` also marks a load as still
 * wanted, so End() drops loads by emptying the list. `loaded` holds plain pointers, so a root has
 * to leave it before it is destroyed.
 */
#include "engine/scene/scenes.h"

#include <filesystem>

#include "engine/core/clock.h"
#include "engine/core/frame.h"
#include "engine/core/thread_pool.h"
#include "engine/draw/sprite.h"
#include "engine/motion/tween.h"
#include "engine/net/http.h"
#include "engine/scene/scope.h"
#include "engine/scene/template.h"

namespace Engine {

static auto& loaded = *new std::vector<Object*>;
static auto& loads = *new std::vector<std::shared_ptr<SceneLoad>>;
static Ref<Object>& active = *new Ref<Object>;

static std::string FileOf(const std::string& scene) { return contentFolder + "/scenes/" + scene + ".layout"; }

bool Scenes::Exists(const std::string& name) { return std::filesystem::exists(FileOf(name)); }

// Reads the layout and its textures on worker threads, then builds the objects on the main thread. FinishLoads() activates them.
static Task<> Build(std::shared_ptr<SceneLoad> load) {
  try {
    const auto file =
        co_await OnWorker([path = FileOf(load->name)] { return std::make_shared<const ConfigNode>(ConfigNode::Read(path)); });
    const auto pages = co_await LoadPages(ImagesIn(*file));  // held during the build, which would otherwise block on each image
    if (!std::ranges::count(loads, load)) co_return;  // Scenes::End() has dropped this load
    load->root = &Object::CreateRoot(load->name);
    BuildLayout(file, *load->root);
    // FinishLoads() compares with the same 0.9f. This float is about 0.89999998, so a comparison
    // with the double 0.9 would fail.
    load->progress = 0.9f;
  } catch (const std::exception& failure) {
    LogError(failure.what());
    if (load->root) load->root->Destroy();
    // Removed before sending, so that code that reacts to the result no longer gets this load from
    // FindLoad().
    std::erase(loads, load);
    load->done.Send(false);
  }
}

std::shared_ptr<SceneLoad> Scenes::FindLoad(const std::string& name) {
  const auto found = std::ranges::find(loads, name, &SceneLoad::name);
  return found == loads.end() ? nullptr : *found;
}

std::shared_ptr<SceneLoad> Scenes::Load(const std::string& name) {
  if (!Exists(name)) throw InvalidOperation("there is no scene called " + name);
  auto load = std::make_shared<SceneLoad>();
  load->name = name;
  loads.push_back(load);
  // The load must be in `loads` by now, since Build() gives up on one that isn't.
  Build(load).Forget();
  return load;
}

std::shared_ptr<SceneLoad> Scenes::LoadOnly(const std::string& name) {
  auto load = Load(name);
  load->replacesAll = true;
  return load;
}

Task<> Scenes::Unload(Ref<Object> root) {
  std::erase(loaded, root.Get());
  root->Destroy();
  while (root) co_await NextFrame();
}

const std::vector<Object*>& Scenes::All() {
  Persistent();
  return loaded;
}

Object& Scenes::Persistent() {
  static Ref<Object> persistent;
  // Creates the root anew if it was destroyed, as End() does. All() calls this first, so its list
  // starts with this root.
  if (!persistent) {
    persistent = &Object::CreateRoot("Persistent");
    loaded.insert(loaded.begin(), persistent.Get());
    persistent->SetActive(true);
  }
  return *persistent;
}

Ref<Object> Scenes::Find(const std::string& name) {
  for (Object* root : All())
    if (root->name == name) return root;
  return {};
}

Object& Scenes::Active() { return active ? *active : Persistent(); }
void Scenes::SetActive(Object& root) { active = &root; }

void Scenes::FinishLoads() {
  std::vector<std::shared_ptr<SceneLoad>> ready;
  std::ranges::copy_if(loads, std::back_inserter(ready), [](auto& load) { return load->progress >= 0.9f && load->allowsActivation; });
  for (auto& load : ready) {  // adds all to `loaded` before activating any, since they may search for each other
    std::erase(loads, load);
    if (load->replacesAll) {
      for (Object* root : std::vector(loaded)) {
        if (root == &Persistent()) continue;
        std::erase(loaded, root);
        root->SetActive(false);
        root->Destroy();
      }
      active = nullptr;
    }
    loaded.push_back(load->root.Get());
    // An added scene leaves the active one as it is; after a replacement, the first new root takes
    // over.
    if (!active) active = load->root;
  }
  // A root that was added above may be gone again: if A and B are ready and B replaces all, B's
  // turn removes A.
  for (auto& load : ready)
    if (std::ranges::count(loaded, load->root.Get())) Step([&] { load->root->SetActive(true); });
  if (!ready.empty()) StartNewComponents();
  for (auto& load : ready) {
    load->progress = 1;
    load->isDone = true;
    Step([&] { load->done.Send(true); });
  }
}

void Scenes::End() {
  // Ends running transfers, for which AwaitAll() would otherwise have to wait.
  cancelAllRequests = true;
  for (int i = 0; i < 30; ++i) {  // repeated, since cleanup may wait for other cleanup or start something new
    // The list is emptied before the loop, so code that runs during the cleanup can change `loads`
    // without disturbing the iteration.
    for (auto& load : std::exchange(loads, {})) {
      if (load->root) load->root->Destroy();
      Step([&] { load->done.Send(false); });
    }
    for (Object* root : std::exchange(loaded, {})) root->Destroy();
    Step(Destroyable::DestroyMarked);
    Step(StopTweens);
    Step([] { scaledClock.CancelWaits(); });
    Step([] { unscaledClock.CancelWaits(); });
    ThreadPool::AwaitAll();
    ThreadPool::DeliverFinished();
  }
  cancelAllRequests = false;
}

}  // namespace Engine
