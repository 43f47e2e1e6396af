/*
 * Prepares the client for a login and saves the tutorial progress. SetupRemoteData() first calls
 * RequestGetServerInfo(), which follows redirects until a server confirms its own address, and
 * then passes the received key to RequestGetRemoteData(), which loads the master data before the
 * download lists. The server addresses live in the shared Api profile, so they outlast a single
 * call.
 */
#include "calls/network_model_base.h"
#include "common/asset_catalog_utility.h"
#include "common/constants/errors.h"
#include "common/utility.h"
#include "engine/net/http.h"
#include "net/endpoints/account.h"
#include "net/result_codes.h"
#include "net/utility.h"

namespace Velnor {

using namespace Server::Const;
using Orsik::Network::Api;
using Server::AppResultCode;

constexpr int maxRedirects = 5;  // limited, since two servers may redirect to each other

Task<NetworkModelBase::ServerInfo> NetworkModelBase::RequestGetServerInfo(std::string uuid, int userId) {
  Orsik::ServerProfile& profile = Api::Profile();
  // Each call starts at the first address again.
  if (!profile.FirstUri.empty()) profile.BaseUri = profile.FirstUri;  // the address of the last redirect may be outdated
  for (int redirects = 0;; ++redirects) {
    // Repeated for each server, so that no request after a redirect carries the previous server's
    // session or key.
    Api::SessionId = Api::TemporaryCommonKey = {};
    Models::GetServerInfoRequest request{
        .UserId = userId, .PlatformId = Utility::GetPlatformId(), .Version = Utility::applicationVersion};
    if (!uuid.empty()) request.Uuid = uuid;
    const auto reply = co_await CallApi(request, Server::App::AppGetServerInfoPost, false);
    if (!reply) co_return ServerInfo{reply.ResultCode};
    // A server that returns the address just used is the right one; another address is a redirect.
    if (reply->Hostname == profile.BaseUri) {
      AssetCatalogUtility::SetRuntimeUrl(reply->AssetBundleHostname);
      using Update = MasterConst::ClientUpdateType;
      const bool isForced = Server::Utility::IntToBool(reply->ForcedUpdate);
      co_return ServerInfo{0, reply->MasterCryptoKey, isForced ? Update::Require : Update::None};
    }
    // With a limit of 5, the sixth reply ends the search if it is still a redirect. The result is
    // -1 whatever the player answers.
    if (redirects == maxRedirects || !IsAllowedUrl(reply->Hostname)) {
      React(co_await ShowApiErrorDialog(-1));
      co_return ServerInfo{-1};
    }
    // Only the first redirect stores the start address. On the way from A to B to C, FirstUri
    // stays A while BaseUri becomes B, then C.
    if (profile.FirstUri.empty()) profile.FirstUri = profile.BaseUri;
    profile.BaseUri = reply->Hostname;
  }
}

Task<bool> NetworkModelBase::SetupRemoteData(std::string uuid, int userId) {
  const auto cover = apiCallbacks.cover(true);
  const ServerInfo info = co_await RequestGetServerInfo(std::move(uuid), userId);
  if (info.ResultCode) co_return false;
  // Only missing master data is offered for a retry here, with the same key and no new server info
  // request.
  for (;;) {
    const int failure = co_await RequestGetRemoteData(info.MasterCryptoKey);
    if (failure != AppResultCode::MasterDataNotFound) co_return !failure;
    const ReactionType reaction = co_await ShowApiErrorDialog(failure);
    React(reaction);
    if (reaction != ReactionType::Retry) co_return false;
  }
}

Task<int> NetworkModelBase::RequestGetRemoteData(std::string masterCryptoKey) {
  const auto cover = apiCallbacks.cover(true);
  if (const int failure = co_await apiCallbacks.setupMasterData(std::move(masterCryptoKey))) co_return failure;
  // A retry repeats only this step, since the master data is already set up.
  while (!co_await apiCallbacks.prepareDownloads()) {
    const ReactionType reaction = co_await ShowApiErrorDialog(MasterConst::NetworkErrorCodeMediaAssetNotFound);
    React(reaction);
    if (reaction != ReactionType::Retry) co_return MasterConst::NetworkErrorCodeMediaAssetNotFound;
  }
  co_return 0;
}

Task<ApiReply<Models::RecoverActionPointResponse>> NetworkModelBase::RequestSaveTutorial(MasterConst::TutorialId step, bool isNowLoading) {
  const auto reply =
      co_await CallApi(Models::SaveTutorialRequest{.TutorialId = step}, Server::Tutorial::TutorialSaveTutorialPost, isNowLoading);
  if (reply) UpdateUser(reply->User);
  co_return reply;
}

}  // namespace Velnor
