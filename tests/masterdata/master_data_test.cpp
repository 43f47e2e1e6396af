/*
 * Checks how master data gets from an encrypted file into typed tables, and what happens when the
 * file is missing, damaged or replaced. Store writes an archive to the place where LoadAsync looks
 * for it, and Await drives the loading to its end and reports "loaded" or "failed". Tables and the
 * download delegate are shared by the whole program, so the fixture resets them, and a loaded
 * table stays in use until Release. The last test gives a thread tables of its own.
 */
#include <thread>

#include "engine/base/cipher.h"
#include "engine/base/settings.h"
#include "engine/core/event_log_test.h"
#include "engine/core/thread_pool.h"
#include "engine/scene/template.h"
#include "framework/files/crypto_file.h"
#include "framework/orsik_framework.h"
#include "masterdata/archive.h"
#include "masterdata/rows.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/texts.h"
#include "masterdata/thread_tables.h"
#include "own_data_folder.h"

using namespace Engine;
using namespace MasterData;
namespace MasterDataManager = Orsik::MasterDataManager;

// The entry local_texts holds no valid rows. That does no harm as long as the name is listed in
// LocalMasters, which the fixture takes care of.
static std::string Named(const std::string& name) {
  return PackArchive({{"characters", PackRows<Characters>({{.Id = 3, .Name = name}, {.Id = 7}})}, {"local_texts", "ignored"}});
}

class MasterDataTest : public EventLogTest {
 protected:
  MasterDataTest() {
    Settings::Load("settings.local");
    Orsik::FrameworkSettings::Object().LocalMasters = {"local_texts"};
    MasterDataManager::Release();
  }
  // The delegate would otherwise remain set for the tests that follow.
  ~MasterDataTest() override { MasterDataManager::DownloadDelegate = nullptr; }

  static void Store(std::string_view archive, std::string_view key = "key") {
    WriteFile(MasterDataManager::FilePath(), Orsik::EncryptFile(archive, key));
  }
  static std::string Await(Task<> task) {
    const auto end = std::make_shared<std::string>();
    // The task and the result are parameters, not captures: a coroutine keeps its parameters,
    // while this lambda object is gone after the call.
    [](Task<> task, std::shared_ptr<std::string> end) -> Task<> {
      try {
        co_await std::move(task);
        *end = "loaded";
      } catch (const std::exception&) {
        *end = "failed";
      }
    }(std::move(task), end).Forget();
    // The text stays empty until the task ends. AwaitAll finishes the work on other threads, and
    // Run(0) then continues what waits for the main thread.
    while (end->empty()) {
      ThreadPool::AwaitAll();
      Run(0);
    }
    return *end;
  }

  OwnDataFolder own;
};

TEST_F(MasterDataTest, RowsStayValidAfterARelease) {
  Store(Named("ルカ"));
  EXPECT_EQ(Await(MasterDataManager::LoadAsync("key")), "loaded");
  // The hash is that of the archive before encryption, not of the stored file.
  EXPECT_EQ(MasterDataManager::VersionHash(), Sha256(Named("ルカ")));
  EXPECT_EQ(TakeEvents(), "[ストレージのマスターデータの読込開始。] [MasterData hash: " + Sha256(Named("ルカ")) + "] [マスターデータ読込完了]");

  // This row is read again at the end, after its table has been released and replaced.
  const Row<Characters> luka = MasterDataManager::Get<Characters>().ListByKey(3);
  EXPECT_EQ(luka->Name, "ルカ");
  EXPECT_TRUE(MasterDataManager::Get<Characters>().ListByKey(7));
  // Ids below, between and above the two that exist, 3 and 7.
  for (int id : {INT32_MIN, 0, 5, 8}) EXPECT_FALSE(MasterDataManager::Get<Characters>().ListByKey(id));
  EXPECT_THROW(*MasterDataManager::Get<Characters>().ListByKey(5), InvalidOperation);

  Store(Named("ミナ"));
  EXPECT_EQ(Await(MasterDataManager::LoadAsync("key")), "loaded");
  EXPECT_EQ(MasterDataManager::Get<Characters>().ListByKey(3)->Name, "ルカ") << "the new table is used only after Release()";
  MasterDataManager::Release();
  // Drops the earlier messages, so that the next comparison sees only those of the access without
  // tables.
  TakeEvents();
  EXPECT_EQ(MasterDataManager::Get<Characters>().ListLength(), 0);
  EXPECT_EQ(TakeEvents(), "[MasterData.Characters は読み込まれていません。\nLoadLocalAsyncかLoadAsyncを実行しているか確認してください。]");
  EXPECT_EQ(Await(MasterDataManager::LoadAsync("key")), "loaded");
  EXPECT_EQ(MasterDataManager::Get<Characters>().ListByKey(3)->Name, "ミナ");
  EXPECT_EQ(luka->Name, "ルカ");
}

TEST_F(MasterDataTest, DownloadsAnUnreadableArchiveAgain) {
  // Both kinds of damage are done before encryption. The file can then still be decrypted, and the
  // fault shows up only in the archive, which is why these cases log another message than an empty
  // file or another key.
  const std::string good = Named("new"), damaged = good.substr(0, good.size() / 2);
  // Works on a copy and inverts the lowest bit of byte 60, so the length stays the same.
  const std::string flipped = std::string(good).replace(60, 1, 1, static_cast<char>(good[60] ^ 1));
  const std::string begins = "[ストレージのマスターデータの読込開始。] ", asks = "[最新のマスターデータを取得する。] ";
  const std::string closed = "[ストレージのマスターデータの展開に失敗した。] ";
  const std::string broken = "[ストレージのマスターデータが破損している可能性がある。] [The archive";
  const struct {
    std::string name;
    std::function<void()> prepare;
    std::string told;
  } cases[] = {
      {"missing", [] {}, asks},
      {"empty", [] { WriteFile(MasterDataManager::FilePath(), ""); }, begins + closed + asks},
      {"other key", [&] { Store(good, "old"); }, begins + closed + asks},
      {"cut", [&] { Store(damaged); }, begins + broken},
      {"flipped", [&] { Store(flipped); }, begins + broken},
  };
  for (auto& [name, prepare, told] : cases) {
    DeleteFolder(dataFolder);
    prepare();
    // Stands in for a download: it stores a good archive, then returns a task that has nothing
    // left to do.
    MasterDataManager::DownloadDelegate = [good](std::filesystem::path) -> Task<> {
      Store(good);
      return OnWorker([] {});
    };
    EXPECT_EQ(Await(MasterDataManager::LoadAsync("key")), "loaded") << name;
    // Compares just the beginning, since further messages follow.
    EXPECT_TRUE(TakeEvents().starts_with(told)) << name;
    EXPECT_EQ(MasterDataManager::Get<Characters>().ListByKey(3)->Name, "new") << name;
  }

  DeleteFolder(dataFolder);
  MasterDataManager::DownloadDelegate = [](std::filesystem::path) { return OnWorker([] {}); };  // succeeds, but writes no file
  EXPECT_EQ(Await(MasterDataManager::LoadAsync("key")), "failed");
  // The folder still has no archive, so loading now fails for lack of any way to get one.
  MasterDataManager::DownloadDelegate = nullptr;
  EXPECT_EQ(Await(MasterDataManager::LoadAsync("key")), "failed");
}

TEST_F(MasterDataTest, OpensShippedTables) {
  // Shipped tables are read from contentFolder, so the test points it at its own folder and
  // restores it at the end.
  const std::string before = std::exchange(contentFolder, dataFolder.string());
  WriteFile(dataFolder / "MasterData/local_texts", Orsik::EncryptFile(PackRows<LocalTexts>({{.Id = 1, .Name = "OK", .Ja = "はい"}})));
  EXPECT_EQ(Await(MasterDataManager::LoadLocalAsync()), "loaded");
  Store(Named("ルカ"));
  EXPECT_EQ(Await(MasterDataManager::LoadAsync("key")), "loaded");
  for (auto& text : MasterDataManager::Get<LocalTexts>()) EXPECT_EQ(text.Ja, "はい") << "the archive can't replace a shipped table";
  EXPECT_EQ(MasterDataManager::Get<LocalTexts>().ListLength(), 1);

  MasterDataManager::Release();
  for (std::string_view damaged : {"", "abc", "\xff\xff\xff\x7f and more"}) {
    WriteFile(dataFolder / "MasterData/local_texts", Orsik::EncryptFile(damaged));
    // Loading succeeds even with damaged content; the error appears only when the table is used.
    EXPECT_EQ(Await(MasterDataManager::LoadLocalAsync()), "loaded");
    EXPECT_THROW(MasterDataManager::Get<LocalTexts>(), OutOfRange);
  }
  contentFolder = before;
}

TEST_F(MasterDataTest, ThreadsCanHaveTheirOwnTables) {
  // Both stores use this same key, so the thread's table takes the place of the common one instead
  // of standing beside it.
  const std::string key = FileKey(Characters::GetFullyQualifiedName());
  MasterDataManager::Store(key, PackRows<Characters>({{.Id = 3, .Name = "client"}}));
  const MasterDataManager::ThreadTables tables({{key, PackRows<Characters>({{.Id = 3, .Name = "server"}})}});
  const auto countRight = [](const char* name) {
    int right = 0;
    for (int i = 0; i < 100'000; ++i) right += MasterDataManager::Get<Characters>().ListByKey(3)->Name == name;
    return right;
  };
  int others = 0;
  std::thread server([&] {
    // The server's tables apply to this thread while this object exists.
    const MasterDataManager::ThreadTables::Reading reading(tables);
    others = countRight("server");
  });
  // Runs while the other thread may be reading too, so a mix-up between the two tables would lower
  // one of the counts.
  EXPECT_EQ(countRight("client"), 100'000);
  // others may be read only after the join, since the thread writes to it without a lock.
  server.join();
  EXPECT_EQ(others, 100'000);
}
