/*
 * Downloads missing assets and then media behind a progress screen, and finally opens the next
 * scene. The presenter calls the model again after each failure, with a notice in between, until
 * everything is there. The model looks at the running download once per frame and publishes its
 * progress through observables, which the presenter passes on to the view.
 */
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/game_manager.h"
#include "core/presented_scene.h"
#include "dialog/common_dialog.h"
#include "engine/assets/assets.h"
#include "engine/core/frame.h"
#include "framework/files/save_utility.h"
#include "media/media_resource_manager.h"
#include "startup/download_helper.h"
#include "ui/movie_player.h"

namespace Velnor {

// Downloads missing assets, several in parallel.
class AssetBundleDownloader {
 public:
  // None means that no worker has claimed the file yet. States never go back to None; a retry
  // builds a new list instead.
  enum class DownloadState { None, Downloading, Success, Failed };
  struct DownloadInfo {
    Assets::RemoteFile File;
    DownloadState State = DownloadState::None;
    std::shared_ptr<HttpProgress> Progress = std::make_shared<HttpProgress>();
    // A finished file counts with its full size, and a running one with no more than that: 120
    // bytes received for a file of 100 count as 100, so the sum can't exceed TotalSize().
    int64_t Received() const { return State == DownloadState::Success ? File.size : std::min(Progress->received.load(), File.size); }
  };

  explicit AssetBundleDownloader(const std::vector<std::string>& keys) {
    for (auto& file : Assets::Missing(keys)) infos->push_back({file});
  }
  int64_t TotalSize() const { return Sum([](auto& info) { return info.File.size; }); }
  int64_t Received() const { return Sum([](auto& info) { return info.Received(); }); }
  Task<bool> StartDownload(int parallelCount) const { return Download(infos, parallelCount); }

 private:
  using Infos = std::shared_ptr<std::vector<DownloadInfo>>;  // shared with the running downloads
  int64_t Sum(auto size) const {
    int64_t sum = 0;
    for (auto& info : *infos) sum += size(info);
    return sum;
  }
  // Static, with the list passed by value, so that the coroutines share ownership of it and don't
  // depend on the downloader object.
  static Task<bool> Download(Infos infos, int parallelCount);
  static Task<> DownloadNext(Infos infos);
  Infos infos = std::make_shared<std::vector<DownloadInfo>>();
};

Task<> AssetBundleDownloader::DownloadNext(Infos infos) {
  for (auto& info : *infos) {
    if (info.State != DownloadState::None) continue;
    if (std::ranges::count(*infos, DownloadState::Failed, &DownloadInfo::State)) co_return;  // no new ones start; running ones may finish
    // Claims the file for this worker. No co_await may come between the test above and this line,
    // or two workers could take the same file.
    info.State = DownloadState::Downloading;
    // The reference must survive the wait, so the list must not grow or shrink once downloads have
    // started.
    info.State = co_await Assets::Download(info.File, info.Progress) ? DownloadState::Success : DownloadState::Failed;
  }
}

Task<bool> AssetBundleDownloader::Download(Infos infos, int parallelCount) {
  std::vector<Task<>> running;
  for (int i = 0; i < parallelCount; ++i) running.push_back(DownloadNext(infos));
  co_await AllOf(std::move(running));
  // Files that weren't started because of a failure are still None and count as failed too. An
  // empty list is a success.
  co_return std::ranges::all_of(*infos, [](auto& info) { return info.State == DownloadState::Success; });
}

// Downloads missing assets, then media. Completed files are kept, so a retry downloads only the rest.
class DownloadModel : public ModelBase {
 public:
  LAYOUT_OF(ModelBase, DownloadModel);
  Observable<float> Progress{this};  // from 0 to 1
  Observable<int64_t> TotalByte{this};

  Task<bool> DownloadAssets(std::vector<std::string> keys);

 private:
  static constexpr int parallelDownloadCount = 8;
  int64_t assetBytes = -1;  // size of the assets missing at the first attempt; -1: no attempt yet
};

static void LogSpeed(const char* what, int64_t bytes, double seconds) {
  // The rate is in bytes per second; the lower limit avoids a division by zero when there was
  // nothing to wait for.
  LogInfo(Format("{0} DL: Size={1}, Time={2}\nbps={3}", what, bytes, seconds, bytes / std::max(seconds, 0.001)));
}

Task<bool> DownloadModel::DownloadAssets(std::vector<std::string> keys) {
  const AssetBundleDownloader downloader(keys);
  const int64_t missing = downloader.TotalSize();
  if (assetBytes < 0) assetBytes = missing;
  const int64_t media = MediaResourceManager::DownloadTotalSize();
  // Lets a retry continue the bar instead of starting at 0. If 60 of 100 MB of assets are still
  // missing and media takes 50 MB, the total is 150 and before is 40, so it starts at about 27%.
  const auto total = static_cast<float>(assetBytes + media), before = static_cast<float>(assetBytes - missing);
  TotalByte.Set(assetBytes + media);
  const auto inMegabytes = [](int64_t bytes) { return ToText(static_cast<double>(bytes) / (1 << 20), "F1"); };
  LogInfo(Format("Download開始\nAssetBundleサイズ: {0} MB\nmediaサイズ: {1} MB", inMegabytes(missing), inMegabytes(media)));

  const double start = RealTime();
  Task<bool> bundles = downloader.StartDownload(parallelDownloadCount);
  while (bundles.IsRunning()) {
    if (total > 0) Progress.Set((before + static_cast<float>(downloader.Received())) / total);
    co_await NextFrame();
  }
  if (!co_await std::move(bundles)) {
    LogError("アセットバンドルのDLに失敗しました。");
    co_return false;
  }

  const double startOfMedia = RealTime();
  LogSpeed("AssetBundle", missing, startOfMedia - start);
  Task<bool> rest = MediaResourceManager::StartDownload(parallelDownloadCount);
  while (rest.IsRunning()) {
    // All assets are complete here and count in full: with 100 MB of assets and 50 MB of media at
    // a rate of 0.5, progress is 125 / 150, or about 83%.
    if (total > 0) Progress.Set((assetBytes + media * MediaResourceManager::DownloadingRate()) / total);
    co_await NextFrame();
  }
  if (!co_await std::move(rest)) {
    LogError("メディアリソースのダウンロードに失敗しました。");
    co_await MediaResourceManager::PrepareForDownload();  // updates the list of missing files
    co_return false;
  }
  LogSpeed("Media", media, RealTime() - startOfMedia);
  const int seconds = static_cast<int>(RealTime() - start);
  // For example, 3725 seconds are logged as 1 hour, 2 minutes and 5 seconds.
  LogInfo(Format("ダウンロード時間は : {0}時間 {1}分 {2}秒", seconds / 3600, seconds / 60 % 60, seconds % 60));
  // The loops may end before they have seen the last bytes, and publish nothing if the total is 0,
  // so the end is set explicitly.
  Progress.Set(1);
  co_return true;
}

class DownloadView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, DownloadView, backgroundMovie, progressGaugeSlider, progressText, byteAmountText);

  // Only stores the size; the text changes with the next SetProgress(). The model therefore sets
  // TotalByte before Progress.
  void SetTotalByte(int64_t bytes) { totalByte = bytes; }
  void SetProgress(float progress) {
    progressGaugeSlider->Set(progress);
    progressText->text = TextManager::Format("COMMON_PERCENT", FloorToInt(progress * 100));
    byteAmountText->text =
        TextManager::Format("LODING_PROGRESS_BYTE", totalByte * progress * Utility::ByteToMB, totalByte * Utility::ByteToMB);
  }
  void PlayBackground() { backgroundMovie->PlayBackground(MovieDefine::MovieName::Download); }

 private:
  Ref<MoviePlayer> backgroundMovie;
  Ref<Slider> progressGaugeSlider;
  Ref<Label> progressText, byteAmountText;
  int64_t totalByte = 0;
};

class DownloadPresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, DownloadPresenter, view, model);
  Task<> Enter() override {
    const auto arguments = GameManager::GetArguments<DownloadArguments>();
    if (!arguments) throw InvalidOperation("DL方法についての引数がありません");
    view->PlayBackground();
    // Not awaited, so Enter() returns while the download goes on. DownloadAssets() gets its own
    // copy of the arguments, because the local ones are gone by then.
    RunOrReturnToTitle(DownloadAssets(*arguments));
    co_return;
  }

 protected:
  void Initialize() override {
    model->TotalByte.Subscribe([this](int64_t bytes) { view->SetTotalByte(bytes); }).AddTo(*this);
    model->Progress.Subscribe([this](float progress) { view->SetProgress(progress); }).AddTo(*this);
  }

 private:
  Task<> DownloadAssets(DownloadArguments arguments);
  Ref<DownloadView> view;
  Ref<DownloadModel> model;
};

Task<> DownloadPresenter::DownloadAssets(DownloadArguments arguments) {
  if (arguments.Keys.empty()) throw ArgumentError("読み込むアセットのキーが指定されていません: keys");
  const bool before = std::exchange(keepsScreenOn, true);
  // Puts the former value back when the coroutine ends, even through an exception.
  const Subscription restore([before] { keepsScreenOn = before; });
  while (!co_await model->DownloadAssets(arguments.Keys)) {
    CommonDialogParameter notice{.Title = Text("DOWNLOAD_RETRY_NOTICE_TITLE"), .Message = Text("DOWNLOAD_RETRY_NOTICE_MESSAGE")};
    notice.SetNeutralButton(Text("DOWNLOAD_RETRY_NOTICE_BUTTON_TEXT"), SEType::SeOk);
    const auto dialog = co_await CustomDialog<CommonDialogView>::Open(notice);
    // The button and a tap outside the dialog have the same effect: the download is tried again.
    co_await Merge(dialog->OnClickNeutralButton(), dialog->OnClickModal()).First();
    co_await dialog->Close();
  }
  // Reached only after a complete download, so an interrupted first download still counts as the
  // first one next time.
  VelnorSaveUtility::Save(StorageKey::IsFirstDownloadKey, false);
  GameManager::ChangeScene(arguments.NextSceneName, arguments.NextSceneArgs);
}

// Shows the progress of a download, then opens the next screen.
class DownloadScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, DownloadScene);
};

}  // namespace Velnor
