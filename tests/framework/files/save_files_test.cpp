#include <gtest/gtest.h>

#include "engine/base/cipher.h"
#include "engine/base/error.h"
#include "engine/base/settings.h"
#include "engine/base/files.h"
#include "engine/core/frame.h"
#include "engine/core/thread_pool.h"
#include "framework/files/crypto_file.h"
#include "framework/files/encrypt_utility.h"
#include "framework/files/save_utility.h"
#include "own_data_folder.h"

using namespace Engine;
using namespace Orsik;
using Velnor::VelnorSaveUtility::LoadOrDefault;
using Velnor::VelnorSaveUtility::TryLoad;

struct SaveFiles : testing::Test {
  OwnDataFolder own;
  SaveFiles() { Settings::Load("settings.local"); }
};

TEST_F(SaveFiles, EncryptionRoundTripAndErrorsForDamagedFiles) {
  const std::string fifteen(15, 'a'), sixteen(16, 'b');
  EXPECT_EQ(EncryptFile("").size(), 64u);
  EXPECT_EQ(EncryptFile(fifteen).size(), 64u);
  EXPECT_EQ(EncryptFile(sixteen).size(), 80u);
  EXPECT_NE(EncryptFile(sixteen), EncryptFile(sixteen));
  for (const std::string& content : {std::string(), fifteen, sixteen}) {
    EXPECT_EQ(DecryptFile(EncryptFile(content)), content);
    EXPECT_EQ(DecryptFile(EncryptFile(content, "パス"), "パス"), content);
  }

  // File built by hand: the content of its first block is ignored.
  const std::string salt(16, 's'), vector(16, 'v'), key = DeriveKey("phrase", salt, 1000, 16);
  const std::string file = salt + vector + Encrypt("0123456789abcdefcontent", key, vector);
  EXPECT_EQ(DecryptFile(file, "phrase"), "content");

  for (const std::string& damaged : {std::string(), file.substr(0, 48), file.substr(0, 63), file + "x", std::string(64, '\0')})
    EXPECT_THROW(DecryptFile(damaged, "phrase"), CipherError) << damaged.size();
}

TEST_F(SaveFiles, FileNamesCanBeConvertedBackToKeys) {
  for (std::string key : {"", "LocalUserData", "ServerImage/version", "ルカ🎤"}) {
    const std::string name = EncryptUtility::Encrypt(key);
    EXPECT_EQ(name, EncryptUtility::Encrypt(key));
    EXPECT_EQ(name.find_first_of("+/="), name.npos);
    EXPECT_EQ(EncryptUtility::Decrypt(name), key);
  }
  EXPECT_TRUE(EncryptUtility::Encrypt("ThirteenChars").ends_with("%3D"));
  EXPECT_THROW(EncryptUtility::Decrypt("?"), FormatError);
  EXPECT_THROW(EncryptUtility::Decrypt("AAAA"), CipherError);

  const std::string longKey = "ServerImage/" + std::string(300, 'x');
  SaveUtility::Save(longKey, 1);
  SaveUtility::Save(longKey, 2);
  EXPECT_EQ(LoadOrDefault<int>(longKey), 2);
}

struct Friend {
  int64_t id = 0;
  std::string name;
  auto SavedFields() { return std::tie(id, name); }
};

TEST_F(SaveFiles, KeepValuesWithTheirTypes) {
  const DateTime time{2024, 3, 5, 7, 8, 9, 0, DateTimeKind::Local};
  SaveUtility::Save("flag", true);
  SaveUtility::Save("time", time);
  SaveUtility::Save("players", std::vector<Friend>{{1, "ルカ"}, {int64_t{1} << 40, ""}});
  SaveUtility::Save("seen", std::map<std::string, int>{{"a", 1}, {"b", -2}});

  EXPECT_EQ(TryLoad<bool>("flag"), true);
  EXPECT_EQ(LoadOrDefault<int>("flag", 7), 7);
  EXPECT_EQ(LoadOrDefault<int>("none", 7), 7);
  EXPECT_EQ(TryLoad<DateTime>("time"), time);
  EXPECT_EQ(TryLoad<DateTime>("time")->kind, DateTimeKind::Local);
  const auto players = LoadOrDefault<std::vector<Friend>>("players");
  ASSERT_EQ(players.size(), 2u);
  EXPECT_EQ(players[0].name, "ルカ");
  EXPECT_EQ(players[1].id, int64_t{1} << 40);
  EXPECT_EQ((LoadOrDefault<std::map<std::string, int>>("seen")), (std::map<std::string, int>{{"a", 1}, {"b", -2}}));

  const std::string written = SavedValue::Write(std::vector{1, 2});
  EXPECT_THROW(SavedValue::Read<std::vector<int>>(written.substr(0, written.size() - 1)), ContentError);
  const std::string friends = SavedValue::Write(std::vector<Friend>(2));
  EXPECT_THROW(SavedValue::Read<std::vector<Friend>>(friends.substr(0, friends.size() - 12)), ContentError)
      << "a damaged count must not exhaust the memory";
}

TEST_F(SaveFiles, FieldsAddedLaterKeepTheirDefault) {
  struct Before {
    int id = 0;
    std::string name;
    auto SavedFields() { return std::tie(id, name); }
  };
  struct After : Before {
    int server = 7;
    auto SavedFields() { return std::tie(id, name, server); }
  };
  const auto rewritten = [](std::string value, std::string from, std::string to) { return to + value.substr(from.size()); };
  const std::string before = TypeName(typeid(Before)), after = TypeName(typeid(After));
  const auto read = SavedValue::Read<After>(rewritten(SavedValue::Write(Before{3, "ルカ"}), before, after));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->name, "ルカ");
  EXPECT_EQ(read->server, 7);
  EXPECT_THROW(SavedValue::Read<Before>(rewritten(SavedValue::Write(After{{3, "ルカ"}, 8}), after, before)), ContentError)
      << "a removed field would shift the others";
}

TEST_F(SaveFiles, SurviveAFailedSave) {
  SaveUtility::Save("a", 1);
  SaveUtility::Save("a", 2);
  const auto path = SaveUtility::GetEncryptSavePath("a");
  EXPECT_EQ(SavedValue::Read<int>(DecryptFile(ReadFile(path.string() + "_bkup"))), 1);

  std::filesystem::create_directories(path.string() + "~");  // blocks the temporary file, so that the next save fails
  EXPECT_FALSE(SaveUtility::Save("a", 3));
  EXPECT_EQ(LoadOrDefault<int>("a"), 2);

  SaveUtility::Delete("a");
  EXPECT_FALSE(SaveUtility::Exists("a"));
  EXPECT_FALSE(SaveUtility::Save("a", 3));
  EXPECT_FALSE(SaveUtility::Exists("a")) << "a failed save doesn't restore a deleted value";
}

TEST_F(SaveFiles, DeleteAllKeepsExcludedKeys) {
  SaveUtility::DeleteAll();  // the save folder doesn't exist yet
  for (auto key : {"LocalUserData", "LocalUserData", "MasterData", "other"}) SaveUtility::Save(key, 1);
  SaveUtility::DeleteAll({"LocalUserData"});
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(SaveUtility::SavePath()), {}), 2) << "the value and its backup";
  EXPECT_TRUE(SaveUtility::Exists("LocalUserData"));
}

TEST_F(SaveFiles, AreSavedInTheOrderOfTheCalls) {
  const std::string image(200'000, 'i');
  for (int i = 0; i < 5; ++i) {
    SaveUtility::SaveAsync("count", 2 * i).Forget();
    SaveUtility::SaveBinaryAsync("image", image).Forget();
    EXPECT_EQ(LoadOrDefault<int>("count"), 2 * i);
    SaveUtility::SaveAsync("count", 0).Forget();
    SaveUtility::Save("count", 2 * i + 1);
    EXPECT_EQ(LoadOrDefault<int>("count"), 2 * i + 1);
  }

  const auto results = std::make_shared<std::vector<std::string>>();
  [](std::shared_ptr<std::vector<std::string>> results) -> Task<> {
    for (auto key : {"image", "none"}) results->push_back(co_await SaveUtility::LoadOrDefaultBinaryAsync(key, "default"));
  }(results).Forget();
  while (results->size() < 2) {
    ThreadPool::AwaitAll();
    RunFrame(0);
  }
  EXPECT_EQ(*results, (std::vector<std::string>{image, "default"}));
}

TEST_F(SaveFiles, FallBackToThePreviousVersionWhenDamaged) {
  const auto damage = [] {
    const auto path = SaveUtility::GetEncryptSavePath("account");
    std::string file = ReadFile(path);
    file[32] ^= 1;  // changes one character of the value, which decryption doesn't detect
    WriteFile(path, file);
  };
  const auto recover = [] { return SaveUtility::TryRecover<int>("account"); };
  EXPECT_EQ(recover(), std::nullopt);
  SaveUtility::Save("account", 1);
  SaveUtility::Save("account", 2);
  EXPECT_EQ(recover(), 2);
  damage();
  EXPECT_EQ(recover(), 1);
  damage();
  EXPECT_EQ(recover(), 1) << "the backup is still there";
  damage();
  std::filesystem::remove(SaveUtility::GetEncryptSavePath("account").string() + "_bkup");
  EXPECT_EQ(LoadOrDefault<int>("account", 7), 7) << "without a backup, other values get their default";
  EXPECT_EQ(recover(), std::nullopt);
  SaveUtility::Save("account", 3);
  SaveUtility::Save("account", 4);
  SaveUtility::Delete("account");
  EXPECT_EQ(recover(), std::nullopt) << "a deleted value isn't recovered";
}
