#include "datastore/api_access_data_store.h"
#include "datastore/banner_version_data_store.h"
#include "datastore/gacha_data_store.h"
#include "datastore/interior_data_store.h"
#include "datastore/item_get_place_data_store.h"
#include "datastore/quest_data_store.h"
#include "datastore/user_first_tutorial_data_store.h"

// Stores whose rules all stand in their headers are compiled here, once.
namespace Velnor::Model {

ApiAccessDataStore::ApiAccessDataStore() = default;
BannerVersionDataStore::BannerVersionDataStore() = default;
GachaDataStore::GachaDataStore() = default;
Vuvo::InteriorDataStore::InteriorDataStore() = default;
Item::ItemGetPlaceDataStore::ItemGetPlaceDataStore() = default;
QuestDataStore::QuestDataStore() = default;
UserFirstTutorialDataStore::UserFirstTutorialDataStore() = default;

}  // namespace Velnor::Model
