#pragma once
#include <deque>
#include <map>

#include "common/velnor.h"
#include "engine/core/stream.h"
#include "engine/draw/canvas.h"

namespace Velnor {

// Runs so many tasks at a time; the others wait in their order.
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

// The pictures that are no part of a screen. Each is loaded once, by its address, for all who show it. It stays while somebody
// holds it, and then until the next change of the screen.
//
//   picture = ImageLoader::Shared().LoadImage("StillImage/" + name, Assets::LoadSprite, *image);
class ImageLoader {
 public:
  using Picture = std::shared_ptr<const Sprite>;
  using Source = std::function<Task<Picture>(std::string address)>;  // none: it can't be had

  explicit ImageLoader(int activeTaskMax) : queue(activeTaskMax) {}
  static ImageLoader& Shared();

  // Whoever asks keeps the result for as long as the picture is shown. What is there already comes before this returns.
  Subscription LoadImage(const std::string& address, Source load, std::function<void(const Picture&)> onComplete);
  // Into an image. Until it comes, a sign of loading stands in its place; one of failure, if wanted, when none comes.
  Subscription LoadImage(const std::string& address, Source load, Image& target, bool showsFailure = false);
  void ClearUnusedCaches();

  // A picture of the server. It is kept on the device until the server has a newer version.
  static Task<Picture> LoadSpriteFromUrl(std::string path);

  static Picture GetAttributeIcon(const std::string& name) { return Sprite::Find("Prefabs/Attributes/AttributeIcons/" + name); }
  static Picture GetBattleAttributeIcon(const std::string& name) { return Sprite::Find("Prefabs/Battle/AttributeIcons/" + name); }

 private:
  struct Entry {
    Once<Picture> loaded{nullptr};
    bool hasFailed = false;  // the next one who asks tries again
  };
  static Task<> Load(std::string address, Source load, std::shared_ptr<Entry> entry);

  TaskQueue queue;
  std::map<std::string, std::shared_ptr<Entry>> cache;
};

}  // namespace Velnor
