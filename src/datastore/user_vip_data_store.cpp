/*
 * Stores VIP records from the server and answers what the player may claim or use at the current
 * VIP level, which it reads from UserDataStore.
 */
#include "datastore/user_vip_data_store.h"

#include "datastore/api_access_data_store.h"
#include "datastore/user_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"

namespace Velnor::Model {

UserVipDataStore::UserVipDataStore() = default;

void UserVipDataStore::SetVipDailyLog(const Record<Server::Models::UserVipDailyLog>& log) {
  if (!log) return;
  UserVipDailyLog.Edit() = *log;
  UserVipDailyLog.Notify();
}

void UserVipDataStore::SetVipClassupData(const VipClassupResultData& data) {
  ClassupResultData.Edit() = data;
  ClassupResultData.Notify();
}

std::optional<UserVipDataStore::VipClassupResultData> UserVipDataStore::TakeClassup() {
  const VipClassupResultData levelUp = *ClassupResultData;
  if (levelUp.VipLevelBefore >= levelUp.VipLevelAfter) return {};
  // Marks the level-up as taken: after returning 2 to 4, both levels are 4 and the next call
  // returns nothing. Subscribers are not notified of this.
  ClassupResultData.Edit().VipLevelBefore = levelUp.VipLevelAfter;
  return levelUp;
}

void UserVipDataStore::SetUserVipEffects(const std::vector<UserVipEffect>& effects) {
  if (effects.empty()) return;
  for (auto& effect : effects) {
    const auto master = MasterDataManager::Get<MasterData::VipLevelEffects>().ListByKey(effect.VipLevelEffectId);
    if (!master) {
      LogError("not found master id:" + std::to_string(effect.VipLevelEffectId));
      // One unknown effect doesn't keep the others in the list from being stored.
      continue;
    }
    // Effects are grouped by the type from their master row and matched by Id within the group. A
    // known one only gets its new Count and UsedAt.
    auto& known = UserVipEffects.Edit()[static_cast<AppConst::VipEffectType>(master->Type)];
    const auto same = std::ranges::find(known, effect.Id, &UserVipEffect::Id);
    if (same == known.end()) {
      known.push_back(effect);
    } else {
      same->Count = effect.Count;
      same->UsedAt = effect.UsedAt;
    }
  }
  UserVipEffects.Notify();
}

bool UserVipDataStore::CanReceiveDailyBonus(int vipLevelMin) const {
  const int level = *GetDataStore<UserDataStore>().VipLevel;
  if (level == vipLevelMin) return false;
  const auto& log = *UserVipDailyLog;
  // Without a log no bonus has been received yet. A log from level 2 allows another one at level
  // 3, even on the same day.
  if (!log || log->ReceiveVipLevel < level) return true;
  return ServerNow().Date() > log->ReceiveDailyAt.Date();
}

bool UserVipDataStore::HasVipEffectCurrentLevel(std::initializer_list<AppConst::VipEffectType> effectTypes) const {
  const int vipLevel = *GetDataStore<UserDataStore>().VipLevel;
  return vipLevel != 0 && std::ranges::any_of(MasterDataManager::Get<MasterData::VipLevelEffects>(), [&](auto& row) {
    // Effects of lower levels count too, so level 3 includes rows for levels 1 to 3. Level 0 has
    // none.
    return row.VipLevel <= vipLevel && std::ranges::count(effectTypes, row.Type);
  });
}

}  // namespace Velnor::Model
