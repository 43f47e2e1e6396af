/*
 * Connects network calls to the game's interface: the loading view during a call, the dialog after
 * an error, the change of screen and the preparation of data and downloads. The functions are
 * collected in apiCallbacks, so the code that uses them needs to know only that structure. Ask and
 * prepareDownloads are coroutines whose result tells the caller whether to go on.
 */
#include "calls/network_model_base.h"
#include "common/asset_catalog_utility.h"
#include "common/constants/errors.h"
#include "common/text_manager.h"
#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/loading_manager.h"
#include "dialog/common_dialog.h"
#include "media/media_resource_manager.h"

namespace Velnor {

using namespace Server::Const;

// Returns true if the player wants to try again. `notice` is taken by value because the coroutine
// still needs it after its caller has moved on.
static Task<bool> Ask(ApiErrorNotice notice) {
  CommonDialogParameter parameter{.Title = notice.Title, .Message = notice.Message, .IsSystemDialog = true};
  // Any other size name leaves the parameter's default size.
  for (const Size size : {Size::Medium, Size::Large})
    if (notice.DialogSize == NameOf(size)) parameter.DialogSize = size;
  if (notice.ActionType == MasterConst::ApiErrorAction::Retry) parameter.PositiveButtonText = Text("DIALOG_NETWORK_ERROR_RETRY");
  else parameter.SetNeutralButton(Text("DIALOG_COMMON_CLOSE"), SEType::SeDialogClose);

  auto dialog = co_await CustomDialog<CommonDialogView>::Open(parameter);
  const Stream<> closing = Merge(dialog->OnClickNeutralButton(), dialog->OnClickModal());
  // Ends with the first click. Clicking outside the dialog counts as closing, even when it offers
  // a retry.
  const bool triesAgain = co_await Merge(dialog->OnClickPositiveButton().As(true), closing.As(false)).First();
  co_await dialog->Close();
  co_return triesAgain;
}

ApiCallbacks apiCallbacks{
    .cover = [](bool isNowLoading) {
      return isNowLoading ? LoadingManager::CreateConnectingTypeView() : LoadingManager::CreateConnectingNoMessageTypeView();
    },
    .ask = Ask,
    .changeScene = [](SceneName next) {
      // If a call fails during the entrance, returning to the same screen would loop forever.
      const bool wouldLoop = next == GameManager::GetCurrentSceneName() && FadeManager::Instance()->IsCovering();
      // AdventQuest falls back to Home, other screens to Title.
      if (wouldLoop) next = next == SceneName::AdventQuest ? SceneName::Home : SceneName::Title;
      GameManager::ChangeScene(next);
    },
    .setupMasterData = GameManager::SetupMasterData,
    .prepareDownloads = []() -> Task<bool> {
      // The steps run in this order, and if the catalog can't be reinitialized, the media
      // resources aren't touched.
      if (!co_await AssetCatalogUtility::Reinitialize()) co_return false;
      co_await MediaResourceManager::CheckUpdateResources();
      co_return co_await MediaResourceManager::PrepareForDownload();
    },
};

}  // namespace Velnor
