/*
 * Runs the asset loader against a simulated download server: a map from file names to bytes
 * answers the HTTP requests, and a catalog built alongside it lists the size, hash, addresses and
 * labels of each file. The tests read the catalog first, then load by address or download by
 * label, and count requests to tell downloads from files already on disk. The fixture replaces
 * global state (content folder, remote address, exchange function), so its destructor has to put
 * that back.
 */
#include "engine/assets/assets.h"

#include <gtest/gtest.h>

#include "await.h"
#include "engine/base/cipher.h"
#include "engine/core/event_log_test.h"
#include "engine/draw/bitmap.h"
#include "engine/scene/template.h"
#include "own_data_folder.h"

using namespace Engine;

// Assets from a simulated download server. One of its files is damaged.
class AssetsTest : public EventLogTest {
 protected:
  // The members are initialised before this body runs, so `before` already holds the real exchange
  // when performExchange is replaced.
  AssetsTest() {
    contentFolder = dataFolder / "content";
    WriteFile(dataFolder / "content/assets/Adv/opening.asset", "shipped");
    WritePng(Bitmap(3, 2), dataFolder / "asahi.png");
    Offer("asahi.png", ReadFile(dataFolder / "asahi.png"), "  Asset Character/asahi.png labels=Minimum,default\n");
    Offer("story", "chapter one", "  Asset Adv/1 labels=default\n  Asset Adv/2 labels=default\n");
    Offer("cut", "the whole file", "  Asset Adv/cut\n");
    // Changes the bytes after Offer has computed size and hash, so this download can't match its
    // catalog entry.
    files["cut"] = "half of it";
    Assets::remoteAddress = "https://assets";
    performExchange = [this](const HttpRequest& request) {
      const std::string name = request.url.substr(Assets::remoteAddress.size() + 1);
      // Counts requests for the catalog too, so tests reset it before they compare.
      ++requests;
      return files.contains(name) ? HttpReply{.status = 200, .body = files[name]} : HttpReply{.status = 404, .error = "status 404"};
    };
  }
  // The catalog is read last, under the restored settings; any earlier, the simulated server would
  // answer again.
  ~AssetsTest() override {
    performExchange = before;
    contentFolder = "build/content";
    Assets::remoteAddress.clear();
    Await(Assets::ReadCatalog());
  }
  // Serves the bytes and appends their entry to the catalog. `lines` are the assets inside the
  // file, indented below its File line.
  void Offer(const std::string& name, const std::string& bytes, const std::string& lines) {
    files[name] = bytes;
    files["catalog.txt"] += "File " + name + " size=" + std::to_string(bytes.size()) + " hash=" + Sha256(bytes) + "\n" + lines;
  }
  std::map<std::string, std::string> files;
  int requests = 0;
  OwnDataFolder data;
  const decltype(performExchange) before = performExchange;
};

TEST_F(AssetsTest, AreFoundByAddressAndSharedWhileInUse) {
  // Comes from the content folder and needs no catalog.
  EXPECT_EQ(*Await(Assets::LoadFile("Adv/opening.asset")), "shipped");
  EXPECT_TRUE(Await(Assets::ReadCatalog()));
  auto image = Await(Assets::LoadSprite("Character/asahi.png"));
  EXPECT_EQ(image->size, Vec2(3, 2));
  EXPECT_EQ(Await(Assets::LoadSprite("Character/asahi.png")), image);
  // A weak pointer doesn't keep the texture, so it shows that the texture goes with its last user.
  const std::weak_ptr texture = image->texture;
  image.reset();
  EXPECT_TRUE(texture.expired());
  // Adv/1 and Adv/2 lie in the same file, "story", so this load downloads both.
  EXPECT_EQ(*Await(Assets::LoadFile("Adv/2")), "chapter one");
  requests = 0;
  EXPECT_EQ(*Await(Assets::LoadFile("Adv/1")), "chapter one");
  EXPECT_EQ(requests, 0) << "in a file that is already downloaded";
  EXPECT_EQ(TakeEvents(), "");

  // An unknown address, two paths outside the assets, the damaged file, and a text that isn't an
  // image. The second attempt must fail like the first.
  for (const char* address : {"Adv/3", "../settings.local", "/etc/passwd", "Adv/cut", "Adv/1"}) {
    for (int i = 0; i < 2; ++i) EXPECT_EQ(bool(Await(Assets::LoadSprite(address))), false) << address;
    EXPECT_TRUE(TakeEvents().find("Addressable: " + std::string(address) + "は読み込めませんでした") != std::string::npos) << address;
  }
}

TEST_F(AssetsTest, SimultaneousLoadsShareOneDownloadAndDamagedFilesAreReplaced) {
  EXPECT_TRUE(Await(Assets::ReadCatalog()));
  const auto ask = [](std::vector<std::string> addresses) -> Task<> {
    std::vector<Task<std::shared_ptr<const std::string>>> loads;
    // Tasks start when they are created, so all these loads are under way before the first is
    // awaited.
    for (auto& address : addresses) loads.push_back(Assets::LoadFile(address));
    loads[0] = {};  // cancels the first request; the others continue
    for (std::size_t i = 1; i < loads.size(); ++i) EXPECT_EQ(*co_await std::move(loads[i]), "chapter one");
  };
  requests = 0;
  Await(ask({"Adv/1", "Adv/1", "Adv/2", "Adv/2"}));
  EXPECT_EQ(requests, 1);
  // Downloads are stored under their hash. The damaged text keeps its length of 11 bytes, so the
  // size can't give it away.
  WriteFile(dataFolder / "assets" / Sha256("chapter one"), "chapXer one");
  Await(ask({"Adv/1", "Adv/1"}));
  EXPECT_EQ(requests, 2);
  EXPECT_EQ(TakeEvents(), "");
}

TEST_F(AssetsTest, AreFetchedByLabelOnce) {
  EXPECT_TRUE(Await(Assets::ReadCatalog()));
  const int64_t image = files["asahi.png"].size();
  EXPECT_EQ(Assets::DownloadSize({"Minimum"}), image);
  const auto missing = Assets::Missing({"default", "Minimum"});
  // "chapter one" has 11 bytes and counts once, though two assets lie in it.
  EXPECT_EQ(Assets::DownloadSize({"default", "Minimum"}), image + 11);
  ASSERT_EQ(missing.size(), 2u) << "no duplicates: one file has both labels, the other two assets";
  for (auto& file : missing) EXPECT_TRUE(Await(Assets::Download(file)));
  EXPECT_EQ(Assets::DownloadSize({"default", "Minimum"}), 0);
  EXPECT_FALSE(Await(Assets::Download(Assets::Missing({"Adv/cut"})[0])));
  EXPECT_EQ(TakeEvents(), "[cut doesn't match the hash in the catalog]");
  Assets::DeleteDownloads();
  EXPECT_EQ(Assets::Missing({"default"}).size(), 2u);

  // Each size is the largest 64-bit integer, so a plain sum of the two would overflow.
  for (const char* name : {"1", "2"})
    files["catalog.txt"] += "File huge size=9223372036854775807 hash=" + Sha256(name) + "\n  Asset Huge/" + name + " labels=Huge\n";
  EXPECT_TRUE(Await(Assets::ReadCatalog()));
  EXPECT_GT(Assets::DownloadSize({"Huge"}), 0) << "implausible sizes don't overflow";

  const std::string version = Assets::Version();
  // A path in place of a hash makes the whole catalog fail. Both default files were deleted above,
  // yet none is reported missing, so the earlier catalog is no longer in use.
  files["catalog.txt"] += "File ../../settings.local size=1 hash=../../settings.local\n";
  EXPECT_FALSE(Await(Assets::ReadCatalog()));
  EXPECT_NE(TakeEvents().find("expected a File"), std::string::npos);
  EXPECT_NE(Assets::Version(), version);
  EXPECT_TRUE(Assets::Missing({"default"}).empty());
}
