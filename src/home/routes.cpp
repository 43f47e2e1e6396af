/*
 * Turns a scene number and a reference id into a scene change. ChangeSceneFromNumber picks the
 * meaning of the id from the scene number. For story, advent and daily quests a helper first looks
 * up the list that the quest belongs to, and GoToListOr opens that list or, without a result, a
 * more general screen. The helpers only read master data and the data stores, so quests not loaded
 * there count as missing.
 */
#include "home/routes.h"

#include "character/character_select.h"
#include "common/constants/missions.h"
#include "common/constants/quests.h"
#include "common/date_time_utility.h"
#include "core/game_manager.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "engine/scene/scenes.h"
#include "event/event_overview.h"
#include "gacha/gacha_top.h"
#include "masterdata/master_data_manager.h"
#include "mission/mission_top.h"
#include "quest/daily_plays.h"
#include "quest/quest.h"
#include "shop/shop.h"

namespace Velnor {

using Model::GetDataStore;
using Number = Server::Const::MasterConst::SceneNumber;

// For story quests the chapter id serves as the schedule id. The difficulty comes from the
// episode's own row, so the list opens on the matching one.
static std::optional<QuestOrigin> StoryOrigin(int episodeId) {
  const auto episode = MasterDataManager::Get<MasterData::QuestEpisodes>().ListByKey(episodeId);
  if (!episode) return {};
  return QuestOrigin{.ScheduleId = episode->QuestChapterId, .Difficulty = AppConst::Difficulty(episode->Difficulty)};
}

static std::optional<QuestOrigin> AdventOrigin(int questId) {
  const auto* quest = GetDataStore<Model::AdventQuestDataStore>().AdventQuestEpisodes->Find(questId);
  if (!quest) return {};
  return QuestOrigin{.Type = AppConst::QuestType::AdventQuestStory, .ScheduleId = quest->AdventScheduleId};
}

// Returns the list of a daily quest, or nothing if it can't be played today.
static std::optional<QuestOrigin> DailyOrigin(int questId) {
  const auto& store = GetDataStore<Model::DailyQuestDataStore>();
  const auto today = DateTimeUtility::GetDayOfWeek(Model::ServerNow());
  const auto* quest = store.Quests->Find(MasterDailyQuestId(questId));
  // The second lookup runs only if the first found the quest, so one null check on `found` covers
  // an unknown quest and an unknown schedule.
  const auto* found = quest ? store.Schedules->Find(MasterDailyQuestScheduleId((*quest)->DailyQuestScheduleId)) : nullptr;
  if (!found) return {};
  // A text here is the reason why the quest can't be played; empty means that it can. The same
  // `today` goes into the result, so check and list agree on the day.
  if (!DailyPlays::LimitOverText(**found, today).empty()) return {};
  return QuestOrigin{.Type = AppConst::QuestType::DailyQuestStory, .ScheduleId = (*found)->Id, .DayOfWeek = today};
}

// Arguments for the page of the event that an episode belongs to. It reloads the events first.
static EventOverviewArguments EventOf(int episodeId) {
  const auto* episode = GetDataStore<Model::EventQuestDataStore>().EventQuestEpisodes->Find(episodeId);
  // An unknown episode gives schedule id 0, and the page is opened all the same.
  return {episode ? episode->EventQuestScheduleId : 0, true};
}

// Opens the quest's list. If the quest is missing or can't be played today, opens the screen `otherwise`.
static void GoToListOr(Number otherwise, const std::optional<QuestOrigin>& origin) {
  if (origin) GoToList(*origin);
  else ChangeSceneDefault(otherwise);
}

Task<bool> ChangeSceneFromNumber(Number sceneNumber, int referenceId) {
  switch (sceneNumber) {
    case Number::Shop: GameManager::ChangeScene(SceneName::Shop, ShopArguments{MasterShopId(referenceId)}); co_return true;
    case Number::GachaTop: GameManager::ChangeScene(SceneName::GachaTop, GachaArguments{.GachaId = referenceId}); co_return true;
    case Number::StoryQuestEpisode: GoToListOr(Number::StoryQuestSeason, StoryOrigin(referenceId)); co_return true;
    case Number::EventOverview: GameManager::ChangeScene(SceneName::EventOverview, EventOf(referenceId)); co_return true;
    case Number::AdventDifficulty: GoToListOr(Number::Advent, AdventOrigin(referenceId)); co_return true;
    case Number::DailyDifficulty: GoToListOr(Number::Daily, DailyOrigin(referenceId)); co_return true;
    case Number::MissionTop:
      // A negative id becomes category 0, while 3 stays 3.
      GameManager::ChangeScene(SceneName::MissionTop,
                               MissionTopSceneArguments{Server::Const::ServerConst::MissionCategory(std::max(referenceId, 0))});
      co_return true;
    default:
      // Other scenes ignore `referenceId`. The change is requested first; the result then tells
      // whether a scene of that name exists.
      ChangeSceneDefault(sceneNumber);
      co_return Scenes::Exists(NameOf(SceneNumberExtensions::ToSceneName(sceneNumber)));
  }
}

}  // namespace Velnor
