#include "framework/files/save_utility.h"

#include <algorithm>
#include <atomic>

#include "engine/base/cipher.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/workers.h"
#include "framework/files/crypto_file.h"
#include "framework/files/encrypt_utility.h"

namespace fs = std::filesystem;

namespace Orsik::SaveUtility {
namespace {

constexpr std::string_view BackUpSuffix = "_bkup";

// What nobody waits for runs on one thread, in the order of the calls. Whoever waits lets all of that finish first.
Engine::Workers& saver = *new Engine::Workers(1);
std::atomic<int> running = 0;

auto Later(auto job) {
  ++running;
  return Engine::OnWorker(
      [job = std::move(job)] {
        const struct End {
          ~End() {
            --running;
            running.notify_all();
          }
        } end;
        return job();
      },
      saver);
}

auto Now(auto job) {
  while (const int count = running) running.wait(count);
  return job();
}

auto SavingValue(std::string_view key, std::string value) {
  return [path = GetEncryptSavePath(key), value = std::move(value)] {
    if (exists(path)) copy_file(path, fs::path(path) += BackUpSuffix, fs::copy_options::overwrite_existing);
    Engine::WriteFile(path, EncryptFile(value));
  };
}

auto Loading(std::string_view key, std::string defaultValue) {
  return [path = GetEncryptSavePath(key), defaultValue = std::move(defaultValue)] {
    return exists(path) ? DecryptFile(Engine::ReadFile(path)) : defaultValue;
  };
}

}  // namespace

fs::path SavePath() { return Engine::dataFolder / "cache"; }

fs::path GetEncryptSavePath(std::string_view key) {
  const std::string name = EncryptUtility::Encrypt(key);
  const bool isShort = name.size() + BackUpSuffix.size() < 255;  // what a file system takes
  return SavePath() / (isShort ? name : Engine::Sha256(key));
}

bool Exists(std::string_view key) {
  return Now([&] { return exists(GetEncryptSavePath(key)); });
}

void Delete(std::string_view key) {
  Now([&] { remove(GetEncryptSavePath(key)); });
}

void DeleteAll(const std::vector<std::string>& excludeKeys) {
  Now([&] {
    if (!exists(SavePath())) return;
    std::vector<fs::path> kept;
    for (auto& key : excludeKeys) kept.push_back(GetEncryptSavePath(key));
    const std::vector<fs::directory_entry> files(fs::directory_iterator(SavePath()), {});
    for (auto& file : files)
      if (file.is_regular_file() && std::ranges::find(kept, file.path()) == kept.end()) remove(file.path());
  });
}

void SaveValue(std::string_view key, std::string value) { Now(SavingValue(key, std::move(value))); }
Engine::Task<> SaveValueAsync(std::string_view key, std::string value) { return Later(SavingValue(key, std::move(value))); }

Engine::Task<> SaveBinaryAsync(std::string_view key, std::string data) {
  return Later([path = GetEncryptSavePath(key), data = std::move(data)] { Engine::WriteFile(path, EncryptFile(data)); });
}

std::string LoadOrDefaultBinary(std::string_view key, std::string defaultValue) {
  return Now(Loading(key, std::move(defaultValue)));
}
Engine::Task<std::string> LoadOrDefaultBinaryAsync(std::string_view key, std::string defaultValue) {
  return Later(Loading(key, std::move(defaultValue)));
}

void Recover(std::string_view key, const std::function<void(std::string_view value)>& read) {
  Now([&] {
    const fs::path path = GetEncryptSavePath(key), backUp = fs::path(path) += BackUpSuffix;
    while (exists(path)) {
      try {
        return read(DecryptFile(Engine::ReadFile(path)));
      } catch (const fs::filesystem_error&) {
        throw;  // nothing says that the file is damaged
      } catch (const std::runtime_error& damage) {
        Engine::LogError("A save file is put aside, since it can't be read: " + std::string(damage.what()));
        rename(path, fs::path(path) += "_damaged");
        if (exists(backUp)) rename(backUp, path);
      }
    }
  });
}

}  // namespace Orsik::SaveUtility
