#include "game_server.h"

#include <algorithm>
#include <limits>
#include <set>

#include "common/constants.h"
#include "engine/base/cipher.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "framework/network/signing.h"
#include "net/endpoints/event.h"
#include "net/endpoints/shop.h"
#include "net/result_codes.h"

using namespace Orsik::Network;
using namespace Server::Models;
using Engine::DateTime;
using Engine::HttpReply;
using Engine::HttpRequest;
using Server::AppResultCode;
using Server::Const::AppConst;
using Server::Const::MasterConst;

namespace {

constexpr std::size_t largestBody = 1 << 20;
constexpr int unknownInheritCode = 11004, wrongInheritPassword = 11005, sameDevice = 11008;
constexpr const char* bannedWord = "禁止";  // no name may hold it

struct Refused {
  int code;
};
void Require(bool isRight, int code) {
  if (!isRight) throw Refused{code};
}

// The client walks lists unchecked: an empty one goes out as [], never as null.
template <class T>
void SendList(List<T>& list) {
  if (list.IsNull()) list = std::vector<T>();
}
void SendList(auto&) {}

HttpReply Ok(std::string body, const char* type = "application/json") {
  return {.status = 200, .headers = {{"content-type", type}}, .body = std::move(body)};
}
HttpReply Status(int status) { return {.status = status, .error = "status " + std::to_string(status)}; }

}  // namespace

template <class Request, class Response>
void GameServer::On(const Server::Endpoint<Request, Response>& endpoint, auto answer) {
  answers[endpoint.path] = [answer](std::string_view json) {
    Record<Request> request = Request();
    if constexpr (WireRecord<Request>) request = FromJson<Request>(json);
    Response response;
    if constexpr (std::invocable<decltype(answer)>) response = answer();
    else response = answer(*request);
    response.EachMember([](auto&... member) { (SendList(member), ...); });
    return ToJson(response);
  };
}

GameServer::GameServer(const std::filesystem::path& data, const std::filesystem::path& content)
    : saved(data / "players.json"), files(content / "server/files"), master(content / "server") {
  if (exists(saved)) try {
    state = *FromJson<State>(Engine::ReadFile(saved));
  } catch (const std::exception& failure) {
    Engine::LogError("All players are new, since " + saved.string() + " is damaged: " + WithoutQuote(failure));
    rename(saved, saved.string() + ".damaged");
  }

  On(Server::App::AppGetServerInfoPost, [this] {
    return GetServerInfoResponse{.Hostname = address,
                                 .AssetBundleHostname = address + "/files",
                                 .MasterCryptoKey = master.key,
                                 .ForcedUpdate = switches["update"] > 0};
  });
  On(Server::App::AppMakeSessionPost, [this] {
    const Session made{Engine::NewGuid(), Engine::NewGuid()};
    sessions[made.id] = made;
    return MakeSessionResponse{made.id, made.key};
  });
  On(Server::Account::AccountSignUpPost, [this](const auto& request) {
    Require(request.Nickname.find(bannedWord) == std::string::npos, AppResultCode::IncludeNgWord);
    Player player = Player::New(static_cast<int>(state.Players.size()) + 1, request.Nickname, master);
    state.Players.push_back(player);
    return SignUpResponse{.User = player.User(), .Uuid = player.Uuid, .BrimwoldGuid = player.Holdings->BrimwoldGuid};
  });
  On(Server::Account::AccountLoginPost, [this](const auto& request) {
    Require(!switches["banned"], AppResultCode::UserBanned);
    Player& player = Find(request.Uuid);
    Require(player.User().UserId == request.UserId, AppResultCode::WrongUserid);
    session->uuid = request.Uuid;
    return *player.Holdings;
  });
  On(Server::Inherit::InheritGetInheritCodePost, [this](const auto& request) {
    const std::string code = Engine::NewGuid().substr(0, 8);
    Current().Inheritance = Inheritance{code, Engine::Sha256(code + request.BrimwoldPassword), request.BrimwoldUuid};
    return GetInheritCodeResponse{code};
  });
  On(Server::Inherit::InheritInheritPost, [this](const auto& request) {
    const std::string& code = request.BrimwoldInheritCode;
    const auto player =
        std::ranges::find_if(state.Players, [&](Player& one) { return one.Inheritance && one.Inheritance->Code == code; });
    Require(player != state.Players.end(), unknownInheritCode);
    Require(player->Inheritance->PasswordHash == Engine::Sha256(code + request.BrimwoldPassword), wrongInheritPassword);
    Require(player->Inheritance->OldDevice != request.BrimwoldUuid, sameDevice);
    player->Inheritance = {};
    player->Uuid = Engine::NewGuid();  // the old device has lost the account
    return SignUpResponse{.User = player->User(), .Uuid = player->Uuid, .BrimwoldGuid = player->Holdings->BrimwoldGuid};
  });
  On(Server::Tutorial::TutorialSaveTutorialPost, [this](const auto& request) {
    using Step = MasterConst::TutorialId;
    auto& user = Current().User();
    user.TutorialId = request.TutorialId;
    const bool isSkipped = request.TutorialId >= Step::SkipFromInputName && request.TutorialId <= Step::SkipFromBattleTutorial7;
    if (isSkipped || request.TutorialId == Step::FinishDeckEdit) user.TutorialState = AppConst::TutorialState::Completed;
    return RecoverActionPointResponse{user};
  });
  On(Server::Tutorial::TutorialSaveFirstTutorialPost, [this](const auto& request) {
    auto& seen = Current().Holdings->UserFirstTutorials;
    Require(std::ranges::find(seen, request.SceneNumber, &UserFirstTutorial::SceneNumber) == seen.end(),
            AppResultCode::UserFirstTutorialAlreadyExists);
    const int id = static_cast<int>(seen.size()) + 1;
    return SaveFirstTutorialResponse{seen.emplace_back(id, Current().User().UserId, request.SceneNumber)};
  });
  On(Server::Vuvo::VuvoGetUserAgitsPost, [this] {
    GetUserAgitsResponse room = *Current().Room;
    room.UserInteriors = Current().Holdings->UserInteriors;
    room.UserPersons = Current().Holdings->UserPersons;
    return room;
  });
  On(Server::Home::HomeGetLoginBonusPost, [this] {
    auto& user = Current().User();
    const DateTime now = DateTime::Now();
    Require(!user.LoginAt || user.LoginAt->Date() != now.Date(), AppResultCode::LoginBonusAlreadyReceived);
    user.ContinuousLoginDays = user.LoginAt && user.LoginAt->Date().AddDays(1) == now.Date() ? user.ContinuousLoginDays + 1 : 1;
    ++user.LoginDays;
    user.LoginAt = now;
    return GetLoginBonusResponse{.User = user};
  });
  On(Server::Home::HomeGetHomeInfoPost, [] { return GetHomeInfoResponse(); });
  On(Server::App::AppGetBannerVersionsPost, [] { return GetBannerVersionsResponse(); });
  On(Server::Shop::ShopGetProductsPost, [] { return GetProductsResponse(); });
  On(Server::Shop::ShopGetUserShopsPost, [] { return GetUserShopsResponse(); });
  On(Server::Event::EventGetUserEventsPost, [] { return GetUserEventsResponse(); });
}

Player& GameServer::Find(const std::string& uuid) {
  const auto found = std::ranges::find(state.Players, uuid, &Player::Uuid);
  Require(found != state.Players.end(), AppResultCode::WrongUuid);
  return *found;
}

HttpReply GameServer::Control(const std::string& command) {
  if (command == "up") {
    for (auto& [name, calls] : switches) calls = 0;
    return Ok("{}");
  }
  const std::size_t slash = std::min(command.find('/'), command.size());
  const auto found = switches.find(command.substr(0, slash));
  if (found == switches.end()) return Status(404);
  found->second = slash < command.size() ? std::atoi(command.c_str() + slash + 1) : std::numeric_limits<int>::max();
  return Ok("{}");
}

HttpReply GameServer::Handle(const HttpRequest& request) {
  const std::lock_guard held(lock);
  const std::string path = Engine::PathOf(request.url);
  const auto rest = [&](std::string_view folder) { return path.starts_with(folder) ? path.substr(folder.size()) : ""; };
  if (const std::string command = rest("/control/"); !command.empty()) return Control(command);

  const auto counts = [this](const char* name) { return switches[name] > 0 && switches[name]--; };
  if (counts("down")) return Status(503);
  if (const std::string name = rest("/files/"); !name.empty()) {
    const auto wanted = Engine::Below(files, name);
    const bool isPage = wanted.extension() == ".html";
    return is_regular_file(wanted) ? Ok(Engine::ReadFile(wanted), isPage ? "text/html" : "application/octet-stream")
                                   : Status(404);
  }
  address = request.url.substr(0, request.url.find(path, request.url.find("://") + 3));
  HttpReply reply = Call(path, request);
  if (counts("lost_replies")) return {.error = "the reply is lost"};
  return reply;
}

// Who calls, and that nobody has changed the message.
void GameServer::Check(const std::string& path, const HttpRequest& request) {
  using namespace Server;
  static const std::set<std::string> withoutSession{App::AppGetServerInfoPost.path, App::AppGetMasterDataPost.path,
                                                    App::AppMakeSessionPost.path};
  static const std::set<std::string> withoutPlayer{Account::AccountSignUpPost.path, Account::AccountLoginPost.path,
                                                   Inherit::InheritInheritPost.path};
  const auto header = [&](const char* name) {
    const auto found = request.headers.find(name);
    return found == request.headers.end() ? "" : found->second;
  };
  session = nullptr;
  Require(request.body.size() <= largestBody, AppResultCode::InvalidJson);
  const std::string sessionId = header("X-APPS-SESSIONID");
  const std::string signature = Sign(path, request.body, sessionId, Engine::Settings::Get("server_hash_secret"));
  Require(header("X-APPS-REQUESTHASH") == signature, AppResultCode::InvalidRequestHash);
  if (const auto found = sessions.find(sessionId); found != sessions.end()) session = &found->second;
  if (withoutSession.contains(path)) return;
  Require(session, AppResultCode::SessionError);
  if (!withoutPlayer.contains(path)) Current();
}

HttpReply GameServer::Call(const std::string& path, const HttpRequest& request) {
  ResponseFormat envelope{.Time = DateTime::Now()};
  std::string record;
  std::string key;  // of an encrypted message, which gets an encrypted answer
  try {
    Check(path, request);
    std::string json = request.body;
    if (json.starts_with(R"({"crypt":)")) {
      key = session ? session->key : Engine::Settings::Get("server_common_key");
      json = DecryptBody(FromJson<CryptRequest>(json)->Crypt, key);
    }
    if (path == Server::App::AppGetMasterDataPost.path) return Ok(master.archive, "application/octet-stream");
    Require(!switches["maintenance"], AppResultCode::MaintenanceAll);
    const auto answer = answers.find(path);
    if (answer == answers.end()) return Status(404);
    record = answer->second(json);
    Engine::WriteFile(saved, ToJson(state));
  } catch (const Refused& refused) {
    envelope.ResultCode = refused.code;
  } catch (const std::exception& failure) {
    Engine::LogError(path + ": " + WithoutQuote(failure));
    envelope.ResultCode = AppResultCode::InvalidJson;
  }
  if (envelope.ResultCode)
    record = ToJson(ErrorResponseFormat{ErrorObject{.ResponseCode = envelope.ResultCode, .Message = "The call is refused."}});
  if (!key.empty()) {
    envelope.Crypt = EncryptBody(record, key);
    return Ok(ToJson(envelope));
  }
  std::string body = ToJson(envelope);
  body.back() = ',';  // one object for both
  return Ok(body + record.substr(1));
}
