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
  // Last daily bonus received; VIP levels before and after the last purchase; uses of each effect.
  Collection<std::optional<Server::Models::UserVipDailyLog>> UserVipDailyLog{this};
  Collection<VipClassupResultData> ClassupResultData{this};
  Collection<std::map<AppConst::VipEffectType, std::vector<UserVipEffect>>> UserVipEffects{this};

  void SetVipDailyLog(const Record<Server::Models::UserVipDailyLog>& log);
  void SetVipClassupData(const VipClassupResultData& data);
  std::optional<VipClassupResultData> TakeClassup();  // returns each level-up once, to be shown to the player
  void SetUserVipEffects(const std::vector<UserVipEffect>& effects);
  bool CanReceiveDailyBonus(int vipLevelMin) const;  // once a day, and again after a level-up
  bool HasVipEffectCurrentLevel(std::initializer_list<AppConst::VipEffectType> effectTypes) const;
};

}  // namespace Velnor::Model
