#pragma once
#include "common/constants/tutorial.h"
#include "common/typed_id.h"
#include "common/velnor.h"
#include "engine/core/clock.h"
#include "net/endpoint.h"
#include "net/records.h"

enum class SceneName : int;

namespace Server::Const::MasterConst {
// State of the client: up to date, optional update, required update.
CONSTANTS(ClientUpdateType, None = 0, Optional = 1, Require = 2)
}  // namespace Server::Const::MasterConst

namespace Velnor {

namespace Models = Server::Models;

// Error message for the player, from the master tables.
struct ApiErrorNotice {
  std::string Title, Message, DialogSize, ActionType;
  static std::optional<ApiErrorNotice> Find(int errorCode);  // prefers the downloaded table to the shipped one
};

// Callbacks that connect API calls to the UI and the game: blocking overlay, retry prompt, scene change. Tests replace them.
struct ApiCallbacks {
  std::function<Subscription(bool isNowLoading)> cover;  // blocks the screen as long as the result exists
  std::function<Task<bool>(ApiErrorNotice)> ask;         // shows the error; returns whether the player chose to retry
  std::function<void(SceneName)> changeScene;
  std::function<Task<int>(std::string masterCryptoKey)> setupMasterData;  // returns 0 or an error code
  std::function<Task<bool>()> prepareDownloads;  // updates the lists of downloadable assets and media
};
extern ApiCallbacks apiCallbacks;

// Response of an API call. If it converts to false, the call has failed, and the player has already seen the error.
//   if (const auto reply = co_await CallApi(Server::Home::HomeGetHomeInfoPost)) counts.Set(reply->NoticeCount);
template <class T>
struct ApiReply : Server::ApiResponse<T> {
  bool isSuccess = false;
  explicit operator bool() const { return isSuccess; }
  const T* operator->() const { return &*this->Data; }
};

// Base of all models that call the server.
class NetworkModelBase : public Orsik::ModelBase {
 public:
  enum class ReactionType { None, MoveTitle, MoveHome, Retry, MoveAdvent };

  struct ServerInfo {
    int ResultCode = 0;
    std::string MasterCryptoKey{};
    Server::Const::MasterConst::ClientUpdateType UpdateType{};
  };
  // First call before a login. Ends the current session, and follows redirects to another server.
  Task<ServerInfo> RequestGetServerInfo(std::string uuid, int userId);
  // Loads the master data and the lists of downloadable files. Returns whether that succeeded.
  Task<bool> SetupRemoteData(std::string uuid, int userId);
  // Saves the player's progress in the tutorial.
  Task<ApiReply<Models::RecoverActionPointResponse>> RequestSaveTutorial(Server::Const::MasterConst::TutorialId step,
                                                                         bool isNowLoading = true);

  // True from a failed call that returns to the title screen until the next successful one. During that time, screens don't save on
  // exit, since that would fail too.
  static bool IsReturningToTitle() { return isReturningToTitle; }

  void SetSceneEnterDate();                    // stores the current day for CheckChangeDate()
  Task<bool> CheckChangeDate(SceneName back);  // on a later day: notifies the player, opens `back` and returns true

  // Update the data stores from a response. Null or missing records leave a store unchanged. An empty list clears missions, gachas, events
  // and advents, but changes nothing else, since the other lists contain only changed records.
  void UpdateUser(const Models::Record<Models::User>& user);
  void UpdateUserDecks(const Models::List<Models::UserDeck>& decks);
  void UpdateUserItems(const Models::List<Models::UserItem>& items, bool isLogin = false);
  void UpdateUserMissionLists(const Models::List<Models::UserMissionList>& missions);
  void UpdateUserCategoryMissionAllClears(const Models::List<Models::UserCategoryMissionAllClear>& allClears);
  void UpdateCharacterCharacterVuvoSettings(const Models::List<Models::UserCharacterVuvoSetting>& residents);
  void RemoveCharacterCharacterVuvoSettings(const std::vector<int>& personIds);

  // These change the battle power of characters. It is recalculated only once, when the model is destroyed.
  void UpdateUserCharacters(const Models::List<Models::UserCharacter>& characters);
  void RemoveUserCharacters(const std::vector<UserCharacterId>& ids);  // also unequips their stills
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
  // Updates the player and his possessions from all records that the response has.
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
  // Updates gachas, events, advents and daily quests.
  template <class Reply>
  void UpdateSchedules(const Reply& reply) {
    if constexpr (requires { reply.Gachas; }) UpdateGachas(reply.Gachas);
    if constexpr (requires { reply.EventQuestEpisodes; }) UpdateEvents(reply.EventQuestSchedules, reply.EventQuestEpisodes);
    if constexpr (requires { reply.AdventQuests; }) UpdateAdvents(reply.AdventSchedules, reply.AdventQuests);
    if constexpr (requires { reply.UserDailyQuests; }) UpdateDailyQuests(reply.UserDailyQuestSchedules, reply.UserDailyQuests);
  }
  void CalcBattlePowers();  // recalculates immediately, if necessary
  void OnDestroy() override;

 protected:
  // Calls the server while the screen is blocked. Retries temporary failures, and shows all others to the player.
  template <class Request, class Response>
  Task<ApiReply<Response>> CallApi(Request request, Server::Endpoint<Request, Response> call, bool isNowLoading = true) {
    const auto [reply, isSuccess] = co_await Send(call.With(request), call.isTransaction, isNowLoading);
    if (!isSuccess && call.failure) LogError(call.failure);
    co_return ApiReply<Response>{reply.template As<Response>(), isSuccess};
  }
  template <class Response>
  Task<ApiReply<Response>> CallApi(Server::Endpoint<Server::ApiModel, Response> call, bool isNowLoading = true) {
    return CallApi(Server::ApiModel(), call, isNowLoading);
  }

  // Reaction to a response, and whether the caller may use its data. A model that handles some result codes itself lists them in
  // ignoreResultCodes and overrides CheckResponse(). The override calls the base version only for all other codes.
  using Checked = std::pair<ReactionType, bool>;
  virtual Task<Checked> CheckResponse(Server::ApiResponse<> response);
  virtual Task<ReactionType> ShowApiErrorDialog(ApiErrorNotice message);
  Task<ReactionType> ShowApiErrorDialog(int errorCode);
  static void React(ReactionType reaction);  // changes the screen, if the reaction requires it

  // Returns whether a response contains what the player paid for. If not, opens the title screen: the next login loads the actual state.
  //   if (!reply || !EnsureDelivered(reply->UserSkill)) co_return false;
  static bool EnsureDelivered(const auto& bought) {
    bool isDelivered;
    if constexpr (requires { bought.empty(); }) isDelivered = !bought.empty();
    else isDelivered = bool(bought);
    if (!isDelivered) React(ReactionType::MoveTitle);
    return isDelivered;
  }

  std::vector<int> ignoreResultCodes;

 private:
  static inline bool isReturningToTitle = false;
  bool needCalc = false;
  DateTime sceneEnterDateTime;
  static bool IsTemporaryFailure(const Server::ApiResponse<>& response);
  Task<std::pair<Orsik::Network::Reply, bool>> Send(Orsik::Network::Call call, bool isTransaction, bool isNowLoading);
  Task<Checked> Finish(Server::ApiResponse<> response);
  Task<int> RequestGetRemoteData(std::string masterCryptoKey);  // returns 0 or an error code
};

}  // namespace Velnor
