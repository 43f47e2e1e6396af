/*
 * Reads cue sheets from disk, registers them with the sound engine and remembers which ones are
 * loaded. Load reads on the calling thread, LoadAsync on a worker; both go through Add, which
 * registers a sheet once. UnloadIf is the shared way out: it takes sheets from the engine and the
 * list together, so the two stay in step. Read errors are logged, and the sheet then counts as not
 * loaded.
 */
#include "media/sound_sheet_loader.h"

#include <algorithm>

#include "engine/base/files.h"
#include "engine/core/thread_pool.h"
#include "engine/scene/template.h"
#include "engine/sound/cue_sheet.h"
#include "engine/sound/sound.h"
#include "media/media_resource_manager.h"
#include "media/sound_player.h"

namespace Velnor {

namespace {

using Sheet = std::shared_ptr<CueSheet>;

// Returns a function that reads a sheet. It can run on any thread.
std::function<Sheet()> Reader(const std::string& folder, const std::string& name, bool isStream) {
  // The name alone decides the root folder: one containing "internal" anywhere is read from
  // contentFolder, others from the download folder.
  const bool isShipped = name.find("internal") != std::string::npos;
  const std::filesystem::path root = isShipped ? std::filesystem::path(contentFolder) : MediaResourceManager::DownloadedResoucePath();
  const std::string base = Below(root / "Sound" / folder, name), sheet = base + ".acb", stream = isStream ? base + ".awb" : "";
  LogInfo("keyName=" + name + "  acbName=" + sheet + "  awbName=" + stream);
  // Captures copies, so the function doesn't depend on the loader or the caller's strings while it
  // waits for a worker.
  return [=] { return Sound::ReadSheet(name, sheet, stream); };
}

auto Find(auto& sheets, const std::string& name) {
  return std::ranges::find(sheets, name, [](const Sheet& sheet) { return sheet->name; });
}

// Adds a sheet, unless a concurrent load has already done so.
void Add(std::vector<Sheet>& sheets, const Sheet& sheet) {
  // A Load can finish while LoadAsync is still reading the same sheet; the second copy is dropped
  // here, before the engine sees it.
  if (Find(sheets, sheet->name) != sheets.end()) return;
  Sound::AddSheet(sheet);
  sheets.push_back(sheet);
}

// Takes everything by value and no loader, because the coroutine can outlast both the loader and
// the caller's strings.
Task<> LoadInto(std::shared_ptr<std::vector<Sheet>> sheets, std::string folder, std::string name, bool isStream) {
  try {
    const Sheet sheet = co_await OnWorker(Reader(folder, name, isStream));
    if (sheets.use_count() > 1) Add(*sheets, sheet);  // 1: the loader has been destroyed
  } catch (const ContentError& failure) {
    LogErrorOnce(failure.what());
  }
}

}  // namespace

void SoundSheetLoader::Load(const std::string& fileName, bool isStreamPlayType) {
  try {
    Add(*loadedCueSheets, Reader(folder, fileName, isStreamPlayType)());
  } catch (const ContentError& failure) {
    LogErrorOnce(failure.what());
  }
}
Task<> SoundSheetLoader::LoadAsync(const std::string& fileName, bool isStreamPlayType) {
  return LoadInto(loadedCueSheets, folder, fileName, isStreamPlayType);
}

bool SoundSheetLoader::IsLoaded(const std::string& name) const {
  return Find(*loadedCueSheets, name) != loadedCueSheets->end();
}

void SoundSheetLoader::UnloadIf(const std::function<bool(const std::string&)>& isUnused, const std::string& logPrefix) {
  std::erase_if(*loadedCueSheets, [&](const Sheet& sheet) {
    if (!isUnused(sheet->name)) return false;
    LogInfo(logPrefix + "Release cuesheet : " + sheet->name);
    Sound::RemoveSheet(sheet);
    return true;
  });
}
void SoundSheetLoader::Unload(const std::string& name) {
  UnloadIf([&](auto& one) { return one == name; });
}
void SoundSheetLoader::UnloadAll(const std::string& ignore) {
  UnloadIf([&](auto& one) { return one != ignore; });
}
void SoundSheetLoader::UnloadUnusedAll(SoundPlayingList& playingList, const std::string& ignore) {
  // IsUseSheet still counts ended sounds, so without this their sheets would stay loaded.
  playingList.UpdateData();
  UnloadIf([&](auto& one) { return one != ignore && !playingList.IsUseSheet(one); }, "[Sound.UnloadUnusedAll] ");
}

}  // namespace Velnor
