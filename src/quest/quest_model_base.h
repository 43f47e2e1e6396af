#pragma once
#include "calls/network_model_base.h"
#include "quest/quest.h"

namespace Server::Models { struct GetEventRankingsResponse; }

namespace Velnor {

// What the server has made of a battle, alike for all kinds of quests.
struct SavedQuest {
  bool IsFirstClear = false, IsAllDifficultyClear = false;
  int ClearRankId = 0, EventPoint = 0;
  std::optional<int> ReleasedSeasonId, ReleasedChapterId, ReleasedEpisodeId;
  std::vector<CommonItem> Drops;
  std::vector<CommonItem> EventRewards;  // that its points have reached
};

struct SkippedQuest {
  std::vector<std::vector<CommonItem>> Drops;  // by round
  int EventPoint = 0;
  std::vector<CommonItem> EventRewards;  // that the points have reached
};

struct ScenarioResult {
  std::optional<int> ReleasedSeasonId, ReleasedChapterId;
};

// Starts, saves and skips quests of every kind. After a failure the player has been told.
class QuestModelBase : public NetworkModelBase {
 public:
  Task<BattleStartResultData> RequestStartBattle(QuestOrigin origin, int deckIndex);  // each retry, too
  Task<std::optional<SavedQuest>> RequestSave(QuestOrigin origin, int64_t transactionId, Models::QuestBattleResult result);
  Task<std::optional<SkippedQuest>> RequestSkipBattle(QuestOrigin origin, int deckIndex, int count, int actionPoint);
  Task<std::optional<ScenarioResult>> RequestReadFinishScenario(int episodeId);
  Task<bool> RequestReadFinishEventScenario(int episodeId);
  // What runs at the moment. After a failure the stores hold what was known before.
  Task<bool> RequestGetUserEvents();
  Task<> UpdateEventList();  // with their missions
  Task<bool> RequestGetUserAdventQuests();
  Task<bool> RequestGetUserDailyQuests();
  Task<std::optional<Models::GetEventRankingsResponse>> RequestGetEventRankings(int scheduleId);
  // Whether stamina came back. An item is used for it, or rubies and crystals.
  Task<bool> RequestUseItem(UserItemId userItemId, int count);
  Task<bool> RequestRecoverActionPoint();

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;

 private:
  template <class Request, class Response>
  Task<BattleStartResultData> Start(Request request, Server::Endpoint<Request, Response> call, int64_t Response::*transactionId);
  template <class Request, class Response>
  Task<std::optional<SavedQuest>> Save(Request request, Server::Endpoint<Request, Response> call);
  template <class Request, class Response>
  Task<std::optional<SkippedQuest>> Skip(Request request, Server::Endpoint<Request, Response> call);
  Task<> RefreshMissions();
};

}  // namespace Velnor
