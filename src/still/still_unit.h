#pragma once
#include "common/scene_name.h"
#include "datastore/character_data.h"
#include "datastore/still_data_store.h"
#include "still/still_grid.h"
#include "still/still_network_model.h"
#include "still/still_select.h"
#include "unit/status_overview.h"
#include "unit/unit_list_presenter.h"

namespace Velnor {

class StillStatusOverviewView : public StatusOverview<StillDataSender, StillData> {
 public:
  LAYOUT_OF(StatusOverview, StillStatusOverviewView);
};

// Template argument that adapts the screens in src/unit/ to stills.
struct StillUnit {
  using Data = StillData;
  using Store = Model::Still::StillDataStore;
  using Grid = StillGridScrollView;
  using Network = StillNetworkModel;
  using Overview = StillStatusOverviewView;
  using Arguments = StillArguments;
  using Choice = StillTask;

  // Names under which the sort orders and filters of these screens are saved.
  static constexpr const char *listName = "StillList", *saleListName = "StillSell", *reinforceListName = "StillReinforce",
                              *itemListName = "StillReinforceItem";
  static constexpr SceneName menu = SceneName::StillTop;  // opens if the still to upgrade no longer exists
  static const UnitKind<Data>& Kind() { return StillKind(); }
  static constexpr SceneName usualTask = SceneName::StillReinforce;  // if the selection screen opens without arguments
  static const StillTask& TaskFor(SceneName next);
  static Task<> Look(UserStillId id);  // shows the details

  static const UnitListWords listWords;
  static std::vector<IStillSelectableCheck> Unsellable() {
    return {StillSelectableCheckFavorite, StillSelectableCheckEquip, StillSelectableCheckLock};
  }
  static bool NeedsConfirmation(const Data& still);  // rare or upgraded: ask before it is sold or used up
  static int SellPrice(const Data& still);
  static std::shared_ptr<const Model::Character::CharacterData> FindEquipCharacter(const Data& still);  // null: not equipped
  static Task<bool> ConfirmSale();
  static Expansion NextExpansion();
  static const Observable<int>& CountMax();
};

}  // namespace Velnor
