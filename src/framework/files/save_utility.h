#pragma once
#include <filesystem>
#include <functional>

#include "engine/core/task.h"
#include "framework/files/saved_value.h"

// What this device remembers: one encrypted file for each key. A call sees what the calls before it have saved, whether or not
// anybody awaited them. A missing file and a value of another type read as nothing, and so does a damaged file, with a line in the
// log: a setting that is lost keeps nobody from playing. Only the binary ones raise its CipherError.
namespace Orsik::SaveUtility {

std::filesystem::path SavePath();
std::filesystem::path GetEncryptSavePath(std::string_view key);
bool Exists(std::string_view key);
void Delete(std::string_view key);
void DeleteAll(const std::vector<std::string>& excludeKeys = {});

// The version before stays beside the file. On a full disk the game goes on: Save tells the log and its caller whether it has written,
// and only the awaited ones raise the failure.
bool SaveValue(std::string_view key, std::string value);
Engine::Task<> SaveValueAsync(std::string_view key, std::string value);
template <class T>
bool Save(std::string_view key, const T& data) { return SaveValue(key, SavedValue::Write(data)); }
template <class T>
Engine::Task<> SaveAsync(std::string_view key, const T& data) { return SaveValueAsync(key, SavedValue::Write(data)); }

Engine::Task<> SaveBinaryAsync(std::string_view key, std::string data);
std::string LoadOrDefaultBinary(std::string_view key, std::string defaultValue = {});
Engine::Task<std::string> LoadOrDefaultBinaryAsync(std::string_view key, std::string defaultValue = {});

template <class T>
std::optional<T> TryLoad(std::string_view key) {
  std::optional<T> data;
  Engine::Guarded([&] { data = SavedValue::Read<T>(LoadOrDefaultBinary(key)); });
  return data;
}
template <class T>
T LoadOrDefault(std::string_view key, T defaultValue = {}) { return TryLoad<T>(key).value_or(std::move(defaultValue)); }

// For what the player can't do without: where a file is damaged, the version before counts, if there is one. A flipped bit only garbles
// some letters: isWhole tells whether the value makes sense.
void Recover(std::string_view key, const std::function<void(std::string_view value)>& read);
template <class T>
std::optional<T> TryRecover(std::string_view key, const std::function<bool(const T&)>& isWhole = {}) {
  std::optional<T> data;
  Recover(key, [&](std::string_view value) {
    auto read = SavedValue::Read<T>(value);
    if (!read || (isWhole && !isWhole(*read))) throw Engine::ContentError("It holds something else.");
    data = std::move(read);
  });
  return data;
}

}  // namespace Orsik::SaveUtility

namespace Velnor {
namespace VelnorSaveUtility = Orsik::SaveUtility;
}
