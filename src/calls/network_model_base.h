#pragma once
#include "common/constants/tutorial.h"
#include "common/typed_id.h"
#include "common/velnor.h"
#include "engine/core/clock.h"
#include "net/endpoint.h"
#include "net/records.h"

enum class SceneName : int;

namespace Server::Const::MasterConst {
// whether the store has a newer client
CONSTANTS(ClientUpdateType, None = 0, Optional = 1, Require = 2)
}  // namespace Server::Const::MasterConst

namespace Velnor {

namespace Models = Server::Models;

// A row of the error messages, ready to be shown.
struct ApiErrorNotice {
  std::string Title, Message, DialogSize, ActionType;
  static std::optional<ApiErrorNotice> Find(int errorCode);  // the downloaded ones first, then those that ship with the game
};

// What a player sees of a call, and what of the game it needs. Tests put their own here.
struct CallStage {
  std::function<Subscription(bool isNowLoading)> cover;  // the screen, as long as it is held
  std::function<Task<bool>(ApiErrorNotice)> ask;         // whether the player presses the button that tries again
  std::function<void(SceneName)> changeScene;
  std::function<Task<int>(std::string masterCryptoKey)> setupMasterData;  // 0, or the error code
  std::function<Task<bool>()> prepareDownloads;  // finds out what assets and media there are
};
extern CallStage callStage;

// The answer of a successful call, or nothing that a screen should use: by then the player has been told.
//   if (const auto reply = co_await CallApi(Server::Home::HomeGetHomeInfoPost)) counts.Set(reply->NoticeCount);
template <class T>
struct ApiReply : Server::ApiResponse<T> {
  bool isSuccess = false;
  explicit operator bool() const { return isSuccess; }
  const T* operator->() const { return &*this->Data; }
};

// The base of every model that talks to the server.
class NetworkModelBase : public Orsik::ModelBase {
 public:
  enum class ReactionType { None, MoveTitle, MoveHome, Retry, MoveAdvent };

  struct ServerInfo {
    int ResultCode = 0;
    std::string MasterCryptoKey{};
    Server::Const::MasterConst::ClientUpdateType UpdateType{};
  };
  // The first call of a run. It ends the session, and follows the server to the address that it names.
  Task<ServerInfo> RequestGetServerInfo(std::string uuid, int userId);
  // Everything that a player needs and the client doesn't bring: whether it is there now.
  Task<bool> SetupRemoteData(std::string uuid, int userId);
  // How far the player has come in the tutorial.
  Task<ApiReply<Models::RecoverActionPointResponse>> RequestSaveTutorial(Server::Const::MasterConst::TutorialId step,
                                                                         bool isNowLoading = true);

  // A failed call has led to the title, and none has succeeded since: what a screen would save on its way out would only fail as well.
  static bool IsLedToTitle() { return isLedToTitle; }

  void SetSceneEnterDate();                    // the day counts as that of the entrance
  Task<bool> CheckChangeDate(SceneName back);  // whether a new day has begun; then the player is told, and led there

  // What a reply says about the player's things, for the stores. What it doesn't bring, null or absent, stays as it is; an empty list
  // is an answer.
  void UpdateUser(const Models::Record<Models::User>& user);
  void UpdateUserDecks(const Models::List<Models::UserDeck>& decks);
  void UpdateUserItems(const Models::List<Models::UserItem>& items, bool isLogin = false);
  void UpdateUserMissionLists(const Models::List<Models::UserMissionList>& missions);
  void UpdateUserCategoryMissionAllClears(const Models::List<Models::UserCategoryMissionAllClear>& allClears);
  void UpdateCharacterCharacterVuvoSettings(const Models::List<Models::UserCharacterVuvoSetting>& residents);
  void RemoveCharacterCharacterVuvoSettings(const std::vector<int>& personIds);

  // What makes characters stronger or weaker: their battle powers are computed anew once, when the model goes.
  void UpdateUserCharacters(const Models::List<Models::UserCharacter>& characters);
  void RemoveUserCharacters(const std::vector<UserCharacterId>& ids);  // and what they wore is free
  void UpdateUserStills(const Models::List<Models::UserStill>& stills);
  void RemoveUserStills(const std::vector<UserStillId>& ids);
  void UpdateUserSkills(const Models::List<Models::UserSkill>& skills);
  void UpdateUserPersons(const Models::List<Models::UserPerson>& persons);
  void UpdateUserInteriors(const Models::List<Models::UserInterior>& interiors);
  void UpdateUserGalleryBonuses(const Models::List<Models::UserGalleryBonus>& bonuses);
  void UpdateUserVipEffects(const Models::List<Models::UserVipEffect>& effects);
  void UpdateGachas(const Models::List<Models::Gacha>& gachas);
  void UpdateEvents(const Models::List<Models::EventQuestSchedule>& schedules, const Models::List<Models::EventQuestEpisode>& episodes);
  void UpdateAdvents(const Models::List<Models::AdventSchedule>& schedules, const Models::List<Models::AdventQuest>& quests);
  void UpdateDailyQuests(const Models::List<Models::UserDailyQuestSchedule>& schedules, const Models::List<Models::UserDailyQuest>& quests);
  // The player and all of his things that a reply brings.
  template <class Reply>
  void UpdateHoldings(const Reply& reply) {
    if constexpr (requires { reply.User; }) UpdateUser(reply.User);
    if constexpr (requires { reply.UserPersons; }) UpdateUserPersons(reply.UserPersons);
    if constexpr (requires { reply.UserStills; }) UpdateUserStills(reply.UserStills);
    if constexpr (requires { reply.UserSkills; }) UpdateUserSkills(reply.UserSkills);
    if constexpr (requires { reply.UserCharacters; }) UpdateUserCharacters(reply.UserCharacters);
    if constexpr (requires { reply.UserItems; }) UpdateUserItems(reply.UserItems);
    if constexpr (requires { reply.UserInteriors; }) UpdateUserInteriors(reply.UserInteriors);
    if constexpr (requires { reply.UserGalleryBonuses; }) UpdateUserGalleryBonuses(reply.UserGalleryBonuses);
    if constexpr (requires { reply.UserVipEffects; }) UpdateUserVipEffects(reply.UserVipEffects);
  }
  // What runs at the moment, as a reply tells it.
  template <class Reply>
  void UpdateSchedules(const Reply& reply) {
    if constexpr (requires { reply.Gachas; }) UpdateGachas(reply.Gachas);
    if constexpr (requires { reply.EventQuestEpisodes; }) UpdateEvents(reply.EventQuestSchedules, reply.EventQuestEpisodes);
    if constexpr (requires { reply.AdventQuests; }) UpdateAdvents(reply.AdventSchedules, reply.AdventQuests);
    if constexpr (requires { reply.UserDailyQuests; }) UpdateDailyQuests(reply.UserDailyQuestSchedules, reply.UserDailyQuests);
  }
  void CalcBattlePowers();  // now, if anything asks for it
  void OnDestroy() override;

 protected:
  // Covers the screen, tries again what may work a moment later, and tells the player of what doesn't.
  template <class Request, class Response>
  Task<ApiReply<Response>> CallApi(Request request, Server::Endpoint<Request, Response> call, bool isNowLoading = true) {
    const auto [reply, isSuccess] = co_await Send(call.With(request), call.isTrade, isNowLoading);
    if (!isSuccess && call.failure) LogError(call.failure);
    co_return ApiReply<Response>{reply.template As<Response>(), isSuccess};
  }
  template <class Response>
  Task<ApiReply<Response>> CallApi(Server::Endpoint<Server::ApiModel, Response> call, bool isNowLoading = true) {
    return CallApi(Server::ApiModel(), call, isNowLoading);
  }

  // What follows, and whether the screen may use the reply. A model that answers some result codes itself names them in
  // ignoreResultCodes, and passes on only the others.
  using Checked = std::pair<ReactionType, bool>;
  virtual Task<Checked> CheckResponse(Server::ApiResponse<> response);
  virtual Task<ReactionType> ShowApiErrorDialog(ApiErrorNotice message);
  Task<ReactionType> ShowApiErrorDialog(int errorCode);
  static void React(ReactionType reaction);  // a change of the screen, if that follows

  // What was paid for is shown, or the title is, and the login then tells what the player owns.
  //   if (!reply || !HasCome(reply->UserSkill)) co_return false;
  static bool HasCome(const auto& bought) {
    bool hasCome;
    if constexpr (requires { bought.empty(); }) hasCome = !bought.empty();
    else hasCome = bool(bought);
    if (!hasCome) React(ReactionType::MoveTitle);
    return hasCome;
  }

  std::vector<int> ignoreResultCodes;

 private:
  static inline bool isLedToTitle = false;
  bool needCalc = false;
  DateTime sceneEnterDateTime;
  static bool MayWorkLater(const Server::ApiResponse<>& response);
  Task<std::pair<Orsik::Network::Reply, bool>> Send(Orsik::Network::Call call, bool isTrade, bool isNowLoading);
  Task<Checked> Finish(Server::ApiResponse<> response);
  Task<int> RequestGetRemoteData(std::string masterCryptoKey);  // 0, or the error code
};

}  // namespace Velnor
