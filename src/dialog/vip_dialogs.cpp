/*
 * Announces a rise in VIP level with the old and new icons, the crystals reached and the rewards
 * gained. ShowClassUpDialog takes the pending rise from the data store, collects the matching
 * master data and passes it to the view.
 */
#include "dialog/vip_dialogs.h"

#include "common/text_manager.h"
#include "datastore/user_vip_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/vip.h"
#include "ui/icon_loader.h"

namespace Velnor {

void VipClassIconView::Refresh(const int& level) {
  // Levels below 5 share the first base, 5 to 7 the second, and 8 and up the third. Level 6 thus
  // loads base_vip2 and icon_vip_rank_6.
  baseLoad = IconLoader::Load(ImageKind::VipClassIcon, Format("base_vip{0}", level < 5 ? 1 : level < 8 ? 2 : 3), *classBase);
  iconLoad = IconLoader::Load(ImageKind::VipClassIcon, Format("icon_vip_rank_{0}", level), *classIcon);
}

void VipClassupDialogView::SetParameters(const VipClassupDialogParameter& parameter) {
  message->text = TextManager::Format("VIP_CLASSUP_MESSAGE_FORMAT", TextManager::Format("COMMON_SET_COMMA", parameter.AchieveCrystalCount));
  beforeClassIconView->Refresh(parameter.CurrentVipLevel);
  afterClassIconView->Refresh(parameter.NextVipLevel);
  scrollView->Refresh(parameter.ClassupRewardItemList);
}

Task<> ShowClassUpDialog() {
  const auto rise = Model::GetDataStore<Model::UserVipDataStore>().TakeClassup();
  if (!rise) co_return;
  const int before = rise->VipLevelBefore, after = rise->VipLevelAfter;
  VipClassupDialogParameter parameter{.CurrentVipLevel = before, .NextVipLevel = after};
  // A row holds the crystals needed for the level after it, so the requirement of level 5 is found
  // in the row of level 4.
  for (auto& row : MasterDataManager::Get<MasterData::VipLevels>())
    if (row.Level == after - 1) parameter.AchieveCrystalCount = row.NextLevelCrystal;
  // A rise can skip levels: from 3 to 5, the rewards of 4 and then 5 are listed. Those of the old
  // level are left out.
  for (int level = before + 1; level <= after; ++level)
    for (auto& row : MasterDataManager::Get<MasterData::VipRewards>())
      if (row.VipLevel == level) parameter.ClassupRewardItemList.push_back({ToItem(row)});
  co_await CustomDialog<VipClassupDialogView>::Show(std::move(parameter));
}

}  // namespace Velnor
