/*
 * Looks up movies in the master data, and plays them as template instances whose clip is advanced
 * frame by frame. Prepare creates the film but leaves it hidden; PlayStart shows it and sets
 * isPlaying, which lets OnMotion move the time. PlayStart waits until that time reaches the end of
 * the clip, then calls Stop, which destroys the film. A movie must therefore be prepared again
 * before it can be replayed.
 */
#include "ui/movie_player.h"

#include <cmath>

#include "engine/base/format.h"
#include "engine/core/clock.h"
#include "engine/scene/template.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/media.h"

namespace Velnor {

template <class List>
static std::optional<MovieResourceInfo> FindMovie(const auto& isWanted) {
  // A table that isn't loaded counts as having no match, so the lookup goes on to the next one.
  if (!MasterDataManager::IsLoaded<List>()) return {};
  for (auto& row : MasterDataManager::Get<List>())
    if (isWanted(row)) return MovieResourceInfo{"Movie/" + row.FileName, row.MovieName};
  return {};
}
static MovieResourceInfo FindMovie(const auto& isWanted) {
  if (const auto downloaded = FindMovie<MasterData::MovieFiles>(isWanted)) return *downloaded;
  return FindMovie<MasterData::LocalMovieFiles>(isWanted).value_or(MovieResourceInfo());
}
MovieResourceInfo MovieResource::GetFileInfo(const std::string& movieName) {
  return FindMovie([&](auto& row) { return row.MovieName == movieName; });
}
MovieResourceInfo MovieResource::GetFileInfo(int movieId) {
  return FindMovie([&](auto& row) { return row.Id == movieId; });
}

Task<bool> MoviePlayer::Prepare(std::string path, float volume, bool isLoop) {
  if (isPlaying) {
    LogWarning("既に動画が再生されています");
    co_return false;
  }
  LogInfo(Format("[MoviePlayer.Prepare] SetFile => path:{0} isLoop:{1}", path, isLoop));
  // A film that is prepared but not started is reused for the same path; just volume and looping
  // are set anew. After Stop there is no film, so even the same path is loaded again.
  if (!film || path != filePath) {
    Stop();
    images = co_await Preload(path);
    film = path.empty() ? nullptr : Instantiate(path, object.Get());
    // "Movie/download" gives the clip name "download". Without a slash, npos + 1 wraps to 0 and
    // the whole path is the name.
    const auto moves = film ? Clip::Find(path.substr(path.rfind('/') + 1)) : nullptr;
    if (!moves) {
      Stop();
      LogError("ムービーファイルの再生準備段階でエラーが起こりました。movieFilePath:" + path);
      co_return false;
    }
    filePath = path;
    film->SetActive(false);
    clip = BoundClip(moves, *film, places);
  }
  if (const auto sound = film->Get<MovieSound>()) sound->SetVolume(volume);
  this->isLoop = isLoop;
  co_return true;
}

Task<> MoviePlayer::PlayStart() {
  if (!IsReady()) {
    LogError("引数なしのPlayStart関数を呼ぶ場合は、Prepare関数で再生準備を完了するまで待機させてください");
    co_return;
  }
  AdjustAspect();
  film->SetActive(true);
  time = 0;
  clip.Begin();
  isPlaying = true;
  co_await FadeIn();
  if (isLoop) co_return;
  // Stop can be called during the wait. It also resets the clip, so isPlaying has to be tested
  // before the length is read.
  co_await WaitUntil([this] { return !isPlaying || time >= clip->length; });
  Stop();
}

Task<> MoviePlayer::PlayStart(std::string path, float volume, bool isLoop) {
  if (co_await Prepare(std::move(path), volume, isLoop)) co_await PlayStart();
}

void MoviePlayer::PlayBackground(const std::string& movieName) {
  // The fade time stays set for later movies of this player.
  SetFade(0.5f);
  PlayStart(MovieResource::GetFileInfo(movieName).Path, 0, true).Forget();
}

void MoviePlayer::OnMotion() {
  if (!isPlaying) return;
  const float before = std::exchange(time, time + DeltaTime());
  // With a length of 3, a time of 3.2 wraps to 0.2 in a loop; otherwise it stays at 3, which ends
  // the wait in PlayStart.
  if (time >= clip->length) time = isLoop ? std::fmod(time, clip->length) : clip->length;
  clip.Advance(before, time);
}

// Scales the movie to the largest size that fits.
void MoviePlayer::AdjustAspect() {
  const Vec2 movie = film->transform.size, room = object->Size();
  if (movie.x <= 0 || movie.y <= 0) return;  // without a size, it fills the player
  // A movie of 1000 x 500 in a room of 1500 x 1000 is scaled by min(1.5, 2) = 1.5.
  const float scale = std::min(room.x / movie.x, room.y / movie.y);
  film->transform.scale = {scale, scale, 1};
}

Task<> MoviePlayer::Fade(float from, float to) {
  // Without a fade time, alpha is left as it is. The film is tested again after each frame,
  // because Stop may have removed it meanwhile.
  for (float elapsed = 0; fadeSec > 0 && film; elapsed += DeltaTime()) {
    film->Get<CanvasGroup>()->alpha = Lerp(from, to, std::min(elapsed / fadeSec, 1.0f));
    if (elapsed >= fadeSec) break;
    co_await NextFrame();
  }
}

void MoviePlayer::Stop() {
  isPlaying = false;
  if (film) film->DetachAndDestroy();
  film = nullptr;
  clip = {};
  places.clear();
  images.clear();
}

}  // namespace Velnor
