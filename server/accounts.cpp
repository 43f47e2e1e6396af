/*
 * Registers the request handlers that create, find and move player accounts, and checks the names
 * that players choose. Accounts sit in state.Players; sign-up, login and device transfer find or
 * add one there and note its index in lastCaller. Login looks the account up by Uuid and ties it
 * to the session. A transfer takes two requests: the old device asks for a code, then the new one
 * redeems it for a new Uuid, and the first login with that Uuid ends the transfer.
 */
#include <algorithm>

#include "common/constants/tutorial.h"
#include "common/game_constants.h"
#include "common/utility.h"
#include "engine/base/cipher.h"
#include "engine/base/utf8.h"
#include "handlers.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/texts.h"

using namespace Server::Models;
using namespace Server::Const;
using Server::AppResultCode;
using Velnor::Constants::GetInt;

// `limit` is the name of a game constant. It counts characters, not bytes, because the text is
// decoded first: four kanji count as 4, not as 12. Banned words match anywhere inside the text.
void RequireText(const std::string& text, const char* limit, bool hasBlanks) {
  const std::u32string characters = Engine::ToCharacters(text);
  for (auto& banned : Orsik::MasterDataManager::Get<MasterData::NgWords>())
    Require(text.find(banned.Word) == text.npos, AppResultCode::IncludeNgWord);
  Require(characters.size() <= static_cast<std::size_t>(GetInt(limit)), AppResultCode::TooLongText);
  const auto isRight = [&](char32_t one) { return Velnor::Utility::IsWritable(one) || (hasBlanks && (one == U' ' || one == U'\u3000')); };
  // Empty text needs its own test, since all_of is true for an empty range.
  Require(!text.empty() && std::ranges::all_of(characters, isRight), AppResultCode::InvalidNameString);
}

// Server info, sessions, sign-up, login, moving an account to another device, tutorial progress.
void GameServer::RegisterAccountHandlers() {
  On(Server::App::AppGetServerInfoPost, [this](const auto&) {
    return GetServerInfoResponse{.Hostname = address,
                                 .AssetBundleHostname = address + "/files",
                                 .MasterCryptoKey = archiveKey,
                                 .ForcedUpdate = faults["update"] > 0};
  });
  On(Server::App::AppMakeSessionPost, [this] {
    const Session made{Engine::NewGuid(), Engine::NewGuid()};
    // New sessions go to the front, so with the 1001st the one at the back is dropped.
    sessions.push_front(made);
    if (sessions.size() > 1000) sessions.pop_back();
    return MakeSessionResponse{made.id, made.key};
  });
  On(Server::Account::AccountSignUpPost, [this](const auto& request) {
    RequireText(request.Nickname, "MAX_NICKNAME_TEXT_COUNT", false);
    // Ids start at 1 while lastCaller is an index from 0: with four players, the new one gets id 5
    // and index 4. The index has to be taken before push_back.
    const Player player = Player::New(static_cast<int>(state.Players.size()) + 1, request.Nickname);
    lastCaller = static_cast<int>(state.Players.size());
    state.Players.push_back(player);
    return SignUpResponse{.User = player.User(), .Uuid = player.Uuid, .BrimwoldGuid = player.Holdings->BrimwoldGuid};
  });
  On(Server::Account::AccountLoginPost, [this](const auto& request) {
    Require(!faults["banned"], AppResultCode::UserBanned);
    const auto player = std::ranges::find(state.Players, request.Uuid, &Player::Uuid);
    Require(player != state.Players.end(), AppResultCode::WrongUuid);
    Require(player->User().UserId == request.UserId, AppResultCode::WrongUserid);
    session->uuid = request.Uuid;
    lastCaller = static_cast<int>(player - state.Players.begin());
    // A login with the Uuid issued by the transfer proves that the new device has received it, so
    // the code can go. While NewDevice is null, nobody has redeemed the code and it stays valid.
    if (player->Inheritance && !player->Inheritance->NewDevice.IsNull()) player->Inheritance = {};
    player->isOfferOpen = !player->Offered.empty();
    player->AddMissing();
    player->DeleteOldHistory();
    player->RecoverActionPoints();
    return *player->Holdings;
  });
  On(Server::Inherit::InheritGetInheritCodePost, [](Player& player, const auto& request) {
    // The redeeming handler lowercases what it receives, so the code must be lowercase here to be
    // found. Asking again replaces the earlier code.
    const std::string code = Engine::NewGuid().substr(0, 8);
    player.Inheritance = Inheritance{code, Engine::Sha256(code + request.BrimwoldPassword), request.BrimwoldUuid};
    return GetInheritCodeResponse{code};
  });
  On(Server::Inherit::InheritInheritPost, [this](const auto& request) {
    std::string code = request.BrimwoldInheritCode;
    std::ranges::transform(code, code.begin(), [](unsigned char c) { return std::tolower(c); });  // phones may capitalize it
    const auto player =
        std::ranges::find_if(state.Players, [&](Player& one) { return one.Inheritance && one.Inheritance->Code == code; });
    Require(player != state.Players.end(), AppResultCode::InheritCodeNotFound);
    lastCaller = static_cast<int>(player - state.Players.begin());
    auto& newDevice = player->Inheritance->NewDevice;
    // The first device to redeem a code claims it; another one gets the same answer as for an
    // unknown code.
    Require(newDevice.IsNull() || newDevice == request.BrimwoldUuid, AppResultCode::InheritCodeNotFound);
    Require(player->Inheritance->PasswordHash == Engine::Sha256(code + request.BrimwoldPassword), AppResultCode::WrongInheritPassword);
    Require(player->Inheritance->OldDevice != request.BrimwoldUuid, AppResultCode::SameDevice);
    // Tested before newDevice is set, so that a repeated request returns the same Uuid instead of
    // making another.
    if (newDevice.IsNull()) player->Uuid = Engine::NewGuid();  // the old device can't log in any more
    newDevice = request.BrimwoldUuid;  // may send the request again until it has logged in, in case the response gets lost
    return SignUpResponse{.User = player->User(), .Uuid = player->Uuid, .BrimwoldGuid = player->Holdings->BrimwoldGuid};
  });

  using Step = MasterConst::TutorialId;
  On(Server::Tutorial::TutorialSaveTutorialPost, [](Player& player, const auto& request) {
    const int steps[] = {Step::FinishInputName, Step::FinishBattle, Step::FinishDownload, Step::FinishGacha, Step::FinishDeckEdit};
    const int step = request.TutorialId;
    const bool isBattle = step >= Step::FinishBattleTutorial1 && step <= Step::FinishBattleTutorial7;
    // Skipping has to lead forward too: these ids go through the same order check below.
    const bool isSkipped = step >= Step::SkipFromInputName && step <= Step::SkipFromBattleTutorial7;
    auto& user = player.User();
    if (user.TutorialId != step) {  // equal: the client has lost the response and tries again
      Require(isBattle || isSkipped || std::ranges::count(steps, step), AppResultCode::UserTutorialInvalidState);
      Require(user.TutorialState != AppConst::TutorialState::Completed, AppResultCode::TutorialAlreadyCompleted);
      const int before = user.TutorialId;
      // Steps can only be completed in order, except those of the tutorial battle, which can be repeated.
      Require(step > before || (isBattle && before < Step::FinishBattle), AppResultCode::UserTutorialInvalidSequence);
    }
    user.TutorialId = step;
    if (step == Step::FinishDeckEdit) user.TutorialState = AppConst::TutorialState::Completed;
    return RecoverActionPointResponse();
  });
  On(Server::Tutorial::TutorialSaveFirstTutorialPost, [](Player& player, const auto& request) {
    auto& seen = player.Holdings->UserFirstTutorials;
    Require(std::ranges::find(seen, request.SceneNumber, &UserFirstTutorial::SceneNumber) == seen.end(),
            AppResultCode::UserFirstTutorialAlreadyExists);
    // Ids run from 1 for each player: after two scenes, the next one gets 3.
    const int id = static_cast<int>(seen.size()) + 1;
    return SaveFirstTutorialResponse{seen.emplace_back(id, player.User().UserId, request.SceneNumber)};
  });
}
