#pragma once
#include <map>

#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "net/constants.h"
#include "net/records.h"

namespace Velnor::Model {

using Server::Const::AppConst;

// What the server says of the player's VIP state. Each of them is told again even when it hasn't changed.
class UserVipDataStore final : public DataStoreBase {
 public:
  struct VipClassupResultData {
    int VipLevelBefore = 0, VipLevelAfter = 0, CrystalAfter = 0;
  };
  Collection<std::optional<Server::Models::UserVipDailyLog>> UserVipDailyLog{this};  // when the daily bonus was received last
  Collection<VipClassupResultData> ClassupResultData{this};                          // what the last purchase has brought
  Collection<std::map<AppConst::VipEffectType, std::vector<Server::Models::UserVipEffect>>> UserVipEffects{this};  // how often used

  void SetVipDailyLog(const Server::Models::UserVipDailyLog& log);
  void SetVipClassupData(const VipClassupResultData& data);
  void SetUserVipEffects(const std::vector<Server::Models::UserVipEffect>& effects);
  bool HasVipEffectCurrentLevel(std::initializer_list<AppConst::VipEffectType> effectTypes) const;
};

}  // namespace Velnor::Model
