/*
 * Answers questions about story progress by joining the master tables of seasons, chapters and
 * episodes with the player's episode records. Seasons and chapters open once the episode named by
 * their unlock id is cleared, while stars and badges are worked out from the records of a
 * chapter's episodes. Nothing is cached, so a call sees the records as they are at that moment.
 * Returned pointers refer to rows of the master tables, which the caller doesn't own.
 */
#include "quest/story.h"

#include "common/text_manager.h"
#include "datastore/quest_data_store.h"
#include "masterdata/master_data_manager.h"

namespace Velnor {

using Model::GetDataStore;
using State = Server::Const::AppConst::EpisodeState;

static const auto& Episodes() { return *GetDataStore<Model::QuestDataStore>().Episodes; }

// An episode without a record counts as Hide, so callers needn't treat it separately.
static State StateOf(int episodeId) {
  const auto* record = Episodes().Find(episodeId);
  return State(record ? record->State : int(State::Hide));
}
// Id 0 means that there is no condition. The comparison relies on the order of EpisodeState:
// Cleared and the values above it count as cleared.
static bool IsOpen(int unlockEpisodeId) { return !unlockEpisodeId || StateOf(unlockEpisodeId) >= State::Cleared; }

std::vector<const MasterData::QuestSeasonT*> Story::UnlockedSeasons() {
  std::vector<const MasterData::QuestSeasonT*> open;
  for (auto& season : MasterDataManager::Get<MasterData::QuestSeasons>())
    if (IsOpen(season.UnlockQuestEpisodeId)) open.push_back(&season);
  return open;
}

std::vector<const MasterData::QuestChapterT*> Story::UnlockedChapters(int seasonId) {
  std::vector<const MasterData::QuestChapterT*> open;
  for (auto& chapter : MasterDataManager::Get<MasterData::QuestChapters>())
    if ((!seasonId || chapter.QuestSeasonId == seasonId) && IsOpen(chapter.UnlockQuestEpisodeId)) open.push_back(&chapter);
  return open;
}

const MasterData::QuestChapterT* Story::NextChapter(int seasonId) {
  // The order of the table decides which locked chapter comes first, not the chapter's No.
  for (auto& chapter : MasterDataManager::Get<MasterData::QuestChapters>())
    if (chapter.QuestSeasonId == seasonId && !IsOpen(chapter.UnlockQuestEpisodeId)) return &chapter;
  return nullptr;
}

std::string Story::ReleaseCondition(const MasterData::QuestChapterT& chapter) {
  // Goes from the unlocking episode to the chapter it belongs to, since the text names that
  // chapter. An unlock id that matches no episode gives an empty text.
  const auto episode = MasterDataManager::Get<MasterData::QuestEpisodes>().ListByKey(chapter.UnlockQuestEpisodeId);
  if (!episode) return "";
  const auto before = MasterDataManager::Get<MasterData::QuestChapters>().ListByKey(episode->QuestChapterId);
  return TextManager::Format("QUEST_SEASON_RELEASE_CONDITION", before->Name);
}

std::string Story::ChapterCaption(const MasterData::QuestChapterT& chapter) {
  return Text("HEADER_QUEST_EPISODE_NAME_" + std::to_string(chapter.No));
}

int Story::GetStarCount(int chapterId) {
  int count = 0;
  // Scenario episodes carry no stars: a chapter with one of them and four others offers 4 *
  // QuestMissionNum.
  for (auto& episode : MasterDataManager::Get<MasterData::QuestEpisodes>())
    if (episode.QuestChapterId == chapterId && episode.Type != AppConst::EpisodeType::Scenario) count += AppConst::QuestMissionNum;
  return count;
}

int Story::GetStarCurrent(int chapterId) {
  int count = 0;
  for (auto& episode : MasterDataManager::Get<MasterData::QuestEpisodes>()) {
    const auto* record = episode.QuestChapterId == chapterId ? Episodes().Find(episode.Id) : nullptr;
    // Comparing with 0 makes a flag worth one star at most, whatever number it holds. Episodes
    // without a record add nothing.
    if (record) count += (record->IsClearMission1 != 0) + (record->IsClearMission2 != 0) + (record->IsClearMission3 != 0);
  }
  return count;
}

Story::Badge Story::GetBadgeViewType(const MasterData::QuestChapterT& chapter) {
  std::vector<State> states;
  for (auto& episode : MasterDataManager::Get<MasterData::QuestEpisodes>())
    if (episode.QuestChapterId == chapter.Id && Episodes().Find(episode.Id)) states.push_back(StateOf(episode.Id));
  // Tested before NotCleared, because a single episode that is merely unlocked isn't cleared
  // either and would lose its New badge below. An empty store makes every chapter New.
  if (Episodes().empty() || (states.size() == 1 && states[0] == State::Unlocked)) return Badge::New;
  if (std::ranges::any_of(states, [](State one) { return one < State::Cleared; })) return Badge::NotCleared;
  // Stars matter only once no recorded episode is below Cleared.
  return GetStarCurrent(chapter.Id) >= GetStarCount(chapter.Id) ? Badge::Complete : Badge::Clear;
}

State Story::GetStateDifficultyTab(AppConst::Difficulty difficulty, int chapterId) {
  const auto chapter = MasterDataManager::Get<MasterData::QuestChapters>().ListByKey(chapterId);
  // The first chapter has to be open to a player who has no records yet, so this case is decided
  // without looking at them.
  if (difficulty == AppConst::Difficulty::Normal && !chapter->UnlockQuestEpisodeId) return State::NotCleared;
  for (auto& episode : MasterDataManager::Get<MasterData::QuestEpisodes>())
    if (episode.QuestChapterId == chapterId && episode.Difficulty == difficulty) return StateOf(episode.Id);
  return State::Hide;
}

}  // namespace Velnor
