/*
 * Loads images through a queue of limited width and shares each result among all who ask for the
 * same address. LoadImage() finds or creates a cache entry, queues the load if the entry is new,
 * and subscribes the caller to it; Load() then sends the sprite, or null, to all subscribers. The
 * overload for an Image adds loading and error icons around this. LoadSpriteFromUrl() is a source
 * for the queue that prefers a copy on the device while its version matches.
 */
#include "ui/image_loader.h"

#include "common/asset_catalog_utility.h"
#include "common/utility.h"
#include "datastore/banner_version_data_store.h"
#include "engine/core/thread_pool.h"
#include "engine/draw/bitmap.h"
#include "engine/net/http.h"
#include "engine/scene/template.h"
#include "framework/files/save_utility.h"

namespace Velnor {

void TaskQueue::Add(std::function<Task<>()> task) {
  state->waitTasks.push_back(std::move(task));
  // Starts another runner only while a slot is free. With 5 slots, a sixth task waits until one of
  // the five runners has finished its current task and takes it.
  if (state->free > 0) Run(state).Forget();
}

Task<> TaskQueue::Run(std::shared_ptr<State> state) {
  --state->free;
  while (!state->waitTasks.empty()) {
    // Taken out of the deque before the wait, because Add() may change the deque in the meantime.
    const auto task = std::move(state->waitTasks.front());
    state->waitTasks.pop_front();
    try {
      co_await task();
    } catch (const std::exception&) {
      // The exception must end here: it would otherwise leave the loop and skip the increment
      // below, and the slot would be lost for good.
      LogException(std::current_exception());
    }
  }
  ++state->free;
}

// ---------------------------------------------------------------- cache

ImageLoader& ImageLoader::Shared() {
  static auto& shared = *new ImageLoader(5);
  return shared;
}

Subscription ImageLoader::LoadImage(const std::string& address, Source load, std::function<void(const SpritePtr&)> onComplete) {
  auto& cached = cache[address];
  // A failed entry is replaced, not reset, so earlier subscribers keep the old one with its null
  // result.
  const bool isNew = !cached || cached->hasFailed;
  if (isNew) cached = std::make_shared<Entry>();
  const auto entry = cached;
  if (isNew) queue.Add([=] { return Load(address, load, entry); });
  auto use = std::make_shared<Subscription>(entry->loaded.Subscribe(std::move(onComplete)));
  return Subscription([entry, use] {});  // keeps both until it is disposed
}

Task<> ImageLoader::Load(std::string address, Source load, std::shared_ptr<Entry> entry) {
  SpritePtr sprite;
  try {
    sprite = co_await load(address);
  } catch (const std::exception&) {
    LogException(std::current_exception());
  }
  // Set before sending, so that a callback that asks for the same address again starts a new
  // attempt. Null is sent after an exception too, otherwise subscribers would wait forever.
  entry->hasFailed = !sprite;
  entry->loaded.Send(std::move(sprite));
}

void ImageLoader::ClearUnusedCaches() {
  // The one remaining reference is the cache's own; a queued or running load and each subscription
  // hold further ones.
  std::erase_if(cache, [](auto& cached) { return cached.second.use_count() == 1; });  // neither in use nor loading
}

// ---------------------------------------------------------------- image components

// Shows or hides a loading or error icon on top of an image.
static void ShowInPlace(const Ref<Image>& image, const std::string& prefab, bool isShown) {
  Ref<Object> object = image->object->Find(prefab);
  if (isShown && !object) object = Instantiate("Prefabs/Loading/" + prefab, image->object.Get());
  if (object) object->SetActive(isShown);
}

Subscription ImageLoader::LoadImage(const std::string& address, Source load, Image& target, bool showsFailure) {
  // This has to come before the request: for a cached image, the callback runs within LoadImage(),
  // and its result would be hidden again.
  target.SetEnabled(false);
  ShowInPlace(&target, "LoadingImage", true);
  ShowInPlace(&target, "LoadingFailImage", false);
  return LoadImage(address, std::move(load), [image = Ref<Image>(&target), showsFailure](const SpritePtr& sprite) {
    if (!image) return;
    image->sprite = sprite;
    image->SetEnabled(sprite != nullptr);
    ShowInPlace(image, "LoadingImage", false);
    ShowInPlace(image, "LoadingFailImage", showsFailure && !sprite);
  });
}

// ---------------------------------------------------------------- images on the server

static Task<ImageLoader::SpritePtr> Decode(std::string bytes) {
  const auto read = [bytes = std::move(bytes)]() -> std::optional<Bitmap> {
    try {
      return ReadBitmap({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    } catch (const ContentError&) {
      // Unreadable data counts as no image, so a damaged copy on the device leads to a new
      // download.
      return {};
    }
  };
  const auto sprite = co_await OnWorker(read);
  co_return sprite ? Sprite::From(*sprite) : nullptr;
}

static Task<ImageLoader::SpritePtr> LoadKept(std::string key) {
  try {
    co_return co_await Decode(co_await VelnorSaveUtility::LoadOrDefaultBinaryAsync(key));
  } catch (const CipherError&) {
    co_return nullptr;
  }
}

Task<ImageLoader::SpritePtr> ImageLoader::LoadSpriteFromUrl(std::string path) {
  using Versions = std::map<std::string, int32_t>;
  static constexpr const char* versionsKey = "ServerImage/version";
  static auto& versions = *new Versions(VelnorSaveUtility::LoadOrDefault<Versions>(versionsKey));

  const int version = Model::GetDataStore<Model::BannerVersionDataStore>().TryGetVersion(path).value_or(0);
  const std::string key = "ServerImage/" + path;
  // Example: with version 3 kept and 4 announced, the copy is skipped and the image is fetched
  // with "?v=4". A path without a known version counts as 0.
  if (const auto kept = versions.find(key); kept != versions.end() && kept->second == version)
    if (auto sprite = co_await LoadKept(key)) co_return sprite;

  const std::string url = UrlUtility::Combine(AssetCatalogUtility::RuntimeUrl, path) + "?v=" + std::to_string(version);
  LogInfo(url);
  const HttpReply reply = co_await Exchange({.method = "GET", .url = url});
  const auto sprite = reply.error.empty() ? co_await Decode(reply.body) : nullptr;
  if (!sprite) {
    LogError("S3: " + url + "は読み込めませんでした、読み込み失敗プレファブを生成して使用します。");
    co_return nullptr;
  }
  try {
    co_await VelnorSaveUtility::SaveBinaryAsync(key, reply.body);
    // Recorded only after the image is saved. In the reverse order, a failed save would leave an
    // older file marked as current.
    versions[key] = version;
    VelnorSaveUtility::SaveAsync(versionsKey, versions).Forget();
  } catch (const std::exception&) {  // e.g. the disk is full: it is downloaded again next time
    LogException(std::current_exception());
  }
  co_return sprite;
}

}  // namespace Velnor
