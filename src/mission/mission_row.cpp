/*
 * Turns a mission and its master data into a row of the mission list. GetContents builds the
 * requirement text: NamesFor picks, by the mission's kind, functions that turn its first values
 * into names, and the rest are inserted as numbers. Some names come from master data, others from
 * data stores that have to be filled before a row is drawn. Refresh puts text, progress, rewards
 * and buttons into the view each time it gets a mission, while the long-press handlers from
 * OnStart read the rewards that Refresh stored last.
 */
#include "mission/mission_row.h"

#include "common/constants/missions.h"
#include "common/item_utility.h"
#include "common/text_manager.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/gacha_data_store.h"
#include "dialog/reward_dialogs.h"
#include "item/item_detail_window.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/daily_quests.h"
#include "masterdata/tables/quests.h"
#include "masterdata/tables/roster.h"
#include "quest/quest.h"

namespace Velnor {

using MasterDataManager::Get;
using Model::GetDataStore;
using Model::Mission::MissionData;

// ---------------------------------------------------------------- texts

template <class Table>
static std::string NameIn(int id) { return Get<Table>().ListByKey(id)->Name; }

// Takes the id of one daily quest, not of its schedule. The name is that of the schedule, with the
// difficulty in brackets to tell apart the quests that belong to it.
static std::string GetDailyQuestEpisodeName(int id) {
  const auto quest = Get<MasterData::DailyQuests>().ListByKey(id);
  return NameIn<MasterData::DailyQuestSchedules>(quest->DailyQuestScheduleId) + "(" + DifficultyName(quest->Difficulty) + ")";
}
// Advent schedules come from a data store instead of master data. An id the store doesn't have
// throws, so the schedules must be loaded before the text is built.
static std::string GetAdventName(int id) {
  if (const auto* schedule = GetDataStore<Model::AdventQuestDataStore>().AdventQuestSchedules->Find(id)) return schedule->Name;
  throw InvalidOperation(Format("降臨マスターから{0}が見つかりませんでした", id));
}
static std::string GetEventQuestScheduleName(int id) {
  for (auto& schedule : *GetDataStore<Model::EventQuestDataStore>().EventQuestSchedules)
    if (schedule.Id == id) return schedule.Name;
  throw InvalidOperation(Format("イベントクエストスケジュールマスターから{0}が見つかりませんでした", id));
}
// Returns a reference into the data store, so it shouldn't be kept across an update of the gachas.
// Throws for an unknown id.
static const Server::Models::Gacha& FindGacha(int id) {
  if (const auto* gacha = GetDataStore<Model::GachaDataStore>().Gachas->Find(id)) return *gacha;
  throw InvalidOperation(Format("ガチャマスターから{0}が見つかりませんでした", id));
}
static std::string GetGachaCategoryName(int id) {
  const int category = FindGacha(id).Category;
  switch (AppConst::Category(category)) {
    case AppConst::Category::Currency: return Text("CATEGORY_CURRENCY");
    case AppConst::Category::Item: return Text("CATEGORY_ITEM");
    case AppConst::Category::Character: return Text("CATEGORY_CHARACTER");
    case AppConst::Category::Still: return Text("CATEGORY_STILL");
    case AppConst::Category::Interior: return Text("CATEGORY_INTERIOR");
  }
  throw InvalidOperation(Format("予期しないcase文です。{0}", category));
}
static std::string GetCurrencyName(int id) { return ItemUtility::GetName(AppConst::Category::Currency, id); }
static std::string GetGachaName(int id) { return FindGacha(id).Name; }

// Functions that turn the first two values of a mission into names for its text. All other values are shown as numbers.
// TableFor in tools/pack_tables/rules.cpp lists the tables that the first value refers to.
struct Names {
  // A null function leaves its value a number. second is used only together with first, because
  // GetContents adds the words in order.
  std::string (*first)(int) = nullptr, (*second)(int) = nullptr;
};
// Looks nothing up itself: GetContents calls the functions it returns. A kind without a case gets
// two null functions, so all its values stay numbers.
static Names NamesFor(int kind) {
  using Kind = AppConst::MissionSubCategory;
  using namespace MasterData;
  switch (kind) {
    case Kind::SeasonClear: case Kind::NormalAllClear: case Kind::HardAllClear: case Kind::VeryHardAllClear:
    case Kind::NormalBattleMissionAllClear: case Kind::HardBattleMissionAllClear: case Kind::VeryHardBattleMissionAllClear:
      return {NameIn<SeasonNames>};
    case Kind::NormalEpisodeClear: case Kind::HardEpisodeClear: case Kind::VeryHardEpisodeClear: return {NameIn<QuestEpisodes>};
    case Kind::PersonDeckSetPlay: return {NameIn<QuestChapters>, NameIn<Persons>};
    case Kind::CharacterDeckSetPlay: return {NameIn<QuestChapters>, NameIn<Characters>};
    // The first value is the id of a daily quest here, but that of a schedule in the next case,
    // hence the different functions.
    case Kind::DailyBattleStageClear: return {GetDailyQuestEpisodeName};
    case Kind::DailyBattleStageTypeClear: return {NameIn<DailyQuestSchedules>};
    case Kind::DailyBattlePersonDeckSetPlay: return {GetDailyQuestEpisodeName, NameIn<Persons>};
    case Kind::DailyBattleCharacterDeckSetPlay: return {GetDailyQuestEpisodeName, NameIn<Characters>};
    case Kind::AdventNormalClear: case Kind::AdventHardClear: case Kind::AdventVeryHardClear: case Kind::AdventExtremeClear:
    case Kind::AdventUltimateClear: case Kind::AdventClear:
      return {GetAdventName};
    case Kind::AdventPersonDeckSetPlay: return {GetAdventName, NameIn<Persons>};
    case Kind::AdventCharacterDeckSetPlay: return {GetAdventName, NameIn<Characters>};
    case Kind::EventBattleClear: return {GetEventQuestScheduleName};
    case Kind::EventBattlePersonDeckSetPlay: return {GetEventQuestScheduleName, NameIn<Persons>};
    case Kind::EventBattleCharacterDeckSetPlay: return {GetEventQuestScheduleName, NameIn<Characters>};
    case Kind::PersonGet: case Kind::PersonEnemyKnockDown: case Kind::GetSeasonStill: return {NameIn<Persons>};
    case Kind::CharacterEnemyKnockDown: return {NameIn<Characters>};
    case Kind::SelectGachaPurchase: return {GetGachaName};
    case Kind::SelectTypeGachaPurchase: return {GetGachaCategoryName};
    case Kind::CurrencyCount: return {GetCurrencyName};
    default: return {};
  }
}

std::string GetContents(const MasterData::MissionListT& row) {
  const auto mission = Get<MasterData::Missions>().ListByKey(row.MissionId);
  const auto [first, second] = NamesFor(mission->SubCategory);
  const std::string names[] = {first ? first(row.Value1) : "", second ? second(row.Value2) : ""};
  std::vector<FormatArgument> words;
  if (first) words.emplace_back(names[0]);
  if (second) words.emplace_back(names[1]);
  const int values[] = {row.Value1, row.Value2, row.Value3};
  // Starts after the named values and leaves out numbers that are 0 or less. With two names and
  // the values 3, 12, 5 the words are both names and 5. Without names, 10, 0, 0 gives just 10, and
  // 10, 0, 4 gives 10 and 4, so the third value moves up to be the second word.
  for (std::size_t i = words.size(); i < std::size(values); ++i)
    if (values[i] > 0) words.emplace_back(values[i]);
  return FormatAll(mission->Content, words);
}

// ---------------------------------------------------------------- row

void ShowPlainRewardIcon(const Ref<RewardIconView>& icon, const CommonItem& reward, bool showsCount) {
  icon->Refresh({.Category = AppConst::Category(reward.CategoryId),
                 .ReferenceId = reward.ReferenceId,
                 .Count = showsCount ? reward.ItemCount : 0,
                 .IsShowBackground = false,
                 .IsShowRarity = false,
                 .IsSimple = true});
}

// Items have a window of their own, which needs just the id; rewards of other categories go to the
// common reward dialog.
Task<> ShowRewardDetails(CommonItem reward) {
  return reward.CategoryId == AppConst::Category::Item ? ItemListDetailWindowPresenter::ShowWindow(MasterItemId(reward.ReferenceId))
                                                       : RewardDialogs::ShowDetails(reward);
}

void MissionListScrollItemView::OnStart() {
  TypedViewBase::OnStart();
  // Subscribes once per icon and looks up rewards[i] at the time of the press, because Refresh
  // replaces the list. Refresh hides the icons that have no reward, which keeps i within the list.
  for (std::size_t i = 0; i < rewardIcons.size(); ++i)
    rewardIcons[i]->object->Get<Button>()->OnLongPress().Subscribe([this, i] { ShowRewardDetails(rewards[i]).Forget(); }).AddTo(*this);
}

void MissionListScrollItemView::Refresh(const std::shared_ptr<const MissionData>& next) {
  using State = AppConst::MissionState;
  mission = next;
  object->name = "mission" + std::to_string(mission->MissionListId);
  const auto row = Get<MasterData::MissionLists>().ListByKey(mission->MissionListId);
  const int needed = Model::Mission::MissionListsExtensions::GetAchievementMaxCount(*row);
  const State state = mission->nowMissionState;  // Clear: the reward can be received; Complete: it has been received
  contentsText->text = GetContents(*row);
  countText->text = TextManager::Format("COMMON_SET_COMMA", mission->AchievementCount) + "/" +
                    TextManager::Format("COMMON_SET_COMMA", needed);
  progressBar->amount = static_cast<float>(mission->AchievementCount) / static_cast<float>(needed);
  details->alpha = state == State::Complete ? 0.5f : 1;

  rewards.clear();
  for (auto* reward : Model::Mission::MissionRewardsExtensions::FindMissionRewardList(mission->MissionListId))
    rewards.push_back(ToItem(*reward));
  // The count label below reads rewards[0], so a mission needs at least one reward.
  if (rewards.empty()) throw InvalidOperation(Format("nothing reward(s) ... Id is {0}", mission->MissionListId));
  // Runs over the icons, not the rewards: rewards beyond the last icon aren't shown, and spare
  // icons are hidden. The first icon has no count, since rewardCountText shows it.
  for (std::size_t i = 0; i < rewardIcons.size(); ++i) {
    rewardIcons[i]->object->SetActive(i < rewards.size());
    if (i < rewards.size()) ShowPlainRewardIcon(rewardIcons[i], rewards[i], i > 0);
  }
  rewardCountText->text = TextManager::Format("COMMON_COUNT", rewards[0].ItemCount);

  // Needs a nonzero SceneNumber as well, as the button leads to that scene. With Clear the receive
  // button takes its place, with Complete the mark, so at most one of the three is visible.
  challengeButton->object->SetActive(state == State::Challenge && row->SceneNumber);
  getRewardButton->object->SetActive(state == State::Clear);
  for (auto& part : ready) part->SetActive(state == State::Clear);
  receivedMark->SetActive(state == State::Complete);
}

}  // namespace Velnor
