#pragma once
#include <map>

#include "common/constants/vip.h"
#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "net/records.h"

namespace Velnor::Model {

// What the server says of the player's VIP state. Each of them is told again even when it hasn't changed.
class UserVipDataStore final : public DataStoreBase {
 public:
  UserVipDataStore();

  struct VipClassupResultData {
    int VipLevelBefore = 0, VipLevelAfter = 0, CrystalAfter = 0;
  };
  // When the daily bonus was received last, what the last purchase has brought, and how often each effect was used.
  Collection<std::optional<Server::Models::UserVipDailyLog>> UserVipDailyLog{this};
  Collection<VipClassupResultData> ClassupResultData{this};
  Collection<std::map<AppConst::VipEffectType, std::vector<UserVipEffect>>> UserVipEffects{this};

  void SetVipDailyLog(const Record<Server::Models::UserVipDailyLog>& log);
  void SetVipClassupData(const VipClassupResultData& data);
  std::optional<VipClassupResultData> TakeClassup();  // a rise that the player hasn't been told of yet
  void SetUserVipEffects(const std::vector<UserVipEffect>& effects);
  bool CanReceiveDailyBonus(int vipLevelMin) const;  // once a day, and again as soon as the player has risen
  bool HasVipEffectCurrentLevel(std::initializer_list<AppConst::VipEffectType> effectTypes) const;
};

}  // namespace Velnor::Model
