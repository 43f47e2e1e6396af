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

// The cue sheets of one player. Those whose name contains "internal" come with the game, all others are downloaded.
class SoundSheetLoader {
 public:
  explicit SoundSheetLoader(std::string folder) : folder(std::move(folder)) {}
  SoundSheetLoader(const SoundSheetLoader&) = delete;
  ~SoundSheetLoader() { UnloadAll(); }

  // A sheet that can't be read is told in the log, and stays unloaded.
  void Load(const std::string& fileName, bool isStreamPlayType);
  Task<> LoadAsync(const std::string& fileName, bool isStreamPlayType);

  bool IsLoaded(const std::string& cueSheetName) const;

  void Unload(const std::string& cueSheetName);
  void UnloadAll(const std::string& ignore = {});
  void UnloadUnusedAll(SoundPlayingList& playingList, const std::string& ignore = {});  // those that nothing plays from

  std::string folder;  // below "Sound/", with a "/" at its end

 private:
  using Sheets = std::vector<std::shared_ptr<CueSheet>>;
  void UnloadIf(const std::function<bool(const std::string& name)>& isUnused, const std::string& caller = {});

  std::shared_ptr<Sheets> loadedCueSheets = std::make_shared<Sheets>();  // a load that runs may outlive the loader
};

}  // namespace Velnor
