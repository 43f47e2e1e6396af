#pragma once
#include "datastore/data_store.h"
#include "net/endpoints/account.h"

namespace Velnor::Model {

// State of the home screen that persists between visits.
class HomeDataStore final : public DataStoreBase {
 public:
  HomeDataStore();

  bool IsReceivePvpReward = false;                        // a PvP reward can be received
  std::optional<GetLoginBonusResponse> UnseenLoginBonus;  // kept until shown, even if the player leaves the home screen first
  std::vector<int> AlreadyReadOfferWallIds;               // offers shown since LastAccessDateTime
  DateTime LastAccessDateTime;                            // server time of the login, or of the first visit on a later day

  // Called at login. Also clears the state of the previous account.
  void Reset(DateTime serverTime) {
    IsReceivePvpReward = false;
    UnseenLoginBonus.reset();
    StartDay(serverTime);
  }
  void StartDay(DateTime serverTime) {  // all offers can be shown again
    AlreadyReadOfferWallIds.clear();
    LastAccessDateTime = serverTime;
  }
};

}  // namespace Velnor::Model
