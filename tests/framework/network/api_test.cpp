#include "framework/network/api.h"

#include "await.h"
#include "engine/base/cipher.h"
#include "engine/core/event_log_test.h"
#include "engine/net/http.h"
#include "framework/network/signing.h"
#include "own_data_folder.h"

using namespace Orsik::Network;
using Engine::HttpReply;
using Engine::HttpRequest;

namespace {

struct Number {
  int32_t Value{};
  WIRE(Value)
};

const std::string commonKey = "common key 16 characters and more", sessionKey = "the session's key";
// Empty text, encrypted with the common key and a fixed IV, for which decryption with sessionKey always fails. With a random IV it
// can succeed by chance.
const std::string empty = "MDEyMzQ1Njc4OWFiY2RlZnZqVms3YkVkWFhoOUpHY3dRLytMUGc9PQ==";

}  // namespace

TEST(Signing, AgreesWithTheServer) {
  EXPECT_EQ(Sign("/app/make_session", "", "", "secret"), "915cfed9849401786ac5dbed7fd1cdec671d04d6d07b7e47e9e2d49209c24343");
  EXPECT_EQ(Sign("/base/account/login", R"({"a":1})", "s1", "secret"),
            "d00b0de8c6c8f29d592e08b7346de34d34f071eb0314d81a924d7f47407aa217");
  EXPECT_EQ(DecryptBody(empty, commonKey), "");
  EXPECT_EQ(DecryptBody("MDEyMzQ1Njc4OWFiY2RlZjcwMWNpaFUrRFR6cC9pTlRHYSszVGdFdTluYW5xaXR3eWk3MHhjMm9yVHc9", commonKey),
            R"({"category_id":7})");

  const std::string once = EncryptBody("", commonKey), twice = EncryptBody("", commonKey);
  EXPECT_EQ(once.size(), 56u);
  EXPECT_NE(once, twice);
  EXPECT_EQ(DecryptBody(once, commonKey), DecryptBody(twice, commonKey));

  EXPECT_THROW(EncryptBody("", "short"), Engine::OutOfRange);
  EXPECT_THROW(DecryptBody("no Base64", commonKey), Engine::FormatError);
  EXPECT_THROW(DecryptBody(empty, sessionKey), Engine::CipherError);
}

class ApiTest : public EventLogTest {
 protected:
  ApiTest() {
    Api::Profile() = {"https://game/base", "secret", commonKey, false};
    Engine::performExchange = [this](const HttpRequest& request) {
      sent = request;
      return reply;
    };
  }
  ~ApiTest() override {
    Engine::performExchange = before;
    Api::SessionId = Api::TemporaryCommonKey = {};
  }

  HttpRequest sent;
  HttpReply reply{.status = 200, .body = R"({"result_code":0,"time":"2024-03-01T09:05:07+09:00","value":7})"};
  const decltype(Engine::performExchange) before = Engine::performExchange;
};

TEST_F(ApiTest, SignsWhatItSends) {
  const auto first = Await(Api::Post<Number>("/app/make_session"));
  EXPECT_EQ(first.Data->Value, 7);
  EXPECT_EQ(first.Time, Engine::DateTime(2024, 3, 1, 9, 5, 7));
  EXPECT_FALSE(first.Error);
  EXPECT_EQ(sent.url, "https://game/base/app/make_session");
  EXPECT_EQ(sent.body, "");
  EXPECT_EQ(sent.headers, (std::map<std::string, std::string>{
                              {"Content-Type", "application/json"},
                              {"X-APPS-PLATFORM-ID", "2"},
                              {"X-APPS-REQUESTHASH", Sign("/base/app/make_session", "", "", "secret")},
                          }));

  Api::SessionId = "s1";
  Await(Api::Post<ApiModel>("/quest/start", Number{5}));
  EXPECT_EQ(sent.body, R"({"value":5})");
  EXPECT_EQ(sent.headers["X-APPS-SESSIONID"], "s1");
  EXPECT_EQ(sent.headers["X-APPS-REQUESTHASH"], Sign("/base/quest/start", sent.body, "s1", "secret"));
}

TEST_F(ApiTest, EncryptsBodies) {
  Api::Profile().RequestEncryption = true;
  const auto encrypted = [](const std::string& json, const std::string& key) {
    return R"({"result_code":0,"time":"2024","crypt":")" + EncryptBody(json, key) + "\"}";
  };
  const auto plain = [this](const std::string& key) {
    const std::string start = R"({"crypt":")";
    EXPECT_TRUE(sent.body.starts_with(start));
    return DecryptBody(sent.body.substr(start.size(), sent.body.size() - start.size() - 2), key);
  };
  reply.body = encrypted(R"({"value":8})", commonKey);
  EXPECT_EQ(Await(Api::Post<Number>("/app/make_session")).Data->Value, 8);
  EXPECT_EQ(plain(commonKey), "");

  Api::TemporaryCommonKey = sessionKey;
  reply.body = encrypted(R"({"value":9})", sessionKey);
  EXPECT_EQ(Await(Api::Post<Number>("/quest/start", Number{5})).Data->Value, 9);
  EXPECT_EQ(plain(sessionKey), R"({"value":5})");

  reply.body = R"({"result_code":0,"time":"2024","crypt":")" + empty + "\"}";
  EXPECT_EQ(Await(Api::Post<Number>("/quest/start")).Error->ErrorType, ApiErrorType::CryptoError);
  Api::TemporaryCommonKey = "";  // empty, but not null
  EXPECT_EQ(Await(Api::Post<Number>("/quest/start")).Error->ErrorType, ApiErrorType::ClientError);
}

TEST_F(ApiTest, EveryFailureReturnsAnError) {
  const std::string time = R"("time":"2024-03-01T09:05:07Z")";
  const struct { HttpReply reply; int result; ApiErrorType type; int responseCode; std::string message; } cases[] = {
      {{.error = "no connection"}, -1, ApiErrorType::NetworkError, 0, "no connection"},
      {{.status = 500, .body = R"({"result_code":5})", .error = "broken"}, -1, ApiErrorType::NetworkError, 500, "broken"},
      {{.status = 200, .body = "<html>"}, -1, ApiErrorType::JsonParseError, 0,
       "expected an object, found an unknown character at byte 0"},
      {{.status = 200, .body = R"({"result_code":0,"value":"x"})"}, -1, ApiErrorType::JsonParseError, 0,
       "expected a whole number, found a text at byte 25"},
      {{.status = 200, .body = R"({"result_code":0,"time":"soon"})"}, -1, ApiErrorType::ClientError, 0,
       "invalid datetime format. value:soon"},
      {{.status = 200, .body = R"({"result_code":101,)" + time + "}"}, 101, ApiErrorType::ServerError, 200, ""},
      {{.status = 200, .body = R"({"result_code":311,)" + time + R"(,"error":{"ResponseCode":311,"message":"no"}})"},
       311, ApiErrorType::ServerError, 311, "no"},
  };
  for (auto& [answer, result, type, responseCode, message] : cases) {
    reply = answer;
    const auto response = Await(Api::Post<Number>("/quest/start"));
    EXPECT_EQ(response.ResultCode, result) << message;
    ASSERT_TRUE(response.Error);
    EXPECT_EQ(response.Error->ErrorType, type) << message;
    EXPECT_EQ(response.Error->ResponseCode, responseCode) << message;
    EXPECT_EQ(response.Error->Message, message);
    EXPECT_EQ(bool(response.Data), result != -1) << message;
  }
}

TEST_F(ApiTest, LogsNoSecrets) {
  Api::SessionId = "s1";
  Api::TemporaryCommonKey = sessionKey;
  const struct { std::string reply, told; } cases[] = {
      {R"({"result_code":0,"session_id":"s2", "value":s3})", "expected a value, found an unknown character at byte 44"},
      {R"({"result_code":0,"time":"s2"})", "invalid datetime format."},
  };
  for (auto& one : cases) {
    reply.body = one.reply;
    Await(Api::Post<Number>("/app/make_session", Number{5}));
    EXPECT_EQ(TakeEvents(), "[Recv https://game/base/app/make_session] [Response Parse Error https://game/base/app/make_session\n" +
                          one.told + "]");
  }
}

TEST_F(ApiTest, DownloadsWholeFilesOnly) {
  const OwnDataFolder own;
  const auto file = Engine::dataFolder / "MasterData";
  const auto download = [&] { Await(Api::Download("/app/get_master_data", file)); };
  reply = {.status = 200, .headers = {{"content-type", "application/octet-stream"}}, .body = "archive"};
  download();
  EXPECT_EQ(Engine::ReadFile(file), "archive");

  reply = {.status = 200, .headers = {{"content-type", "application/json; charset=utf-8"}}, .body = R"({"result_code":101})"};
  EXPECT_THROW(download(), Engine::ContentError);
  for (const HttpReply& refused : {HttpReply{.error = "cut"}, HttpReply{.status = 302, .body = "moved"}}) {
    reply = refused;
    EXPECT_THROW(download(), Engine::ContentError);
  }
  EXPECT_EQ(Engine::ReadFile(file), "archive");
}
