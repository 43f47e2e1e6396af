/*
 * Turns the origin of a quest into one displayable Quest, whatever its type, and answers questions
 * about it: how many plays are left, whether it is open, which scene lists it and who its boss is.
 * FindQuest() picks a lookup by type; the lookup fetches the quest's row and the player's
 * progress, lets Describe() build the part that the types share, and then adds names and music
 * itself. Story quests come from the master tables, events and advents from records in the data
 * stores, and daily quests from both. No quest is cached, so a new call reflects the present
 * content of the stores.
 */
#include "quest/quest.h"

#include <map>

#include "battle/stage/stage_data.h"
#include "common/text_manager.h"
#include "core/game_manager.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/api_access_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/quest_data_store.h"
#include "dialog/result_dialogs.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/quests.h"
#include "media/sound_define.h"

namespace Velnor {

using namespace Model;
using MasterDataManager::Get;
using enum AppConst::QuestType;

namespace {

// The player's progress in one quest, reduced to a form that Describe() can use for the four
// types. The defaults stand for a hidden quest with no mission cleared.
struct Progress {
  AppConst::EpisodeState State = AppConst::EpisodeState::Hide;
  std::array<bool, 3> Missions{};
};

// A player has no record of a quest that was never reached. It then counts as Hide, or as Unlocked
// if the caller says that it has no predecessor; otherwise the first episode would look locked to
// a new player.
template <class Record>
Progress ReadProgress(const Record* record, bool isOpenFromStart = false) {
  if (!record) return {.State = isOpenFromStart ? AppConst::EpisodeState::Unlocked : AppConst::EpisodeState::Hide};
  int state = AppConst::EpisodeState::Hide;
  // Accepts records whose State is an optional as well as those with a plain value; the branch is
  // chosen at compile time. An empty optional falls back to Hide.
  if constexpr (requires { record->State.value_or(0); }) state = record->State.value_or(state);
  else state = record->State;
  return {AppConst::EpisodeState(state), {record->IsClearMission1 != 0, record->IsClearMission2 != 0, record->IsClearMission3 != 0}};
}

// Builds a Quest from a master row or a server record, which share their field names. `rewarded` and `dropped` are the members of rewards
// and drops that hold the id of their quest.
template <class Reward, class Drop>
Quest Describe(const auto& row, const Progress& progress, const auto& rewards, int32_t Reward::*rewarded, const auto& drops,
               int32_t Drop::*dropped) {
  // Season, chapter, name and number lie in different places for each type, so the callers fill
  // them in afterwards. BgmHome is just a starting value that the four callers replace.
  Quest quest{.StageName = row.StageName,
              .EnemyLevel = row.EnemyLevel,
              .TotalPower = row.TotalPower,
              .ActionPoint = row.ActionPoint,
              .ClearLimitTime = row.ClearLimitTime,
              .ListBgmCueId = int(BGMType::BgmHome),
              .StageBgmCueId = row.StageBgmCueId,
              .State = progress.State,
              .Difficulty = row.Difficulty};
  const int missions[] = {row.QuestMissionId1, row.QuestMissionId2, row.QuestMissionId3};
  const auto& cleared = progress.Missions;
  const bool isAllClear = cleared[0] && cleared[1] && cleared[2];
  // The rewards use these same numbers. Number 2, for example, takes its text from missions[1] and
  // its flag from cleared[1], while 0 and 99 have no mission row and so keep an empty description.
  for (const int number : {0, 1, 2, 3, 99}) {
    Quest::Mission mission{.Number = number};
    // The first clear has no flag of its own. It is derived from the state, which relies on the
    // states from Cleared onwards having the higher values.
    if (number == 0) mission.IsClear = progress.State >= AppConst::EpisodeState::Cleared;
    else if (number == 99) mission.IsClear = isAllClear;
    else {
      const auto master = Get<MasterData::QuestMissions>().ListByKey(missions[number - 1]);
      if (!master) continue;  // scenarios have no missions
      mission.Description = master->Description;
      mission.IsClear = cleared[number - 1];
    }
    // A mission without a matching reward stays in the list with a default Reward. If several
    // rewards match, the first one counts.
    const auto reward = std::ranges::find_if(rewards, [&](auto& one) { return one.*rewarded == row.Id && one.MissionNumber == number; });
    if (reward != rewards.end()) mission.Reward = ToItem(*reward);
    quest.Missions.push_back(std::move(mission));
  }

  // Sorts the drops by Sequence; drops with equal numbers keep their order from the table, since a
  // multimap inserts behind equal keys. Drops with a Sequence of 0 or less aren't shown.
  std::multimap<int, CommonItem> inOrder;
  for (auto& drop : drops)
    if (drop.*dropped == row.Id && drop.Sequence > 0) inOrder.emplace(drop.Sequence, ToItem(drop));
  for (auto& [sequence, drop] : inOrder) {
    // An item can be listed more than once, so it is shown just at its first position: sequences
    // 1, 2 and 3 with the items A, B and A give A, B.
    const auto isSame = [&](const CommonItem& one) { return one.CategoryId == drop.CategoryId && one.ReferenceId == drop.ReferenceId; };
    if (std::ranges::none_of(quest.Drops, isSame)) quest.Drops.push_back(drop);
  }
  return quest;
}

std::optional<Quest> FindStory(int questId) {
  const auto row = Get<MasterData::QuestEpisodes>().ListByKey(questId);
  if (!row) return {};
  // An episode that names no episode to unlock it is open from the start.
  const Progress progress = ReadProgress(GetDataStore<QuestDataStore>().Episodes->Find(questId), !row->UnlockQuestEpisodeId);
  Quest quest = Describe(*row, progress, Get<MasterData::QuestMissionRewards>(), &MasterData::QuestMissionRewardT::QuestEpisodeId,
                         Get<MasterData::QuestDropItems>(), &MasterData::QuestDropItemT::QuestEpisodeId);
  // The season and the chapter that the row refers to must be in the master tables, since both are
  // read without a test.
  const auto season = Get<MasterData::QuestSeasons>().ListByKey(row->QuestSeasonId);
  const auto chapter = Get<MasterData::QuestChapters>().ListByKey(row->QuestChapterId);
  quest.SeasonName = season->Name;
  quest.ListBgmCueId = season->BgmCueId;
  quest.ChapterName = chapter->Name;
  quest.ChapterNo = chapter->No;
  quest.Name = row->Name;
  quest.No = row->No;
  return quest;
}

// Returns a pointer into the given container, or null if the id isn't found. The pointer is valid
// only as long as the container keeps that element.
template <class Schedules>
const auto* FindSchedule(const Schedules& schedules, int id) {
  const auto found = std::ranges::find_if(schedules, [&](auto& one) { return one.Id == id; });
  return found == schedules.end() ? nullptr : &*found;
}

std::optional<Quest> FindEvent(int questId) {
  const auto& store = GetDataStore<EventQuestDataStore>();
  const auto* episode = store.EventQuestEpisodes->Find(questId);
  if (!episode) return {};
  const Progress progress = ReadProgress(store.UserEventQuestEpisodes->Find(questId), !episode->UnlockEventQuestEpisodeId);
  Quest quest = Describe(*episode, progress, *store.EventQuestMissionRewards,
                         &Server::Models::EventQuestMissionReward::EventQuestEpisodeId, *store.EventQuestDropItems,
                         &Server::Models::EventQuestDropItem::EventQuestEpisodeId);
  // A missing schedule leaves SeasonName empty, but the quest is still returned.
  if (const auto* schedule = FindSchedule(*store.EventQuestSchedules, episode->EventQuestScheduleId)) quest.SeasonName = schedule->Name;
  quest.Name = episode->Name;
  quest.No = episode->No;
  quest.ListBgmCueId = episode->QuestBgmCueId;
  return quest;
}

std::optional<Quest> FindDaily(int questId) {
  const auto* data = GetDataStore<DailyQuestDataStore>().Quests->Find(MasterDailyQuestId(questId));
  if (!data) return {};
  const QuestData& daily = **data;
  // Daily quests carry their state and mission flags in the stored quest itself, so ReadProgress()
  // isn't needed.
  Progress progress{daily.State};
  for (int i = 0; i < 3; ++i) progress.Missions[i] = daily.Missions[i].IsClear;
  // The cast presents the stored quest as its master row, from which Describe() takes the fields.
  Quest quest = Describe(static_cast<const MasterData::DailyQuestT&>(daily), progress, Get<MasterData::DailyQuestMissionRewards>(),
                         &MasterData::DailyQuestMissionRewardT::DailyQuestId, Get<MasterData::DailyQuestDropItems>(),
                         &MasterData::DailyQuestDropItemT::DailyQuestId);
  quest.ListBgmCueId = int(BGMType::BgmDaily);
  quest.Name = Get<MasterData::DailyQuestSchedules>().ListByKey(daily.DailyQuestScheduleId)->Name;
  return quest;
}

std::optional<Quest> FindAdvent(int questId) {
  const auto& store = GetDataStore<AdventQuestDataStore>();
  const auto* advent = store.AdventQuestEpisodes->Find(questId);
  if (!advent) return {};
  // No quest is reported as open from the start here: an advent quest without a record is Hide
  // even if it has no predecessor. The difficulty selection therefore checks the predecessor as
  // well before it masks a row.
  Quest quest = Describe(*advent, ReadProgress(store.Quests->Find(questId)), *store.AdventQuestMissionRewards,
                         &Server::Models::AdventQuestMissionReward::AdventQuestId, *store.AdventQuestDropItems,
                         &Server::Models::AdventQuestDropItem::AdventQuestId);
  quest.ListBgmCueId = int(BGMType::BgmDaily);
  if (const auto* schedule = store.AdventQuestSchedules->Find(advent->AdventScheduleId)) quest.Name = schedule->Name;
  return quest;
}

}  // namespace

std::string DifficultyName(int difficulty) { return Text("QUEST_DIFFICULTY_" + std::to_string(difficulty)); }

// Returns nothing if the id is unknown for that type, and throws if the type is none of the four.
std::optional<Quest> FindQuest(const QuestOrigin& origin) {
  switch (origin.Type) {
    case QuestStory: return FindStory(origin.QuestId);
    case EventQuestStory: return FindEvent(origin.QuestId);
    case DailyQuestStory: return FindDaily(origin.QuestId);
    case AdventQuestStory: return FindAdvent(origin.QuestId);
  }
  throw InvalidOperation("不正なcase文です。" + std::to_string(int(origin.Type)));
}

InvalidOperation MissingQuest(const QuestOrigin& origin) {
  const char* text = origin.Type == EventQuestStory    ? "エピソードリストからepisodeId:{0}の取得に失敗しました"
                     : origin.Type == AdventQuestStory ? "該当する降臨クエストマスタデータが見つかりません　ID：{0}"
                                                       : "[FAIL] クエストマスターデータから[クエストID:{0}]の取得に失敗しました";
  return InvalidOperation(Format(text, origin.QuestId));
}

std::optional<int> CountPlaysLeft(const QuestOrigin& origin) {
  if (origin.Type != DailyQuestStory) return {};
  // A schedule that isn't loaded counts as having 0 plays left, not as unlimited.
  const auto* schedule = GetDataStore<DailyQuestDataStore>().Schedules->Find(MasterDailyQuestScheduleId(origin.ScheduleId));
  return schedule ? (*schedule)->CountPlaysLeft(origin.DayOfWeek) : 0;
}

bool IsOpenNow(const QuestOrigin& origin) {
  const DateTime now = Model::ServerNow();
  // The start belongs to the period and the end doesn't: a schedule from 10:00 to 12:00 is open at
  // 10:00 and closed at 12:00. A missing schedule counts as closed.
  const auto isWithin = [&](const auto* schedule) { return schedule && schedule->StartAt <= now && now < schedule->EndAt; };
  if (origin.Type == EventQuestStory)
    return isWithin(FindSchedule(*GetDataStore<EventQuestDataStore>().EventQuestSchedules, origin.ScheduleId));
  if (origin.Type == AdventQuestStory)
    return isWithin(GetDataStore<AdventQuestDataStore>().AdventQuestSchedules->Find(origin.ScheduleId));
  // For a story quest the count is empty, and an empty optional differs from 0, so the story is
  // open. A daily quest with 1 play left is open, with 0 it is closed.
  return CountPlaysLeft(origin) != 0;
}

void GoToList(const QuestOrigin& origin) {
  static const std::map<AppConst::QuestType, SceneName> lists{{QuestStory, SceneName::StoryQuestEpisode},
                                                              {EventQuestStory, SceneName::EventStoryQuestEpisode},
                                                              {DailyQuestStory, SceneName::DailyQuestDifficulty},
                                                              {AdventQuestStory, SceneName::AdventQuestDifficulty}};
  // The origin goes along as the argument of the scene. A type without an entry in the map makes
  // at() throw.
  GameManager::ChangeScene(lists.at(origin.Type), origin);
}

void GoToDeck(const QuestOrigin& origin) { GameManager::ChangeScene(SceneName::StoryDeckReady, origin); }

// Takes the origin by value because callers pass a temporary and don't wait for the task, which
// must keep its own copy while the dialog is open.
Task<> ShowMissionsOf(QuestOrigin origin) {
  const auto quest = FindQuest(origin);
  if (!quest) co_return;
  QuestMissionDetailsDialogParameter parameter;
  for (auto& mission : quest->Missions) {
    const QuestMissionRewardItem::ListItemData row{mission.Number == 99 ? Text("QUEST_MISSION_COMPLETE") : mission.Description,
                                                   mission.Reward, mission.IsClear};
    // Number 99 has its own place in the dialog and 1 to 3 form the list. The first clear, number
    // 0, isn't shown.
    if (mission.Number == 99) parameter.CompleteMissionData = row;
    else if (mission.Number) parameter.ListItemData.push_back(row);
  }
  co_await ShowQuestMissions(std::move(parameter));
}

Task<std::optional<MasterData::EnemyT>> FindBoss(std::string stageName) {
  std::vector<Battle::WaveData> waves;
  try {
    waves = Battle::ReadStage(stageName);
  } catch (const std::exception&) {  // the quest can be shown without its boss
    LogException(std::current_exception());
    co_return std::nullopt;
  }
  // The stage exists only while this task runs, so the enemy is returned as a copy rather than as
  // a pointer.
  const Battle::WaveDataReader stage(waves);
  if (const auto* boss = stage.GetBossCharacter()) co_return *boss;
  const auto enemies = stage.GetAllEnemies();
  // Of several enemies with the same highest HP the first is taken. A stage without enemies gives
  // an empty result.
  const auto strongest = std::ranges::max_element(enemies, {}, &MasterData::EnemyT::Hp);
  co_return strongest == enemies.end() ? std::nullopt : std::optional(**strongest);
}

}  // namespace Velnor
