#pragma once
#include <map>

#include "common/constants/vip.h"
#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model {

// The player's VIP state, as received from the server. Subscribers are also notified if nothing has changed.
class UserVipDataStore final : public DataStoreBase {
 public:
  UserVipDataStore();

  struct VipClassupResultData {
    int VipLevelBefore = 0, VipLevelAfter = 0, CrystalAfter = 0;
  };
  Collection<std::optional<Server::Models::UserVipDailyLog>> UserVipDailyLog{this};  // last daily bonus received
  Collection<VipClassupResultData> ClassupResultData{this};                          // of the last purchase
  Collection<std::map<AppConst::VipEffectType, std::vector<UserVipEffect>>> UserVipEffects{this};  // how often each effect was used

  void SetVipDailyLog(const Record<Server::Models::UserVipDailyLog>& log);
  void SetVipClassupData(const VipClassupResultData& data);
  std::optional<VipClassupResultData> TakeClassup();  // returns each level-up once, to be shown to the player
  void SetUserVipEffects(const std::vector<UserVipEffect>& effects);
  bool CanReceiveDailyBonus(int vipLevelMin) const;  // once a day, and again after a level-up; vipLevelMin has no bonus
  bool HasVipEffectCurrentLevel(std::initializer_list<AppConst::VipEffectType> effectTypes) const;
};

}  // namespace Velnor::Model
