/*
 * Creates the component that owns the data stores, and initializes, lists and destroys stores for
 * it.
 */
#include "datastore/data_store.h"

namespace Velnor::Model {

void DataStoreManager::Create(Object* parent) {
  dataManager = &Object::Create("DataStoreManager", parent).Add<DataStoreManager>();
}

void DataStoreManager::Add(DataStoreBase& store) {
  try {
    store.Initialize();
  } catch (...) {
    store.Destroy();  // ends its subscriptions; the next access tries again
    throw;
  }
  // Listed only after Initialize has succeeded, so FindDataStore never returns a store that
  // failed.
  list.push_back(&store);
}

void DataStoreManager::DeleteAllDataStore(const DataStoreBase* kept) {
  std::erase_if(list, [=](DataStoreBase* store) {
    if (store != kept) store->Destroy();
    return store != kept;
  });
}

}  // namespace Velnor::Model
