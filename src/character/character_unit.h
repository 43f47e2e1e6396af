#pragma once
#include "character/character_grid.h"
#include "character/character_network_model.h"
#include "character/character_select.h"
#include "character/character_status_overview.h"
#include "common/scene_name.h"
#include "datastore/character_data_store.h"
#include "unit/unit_list_presenter.h"

namespace Velnor {

// Template argument that adapts the screens in src/unit/ to characters.
struct CharacterUnit {
  using Data = CharacterData;
  using Store = Model::Character::CharacterDataStore;
  using Grid = CharacterGridScrollView;
  using Network = CharacterNetworkModel;
  using Overview = CharacterStatusOverviewView;
  using Arguments = CharacterArguments;
  using Choice = CharacterTask;

  // Names under which the sort orders and filters of these screens are saved.
  static constexpr const char *listName = "CharacterList", *saleListName = "CharacterSell", *reinforceListName = "CharacterReinforce",
                              *itemListName = "CharacterReinforceItem";
  static constexpr SceneName menu = SceneName::CharacterTop;  // opens if the character to upgrade no longer exists
  static const UnitKind<Data>& Kind() { return CharacterKind(); }
  static constexpr SceneName usualTask = SceneName::CharacterReinforce;  // if the selection screen opens without arguments
  static const CharacterTask& TaskFor(SceneName next) { return CharacterTaskFor(next); }
  static Task<> Look(UserCharacterId id);  // shows the details

  static const UnitListWords listWords;
  static const std::vector<ICharacterSelectableCheck>& Unsellable() { return CharacterSellChecks; }
  static bool NeedsConfirmation(const Data& one);  // rare, trained or ranked: ask before it is sold or used up
  static int SellPrice(const Data& one);
  static Task<bool> ConfirmSale();
  static Expansion NextExpansion();
  static const Observable<int>& CountMax();
};

}  // namespace Velnor
