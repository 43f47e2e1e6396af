/*
 * Receives the requests, runs the handlers on the players' state and saves it. Handle takes the
 * lock, then answers control commands and file requests itself and passes the rest to Call. Call
 * checks the signature, finds the session, decrypts the body, lets Make run the handler, and saves
 * the new state with the reply. It takes a copy of the state at the start and puts it back if a
 * step throws.
 */
#include "handlers.h"

#include <algorithm>
#include <set>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/settings.h"
#include "framework/files/crypto_file.h"
#include "framework/network/signing.h"
#include "masterdata/archive.h"

using namespace Orsik::Network;
using namespace Server::Const;
using Engine::DateTime;
using Engine::HttpReply;
using Engine::HttpRequest;
using Server::AppResultCode;

static constexpr std::size_t maxBodySize = 1 << 20;
// Per player: number of responses kept for retries, and number of request signatures kept to refuse late duplicates.
static constexpr std::size_t maxKeptReplies = 4, maxSignatures = 300;

static HttpReply Ok(std::string body, const char* type = "application/json") {
  return {.status = 200, .headers = {{"content-type", type}}, .body = std::move(body)};
}
static HttpReply Status(int status) { return {.status = status, .error = "status " + std::to_string(status)}; }

// Members are initialised in the order of their declaration in the class, whatever the order here,
// so archive and archiveKey must be declared before tables, which is unpacked from them.
GameServer::GameServer(const std::filesystem::path& data, const std::filesystem::path& content)
    : saved(data / "players.json"),
      files(content / "server/files"),
      live(content / "server/live"),
      archive(Engine::ReadFile(content / "server/master_data")),
      archiveKey(Engine::ReadFile(content / "server/master_data.key")),
      tables(MasterData::UnpackArchive(Orsik::DecryptFile(archive, archiveKey))),
      testDownloads(content) {
  Read();
  RegisterAccountHandlers();
  const Orsik::MasterDataManager::ThreadTables::Reading reading(tables);
  for (auto registerHandlers : {RegisterAdventQuestHandlers, RegisterCharacterHandlers, RegisterDailyQuestHandlers,
                                RegisterEventQuestHandlers, RegisterGachaHandlers, RegisterGalleryHandlers, RegisterHomeHandlers,
                                RegisterHousingHandlers, RegisterItemHandlers, RegisterMissionHandlers, RegisterPresentHandlers,
                                RegisterProfileHandlers, RegisterPvpHandlers, RegisterQuestHandlers, RegisterShopHandlers,
                                RegisterStillHandlers, RegisterVipHandlers})
    registerHandlers(*this);
}

// Falls back to the previous version of the file if the current one is damaged.
void GameServer::Read() {
  for (const auto& file : {saved, saved.parent_path() / "players.before.json"}) {
    if (!exists(file)) continue;
    try {
      const std::string text = Engine::ReadFile(file);
      state = *FromJson<State>(text);
      // The file is one JSON object with the fields of both, as Save joins them, so the same text
      // is read twice.
      state.Kept = *FromJson<KeptAnswers>(text);
      break;
    } catch (const std::exception& failure) {
      Engine::LogError(file.string() + " is damaged, renamed to *.damaged: " + WithoutQuote(failure));
      // If the damaged file kept its name, the next Save would move it over players.before.json
      // and destroy the good copy.
      rename(file, file.string() + ".damaged");
    }
  }
  savedText = ToJson(state);
}

// Turns {"a":1} and {"b":2} into {"a":1,"b":2}: the closing brace becomes a comma and the second
// opening brace is dropped. Both objects need at least one field, or a stray comma is left.
static std::string JoinObjects(std::string first, const std::string& second) {
  first.back() = ',';
  return std::move(first) + second.substr(1);
}

// Writes a change and its response to one file, so that after a crash either both are saved or neither.
void GameServer::Save(const std::string& signature, const std::string& reply) {
  std::string text = ToJson(state);
  // A call that changes nothing is not recorded either. A repeat of it is simply carried out
  // again.
  if (text == savedText) return;
  if (auto& known = state.Kept.Answered; !signature.empty()) {
    known.push_back({lastCaller, signature, reply});
    std::vector<Answered*> own;
    for (auto& one : known)
      if (one.Player == lastCaller) own.push_back(&one);
    // Only the reply is emptied; the signature stays, so that Call can still recognise the
    // duplicate. With a fifth entry, own[0] loses its text and the newest four keep theirs.
    if (own.size() > maxKeptReplies) own[own.size() - maxKeptReplies - 1]->Reply = "";
    // The pointers in own lead into known, so nothing may be added or removed between collecting
    // them and this line.
    if (own.size() > maxSignatures) known.erase(known.begin() + (own[0] - known.data()));
  }
  std::error_code missing;
  // The first save finds no file to rename, hence the ignored error. If the write below is cut
  // short, the renamed file still has the last complete state, and Read falls back to it.
  std::filesystem::rename(saved, saved.parent_path() / "players.before.json", missing);
  Engine::WriteFile(saved, JoinObjects(text, ToJson(state.Kept)));
  savedText = std::move(text);
}

HttpReply GameServer::Control(const std::string& command) {
  const std::size_t slash = std::min(command.find('/'), command.size());
  const std::string name = command.substr(0, slash);
  std::vector<int> numbers;
  for (std::size_t at = slash; at < command.size(); at = std::min(command.find('/', at + 1), command.size()))
    numbers.push_back(std::atoi(command.c_str() + at + 1));

  if (const auto fault = faults.find(name); fault != faults.end()) {
    fault->second = numbers.empty() ? std::numeric_limits<int>::max() : numbers[0];
  } else if (name == "reset") {
    for (auto& [_, calls] : faults) calls = 0;
    testDownloads.filesLeft = std::numeric_limits<int>::max();
  } else if (name == "download") {
    testDownloads.isOffered = numbers.empty() || numbers[0];
  } else if (name == "cut_download" && numbers.size() == 1) {
    testDownloads.filesLeft = numbers[0];
  } else if (name == "clock" && numbers.size() == 1) {  // advances it by this number of seconds
    // Wraps the clock in use, so repeated commands add up: 60 and 60 make 120 seconds.
    Engine::utcClock = [before = Engine::utcClock, seconds = numbers[0]] { return before().AddSeconds(seconds); };
  } else if (name == "clock_at" && numbers.size() == 1) {  // sets it, in seconds since 1970
    // Stores the difference and not the time, so that the clock goes on running from the point
    // set.
    const auto away = Engine::DateTime(1970, 1, 1).AddSeconds(numbers[0]) - Engine::utcClock();
    Engine::utcClock = [before = Engine::utcClock, away] { return before() + away; };
  } else if (name == "fuzz") {
    responseFuzzer.emplace(numbers.empty() ? 7 : numbers[0]);  // default seed: leaves the ids of the starting characters unchanged
  } else if (name == "seed" && numbers.size() == 1) {
    Engine::Random::Seed(numbers[0]);
  } else if (name == "give" && numbers.size() >= 2 && lastCaller >= 0) {
    // The last two numbers are id and count, so give/5/100 grants 100 of id 5 to the player whose
    // call Make handled last. With three numbers the first is the category.
    const int count = numbers.back(), id = numbers[numbers.size() - 2];
    const int category = numbers.size() > 2 ? numbers[0]  // else guessed from the id
                         : id < 100         ? AppConst::Category::Currency
                         : id < 100000      ? AppConst::Category::Character
                                            : AppConst::Category::Item;
    state.Players[lastCaller].Grant(category, id, count);
    Save();
  } else if (name == "stamina" && numbers.size() == 1 && lastCaller >= 0) {
    state.Players[lastCaller].SetActionPoints(numbers[0]);
    Save();
  } else if (name == "exp" && numbers.size() == 1 && lastCaller >= 0) {
    state.Players[lastCaller].AddExp(numbers[0]);
    Save();
  } else if (name == "complete_quest" && numbers.size() == 1 && lastCaller >= 0) {  // clears a quest with all its missions
    state.Players[lastCaller].CompleteQuest(numbers[0]);
    Save();
  } else if (name == "max_out" && lastCaller >= 0) {
    state.Players[lastCaller].MaxOut();
    Save();
  } else {
    return Status(404);
  }
  return Ok("{}");
}

HttpReply GameServer::Handle(const HttpRequest& request) {
  // Held for the whole request, so handlers can change the state without locks of their own.
  const std::lock_guard held(lock);
  const Orsik::MasterDataManager::ThreadTables::Reading reading(tables);
  const std::string path = Engine::PathOf(request.url);
  const auto rest = [&](std::string_view folder) { return path.starts_with(folder) ? path.substr(folder.size()) : ""; };
  // Comes before the faults, so that reset gets through even while the server plays down.
  if (const std::string command = rest("/control/"); !command.empty()) return Control(command);

  // Uses up one of the calls left: after down/2 the next two requests get 503 and the third
  // passes.
  const auto counts = [this](const char* name) { return faults[name] > 0 && faults[name]--; };
  if (counts("down")) return Status(503);
  if (const std::string name = rest("/files/"); !name.empty()) {
    if (const auto file = testDownloads.Find(name)) return file->empty() ? Status(503) : Ok(*file, "application/octet-stream");
    auto wanted = Engine::Below(files, name);
    if (name == "Webview/info.html")  // one for each weekday
      wanted.replace_filename("info_" + std::to_string(Engine::DateTime::Now().DayOfWeek()) + ".html");
    const auto kind = wanted.extension();
    if (!is_regular_file(wanted)) return Status(404);
    return Ok(Engine::ReadFile(wanted), kind == ".html" ? "text/html" : kind == ".css" ? "text/css" : "application/octet-stream");
  }
  address = request.url.substr(0, request.url.find(path, request.url.find("://") + 3));
  const bool isLost = counts("lost_replies");
  HttpReply reply = Call(path, request);
  // The call has been carried out and saved by now. Only the answer is withheld, and a repeat can
  // find it in state.Kept.
  return isLost ? HttpReply{.error = "the reply is lost"} : reply;
}

static std::string HeaderOf(const HttpRequest& request, const char* name) {
  const auto found = request.headers.find(name);
  return found == request.headers.end() ? "" : found->second;
}

// Verifies the signature of a request and returns it.
static std::string CheckSignature(const std::string& path, const HttpRequest& request) {
  Require(request.body.size() <= maxBodySize, AppResultCode::InvalidJson);
  // The signature covers path, body and session id, so a change to one of them no longer matches
  // the header.
  const std::string signature =
      Sign(path, request.body, HeaderOf(request, "X-APPS-SESSIONID"), Engine::Settings::Get("server_hash_secret"));
  Require(HeaderOf(request, "X-APPS-REQUESTHASH") == signature, AppResultCode::InvalidRequestHash);
  return signature;
}

void GameServer::FindSession(const std::string& path, const HttpRequest& request) {
  using namespace Server;
  static const std::set<std::string> withoutSession{App::AppGetServerInfoPost.path, App::AppGetMasterDataPost.path,
                                                    App::AppMakeSessionPost.path};
  session = nullptr;
  if (const auto found = std::ranges::find(sessions, HeaderOf(request, "X-APPS-SESSIONID"), &Session::id); found != sessions.end()) {
    // Moves the session to the front, which keeps the list ordered by last use. Splice moves no
    // element in memory, so the pointer taken below stays valid.
    sessions.splice(sessions.begin(), sessions, found);
    session = &*found;
  }
  Require(session || withoutSession.contains(path), AppResultCode::SessionError);
}

std::string GameServer::Make(const std::string& path, const std::string& json, State& before) {
  const Handler& handler = handlers.at(path);
  if (!handler.isOfPlayer) return handler.make(json, nullptr, nullptr);
  const auto player = std::ranges::find(state.Players, session->uuid, &Player::Uuid);
  Require(player != state.Players.end(), AppResultCode::WrongUuid);
  lastCaller = static_cast<int>(player - state.Players.begin());
  // Both run before the handler, so it sees present values. The copy in before still has the
  // player as he was ahead of them, at the same index.
  player->RecoverActionPoints();
  player->CountMissions();
  return handler.make(json, &*player, &before.Players[lastCaller]);
}

// Joins envelope and record into one JSON object. If the request was encrypted, `key` is its key, and the record is encrypted too.
static std::string Join(ResponseFormat envelope, const std::string& record, const std::string& key) {
  if (!key.empty()) {
    envelope.Crypt = EncryptBody(record, key);
    return ToJson(envelope);
  }
  return JoinObjects(ToJson(envelope), record);
}

HttpReply GameServer::Call(const std::string& path, const HttpRequest& request) {
  ResponseFormat envelope{.Time = DateTime::Now()};
  std::string key;
  State before = state;
  try {
    const std::string signature = CheckSignature(path, request);
    const auto& answered = state.Kept.Answered;
    // A retry gets the stored text and the handler does not run again, so a gacha, for example, is
    // not paid twice. Coming ahead of FindSession, this works even if the session is gone.
    if (const auto known = std::ranges::find(answered, signature, &Answered::Signature); known != answered.end()) {
      Require(!known->Reply.empty(), AppResultCode::OperationDenied);  // a very late duplicate, whose response has been dropped
      return Ok(known->Reply);
    }
    FindSession(path, request);
    std::string json = request.body;
    if (json.starts_with(R"({"crypt":)")) {
      // Calls made before there is a session use the common key. The reply is encrypted with the
      // same key.
      key = session ? session->key : Engine::Settings::Get("server_common_key");
      json = DecryptBody(FromJson<CryptRequest>(json)->Crypt, key);
    }
    if (path == Server::App::AppGetMasterDataPost.path) return Ok(archive, "application/octet-stream");
    Require(!faults["maintenance"], AppResultCode::MaintenanceAll);
    // With fail_after 2 and fail_with set, two calls pass and the third is refused with that code;
    // exchange then clears it, so the fourth passes again.
    if (faults["fail_after"] > 0) --faults["fail_after"];
    else if (const int code = std::exchange(faults["fail_with"], 0)) throw Refused{code};
    if (!handlers.contains(path)) {
      Engine::LogError("no handler for " + path);
      return Status(404);
    }
    const std::string reply = Join(envelope, Make(path, json, before), key);
    Save(key.empty() ? "" : signature, reply);  // if unencrypted, a deliberate repeat has the same signature as a retry
    return Ok(reply);
  } catch (const Refused& refused) {
    envelope.ResultCode = refused.code;
  } catch (const std::exception& failure) {
    Engine::LogError(path + ": " + WithoutQuote(failure));
    envelope.ResultCode = AppResultCode::InvalidJson;
  }
  // Also takes back what a handler had changed before it failed, and the entry that Save may have
  // added to Kept.
  state = std::move(before);
  const ErrorObject error{.ResponseCode = envelope.ResultCode, .Message = "The call is refused."};
  // Refusals are sent with HTTP status 200 and the reason in ResultCode. They are encrypted if the
  // key was known before the failure.
  return Ok(Join(envelope, ToJson(ErrorResponseFormat{error}), key));
}
