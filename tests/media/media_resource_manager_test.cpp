/*
 * Runs the media download against a simulated server: check for updates, prepare the list of
 * files, then download them. The fixture replaces the global performExchange and records each
 * requested name, so the tests can tell which files were really fetched. Progress is kept in the
 * data folder, which is why a second preparation finds only the remainder.
 */
#include "media/media_resource_manager.h"

#include <gtest/gtest.h>

#include <thread>

#include "await.h"
#include "common/asset_catalog_utility.h"
#include "engine/net/http.h"
#include "own_data_folder.h"

using namespace Velnor;
using namespace MediaResourceManager;

// Simulated media server; some of the listed files are missing.
class Media : public testing::Test {
 protected:
  Media() {
    AssetCatalogUtility::RuntimeUrl = "http://localhost";
    performExchange = [this](const HttpRequest& request) -> HttpReply {
      const std::string name = PathOf(request.url).substr(sizeof("/Media/") - 1);
      asked += name + " ";
      if (!files.contains(name)) return {.status = 404, .error = "gone"};
      return {.status = 200, .body = files[name]};
    };
  }
  ~Media() override { performExchange = before; }
  std::string Asked() { return std::exchange(asked, ""); }

  OwnDataFolder data;
  // Three of the rows are usable: a.acb, b/b.acb and f, with 3 + 4 + 2 = 9 bytes. f has no entry
  // as a file, so its download gets a 404.
  std::map<std::string, std::string> files{{"Hash.txt", "Hash\n7\n"},
                                           {"MediaAsset.csv",
                                            "FullName,Size,Tag\r\na.acb,3,x\nb/b.acb,4,x\n\n/etc/c,1,x\n../d,1,x\ne,much,x\nf,2,x\n"},
                                           {"a.acb", "one"}, {"b/b.acb", "four"}};
  std::string asked;
  // Initialized before the constructor body replaces the function, so it holds the one to restore.
  const decltype(performExchange) before = performExchange;
};

TEST_F(Media, RetryDownloadsOnlyWhatFailed) {
  Await(CheckUpdateResources());
  EXPECT_TRUE(IsNecessaryToDownload());
  ASSERT_TRUE(Await(PrepareForDownload()));
  EXPECT_EQ(DownloadTotalSize(), 9);  // without invalid rows and paths that leave the folder
  // Discards the names requested during the preparation, so that the next check sees the download
  // alone.
  Asked();
  EXPECT_FALSE(Await(StartDownload()));  // one file is missing
  EXPECT_EQ(Asked(), "a.acb b/b.acb f ");
  EXPECT_TRUE(IsNecessaryToDownload());

  // After a restart, the files on the device show what has already been downloaded.
  files["f"] = "larger than listed";
  ASSERT_TRUE(Await(PrepareForDownload()));
  EXPECT_EQ(NumDownloadFile(), 1);
  Asked();
  EXPECT_TRUE(Await(StartDownload(8)));
  EXPECT_EQ(Asked(), "f ");
  EXPECT_FALSE(IsNecessaryToDownload());
  EXPECT_EQ(DownloadingRate(), 1);
  EXPECT_EQ(ReadFile(dataFolder / "Downloaded/Media/b/b.acb"), "four");
  EXPECT_EQ(ReadFile(dataFolder / "Downloaded/Media/f"), "larger than listed");

  files["MediaAsset.csv"] = "a.acb,4,y\n";  // new version; files that it no longer lists are kept
  files["a.acb"] = "uno!";
  ASSERT_TRUE(Await(PrepareForDownload()));
  // Just a.acb differs from the downloaded catalog, by its size and tag, so its 4 bytes are all
  // that remains.
  EXPECT_EQ(DownloadTotalSize(), 4);
  EXPECT_TRUE(Await(StartDownload()));
  EXPECT_EQ(ReadFile(dataFolder / "Downloaded/Media/DownLoadedCatalog.csv"), "a.acb,4,y\nb/b.acb,4,x\nf,2,x\n");

  Await(DeleteCache());
  EXPECT_FALSE(exists(dataFolder / "Downloaded/Media"));
  EXPECT_TRUE(IsNecessaryToDownload());
}

TEST_F(Media, NewManifestCancelsRunningDownload) {
  // Captures a copy of the fixture's function, as calling the global one here would recurse
  // without end. The delay keeps the first download busy while the next preparation starts.
  performExchange = [quick = performExchange](const HttpRequest& request) {
    if (!request.url.ends_with(".csv")) std::this_thread::sleep_for(std::chrono::milliseconds(100));
    return quick(request);
  };
  Await(CheckUpdateResources());
  ASSERT_TRUE(Await(PrepareForDownload()));
  Task<bool> first = StartDownload();
  ASSERT_TRUE(Await(PrepareForDownload()));
  EXPECT_FALSE(first.IsRunning());
  files["f"] = "ok";
  EXPECT_TRUE(Await(StartDownload()));
}
