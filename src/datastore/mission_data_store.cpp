/*
 * Turns the server's records of missions and of category rewards into objects kept by record id,
 * and looks up what belongs to them in the master tables. In both stores Set() empties the
 * dictionary and then goes through Apply(), so full and partial updates share Merge(). The queries
 * walk the loaded missions, so they reflect what was last set or applied, including resets made
 * locally.
 */
#include "datastore/mission_data_store.h"

#include "engine/base/format.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Model::Mission {

CategoryMissionDataStore::CategoryMissionDataStore() = default;
MissionDataStore::MissionDataStore() = default;

using MasterDataManager::Get;

AppConst::MissionState ToMissionState(int serverState) {
  // Server states 0, 1 and 2 become 1, 2 and 3. Other numbers throw, which during a merge drops
  // that record alone.
  if (serverState < 0 || serverState > 2) throw OutOfRange(Format("未知のcaseです。 case value = {0}", serverState));
  return static_cast<AppConst::MissionState>(serverState + 1);
}

// The category comes from the master table by MissionListId, so the tables must be loaded before
// missions are built.
MissionData::MissionData(const UserMissionList& record)
    : Id(record.Id), MissionListId(record.MissionListId), AchievementCount(record.Count),
      Category(MissionListsExtensions::GetMissionCategory(record.MissionListId)), nowMissionState(ToMissionState(record.State)),
      StartAt(record.StartAt), EndAt(record.EndAt) {}

void MissionData::ResetMissionState(int addDays) {
  nowMissionState = AppConst::MissionState::Challenge;
  // Shifts the period by whole days instead of starting from the current time, so the hour of the
  // change stays the same.
  StartAt = StartAt.AddDays(addDays);
  EndAt = EndAt.AddDays(addDays);
}

CategoryMissionData::CategoryMissionData(const UserCategoryMissionAllClear& record)
    : Id(record.Id), MissionCategoryKind(static_cast<ServerConst::MissionCategory>(record.Category)),
      NowMissionState(ToMissionState(record.State)), StartAt(record.StartAt), EndAt(record.EndAt) {}

// Adds or replaces records by id. Invalid ones are logged and skipped.
static void Merge(auto& dict, auto& records) {
  using Data = typename std::remove_cvref_t<decltype(dict)>::value_type::second_type::element_type;
  // The right side is evaluated before dict[record.Id], so a constructor that throws leaves no
  // empty entry behind. A replaced mission is a new object: pointers taken earlier keep the old
  // state.
  for (auto& record : records) LogExceptions([&] { dict[record.Id] = std::make_shared<Data>(record); });
}

void MissionDataStore::Set(const std::vector<UserMissionList>& userMissionLists) {
  Dict.clear();
  Apply(userMissionLists);
}
void MissionDataStore::Apply(const std::vector<UserMissionList>& changed) { Merge(Dict, changed); }

void CategoryMissionDataStore::Set(const std::vector<UserCategoryMissionAllClear>& userCategoryMissionAllClears) {
  Dict.clear();
  Apply(userCategoryMissionAllClears);
}
void CategoryMissionDataStore::Apply(const std::vector<UserCategoryMissionAllClear>& changed) { Merge(Dict, changed); }

std::optional<DateTime> MissionDataStore::GetMissionEndAt(ServerConst::MissionCategory category) const {
  // Takes the first match, which suits categories whose missions end together.
  for (auto& [id, mission] : Dict)
    if (mission->Category == category) return mission->EndAt;
  return {};
}

DateTime MissionDataStore::GetDailyMissionEndAt() const {
  if (const auto end = GetMissionEndAt(ServerConst::MissionCategory::Daily)) return *end;
  throw InvalidOperation("the Daily mission is not found.");
}

DateTime MissionDataStore::GetWeeklyMissionEndAt() const {
  if (const auto end = GetMissionEndAt(ServerConst::MissionCategory::Weekly)) return *end;
  throw InvalidOperation("the Weekly mission is not found.");
}

void MissionDataStore::ResetAllMissionState(ServerConst::MissionCategory category, int addDays) {
  // Changes the objects in place, so other holders of them see the restart.
  for (auto& [id, mission] : Dict)
    if (mission->Category == category) mission->ResetMissionState(addDays);
}

std::vector<std::shared_ptr<MissionData>> MissionDataStore::GetReceiveableEventMissions(int eventQuestScheduleId) const {
  std::vector<std::shared_ptr<MissionData>> found;
  for (auto& [id, mission] : Dict) {
    // Checked first, as it needs no table lookups.
    if (mission->nowMissionState != AppConst::MissionState::Clear) continue;
    const auto list = Get<MasterData::MissionLists>().ListByKey(mission->MissionListId);
    // Value1 can mean something else for other missions, so an equal number isn't enough: the
    // category must be Event too.
    if (list->Value1 == eventQuestScheduleId &&
        Get<MasterData::Missions>().ListByKey(list->MissionId)->Category == AppConst::MissionCategory::Event)
      found.push_back(mission);
  }
  return found;
}

ServerConst::MissionCategory MissionListsExtensions::GetMissionCategory(int missionListId) {
  return static_cast<ServerConst::MissionCategory>(Get<MasterData::MissionLists>().ListByKey(missionListId)->Category);
}

// The required count is the last of Value1 to Value3 that isn't 0; those before it specify the target, e.g. a character. Missions to clear
// an episode require one clear.
int MissionListsExtensions::GetAchievementMaxCount(const MasterData::MissionListT& row) {
  using Kind = AppConst::MissionSubCategory;
  const int kind = Get<MasterData::Missions>().ListByKey(row.MissionId)->SubCategory;
  // Together with the checks below, this keeps the result at 1 or more.
  if (kind == Kind::NormalEpisodeClear || kind == Kind::HardEpisodeClear || kind == Kind::VeryHardEpisodeClear || row.Value1 < 1) return 1;
  // Values 1012, 5 and 0 give 5; values 30, 0 and 0 give 30.
  return row.Value3 > 0 ? row.Value3 : row.Value2 > 0 ? row.Value2 : row.Value1;
}

std::vector<const MasterData::MissionRewardT*> MissionRewardsExtensions::FindMissionRewardList(int missionListId) {
  return Get<MasterData::MissionRewards>().FindAll(&MasterData::MissionRewardT::MissionListId, missionListId);
}

const MasterData::MissionCategoryRewardT& MissionCategoryRewardsExtensions::FindMissionCategoryReward(
    ServerConst::MissionCategory category) {
  const auto found = Get<MasterData::MissionCategoryRewards>().FindAll(&MasterData::MissionCategoryRewardT::Category, category);
  // A category must have exactly one row; duplicates are reported apart from a missing row.
  if (found.size() > 1) throw InvalidOperation("対象のデータが複数見つかりました。");
  if (found.empty()) throw InvalidOperation("対象のデータが見つかりませんでした。");
  return *found[0];
}

}  // namespace Velnor::Model::Mission
