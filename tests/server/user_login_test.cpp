/*
 * Plays the login screen from the title to the screen where it ends, with a server that answers in
 * the same process. Each screen logs its name when it is entered, and the error callback logs a
 * word, so a whole login becomes one string to compare. A test can alter the replies through
 * `change`, to put the player at some step of the tutorial or to let a request fail. The fixture
 * replaces global callbacks and puts them back at the end.
 */
#include "await.h"
#include "battle/battle.h"
#include "calls/network_model_base.h"
#include "common/constants/tutorial.h"
#include "common/storage_key.h"
#include "core/game_manager.h"
#include "core/game_test.h"
#include "core/velnor_scene_base.h"
#include "datastore/local_user_data_store.h"
#include "datastore/user_data_store.h"
#include "engine/base/format.h"
#include "engine/input/input.h"
#include "framework/files/save_utility.h"
#include "gacha/gacha_top.h"
#include "game_server.h"

using Network::Api;

// Simple version of each screen to which the login can lead.
class Destination : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, Destination);

 protected:
  Task<> CoEntranceDirection(::SceneName) override {
    LogEvent(GetSceneName());
    // The id of the battle or gacha is logged after the name, which gives results such as "Battle
    // 123". The cast to a reference throws if the login passes arguments of another kind.
    if (GetSceneName() == "Battle")
      LogEvent(std::to_string(dynamic_cast<const Battle::TutorialBattleArguments&>(
                                  **GameManager::GetArguments<Battle::BattleArgumentsPointer>()).TutorialId));
    if (GetSceneName() == "GachaTop") LogEvent(std::to_string(GameManager::GetArguments<GachaArguments>()->GachaId));
    co_return;
  }
};

// Login screen with the local server. `change` can modify each response.
class UserLogin : public GameTest {
 protected:
  UserLogin() {
    // These four screens are replaced by a plain root object, while the layout of the login screen
    // is the real one.
    for (const std::string scene : {"Title", "Home", "Battle", "GachaTop"}) Write("scenes/" + scene, "Destination root");
    std::filesystem::copy_file("content/scenes/UserLogin.layout", folder + "/scenes/UserLogin.layout");
    Api::Profile() = {.BaseUri = "http://here",
                      .HashSecret = Settings::Get("server_hash_secret"),
                      .CryptoCommonKey = Settings::Get("server_common_key"),
                      .RequestEncryption = false};
    performExchange = [this](const HttpRequest& request) {
      // The server handles the request before the reply is changed. A failure made by `change` is
      // therefore one that the client sees although the server has done its work.
      HttpReply reply = server.Handle(request);
      if (change) change(PathOf(request.url), reply);
      return reply;
    };
    // Answering false gives up instead of trying again, so a failing request ends the login.
    apiCallbacks.ask = [](ApiErrorNotice) -> Task<bool> {
      LogEvent("sorry");
      co_return false;
    };

    Api::SessionId = Await(Server::App::AppMakeSessionPost()).Data->SessionId;
    const auto made = Await(Server::Account::AccountSignUpPost({.Nickname = "ハヤト"}));
    // The login takes the account from the saved user data, so the new account has to be stored
    // before the screen opens.
    SaveUtility::Save(StorageKey::LocalUserDataKey,
                      StorageData::LocalUserData{made.Data->User->UserId, made.Data->Uuid, "", ""});
    Scenes::LoadOnly("Title");
    // Also takes the event of the title out of the log, so that the first login starts with an
    // empty one.
    EXPECT_EQ(Play(2), "Title");
  }
  ~UserLogin() override {
    // The callback holds a pointer to this fixture and must not stay in place after it.
    performExchange = exchangeBefore;
    apiCallbacks = callbacksBefore;
    Api::SessionId = Api::TemporaryCommonKey = {};
  }
  // Gives the events up to the end of the login, then those after a tap that closes an error
  // dialog. A success gives "Home", a failure the message followed by "Title".
  static std::string Login() {
    GameManager::ChangeScene(::SceneName::UserLogin);
    const std::string told = Play(6);
    Input::Press(0, {20, 20});  // beside an error dialog, to close it
    Input::Release(0);
    const std::string after = Play(2);
    return after.empty() ? told : told + " " + after;
  }

  GameServer server{dataFolder, "build/content"};
  std::function<void(const std::string& path, HttpReply& reply)> change;
  // Both copies are made before the constructor's body runs, so they hold the callbacks that it
  // replaces.
  const decltype(performExchange) exchangeBefore = performExchange;
  const ApiCallbacks callbacksBefore = apiCallbacks;
};

TEST_F(UserLogin, ContinuesWhereThePlayerStopped) {
  // The step matters in state 1 alone: 123 leads to its battle, 131 and 150 to the gacha, 160 to
  // the home screen. An unknown step such as 145 ends at the title with an error.
  const struct {
    int state, step;
    std::string expected;
  } cases[] = {{2, 170, "Home"},
               {1, 160, "Home"},
               {1, 123, "Battle 123"},
               {1, 131, "GachaTop 1"},
               {1, 150, "GachaTop 1"},
               {1, 145, "[未知のcaseです。 case 145] Title"},
               {0, 110, "[ユーザ登録の名前入力がチュートリアル扱いなのでここに来るはずがない] Title"}};
  for (auto& one : cases) {
    change = [&](const std::string& path, HttpReply& reply) {
      if (path != "/account/login") return;
      // Relies on a new account having state 1 and step 110, since the replacement looks for
      // exactly this text.
      reply.body = ReplaceAll(reply.body, R"("tutorial_state":1)", R"("tutorial_state":)" + std::to_string(one.state));
      reply.body = ReplaceAll(reply.body, R"("tutorial_id":110)", R"("tutorial_id":)" + std::to_string(one.step));
    };
    EXPECT_EQ(Login(), one.expected);
  }
}

TEST_F(UserLogin, LeadsBackToTheTitleWhereverItFails) {
  // In the order of the list, the last request fails after a successful /account/login, so even
  // then the received user data must not be stored.
  for (const char* failing : {"/app/get_server_info", "/app/get_master_data", "/files/Assets/catalog.txt",
                              "/files/Media/MediaAsset.csv", "/app/make_session", "/account/login", "/vuvo/get_user_agits"}) {
    change = [&](const std::string& path, HttpReply& reply) {
      if (path == failing) reply = {.status = 404, .error = "refused"};
    };
    const std::string told = Login();
    EXPECT_NE(told.find("sorry"), told.npos) << failing << ": " << told;
    EXPECT_EQ(GameManager::GetCurrentSceneName(), ::SceneName::Title) << failing;
  }
  EXPECT_EQ(*Model::GetDataStore<Model::UserDataStore>().TutorialState, Model::AppConst::TutorialState::Initial)
      << "an incomplete login changes no data";
}
