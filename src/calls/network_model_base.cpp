/*
 * Sends API requests, retries them, and turns errors into a dialog and, where needed, a scene
 * change. Send() drives the loop and hands its reply to Finish(), which gets a reaction through
 * CheckResponse() and ShowApiErrorDialog(), carries it out with React() and reports it back, so
 * that Send() knows whether to start again. The text and action for an error code come from the
 * master tables. All models share isReturningToTitle, which React() sets and a successful Finish()
 * clears. The date check at the end works separately from this path.
 */
#include "calls/network_model_base.h"

#include <map>

#include "common/constants/errors.h"
#include "common/scene_name.h"
#include "common/text_manager.h"
#include "datastore/api_access_data_store.h"
#include "dialog/common_dialog.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/api_error_messages.h"

namespace Velnor {

using namespace Server::Const;
using Orsik::Network::ApiErrorType;
using Server::ApiResponse;
using ReactionType = NetworkModelBase::ReactionType;

// Empty if the table isn't loaded or has no row for the code, so that Find() can go on to the next
// table.
template <class List>
static std::optional<ApiErrorNotice> FindIn(int errorCode) {
  if (!MasterDataManager::IsLoaded<List>()) return {};
  const auto row = MasterDataManager::Get<List>().ListByKey(errorCode);
  if (!row) return {};
  ApiErrorNotice message{row->Header, row->Body, row->DialogSize, row->ActionType};
  // An unknown size replaces the message but keeps the title and the action, so the reaction to
  // the error stays the same.
  if (message.DialogSize != "Small" && message.DialogSize != "Medium" && message.DialogSize != "Large") {
    LogError("未知のcaseです。 case " + message.DialogSize);
    message.Message = "不正なダイアログサイズが指定されています。\nApiErrorMessage Size=" + message.DialogSize + "\n(Small or Medium or Large)";
    message.DialogSize = "Small";
  }
  message.Message = ReplaceAll(ReplaceAll(message.Message, "\\n", "\n"), "/n", "\n");
  return message;
}

std::optional<ApiErrorNotice> ApiErrorNotice::Find(int errorCode) {
  const auto downloaded = FindIn<MasterData::ApiErrorMessages>(errorCode);
  return downloaded ? downloaded : FindIn<MasterData::LocalApiErrorMessages>(errorCode);
}

// Network errors use ResponseCode plus an offset as their key in the message tables, other errors
// ResultCode itself.
static int GetErrorCode(const ApiResponse<>& response) {
  if (!response.Error) return 0;
  const bool isNetwork = response.Error->ErrorType == ApiErrorType::NetworkError;
  return isNetwork ? MasterConst::NetworkErrorCodeOffset + response.Error->ResponseCode : response.ResultCode;
}

bool NetworkModelBase::IsTemporaryFailure(const ApiResponse<>& response) {
  if (!response.Error) return false;
  const auto message = ApiErrorNotice::Find(GetErrorCode(response));
  return message && message->ActionType == MasterConst::ApiErrorAction::Retry;
}

Task<std::pair<Orsik::Network::Reply, bool>> NetworkModelBase::Send(Orsik::Network::Call call, bool isTransaction, bool isNowLoading) {
  for (;;) {
    Orsik::Network::Reply reply;
    {
      // Limited to this block, so that this cover is gone before Finish() shows a dialog.
      const auto cover = apiCallbacks.cover(isNowLoading);
      for (int retries = 3;; --retries) {
        reply = co_await Orsik::Network::Api::Send(call);
        if (!retries || !IsTemporaryFailure(reply)) break;
        co_await UnscaledDelay(0.1f);
      }
    }
    const auto [reaction, isSuccess] = co_await Finish(reply);
    if (reaction == ReactionType::Retry) continue;
    // The server may have executed the transaction, but the screens show the state before it.
    if (isTransaction && reply.ResultCode == -1 && reaction == ReactionType::None) React(ReactionType::MoveTitle);
    co_return std::pair(std::move(reply), isSuccess);
  }
}

Task<NetworkModelBase::Checked> NetworkModelBase::Finish(ApiResponse<> response) {
  if (response.Error && !response.ResultCode)
    throw InvalidOperation("エラー情報があるのにResultCode.Successが返ってきています。");
  const Checked checked = co_await CheckResponse(response);
  // Must come before the next line: React() can only set isReturningToTitle, and a successful
  // response then clears it.
  React(checked.first);
  if (checked.second) isReturningToTitle = false;
  const bool hasTime = response.Time != DateTime();
  if (checked.second && hasTime) Model::GetDataStore<Model::ApiAccessDataStore>().Apply(response.Time);
  co_return checked;
}

Task<NetworkModelBase::Checked> NetworkModelBase::CheckResponse(ApiResponse<> response) {
  // An override has to handle these codes before it calls this version.
  if (std::ranges::find(ignoreResultCodes, response.ResultCode) != ignoreResultCodes.end())
    throw InvalidOperation(Format("overrideで対応するResultCode[{0}]が共通処理に渡されました。override側の実装を確認してください。",
                                  response.ResultCode));
  if (!response.Error) co_return Checked(ReactionType::None, true);
  co_return Checked(co_await ShowApiErrorDialog(GetErrorCode(response)), false);
}

Task<ReactionType> NetworkModelBase::ShowApiErrorDialog(int errorCode) {
  const auto message = ApiErrorNotice::Find(errorCode);
  if (message) co_return co_await ShowApiErrorDialog(*message);
  co_return co_await ShowApiErrorDialog(ApiErrorNotice{Text("UNKNOWN_API_RESULT_CODE_TITLE"),
                                                        TextManager::Format("UNKNOWN_API_RESULT_CODE_MESSAGE_FORMAT", errorCode),
                                                        "Small", MasterConst::ApiErrorAction::MoveTitle});
}

Task<ReactionType> NetworkModelBase::ShowApiErrorDialog(ApiErrorNotice message) {
  using Action = MasterConst::ApiErrorAction;
  static const std::map<std::string, ReactionType> reactions{
      {Action::MoveTitle, ReactionType::MoveTitle}, {Action::MoveHome, ReactionType::MoveHome},
      {Action::MoveAdvent, ReactionType::MoveAdvent}, {Action::None, ReactionType::None},
      {Action::None2, ReactionType::None}, {Action::Retry, ReactionType::Retry}};
  // Looked up before the dialog opens, so an unknown action throws without asking the player.
  const auto reaction = reactions.find(message.ActionType);
  if (reaction == reactions.end()) throw InvalidOperation("未知のcaseです。 case " + message.ActionType);
  const bool triesAgain = co_await apiCallbacks.ask(message);
  // If the player declines a retry, None ends the loop in Send(), which then returns the failure.
  // For other actions the answer has no effect.
  co_return reaction->second == ReactionType::Retry && !triesAgain ? ReactionType::None : reaction->second;
}

void NetworkModelBase::React(ReactionType reaction) {
  isReturningToTitle |= reaction == ReactionType::MoveTitle;
  switch (reaction) {
    case ReactionType::None:
    case ReactionType::Retry: return;
    case ReactionType::MoveTitle: return apiCallbacks.changeScene(SceneName::Title);
    case ReactionType::MoveHome: return apiCallbacks.changeScene(SceneName::Home);
    case ReactionType::MoveAdvent: return apiCallbacks.changeScene(SceneName::AdventQuest);
  }
}

// ---------------------------------------------------------------- date change

void NetworkModelBase::SetSceneEnterDate() { sceneEnterDateTime = Model::ServerNow(); }

// Compares calendar days, not elapsed time: entering at 23:59 and checking at 00:01 counts as a
// change. The stored date isn't updated here, so later calls report the change again until
// SetSceneEnterDate() runs.
Task<bool> NetworkModelBase::CheckChangeDate(SceneName back) {
  if (Model::ServerNow().Date() == sceneEnterDateTime.Date()) co_return false;
  co_await CommonDialog::ShowSystemNoticeDialog(Text("COMMON_DAY_CHANGE_TITLE"), Text("COMMON_DAY_CHANGE"));
  apiCallbacks.changeScene(back);
  co_return true;
}

}  // namespace Velnor
