/*
 * Counts what the player owns by asking the store that keeps each category. Currencies are read as
 * balances, items and interiors by id with their stored count, while characters and stills are
 * counted one by one because each copy is an entry of its own. A reference id that isn't found
 * counts as 0, except for currencies; unknown currencies and categories throw.
 */
#include "datastore/owned.h"

#include "datastore/character_data_store.h"
#include "datastore/interior_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/still_data_store.h"
#include "datastore/user_data_store.h"
#include "engine/base/format.h"

namespace Velnor::Model {

static int CountMoney(int currencyId) {
  const auto& user = GetDataStore<UserDataStore>();
  switch (AppConst::CurrencyId(currencyId)) {
    case AppConst::CurrencyId::Gold: return *user.Gold;
    case AppConst::CurrencyId::FreeCrystal: return *user.FreeCrystal;
    case AppConst::CurrencyId::Crystal: return *user.Crystal;
    case AppConst::CurrencyId::Ruby: return *user.Ruby;
    case AppConst::CurrencyId::PvpPoint: return *GetDataStore<PvpDataStore>().PvpPoint;
    case AppConst::CurrencyId::EventPoint:
    // These leave the switch and reach the throw, like numbers outside the enum.
    case AppConst::CurrencyId::Cash: break;
  }
  throw InvalidOperation(Format("AppConst.CurrentIdに定義されていない値が設定されました : {0}", currencyId));
}

int CountOwned(AppConst::Category category, int referenceId) {
  const auto count = [=](const auto& units, auto masterId) {
    // `masterId` is a pointer to the member with the master id, so one lambda serves both types.
    // Three entries with id 7 give 3 for referenceId 7.
    return static_cast<int>(std::ranges::count_if(*units, [=](auto& one) { return ((*one.second).*masterId).Value == referenceId; }));
  };
  switch (category) {
    case AppConst::Category::Currency: return CountMoney(referenceId);
    case AppConst::Category::Item: {
      const auto* item = GetDataStore<Item::ItemDataStore>().Items->Find(MasterItemId(referenceId));
      return item ? (*item)->ItemCount : 0;
    }
    case AppConst::Category::Character:
      return count(GetDataStore<Character::CharacterDataStore>().Characters, &Character::CharacterData::CharacterId);
    case AppConst::Category::Still: return count(GetDataStore<Still::StillDataStore>().Stills, &Still::StillData::StillId);
    case AppConst::Category::Interior: {
      const auto& interiors = GetDataStore<Vuvo::InteriorDataStore>().Dict;
      const auto interior = interiors.find(referenceId);
      return interior == interiors.end() ? 0 : interior->second.ItemCount;
    }
  }
  throw InvalidOperation(Format("未知のcaseです。 case {0}", static_cast<int>(category)));
}

}  // namespace Velnor::Model
