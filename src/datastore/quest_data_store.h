#pragma once
#include "datastore/data_store.h"
#include "datastore/quest_records.h"
#include "net/constants.h"
#include "net/records.h"

namespace Velnor::Model {

// The player's progress in the story.
class QuestDataStore final : public DataStoreBase {
 public:
  using Episode = Server::Models::UserQuestEpisode;
  Records<Episode> Episodes{this};  // by the episode's id in the master table
  Observable<std::optional<int>> ReleasedChapterId{this}, ReleasedSeasonId{this}, ReleasedEpisodeId{this};  // by the last battle

  void Set(const std::vector<Episode>& episodes) { Refill(Episodes, episodes, &Episode::QuestEpisodeId); }
  void Apply(const std::vector<Episode>& episodes) {
    if (Merge(Episodes, episodes, &Episode::QuestEpisodeId)) Episodes.Notify();
  }
  bool GetHasNewEpisode() const {
    return *ReleasedEpisodeId && std::ranges::any_of(*Episodes, [](auto& entry) {
      return entry.second.State == Server::Const::AppConst::EpisodeState::Unlocked;
    });
  }
};

}  // namespace Velnor::Model
