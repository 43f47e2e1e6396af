#pragma once
#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "engine/base/dictionary.h"

namespace Velnor::Model {

// Base of stores for things that the player owns individually: characters, stills, skills. Apply() updates existing objects in place, so
// that existing pointers to them show the changes. Records without a row in the master tables are logged and skipped.
template <class Id, class Data, class Record>
class UnitStore : public DataStoreBase {
 public:
  void Set(const std::vector<Record>& records) {
    units.Edit().clear();
    for (auto& record : records)
      LogExceptions([&] {
        if (auto unit = std::make_shared<Data>(); unit->SetData(record)) units.Edit()[unit->Id] = std::move(unit);
      });
    units.Notify();
  }
  void Set(const Data& changed) {
    auto& known = units.Edit()[changed.Id];
    if (known) *known = changed;
    else known = std::make_shared<Data>(changed);
    units.Notify();
  }
  const auto& All() const { return units; }
  const auto& NewIds() const { return newIds; }  // not seen by the player yet
  void ClearNewIds() { newIds.Clear(); }

  bool Apply(const std::vector<Record>& records) { return Merge(records, true); }  // returns whether anything has changed

  void Remove(const std::vector<Id>& ids) {
    bool hasChanged = false;
    for (auto id : ids) hasChanged |= units.Edit().erase(id);
    if (hasChanged) units.Notify();
  }
  // Returns null if the player doesn't own it. The object remains readable after Remove().
  std::shared_ptr<Data> Get(Id id) const {
    const auto* known = units->Find(id);
    return known ? *known : nullptr;
  }

 protected:
  explicit UnitStore(const char* newIdsKey) : newIds(this, newIdsKey) {}

  bool Merge(const std::vector<Record>& records, bool marksNew) {
    bool hasChanged = false, hasNew = false;
    for (auto& record : records)
      LogExceptions([&] {
        if (const auto known = Get(Id(record.Id))) {
          hasChanged |= !known->Equals(record) && known->SetData(record);
        } else if (auto unit = std::make_shared<Data>(); unit->SetData(record)) {
          if (marksNew) newIds.Edit().push_back(unit->Id);
          units.Edit()[unit->Id] = std::move(unit);
          hasChanged = hasNew = true;
        }
      });
    if (hasChanged) units.Notify();
    if (hasNew && marksNew) newIds.NotifyAndSave();
    return hasChanged;
  }

  Collection<Dictionary<Id, std::shared_ptr<Data>>> units{this};
  SavedCollection<std::vector<Id>> newIds;
};

}  // namespace Velnor::Model
