#include "ui/movie_player.h"

#include "engine/core/clock.h"
#include "engine/motion/timeline.h"
#include "engine/scene/template.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/media.h"

namespace Velnor {

template <class List>
static std::optional<MovieResourceInfo> Find(const auto& isWanted) {
  if (!MasterDataManager::IsLoaded<List>()) return {};
  for (auto& row : MasterDataManager::Get<List>())
    if (isWanted(row)) return MovieResourceInfo{"Movie/" + row.FileName, row.MovieName};
  return {};
}
static MovieResourceInfo FindMovie(const auto& isWanted) {
  if (const auto downloaded = Find<MasterData::MovieFiles>(isWanted)) return *downloaded;
  return Find<MasterData::LocalMovieFiles>(isWanted).value_or(MovieResourceInfo());
}
MovieResourceInfo MovieResource::GetFileInfo(const std::string& movieName) {
  return FindMovie([&](auto& row) { return row.MovieName == movieName; });
}
MovieResourceInfo MovieResource::GetFileInfo(int movieId) {
  return FindMovie([&](auto& row) { return row.Id == movieId; });
}

bool MoviePlayer::Prepare(const std::string& path) {
  if (isPlaying) {
    LogWarning("既に動画が再生されています");
    return false;
  }
  Stop();
  film = path.empty() ? nullptr : Instantiate(path, object.Get());
  if (!film) {
    LogError("ムービーファイルの再生準備段階でエラーが起こりました。movieFilePath:" + path);
    return false;
  }
  film->SetActive(false);
  clip = path.substr(path.rfind('/') + 1);
  return true;
}

Task<> MoviePlayer::PlayStart() {
  if (!IsReady()) {
    LogError("引数なしのPlayStart関数を呼ぶ場合は、Prepare関数で再生準備を完了するまで待機させてください");
    co_return;
  }
  isPlaying = true;
  film->SetActive(true);
  const auto played = Clip::Find(clip);
  Task<> end = film->Get<Timeline>()->Play(clip);
  co_await Fade(0, 1);
  if (!played || played->isLoop) {
    std::move(end).Forget();
    co_return;
  }
  co_await std::move(end);
  isPlaying = false;
}

Task<> MoviePlayer::PlayStart(std::string path) {
  if (Prepare(path)) co_await PlayStart();
}

Task<> MoviePlayer::FadeOut() { return Fade(1, 0); }
Task<> MoviePlayer::Fade(float from, float to) {
  if (fadeSec <= 0) co_return;
  const auto group = film->Get<CanvasGroup>();
  for (float elapsed = 0; elapsed < fadeSec && film; elapsed += FrameTime()) {
    group->alpha = Lerp(from, to, elapsed / fadeSec);
    co_await NextFrame();
  }
  if (film) group->alpha = to;
}

void MoviePlayer::Stop() {
  isPlaying = false;
  if (film) film->DestroyAtOnce();
  film = nullptr;
}

}  // namespace Velnor
