/*
 * Runs real model calls against a scripted server and checks what the player would see. The
 * fixture replaces the HTTP exchange and the UI callbacks with functions that write to the event
 * log, so one string shows the order of covers, attempts, dialogs and scene changes. A test fills
 * answers and retries, awaits a method of the sample model and compares the log. Some tests
 * install their own exchange instead, to look at the request itself or to answer with redirects.
 */
#include "calls/network_model_base.h"

#include <gmock/gmock.h>

#include "await.h"
#include "common/asset_catalog_utility.h"
#include "common/scene_name.h"
#include "common/text_manager.h"
#include "datastore/api_access_data_store.h"
#include "datastore/data_store_test.h"
#include "engine/net/http.h"
#include "masterdata/tables/api_error_messages.h"
#include "masterdata/tables/texts.h"
#include "net/endpoints/account.h"
#include "net/endpoints/character.h"
#include "net/endpoints/shop.h"

namespace {

// Model that handles the result code 311 itself.
class SampleModel : public NetworkModelBase {
 public:
  // A code listed here must be dealt with in CheckResponse(): when isCareless lets 311 through to
  // the base class, the call throws InvalidOperation.
  SampleModel() { ignoreResultCodes = {311}; }
  Task<bool> Ask() {
    const auto reply = co_await CallApi(Server::Home::HomeGetHomeInfoPost);
    if (reply) LogEvent("count=" + std::to_string(reply->NoticeCount));
    co_return bool(reply);
  }
  // Without a response it stays unknown whether the server carried out the request, so giving up
  // leads to the title scene, which does not happen with Ask().
  Task<bool> Buy() { co_return bool(co_await CallApi(Models::PlayGachaRequest{}, Server::Gacha::GachaPlayGachaPost)); }
  Task<bool> Strengthen() {
    const auto reply = co_await CallApi(Models::ReinforceSkillRequest{}, Server::Skill::SkillReinforceSkillPost);
    // The reply is tested first because a failed call has none to look into. A successful reply
    // without the skill makes the result false and also leads to the title.
    co_return reply && EnsureDelivered(reply->UserSkill);
  }
  bool isCareless = false;  // leaves 311 unhandled

 private:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override {
    if (response.ResultCode == 311 && !isCareless) {
      LogEvent("own");
      // No reaction and no success: the caller gets an empty reply, and neither a dialog nor a
      // scene change follows.
      co_return Checked(ReactionType::None, false);
    }
    co_return co_await NetworkModelBase::CheckResponse(response);
  }
};

}  // namespace

class CallApiTest : public DataStoreTest {
 protected:
  CallApiTest() {
    // The header joins code and action, so that a dialog appears in the log as "101ReturnTitle".
    const auto row = [](int code, const std::string& action, const char* text = "") -> LocalApiErrorMessageT {
      return {.Id = code, .DialogSize = "Small", .ActionType = action, .Header = std::to_string(code) + action, .Body = text};
    };
    LoadRows<LocalApiErrorMessages>({row(101, "ReturnTitle"), row(310, "CloseDialog"), row(500, "Leave"), row(700, "ReturnHome"),
                                     row(701, "ReturnAdvent"), row(20000, "RetryConnect"),
                                     row(20503, "RetryConnect", R"(one\ntwo/nthree)")});
    LoadRows<LocalTexts>({{.Id = 1, .Name = "UNKNOWN_API_RESULT_CODE_TITLE", .Ja = "unknown"}});
    TextManager::LoadLocal();
    Orsik::Network::Api::Profile() = {.BaseUri = "https://game", .RequestEncryption = false};
    Engine::logHandler = [](LogType, const std::string&) {};
    Engine::performExchange = [this](const Engine::HttpRequest&) -> Engine::HttpReply {
      LogEvent("call");
      // An empty queue means success with code 0. From 20000 on the code stands for a failed
      // request: 20503 becomes HTTP status 503, and 20000 becomes status 0, a request without any
      // response.
      const int code = answers.empty() ? 0 : answers.front();
      if (!answers.empty()) answers.erase(answers.begin());
      if (code >= 20000) return {.status = code - 20000, .error = "broken"};
      // Refusals carry the 2030 time too, so a test can tell that the result code decides whether
      // it is used.
      return {.status = 200, .body = "{\"result_code\":" + std::to_string(code) + R"(,"time":"2030-01-01","notice_count":3})"};
    };
    apiCallbacks.cover = [](bool) {
      LogEvent("cover");
      return Subscription([] { LogEvent("-cover"); });
    };
    apiCallbacks.ask = [this](ApiErrorNotice message) {
      LogEvent(message.Title);
      // The choice is passed as a parameter because a coroutine keeps its parameters in its own
      // frame. A capture would belong to the temporary lambda, which is gone once this statement
      // ends, while the task may still run.
      return [](bool triesAgain) -> Task<bool> { co_return triesAgain; }(retries-- > 0);
    };
    apiCallbacks.changeScene = [](SceneName next) { LogEvent("->" + std::string(NameOf(next))); };
  }
  ~CallApiTest() override {
    Engine::performExchange = exchangeBefore;
    apiCallbacks = callbacksBefore;
  }

  std::vector<int> answers;  // result codes of the next responses; 20000 + HTTP status: a failed request
  int retries = 0;           // how often the player chooses to try again
  // Member initializers run before the constructor body, so these two hold the previous functions
  // before the body replaces them. The destructor puts them back for later tests.
  const decltype(Engine::performExchange) exchangeBefore = Engine::performExchange;
  const ApiCallbacks callbacksBefore = apiCallbacks;
};

TEST_F(CallApiTest, RetriesThenReactsToTheResultCode) {
  // A failed request is repeated up to three times under the same cover before the player is
  // asked. Agreeing starts a new round: five failures with one retry give four calls, the dialog,
  // a new cover and two more calls. Codes that the server itself returns are not repeated.
  const struct { std::vector<int> answers; int retries; const char* events; } cases[] = {
      {{0}, 0, "cover call -cover count=3"},
      {{20503, 20000, 0}, 0, "cover call call call -cover count=3"},
      {{20503, 20503, 20503, 20503}, 0, "cover call call call call -cover 20503RetryConnect"},
      {{20503, 20503, 20503, 20503, 20503, 0}, 1,
       "cover call call call call -cover 20503RetryConnect cover call call -cover count=3"},
      {{101}, 0, "cover call -cover 101ReturnTitle ->Title"},
      {{700}, 0, "cover call -cover 700ReturnHome ->Home"},
      {{701}, 0, "cover call -cover 701ReturnAdvent ->AdventQuest"},
      {{310}, 0, "cover call -cover 310CloseDialog"},
      {{999}, 0, "cover call -cover unknown ->Title"},
      {{311}, 0, "cover call -cover own"},
  };
  auto* model = Make<SampleModel>();
  for (auto& one : cases) {
    // Puts the server time back to 2020, otherwise a success in an earlier case would hide a
    // failure that wrongly sets it.
    Model::GetDataStore<Model::ApiAccessDataStore>().Apply(DateTime(2020, 1, 1));
    answers = one.answers;
    retries = one.retries;
    const bool isSuccess = Await(model->Ask());
    EXPECT_EQ(TakeEvents(), one.events);
    const int year = Model::GetDataStore<Model::ApiAccessDataStore>().ServerDateTime->Now().Year();
    EXPECT_EQ(year, isSuccess ? 2030 : 2020) << "only a successful response sets the server time";
  }
}

TEST_F(CallApiTest, RetriesSendTheSameMessage) {
  Orsik::Network::Api::Profile() = {.BaseUri = "https://game", .HashSecret = "secret", .CryptoCommonKey = "0123456789abcdef"};
  std::vector<std::string> sent;
  Engine::performExchange = [&](const Engine::HttpRequest& request) -> Engine::HttpReply {
    EXPECT_FALSE(request.progress->isAborted);
    sent.push_back(request.body + request.headers.at("X-APPS-REQUESTHASH"));
    // The first Ask() uses up eight failures in two rounds of four. The second fails once and
    // succeeds with the tenth message, and the third needs just the eleventh.
    if (sent.size() <= 9) return {.error = "broken"};
    return {.status = 200, .body = R"({"result_code":0,"time":"2030-01-01","notice_count":3})"};
  };
  auto* model = Make<SampleModel>();
  retries = 1;
  EXPECT_FALSE(Await(model->Ask())) << "four attempts, four more after the player's retry, then he gives up";
  EXPECT_TRUE(Await(model->Ask())) << "a new call for the same request";
  EXPECT_TRUE(Await(model->Ask()));
  ASSERT_EQ(sent.size(), 11);
  // Body and hash stay identical from the first attempt to the first success, even across two
  // calls of Ask(). The message after that success differs.
  EXPECT_EQ(std::ranges::count(sent, sent[0]), 10);
}

TEST_F(CallApiTest, FollowsALimitedNumberOfRedirects) {
  auto* model = Make<SampleModel>();
  std::string named;
  int calls = 0;
  Engine::performExchange = [&](const Engine::HttpRequest& request) -> Engine::HttpReply {
    ++calls;
    // With "other" the reply names the address just asked plus a "1", so the chain never settles:
    // game, game1, game11 and so on, until the model gives up after six calls. A reply that names
    // the address in use ends the search.
    const std::string host = named == "other" ? request.url.substr(0, request.url.find("/app")) + "1" : named;
    const std::string rest = R"(","master_crypto_key":"key","forced_update":1,"asset_bundle_hostname":"files"})";
    return {.status = 200, .body = R"({"hostname":")" + host + rest};
  };
  const struct { const char *first, *named; int result, calls; } cases[] = {
      {"https://game", "https://game", 0, 1},
      {"https://game", "https://new", 0, 2},
      {"https://game", "http://elsewhere", -1, 1},
      {"https://game", "other", -1, 6},
  };
  for (auto& one : cases) {
    Orsik::Network::Api::Profile().BaseUri = one.first;
    named = one.named;
    calls = 0;
    const auto info = Await(model->RequestGetServerInfo("uuid", 5));
    EXPECT_EQ(info.ResultCode, one.result) << one.named;
    EXPECT_EQ(calls, one.calls) << one.named;
    EXPECT_EQ(info.MasterCryptoKey, one.result ? "" : "key");
  }
  EXPECT_EQ(AssetCatalogUtility::RuntimeUrl, "files");

  named = "https://game";
  calls = 0;
  Await(model->RequestGetServerInfo("uuid", 5));
  EXPECT_EQ(calls, 1) << "the next start uses the original address, not the last redirect";
}

TEST_F(CallApiTest, AbandonedTransactionReturnsToTitle) {
  auto* model = Make<SampleModel>();
  // A call without a response, and one that the server refuses.
  const std::pair<int, const char*> cases[] = {{20000, "20000RetryConnect ->Title"}, {310, "310CloseDialog"}};
  for (const auto& [code, end] : cases) {
    // Four failures exhaust one round, and retries is 0, so the player declines. A refusal with
    // 310 takes one entry, and the rest are dropped before Ask().
    answers = std::vector(4, code);
    EXPECT_FALSE(Await(model->Buy()));
    EXPECT_THAT(TakeEvents(), testing::EndsWith(end));
    EXPECT_EQ(NetworkModelBase::IsReturningToTitle(), code == 20000);
    answers = {};
    EXPECT_TRUE(Await(model->Ask()));
    EXPECT_FALSE(NetworkModelBase::IsReturningToTitle()) << "reset by the next successful call";
    TakeEvents();
  }
  EXPECT_FALSE(Await(model->Strengthen())) << "the response lacks the skill";
  EXPECT_THAT(TakeEvents(), testing::EndsWith("->Title"));
}

TEST_F(CallApiTest, ThrowsForUnhandledCodesAndUnknownActions) {
  auto* model = Make<SampleModel>();
  model->isCareless = true;
  for (const int code : {311, 500}) {  // 311 without a handler; 500 with an unknown action type
    answers = {code};
    EXPECT_THROW(Await(model->Ask()), InvalidOperation);
  }
}

TEST_F(CallApiTest, ComputesBattlePowersOnceWhenTheModelIsDestroyed) {
  Engine::logHandler = [](LogType type, const std::string& text) {
    if (type == LogType::Info) LogEvent(text);
  };
  auto* model = Make<SampleModel>();
  model->UpdateUser(Models::User{.Level = 1});
  model->object->Destroy();
  Run(0);
  // A changed user alone causes no recalculation. Changed persons do, but two updates still give
  // one message, since the work waits until the model is destroyed.
  EXPECT_EQ(TakeEvents(), "");

  model = Make<SampleModel>();
  model->UpdateUserPersons({{.PersonId = 1}});
  model->UpdateUserPersons({{.PersonId = 2}});
  model->object->Destroy();
  Run(0);
  EXPECT_EQ(TakeEvents(), "戦闘力/パラメータの再計算をします");
  EXPECT_NO_THROW(Make<SampleModel>()->UpdateUserMissionLists(std::vector<Models::UserMissionList>()));
}

TEST_F(CallApiTest, DownloadedMessagesPrecedeShippedOnes) {
  // Both spellings of a line break in the row, \n and /n, are turned into real ones.
  EXPECT_EQ(ApiErrorNotice::Find(20503)->Message, "one\ntwo\nthree");
  EXPECT_FALSE(ApiErrorNotice::Find(5));
  LoadRows<ApiErrorMessages>({{.Id = 101, .DialogSize = "Huge", .ActionType = "CloseDialog", .Header = "new"}});
  EXPECT_EQ(ApiErrorNotice::Find(101)->Title, "new");
  // The unknown size "Huge" is not passed on.
  EXPECT_EQ(ApiErrorNotice::Find(101)->DialogSize, "Small");
  EXPECT_TRUE(ApiErrorNotice::Find(310));
}
