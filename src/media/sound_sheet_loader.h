#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "common/velnor.h"

namespace Engine {
class CueSheet;
}

namespace Velnor {

class SoundPlayingList;

// Loads the cue sheets of a CuePlayer. Sheets with "internal" in their name ship with the game, all others are downloaded.
class SoundSheetLoader {
 public:
  explicit SoundSheetLoader(std::string folder) : folder(std::move(folder)) {}
  SoundSheetLoader(const SoundSheetLoader&) = delete;
  ~SoundSheetLoader() { UnloadAll(); }

  // If a sheet can't be read, logs an error and leaves it unloaded.
  void Load(const std::string& fileName, bool isStreamPlayType);
  Task<> LoadAsync(const std::string& fileName, bool isStreamPlayType);

  bool IsLoaded(const std::string& cueSheetName) const;

  void Unload(const std::string& cueSheetName);
  void UnloadAll(const std::string& ignore = {});
  void UnloadUnusedAll(SoundPlayingList& playingList, const std::string& ignore = {});  // sheets that aren't playing

  std::string folder;  // relative to "Sound/", with a trailing "/"

 private:
  using Sheets = std::vector<std::shared_ptr<CueSheet>>;
  void UnloadIf(const std::function<bool(const std::string& name)>& isUnused, const std::string& logPrefix = {});

  std::shared_ptr<Sheets> loadedCueSheets = std::make_shared<Sheets>();  // shared with running loads, which may outlive the loader
};

}  // namespace Velnor
