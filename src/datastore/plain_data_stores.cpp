#include "datastore/api_access_data_store.h"
#include "datastore/banner_version_data_store.h"
#include "datastore/gacha_data_store.h"
#include "datastore/home_data_store.h"
#include "datastore/interior_data_store.h"
#include "datastore/item_get_place_data_store.h"
#include "datastore/quest_data_store.h"
#include "datastore/user_first_tutorial_data_store.h"

// Constructors of stores that are otherwise defined in their headers, so that each store is compiled only once.
namespace Velnor::Model {

ApiAccessDataStore::ApiAccessDataStore() = default;
BannerVersionDataStore::BannerVersionDataStore() = default;
GachaDataStore::GachaDataStore() = default;
HomeDataStore::HomeDataStore() = default;
Vuvo::InteriorDataStore::InteriorDataStore() = default;
Item::ItemGetPlaceDataStore::ItemGetPlaceDataStore() = default;
QuestDataStore::QuestDataStore() = default;
UserFirstTutorialDataStore::UserFirstTutorialDataStore() = default;

}  // namespace Velnor::Model
