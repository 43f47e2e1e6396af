#pragma once
#include "datastore/collection.h"
#include "engine/base/dictionary.h"
#include "framework/network/json.h"

// Helpers for the data stores of story, event and advent quests.
namespace Velnor::Model {

template <class Record>
using Records = Collection<Dictionary<int, Record>>;

// Replaces all records. Null, i.e. missing in the response, changes nothing. Of records with the same key, the last one counts.
template <class Record>
void Refill(Records<Record>& held, const std::type_identity_t<Network::List<Record>>& records, int Record::*key) {
  if (records.IsNull()) return;
  held.Edit().clear();
  for (auto& record : records) held.Edit()[record.*key] = record;
  held.Notify();
}
template <class Record>
void Refill(Collection<std::vector<Record>>& held, const std::type_identity_t<Network::List<Record>>& records) {
  if (records.IsNull()) return;
  held.Edit() = records;
  held.Notify();
}

// Returns whether two records show the player the same progress.
template <class Record>
bool IsEqualEpisode(const Record& a, const Record& b) {
  return a.State == b.State && a.IsClearMission1 == b.IsClearMission1 && a.IsClearMission2 == b.IsClearMission2 &&
         a.IsClearMission3 == b.IsClearMission3 && a.BestQuestClearRankId == b.BestQuestClearRankId;
}
// Adds or replaces records by key. Notifies subscribers only if the player's progress has changed.
template <class Record>
void Merge(Records<Record>& held, const std::vector<Record>& records, int Record::*key) {
  bool isChanged = false;
  for (auto& record : records) {
    const Record* known = held->Find(record.*key);
    isChanged |= !known || !IsEqualEpisode(*known, record);
    held.Edit()[record.*key] = record;
  }
  if (isChanged) held.Notify();
}

// One flag for each schedule, saved on the device: true until the player has opened it.
class NewSchedules : public SavedCollection<std::map<int, bool>> {
 public:
  NewSchedules(Destroyable* owner, const char* key, const char* unknownIdError)
      : SavedCollection(owner, key), unknownIdError(unknownIdError) {}

  // Returns whether any of these schedules is new. Pass only current ones.
  bool HasNew(const auto& schedules) const {
    return std::ranges::any_of(schedules, [this](auto& schedule) {
      const auto known = (*this)->find(schedule.Id);
      return known != (*this)->end() && known->second;
    });
  }
  void Save(int id, bool isNew) {
    const auto found = Edit().find(id);
    if (found == Edit().end()) throw InvalidOperation(unknownIdError);
    if (!found->second) return;  // opened once, it is never new again
    found->second = isNew;
    NotifyAndSave();
  }

 private:
  const char* unknownIdError;
};
// Adds an entry with this value for each schedule that has none yet.
void AddSchedules(auto& known, const auto& schedules, auto initial) {
  const std::size_t before = known->size();
  for (auto& schedule : schedules) known.Edit().emplace(schedule.Id, initial);
  if (known->size() > before) known.NotifyAndSave();
}

}  // namespace Velnor::Model
