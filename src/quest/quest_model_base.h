#pragma once
#include "calls/network_model_base.h"
#include "quest/quest.h"

namespace Server::Models { struct GetEventRankingsResponse; }

namespace Velnor {

// Response to a saved battle, in the same form for all quest types.
struct SavedQuest {
  bool IsFirstClear = false, IsAllDifficultyClear = false;
  int ClearRankId = 0, EventPoint = 0;
  std::optional<int> ReleasedSeasonId, ReleasedChapterId, ReleasedEpisodeId;
  std::vector<CommonItem> Drops;
  std::vector<CommonItem> EventRewards;  // unlocked by event points
};

struct SkippedQuest {
  std::vector<std::vector<CommonItem>> Drops;  // by round
  int EventPoint = 0;
  std::vector<CommonItem> EventRewards;  // unlocked by event points
};

struct ScenarioResult {
  std::optional<int> ReleasedSeasonId, ReleasedChapterId;
};

// Requests for quests of all types. If one fails, the player has already seen the error.
class QuestModelBase : public NetworkModelBase {
 public:
  Task<BattleStartResultData> RequestStartBattle(QuestOrigin origin, int deckIndex);  // also when a battle is repeated
  Task<std::optional<SavedQuest>> RequestSave(QuestOrigin origin, int64_t transactionId, Models::QuestBattleResult result);
  Task<std::optional<SkippedQuest>> RequestSkipBattle(QuestOrigin origin, int deckIndex, int count, int actionPoint);
  Task<std::optional<ScenarioResult>> RequestReadFinishScenario(int episodeId);
  Task<bool> RequestReadFinishEventScenario(int episodeId);
  // Load the current events and quests into the data stores, which keep their contents if the request fails.
  Task<bool> RequestGetUserEvents();
  Task<> UpdateEventList();  // events and missions
  Task<bool> RequestGetUserAdventQuests();
  Task<bool> RequestGetUserDailyQuests();
  Task<std::optional<Models::GetEventRankingsResponse>> RequestGetEventRankings(int scheduleId);
  // Restore stamina with an item, or for rubies and crystals. Return whether that succeeded.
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
