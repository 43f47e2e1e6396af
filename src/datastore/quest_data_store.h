/*
 * Keeps the story episodes by id and what the last battle released. Set replaces the records,
 * while Apply merges some in and notifies only if visible progress changed.
 */
#pragma once
#include "common/constants/quests.h"
#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/records.h"

namespace Velnor::Model {

// The player's progress in the story.
class QuestDataStore final : public DataStoreBase {
 public:
  QuestDataStore();

  Records<UserQuestEpisode> Episodes{this};  // by episode id
  // Unlocked by the last battle.
  Held<std::optional<int>> ReleasedChapterId{this}, ReleasedSeasonId{this}, ReleasedEpisodeId{this};

  void Set(const std::vector<UserQuestEpisode>& episodes) { Refill(Episodes, episodes, &UserQuestEpisode::QuestEpisodeId); }
  void Apply(const std::vector<UserQuestEpisode>& episodes) { Merge(Episodes, episodes, &UserQuestEpisode::QuestEpisodeId); }
  bool GetHasNewEpisode() const {
    // Only the presence of the released id counts. The unlocked episode that is also required may
    // be a different one.
    return *ReleasedEpisodeId && std::ranges::any_of(*Episodes, [](auto& entry) {
      return entry.second.State == AppConst::EpisodeState::Unlocked;
    });
  }
};

}  // namespace Velnor::Model
