#pragma once
#include "common/velnor.h"
#include "engine/base/date_time.h"
#include "engine/core/stream.h"

namespace Server::Const {}   // common/constants/
namespace Server::Models {}  // net/records.h

namespace Velnor::Model {

using namespace Server::Models;
using namespace Server::Const;

// Base of data stores. Each holds a part of the player's data, as last received from the server, and values derived from it. Screens read
// and observe it; models update it from responses. A store never calls the server.
//
// Set(records) replaces all records, Apply(records) merges by id, Remove(ids) deletes.
class DataStoreBase : public VorbexBase {
 public:
  void OnCreate() override {
    VorbexBase::OnCreate();
    SetEnabled(false);  // it has no per-frame methods
  }

 protected:
  friend class DataStoreManager;
  virtual void Initialize() {}  // called on first access, when the master tables and the other stores are available
};

// Observable value of a store. Exceptions of its subscribers are only logged, so that an update of several values always completes.
template <class T>
class Held : public Observable<T> {
 public:
  using Observable<T>::Observable;
  void Set(T next) {
    LogExceptions([&] { Observable<T>::Set(std::move(next)); });
  }
};

// Creates each store on first access, and owns it.
class DataStoreManager final : public VorbexBase {
 public:
  static void Create(Object* parent);

  template <std::derived_from<DataStoreBase> T>
  T& GetDataStore() {
    if (T* known = FindDataStore<T>()) return *known;
    T& store = object->Add<T>();
    Add(store);
    return store;
  }
  // Returns null if it hasn't been accessed yet.
  template <std::derived_from<DataStoreBase> T>
  T* FindDataStore() const {
    for (DataStoreBase* one : list)
      if (auto* found = dynamic_cast<T*>(one)) return found;
    return nullptr;
  }
  void DeleteAllDataStore(const DataStoreBase* kept = nullptr);  // when the account changes; the next access creates a store again

 private:
  void Add(DataStoreBase& store);

  std::vector<DataStoreBase*> list;  // components of the same object
};

inline auto& dataManager = *new Ref<DataStoreManager>;  // null before the game is initialized

// Returns a data store: GetDataStore<UserDataStore>().Gold
template <class T>
T& GetDataStore() { return dataManager->GetDataStore<T>(); }

}  // namespace Velnor::Model
