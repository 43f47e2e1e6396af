#pragma once
#include <deque>
#include <map>

#include "common/velnor.h"
#include "engine/core/stream.h"
#include "engine/draw/canvas.h"

namespace Velnor {

// Runs a limited number of tasks at a time; the others wait in order.
class TaskQueue {
 public:
  explicit TaskQueue(int activeTaskMax) : state(std::make_shared<State>(State{activeTaskMax, {}})) {}
  void Add(std::function<Task<>()> task);

 private:
  struct State {
    int free;
    std::deque<std::function<Task<>()>> waitTasks;
  };
  static Task<> Run(std::shared_ptr<State> state);
  const std::shared_ptr<State> state;
};

// Loads and caches the images that aren't part of a screen's layout. Each address is loaded once, for all users. An image stays cached
// while a subscription to it exists, and then until the next change of screens.
//
//   image = ImageLoader::Shared().LoadImage("StillImage/" + name, Assets::LoadSprite, *image);
class ImageLoader {
 public:
  using SpritePtr = std::shared_ptr<const Sprite>;
  using Source = std::function<Task<SpritePtr>(std::string address)>;  // null: not available

  explicit ImageLoader(int activeTaskMax) : queue(activeTaskMax) {}
  static ImageLoader& Shared();

  // Keep the result while the image is shown. `onComplete` gets null if loading fails. For a cached image, it is called before this
  // returns.
  Subscription LoadImage(const std::string& address, Source load, std::function<void(const SpritePtr&)> onComplete);
  // Loads into an image, which shows a loading icon until then and, if `showsFailure`, an error icon after a failure.
  Subscription LoadImage(const std::string& address, Source load, Image& target, bool showsFailure = false);
  void ClearUnusedCaches();

  // Downloads an image from the server, or returns the copy on the device if the server has no newer version.
  static Task<SpritePtr> LoadSpriteFromUrl(std::string path);

  static SpritePtr GetAttributeIcon(const std::string& name) { return Sprite::Find("Prefabs/Attributes/AttributeIcons/" + name); }
  static SpritePtr GetBattleAttributeIcon(const std::string& name) { return Sprite::Find("Prefabs/Battle/AttributeIcons/" + name); }

 private:
  struct Entry {
    Once<SpritePtr> loaded{nullptr};
    bool hasFailed = false;  // the next request tries again
  };
  static Task<> Load(std::string address, Source load, std::shared_ptr<Entry> entry);

  TaskQueue queue;
  std::map<std::string, std::shared_ptr<Entry>> cache;
};

}  // namespace Velnor
