#include "home/routes.h"

#include "character/character_select.h"
#include "common/date_time_utility.h"
#include "common/game_constants.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "engine/scene/scenes.h"
#include "masterdata/master_data_manager.h"
#include "quest/quest.h"
#include "shop/crystal_shop.h"

namespace Velnor {

using Model::GetDataStore;
using Number = Server::Const::MasterConst::SceneNumber;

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

// The list of a daily quest as long as it can be played today, else none.
static std::optional<QuestOrigin> DailyOrigin(int questId) {
  const auto& store = GetDataStore<Model::DailyQuestDataStore>();
  const auto today = DateTimeUtility::GetDayOfWeek(GetDataStore<Model::ApiAccessDataStore>().ServerDateTime->Now());
  const auto* quest = store.Quests->Find(MasterDailyQuestId(questId));
  const auto* found = quest ? store.Schedules->Find(MasterDailyQuestScheduleId((*quest)->DailyQuestScheduleId)) : nullptr;
  if (!found) return {};
  const Model::ScheduleData& schedule = **found;
  const int opened = store.GetOtherDayOfWeekTotalPlayCount(today) + store.GetTotalRetryReaminingCountAtOtherDayOfWeek(today);
  const bool isPlayable =
      schedule.IsOfOtherDay(today)
          ? opened < Constants::GetInt("DAILY_QUEST_MAX_UNLOCK") && schedule.PaidPlayCount < Constants::GetInt("DAILY_QUEST_UNLOCK_COUNT")
          : schedule.FreePlayCount() < schedule.FreePlayCountMax() || schedule.PaidPlayCount < schedule.PaidPlayCountMax();
  if (!isPlayable) return {};
  return QuestOrigin{.Type = AppConst::QuestType::DailyQuestStory, .ScheduleId = schedule.Id, .DayOfWeek = today};
}

// What isn't there, or can't be played today, leaves the player before its list.
static void GoToListOr(Number otherwise, const std::optional<QuestOrigin>& origin) {
  if (origin) GoToList(*origin);
  else ChangeSceneDefault(otherwise);
}

Task<bool> ChangeSceneFromNumber(Number sceneNumber, int referenceId) {
  switch (sceneNumber) {
    case Number::Shop: co_await ShowCrystalShop(); co_return false;
    case Number::StoryQuestEpisode: GoToListOr(Number::StoryQuestSeason, StoryOrigin(referenceId)); co_return true;
    case Number::AdventDifficulty: GoToListOr(Number::Advent, AdventOrigin(referenceId)); co_return true;
    case Number::DailyDifficulty: GoToListOr(Number::Daily, DailyOrigin(referenceId)); co_return true;
    default:
      ChangeSceneDefault(sceneNumber);
      co_return Scenes::Exists(NameOf(SceneNumberExtensions::ToSceneName(sceneNumber)));
  }
}

}  // namespace Velnor
