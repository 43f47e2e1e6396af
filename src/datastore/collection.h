#pragma once
#include "common/storage_key.h"
#include "common/velnor.h"
#include "engine/core/stream.h"
#include "framework/files/save_utility.h"

namespace Velnor::Model {

// List or dictionary with change notification, edited in place. Subscribers get the content when they subscribe, and after each Notify().
template <class C>
class Collection : public Subject<C> {
 public:
  explicit Collection(Destroyable* owner, C initial = {}) : Subject<C>(owner), items(std::make_shared<C>(std::move(initial))) {
    this->start = [changes = Stream<C>(*this), items = items](auto next) {
      auto subscription = changes.Subscribe(next);
      next(*items);
      return subscription;
    };
  }

  const C& operator*() const { return *items; }
  const C* operator->() const { return items.get(); }

  // For the owning store only, which calls Notify() after its changes.
  C& Edit() { return *items; }
  void Notify() const {
    LogExceptions([&] { this->Send(*items); });
  }

 private:
  using Subject<C>::Send;
  std::shared_ptr<C> items;
};

// Collection that is saved on the device, e.g. the ids of items that the player hasn't seen yet.
template <class C>
class SavedCollection : public Collection<C> {
 public:
  SavedCollection(Destroyable* owner, const char* key) : Collection<C>(owner, SaveUtility::LoadOrDefault<C>(key)), key(key) {}

  void NotifyAndSave() const {
    this->Notify();
    SaveUtility::Save(key, **this);
  }
  void Clear() {
    this->Edit().clear();
    this->Notify();
    SaveUtility::Delete(key);
  }

 private:
  const char* key;
};

}  // namespace Velnor::Model
