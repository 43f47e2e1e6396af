/*
 * Stores save data as encrypted files, one per key. Functions that access a key's file build a job
 * that takes its path, and run it either through Later(), on the worker, or through Now(), on the
 * calling thread. Both share the table of pending jobs, guarded by the lock: Later() counts a job
 * before queueing it, and Now() waits until none is left for its file. DeleteAll() waits until the
 * whole table is empty.
 */
#include "framework/files/save_utility.h"

#include <algorithm>
#include <condition_variable>
#include <map>
#include <mutex>

#include "engine/base/cipher.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/core/thread_pool.h"
#include "framework/files/crypto_file.h"
#include "framework/files/encrypt_utility.h"

namespace fs = std::filesystem;

namespace Orsik::SaveUtility {
namespace {

constexpr std::string_view BackUpSuffix = "_bkup";

// Asynchronous calls run on one worker thread, in order. Synchronous ones first wait for all pending jobs of their file.
Engine::ThreadPool& saver = *new Engine::ThreadPool(1);
std::mutex& lock = *new std::mutex;
std::condition_variable& someEnded = *new std::condition_variable;
std::map<fs::path, int>& pending = *new std::map<fs::path, int>;  // number of unfinished jobs per file

auto Later(std::string_view key, auto job) {
  const fs::path path = GetEncryptSavePath(key);
  {
    const std::lock_guard held(lock);
    // Counted on the calling thread, before the job is queued; otherwise a Now() that follows
    // could miss it and read the old file.
    ++pending[path];
  }
  return Engine::OnWorker(
      [path, job = std::move(job)] {
        // A destructor does the counting down, so that it also happens if the job throws.
        // Otherwise, later calls of Now() for this file would wait forever.
        const struct End {
          const fs::path& path;
          ~End() {
            const std::lock_guard held(lock);
            if (!--pending[path]) pending.erase(path);
            someEnded.notify_all();
          }
        } end{path};
        return job(path);
      },
      saver);
}

auto Now(std::string_view key, auto job) {
  const fs::path path = GetEncryptSavePath(key);
  {
    std::unique_lock held(lock);
    // A job that called Now() for its own file would never get past this, because it stays pending
    // until it ends.
    someEnded.wait(held, [&] { return !pending.contains(path); });
  }
  return job(path);
}

fs::path BackUp(const fs::path& path) { return fs::path(path) += BackUpSuffix; }

auto SavingValue(std::string value) {
  return [value = std::move(value)](const fs::path& path) {
    // Copied before the write, so that the previous version survives if that fails. A first save
    // makes no backup.
    if (exists(path)) copy_file(path, BackUp(path), fs::copy_options::overwrite_existing);
    Engine::WriteFile(path, EncryptFile(value));
  };
}

auto Loading(std::string defaultValue) {
  return [defaultValue = std::move(defaultValue)](const fs::path& path) {
    return exists(path) ? DecryptFile(Engine::ReadFile(path)) : defaultValue;
  };
}

}  // namespace

fs::path SavePath() { return Engine::dataFolder / "cache"; }

fs::path GetEncryptSavePath(std::string_view key) {
  const std::string name = EncryptUtility::Encrypt(key);
  // Leaves room for the suffix of 5 characters: a name of 249 still passes, one of 250 doesn't.
  // Longer names are replaced by a hash of the key, which Decrypt() can't turn back into it.
  const bool isShort = name.size() + BackUpSuffix.size() < 255;  // maximum length of a file name
  return SavePath() / (isShort ? name : Engine::Sha256(key));
}

bool Exists(std::string_view key) {
  return Now(key, [](const fs::path& path) { return exists(path); });
}

void Delete(std::string_view key) {
  Now(key, [](const fs::path& path) {
    remove(BackUp(path));  // first: Recover() would take a leftover backup for the value
    remove(path);
  });
}

void DeleteAll(const std::vector<std::string>& excludeKeys) {
  {
    std::unique_lock held(lock);
    someEnded.wait(held, [] { return pending.empty(); });
  }
  if (!exists(SavePath())) return;
  std::vector<fs::path> kept;
  for (auto& key : excludeKeys) {
    kept.push_back(GetEncryptSavePath(key));
    kept.push_back(BackUp(kept.back()));
  }
  // Listed completely first, because it is unspecified whether an iterator notices files that are
  // removed while it runs.
  const std::vector<fs::directory_entry> files(fs::directory_iterator(SavePath()), {});
  for (auto& file : files)
    if (file.is_regular_file() && std::ranges::find(kept, file.path()) == kept.end()) remove(file.path());
}

bool SaveValue(std::string_view key, std::string value) {
  bool isWritten = false;
  Engine::LogExceptions([&] {
    Now(key, SavingValue(std::move(value)));
    isWritten = true;
  });
  return isWritten;
}
Engine::Task<> SaveValueAsync(std::string_view key, std::string value) { return Later(key, SavingValue(std::move(value))); }

Engine::Task<> SaveBinaryAsync(std::string_view key, std::string data) {
  return Later(key, [data = std::move(data)](const fs::path& path) { Engine::WriteFile(path, EncryptFile(data)); });
}

std::string LoadOrDefaultBinary(std::string_view key, std::string defaultValue) {
  return Now(key, Loading(std::move(defaultValue)));
}
Engine::Task<std::string> LoadOrDefaultBinaryAsync(std::string_view key, std::string defaultValue) {
  return Later(key, Loading(std::move(defaultValue)));
}

void Recover(std::string_view key, const std::function<void(std::string_view value)>& read) {
  Now(key, [&](const fs::path& path) {
    std::error_code ignored;  // the value is usable even if the file can't be restored
    // Tries the value first, then the backup. If neither exists or both turn out to be damaged,
    // the function still returns normally.
    for (const fs::path& file : {path, BackUp(path)}) {
      if (!exists(file)) continue;
      // filesystem_error is derived from runtime_error, so its handler has to come first.
      try {
        read(DecryptFile(Engine::ReadFile(file)));
        // copy_file() doesn't overwrite here, but the path is normally free by now: the value's
        // file was either missing or has been renamed as damaged.
        if (file != path) copy_file(file, path, ignored);
        return;
      } catch (const fs::filesystem_error&) {
        throw;  // an I/O error doesn't mean that the file is damaged
      } catch (const std::runtime_error& damage) {
        Engine::LogError("A save file is damaged and will be renamed to *_damaged: " + std::string(damage.what()));
        rename(file, fs::path(file) += "_damaged", ignored);
      }
    }
  });
}

}  // namespace Orsik::SaveUtility
