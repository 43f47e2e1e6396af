#pragma once
#include <filesystem>
#include <functional>

#include "engine/core/task.h"
#include "framework/files/saved_value.h"

// Local save data: one encrypted file per key. Each call sees what earlier ones have saved, awaited or not. A missing file, or one with a
// value of another type, loads as the default. So does a damaged one, but that is logged; only the LoadOrDefaultBinary functions throw the
// CipherError.
namespace Orsik::SaveUtility {

std::filesystem::path SavePath();
std::filesystem::path GetEncryptSavePath(std::string_view key);
bool Exists(std::string_view key);
void Delete(std::string_view key);
void DeleteAll(const std::vector<std::string>& excludeKeys = {});

// Saving keeps the previous version as a backup. If it fails, e.g. because the disk is full, the synchronous functions log that and return
// false; the others throw when awaited.
bool SaveValue(std::string_view key, std::string value);
Engine::Task<> SaveValueAsync(std::string_view key, std::string value);
template <class T>
bool Save(std::string_view key, const T& data) { return SaveValue(key, SavedValue::Write(data)); }
template <class T>
Engine::Task<> SaveAsync(std::string_view key, const T& data) { return SaveValueAsync(key, SavedValue::Write(data)); }

// Without backup.
Engine::Task<> SaveBinaryAsync(std::string_view key, std::string data);
std::string LoadOrDefaultBinary(std::string_view key, std::string defaultValue = {});
Engine::Task<std::string> LoadOrDefaultBinaryAsync(std::string_view key, std::string defaultValue = {});

template <class T>
std::optional<T> TryLoad(std::string_view key) {
  std::optional<T> data;
  Engine::LogExceptions([&] { data = SavedValue::Read<T>(LoadOrDefaultBinary(key)); });
  return data;
}
template <class T>
T LoadOrDefault(std::string_view key, T defaultValue = {}) { return TryLoad<T>(key).value_or(std::move(defaultValue)); }

// For data that the player can't afford to lose. Passes the saved value to `read`; if the file is damaged or `read` throws, the backup's.
void Recover(std::string_view key, const std::function<void(std::string_view value)>& read);
// The same for a typed value. Decryption doesn't notice a flipped bit, so `isWhole` should check whether the value makes sense.
template <class T>
std::optional<T> TryRecover(std::string_view key, const std::function<bool(const T&)>& isWhole = {}) {
  std::optional<T> data;
  Recover(key, [&](std::string_view value) {
    auto read = SavedValue::Read<T>(value);
    if (!read || (isWhole && !isWhole(*read))) throw Engine::ContentError("Its value is of another type, or implausible.");
    data = std::move(read);
  });
  return data;
}

}  // namespace Orsik::SaveUtility

namespace Velnor {
namespace VelnorSaveUtility = Orsik::SaveUtility;
}
