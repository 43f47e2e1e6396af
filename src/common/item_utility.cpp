/*
 * Looks up names and images of currencies, items, characters and stills in the master tables. The
 * category decides which table a reference id belongs to, so one id can mean different rows: 5 is
 * read from Currencies for Category::Currency, but from Items for Category::Item. Currencies go
 * through CurrencyIdExtensions and the other kinds through Find, while a category without a case
 * ends in ThrowUnknown.
 */
#include "common/item_utility.h"

#include "engine/base/format.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/stills.h"

namespace Velnor {

using namespace Server::Const;

static auto Currency(int id) { return Orsik::MasterDataManager::Get<MasterData::Currencies>().ListByKey(id); }

std::string CurrencyIdExtensions::ToIconFileName(int currencyId) { return Currency(currencyId)->Image; }
std::string CurrencyIdExtensions::ToItemName(int currencyId) { return Currency(currencyId)->Name; }

// A new currency must be added to one of the two groups of cases, because an id in neither throws
// instead of counting as soft.
bool CurrencyIdExtensions::IsHardCurrency(int currencyId) {
  switch (currencyId) {
    case AppConst::CurrencyId::FreeCrystal:
    case AppConst::CurrencyId::Crystal:
    case AppConst::CurrencyId::Ruby:
    case AppConst::CurrencyId::Cash: return true;
    case AppConst::CurrencyId::Gold:
    case AppConst::CurrencyId::EventPoint:
    case AppConst::CurrencyId::PvpPoint: return false;
    default: throw Engine::InvalidOperation(Engine::Format("想定していない通貨IDです {0}", currencyId));
  }
}

// `kind` serves only the error message, which uses it twice: "アイテム" with id 7 gives "[FAIL]
// アイテムマスターデータから[アイテムID:7]の取得に失敗しました".
template <class List>
static auto Find(int id, const char* kind) {
  if (const auto row = Orsik::MasterDataManager::Get<List>().ListByKey(id)) return row;
  throw Engine::InvalidOperation(Engine::Format("[FAIL] {0}マスターデータから[{0}ID:{1}]の取得に失敗しました", kind, id));
}

// [[noreturn]] tells the compiler that a `default` branch calling this never leaves the switch, so
// the callers need no return statement after it.
[[noreturn]] static void ThrowUnknown(AppConst::Category category) {
  throw Engine::InvalidOperation(Engine::Format("未知のcaseです。 case: {0}", static_cast<int>(category)));
}

std::string ItemUtility::GetIconPath(AppConst::Category category, int referenceId) {
  switch (category) {
    case AppConst::Category::Currency: return CurrencyIdExtensions::ToIconFileName(referenceId);
    case AppConst::Category::Item: return Find<MasterData::Items>(referenceId, "アイテム")->Image;
    default: ThrowUnknown(category);
  }
}

std::string ItemUtility::GetName(AppConst::Category category, int referenceId) {
  switch (category) {
    case AppConst::Category::Currency: return CurrencyIdExtensions::ToItemName(referenceId);
    case AppConst::Category::Item: return Find<MasterData::Items>(referenceId, "アイテム")->Name;
    case AppConst::Category::Character: return Find<MasterData::Characters>(referenceId, "キャラクター")->Name;
    case AppConst::Category::Still: return Find<MasterData::Stills>(referenceId, "スチル")->Name;
    default: ThrowUnknown(category);
  }
}

}  // namespace Velnor
