#pragma once
#include "common/constants/missions.h"
#include "datastore/data_store.h"
#include "engine/base/dictionary.h"
#include "masterdata/table.h"
#include "masterdata/tables/missions.h"
#include "net/records.h"

namespace Velnor::Model::Mission {

AppConst::MissionState ToMissionState(int serverState);  // the server's states start at 0, for Challenge

// Mission with the player's progress.
struct MissionData {
  int64_t Id = 0;
  int MissionListId = 0, AchievementCount = 0;
  ServerConst::MissionCategory Category{};
  AppConst::MissionState nowMissionState{};
  DateTime StartAt, EndAt;

  explicit MissionData(const UserMissionList& record);
  void ResetMissionState(int addDays);
};

// Reward for completing all missions of a category.
struct CategoryMissionData {
  int64_t Id = 0;
  ServerConst::MissionCategory MissionCategoryKind{};
  AppConst::MissionState NowMissionState{};
  DateTime StartAt, EndAt;

  explicit CategoryMissionData(const UserCategoryMissionAllClear& record);
};

class MissionDataStore final : public DataStoreBase {
 public:
  MissionDataStore();

  Dictionary<int64_t, std::shared_ptr<MissionData>> Dict;

  void Set(const std::vector<UserMissionList>& userMissionLists);
  void Apply(const std::vector<UserMissionList>& userMissionLists);
  std::optional<DateTime> GetMissionEndAt(ServerConst::MissionCategory category) const;
  DateTime GetDailyMissionEndAt() const;
  DateTime GetWeeklyMissionEndAt() const;

  // Restart the missions of a day or week that ends while the mission screen is open.
  void ResetAllDailyMissionState() { ResetAllMissionState(ServerConst::MissionCategory::Daily, 1); }
  void ResetAllWeeklyMissionState() { ResetAllMissionState(ServerConst::MissionCategory::Weekly, 7); }
  void ResetAllMissionState(ServerConst::MissionCategory category, int addDays);

  // Missions of this event whose reward can be received.
  std::vector<std::shared_ptr<MissionData>> GetReceiveableEventMissions(int eventQuestScheduleId) const;
};

class CategoryMissionDataStore final : public DataStoreBase {
 public:
  CategoryMissionDataStore();

  Dictionary<int64_t, std::shared_ptr<CategoryMissionData>> Dict;

  void Set(const std::vector<UserCategoryMissionAllClear>& userCategoryMissionAllClears);
  void Apply(const std::vector<UserCategoryMissionAllClear>& userCategoryMissionAllClears);
};

// Lookups in the master tables.
namespace MissionListsExtensions {
ServerConst::MissionCategory GetMissionCategory(int missionListId);
int GetAchievementMaxCount(const MasterData::MissionListT& row);  // count that completes the mission
}  // namespace MissionListsExtensions
namespace MissionRewardsExtensions {
std::vector<const MasterData::MissionRewardT*> FindMissionRewardList(int missionListId);
}  // namespace MissionRewardsExtensions
namespace MissionCategoryRewardsExtensions {
const MasterData::MissionCategoryRewardT& FindMissionCategoryReward(ServerConst::MissionCategory category);
}  // namespace MissionCategoryRewardsExtensions

}  // namespace Velnor::Model::Mission
