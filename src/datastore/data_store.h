#pragma once
#include "common/velnor.h"
#include "engine/base/date_time.h"
#include "engine/core/stream.h"

namespace Server::Const {}   // common/constants/
namespace Server::Models {}  // net/records.h

namespace Velnor::Model {

using namespace Server::Models;
using namespace Server::Const;

// Holds one kind of what the player has, as the last replies said, and the values that follow from it. Screens read and watch
// it; whoever gets a reply writes it. The server owns the truth, so a store never calls it.
//
// Set(records) replaces what is held, Apply(records) merges by id, Remove(ids) drops.
class DataStoreBase : public VorbexBase {
 public:
  void OnCreate() override {
    VorbexBase::OnCreate();
    SetEnabled(false);  // it has no steps
  }

 protected:
  friend class DataStoreManager;
  virtual void Initialize() {}  // once, when it is first asked for: other stores and the master tables are there
};

// A value of a store. A subscriber that fails is logged: whoever writes goes on, so that the player's data stay whole.
template <class T>
class Held : public Observable<T> {
 public:
  using Observable<T>::Observable;
  void Set(T next) {
    Guarded([&] { Observable<T>::Set(std::move(next)); });
  }
};

// Makes each store on first request, and keeps it.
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
  // None while nobody has asked for it.
  template <std::derived_from<DataStoreBase> T>
  T* FindDataStore() const {
    for (DataStoreBase* one : list)
      if (auto* found = dynamic_cast<T*>(one)) return found;
    return nullptr;
  }
  void DeleteAllDataStore(const DataStoreBase* kept = nullptr);  // for another account: the next requests make new ones

 private:
  void Add(DataStoreBase& store);

  std::vector<DataStoreBase*> list;  // they stand on the same object and go with it
};

inline auto& dataManager = *new Ref<DataStoreManager>;  // none before the game has come up

// GetDataStore<UserDataStore>().Gold
template <class T>
T& GetDataStore() { return dataManager->GetDataStore<T>(); }

}  // namespace Velnor::Model
