/*
 * Caches the server's answer on where items can be found, with its quests and schedules indexed by
 * id. Set() replaces the whole answer, and IsNeedCallApi() tells when the next one is due.
 */
#pragma once
#include "datastore/data_store.h"
#include "engine/base/dictionary.h"
#include "net/endpoints/item.h"

namespace Velnor::Model::Item {

// Where the player can get each item. Valid until NextUpdateTime.
class ItemGetPlaceDataStore final : public DataStoreBase {
 public:
  ItemGetPlaceDataStore();

  std::vector<ItemPlace> ItemPlaceList;
  Dictionary<int, EventQuestEpisode> EventQuestEpisodeDict;
  Dictionary<int, EventQuestSchedule> EventQuestScheduleDict;
  Dictionary<int, AdventQuest> AdventQuestDict;
  Dictionary<int, AdventSchedule> AdventQuestScheduleDict;
  std::optional<DateTime> NextUpdateTime;

  void Set(const GetItemPlaceResponse& response) {
    const auto refill = [](auto& byId, auto& records) {
      byId.clear();
      // Of two records with the same id, the later one stays.
      for (auto& record : records) byId[record.Id] = record;
    };
    ItemPlaceList = response.ItemPlaces;
    refill(EventQuestEpisodeDict, response.EventQuestEpisodes);
    refill(EventQuestScheduleDict, response.EventQuestSchedules);
    refill(AdventQuestDict, response.AdventQuests);
    refill(AdventQuestScheduleDict, response.AdventSchedules);
    NextUpdateTime = response.NextUpdateTime;
  }
  // True before the first Set(), and again from the moment of NextUpdateTime itself.
  bool IsNeedCallApi() const { return !NextUpdateTime || *NextUpdateTime <= DateTime::Now(); }
};

}  // namespace Velnor::Model::Item
