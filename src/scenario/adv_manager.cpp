#include "scenario/adv_manager.h"

#include "dialog/common_dialog.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/adv_stories.h"

namespace Velnor {

using Server::Const::MasterConst;

template <class List>
static Task<bool> Tell(int scenarioId) {
  const auto row = MasterDataManager::Get<List>().ListByKey(scenarioId);
  if (!row) co_return false;
  co_await CommonDialog::ShowNoticeDialog(row->Name, row->Plot);
  co_return true;
}

Task<bool> AdvManager::Play(MasterConst::ScenarioCategory category, int scenarioId) {
  return category == MasterConst::ScenarioCategory::Story ? Tell<MasterData::AdvStories>(scenarioId)
                                                          : Tell<MasterData::AdvEvents>(scenarioId);
}

}  // namespace Velnor
