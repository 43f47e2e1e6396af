#pragma once
#include <map>

#include "datastore/data_store.h"
#include "net/endpoints/item.h"

namespace Velnor::Model::Item {

// Where items can be had. The server says until when that holds.
class ItemGetPlaceDataStore final : public DataStoreBase {
 public:
  std::vector<Server::Models::ItemPlace> ItemPlaceList;
  std::map<int, Server::Models::EventQuestEpisode> EventQuestEpisodeDict;
  std::map<int, Server::Models::EventQuestSchedule> EventQuestScheduleDict;
  std::map<int, Server::Models::AdventQuest> AdventQuestDict;
  std::map<int, Server::Models::AdventSchedule> AdventQuestScheduleDict;
  std::optional<DateTime> NextUpdateTime;

  void Set(const Server::Models::GetItemPlaceResponse& response) {
    const auto refill = [](auto& byId, auto& records) {
      byId.clear();
      for (auto& record : records) byId[record.Id] = record;
    };
    ItemPlaceList = response.ItemPlaces;
    refill(EventQuestEpisodeDict, response.EventQuestEpisodes);
    refill(EventQuestScheduleDict, response.EventQuestSchedules);
    refill(AdventQuestDict, response.AdventQuests);
    refill(AdventQuestScheduleDict, response.AdventSchedules);
    NextUpdateTime = response.NextUpdateTime;
  }
  bool IsNeedCallApi() const { return !NextUpdateTime || *NextUpdateTime <= DateTime::Now(); }
};

}  // namespace Velnor::Model::Item
