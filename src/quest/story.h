#pragma once
#include <vector>

#include "common/constants/quests.h"
#include "masterdata/tables/quests.h"

// What of the story the player has reached.
namespace Velnor::Story {

using namespace Server::Const;

std::vector<const MasterData::QuestSeasonT*> OpenSeasons();
std::vector<const MasterData::QuestChapterT*> OpenChapters(int seasonId = 0);  // of one season, or all
const MasterData::QuestChapterT* NextChapter(int seasonId);                    // the first that is locked, or none
std::string ReleaseCondition(const MasterData::QuestChapterT& chapter);        // what has to be cleared for it
std::string ChapterCaption(const MasterData::QuestChapterT& chapter);          // "第1章"

int GetStarCount(int chapterId);    // that can be won
int GetStarCurrent(int chapterId);  // that have been won

enum class Badge { New, NotCleared, Clear, Complete };  // NotCleared: none is shown
Badge GetBadgeViewType(const MasterData::QuestChapterT& chapter);

// Whether a difficulty of a chapter is open, and new: the state of its first episode.
AppConst::EpisodeState GetStateDifficultyTab(AppConst::Difficulty difficulty, int chapterId);

}  // namespace Velnor::Story
