#pragma once
#include <vector>

#include "common/constants/quests.h"
#include "masterdata/tables/quests.h"

// The player's progress in the story.
namespace Velnor::Story {

using namespace Server::Const;

std::vector<const MasterData::QuestSeasonT*> UnlockedSeasons();
std::vector<const MasterData::QuestChapterT*> UnlockedChapters(int seasonId = 0);  // seasonId 0: of all seasons
const MasterData::QuestChapterT* NextChapter(int seasonId);                    // first locked one, or null
std::string ReleaseCondition(const MasterData::QuestChapterT& chapter);        // text: what must be cleared to unlock it
std::string ChapterCaption(const MasterData::QuestChapterT& chapter);          // "第1章"

int GetStarCount(int chapterId);    // available
int GetStarCurrent(int chapterId);  // earned

enum class Badge { New, NotCleared, Clear, Complete };  // NotCleared: no badge
Badge GetBadgeViewType(const MasterData::QuestChapterT& chapter);

// State of a chapter's difficulty tab, normally that of its first episode. Hide: locked; Unlocked: new; others: open.
AppConst::EpisodeState GetStateDifficultyTab(AppConst::Difficulty difficulty, int chapterId);

}  // namespace Velnor::Story
