#include "ui/image_loader.h"

#include "await.h"
#include "common/asset_catalog_utility.h"
#include "core/game_test.h"
#include "datastore/banner_version_data_store.h"
#include "engine/draw/bitmap.h"
#include "engine/net/http.h"
#include "framework/files/save_utility.h"

using namespace Velnor;

class ImageLoaderTest : public GameTest {
 protected:
  // Image source whose requests are completed by the test.
  ImageLoader::Source Later() {
    return [this](std::string address) {
      LogEvent(address);
      return asked.emplace_back().Get();
    };
  }
  auto Telling(const std::string& who) {
    return [who](const ImageLoader::SpritePtr& sprite) { LogEvent(who + (sprite ? "+" : "-")); };
  }
  const ImageLoader::SpritePtr sprite = std::make_shared<Sprite>();
  std::string served;
  int requests = 0;
  // Adding to a deque leaves its existing elements in place, so earlier promises stay valid as new
  // requests come in.
  std::deque<Promise<ImageLoader::SpritePtr>> asked;
  ImageLoader loader{2};
};

TEST_F(ImageLoaderTest, LoadsEachImageOnceForAll) {
  auto first = loader.LoadImage("a", Later(), Telling("first"));
  auto second = loader.LoadImage("a", Later(), Telling("second"));
  // Giving up one subscription silences only that callback; the shared request goes on for the
  // other two.
  loader.LoadImage("a", Later(), Telling("gone")).Dispose();
  asked[0].Deliver(sprite);
  Run(0);
  EXPECT_EQ(TakeEvents(), "a first+ second+");
  auto third = loader.LoadImage("a", Later(), Telling("third"));
  EXPECT_EQ(TakeEvents(), "third+") << "immediately";

  first.Dispose();
  second.Dispose();
  // The third subscription still holds the image, so this call keeps it. After the later call
  // nobody holds it, and loading asks the source again.
  loader.ClearUnusedCaches();
  third.Dispose();
  third = loader.LoadImage("a", Later(), Telling("kept"));
  EXPECT_EQ(TakeEvents(), "kept+");
  third.Dispose();
  loader.ClearUnusedCaches();
  third = loader.LoadImage("a", Later(), Telling("new"));
  EXPECT_EQ(TakeEvents(), "a");
}

TEST_F(ImageLoaderTest, LoadsTwoImagesAtATimeAndRetriesAfterAFailure) {
  std::vector<Subscription> held;
  for (const std::string name : {"a", "b", "c", "d"}) held.push_back(loader.LoadImage(name, Later(), Telling(name)));
  // Images still loading or waiting in the queue are in use and must survive this.
  loader.ClearUnusedCaches();
  EXPECT_EQ(TakeEvents(), "a b");
  asked[1].Deliver(nullptr);
  Run(0);
  EXPECT_EQ(TakeEvents(), "b- c");
  asked[0].Fail(std::make_exception_ptr(InvalidOperation("broken")));
  Run(0);
  EXPECT_EQ(TakeEvents(), "[broken] a- d");
  // The failed result for b wasn't kept, so it is requested again, but c and d occupy both places
  // and b has to wait until c is done.
  held.push_back(loader.LoadImage("b", Later(), Telling("again")));
  asked[2].Deliver(sprite);
  Run(0);
  EXPECT_EQ(TakeEvents(), "c+ b");
}

TEST_F(ImageLoaderTest, KeepsTheServersImagesUntilThereAreNewerOnes) {
  // This replaces a global function for the whole process, so the old one has to be put back at
  // the end.
  const auto before = std::exchange(performExchange, [this](const HttpRequest&) {
    ++requests;
    return HttpReply{.status = 200, .body = served};
  });
  Model::DataStoreManager::Create(&root);
  AssetCatalogUtility::RuntimeUrl = "https://files";
  const auto load = [] { return Await(ImageLoader::LoadSpriteFromUrl("Banner/1.png")) != nullptr; };
  served = "no image";
  EXPECT_FALSE(load());
  std::filesystem::create_directories(dataFolder);
  WritePng(Bitmap(3, 2), dataFolder / "banner.png");
  served = ReadFile(dataFolder / "banner.png");
  EXPECT_TRUE(load());
  EXPECT_TRUE(load());
  // The first reply was no image and wasn't kept, the second was saved, and the third load needed
  // no request.
  EXPECT_EQ(requests, 2);
  Model::GetDataStore<Model::BannerVersionDataStore>().Apply({{.Url = "Banner/1.png", .Version = 7}});
  EXPECT_TRUE(load());
  EXPECT_EQ(requests, 3);
  WriteFile(VelnorSaveUtility::GetEncryptSavePath("ServerImage/Banner/1.png"), "damaged");
  EXPECT_TRUE(load());
  EXPECT_EQ(requests, 4);
  Model::GetDataStore<Model::BannerVersionDataStore>().Apply({{.Url = "Banner/1.png", .Version = 8}});
  // The new version forces a download, while a folder now occupies the path with "~" appended and
  // makes saving fail.
  std::filesystem::create_directories(VelnorSaveUtility::GetEncryptSavePath("ServerImage/Banner/1.png") += "~");
  EXPECT_TRUE(load()) << "shown even if it can't be saved";
  performExchange = before;
}

TEST_F(ImageLoaderTest, UnavailableImageLeavesItsImageEmpty) {
  Object& object = Object::Create("image", &Scenes::Persistent());
  auto& image = object.Add<Image>();
  const auto held = loader.LoadImage("a", Later(), image);
  asked[0].Deliver(nullptr);
  Run(0);
  EXPECT_FALSE(image.IsEnabled()) << "without an image it would be a white box";
  TakeEvents();
  object.Destroy();
}
