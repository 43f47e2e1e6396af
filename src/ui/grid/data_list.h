#pragma once
#include <functional>

#include "common/velnor.h"
#include "datastore/selectable_data.h"
#include "engine/core/stream.h"
#include "engine/core/task.h"

namespace Velnor {

using Model::SelectableState;

// Option of a filter: its bit, and the content of its button.
struct FilterChoice {
  uint32_t mark;
  std::string text, image;
};
struct FilterGroup {
  std::string text;
  std::vector<FilterChoice> choices;
};

// Sort orders for one kind of units.
template <class Data>
struct SortModuleBase {
  struct Order {
    const char *text, *image;       // text key of its name, and icon; both empty if it is the only order
    int64_t (*value)(const Data&);  // noValue: last, in both directions
  };
  std::vector<Order> orders;    // saved by index; the first order that differs breaks a tie
  int usualOrder = 0;           // index of the default
  bool endsWithOldest = false;  // as a tie-breaker, the last order always sorts ascending, i.e. oldest first
};

// Filters for one kind of units.
template <class Data>
struct FilterModuleBase {
  std::vector<uint32_t> groups;  // bit masks: a unit must match one of the selected bits of each group, if there are any
  uint32_t (*marks)(const Data&) = nullptr;         // bits of the options that the unit matches
  std::vector<FilterGroup> (*filters)() = nullptr;  // options that the dialog offers
};

// Sort orders and filters of a kind. There is one instance per kind.
template <class Data>
struct UnitKind : SortModuleBase<Data>, FilterModuleBase<Data> {
  bool resetsOpenTab = false;  // the dialog's reset button resets only the open tab, instead of both order and filter
};
inline constexpr int64_t noValue = INT64_MIN;

struct ListSettings {
  int order = 0;
  bool isAscending = false;
  uint32_t filter = 0;
  bool operator==(const ListSettings&) const = default;
};

// Uniform access to properties that the kinds of units store differently.
template <class Data>
auto IdOf(const Data& unit) { return unit.Id; }
template <class Data>
int RarityOf(const Data& unit) {
  if constexpr (requires { unit.Rarity(); }) return unit.Rarity();
  else return unit.Rarity;
}
template <class Data>
int MaxLevelOf(const Data& unit) {
  if constexpr (requires { unit.MaxLevel(); }) return unit.MaxLevel();
  else return unit.MaxLevel;
}

// Reason why a unit can't be selected.
template <class Data>
struct Refusal {
  std::function<bool(const Data&)> holds;  // true: the unit can't be selected
  const char *UnselectableIconText, *UnselectableMessage;  // text keys: shown on its card, and when it is tapped
  bool ignoresSelected = false;    // doesn't apply to units that are already selected
  Engine::Task<bool> (*unlock)() = nullptr;  // set if the reason is a lock: asks whether to open it
};

// Sort rank: selectable units first, then favorites.
template <class Data>
int RankBy(const std::vector<Refusal<Data>>& refusals, const Data& unit) {
  // One binary digit per refusal, so that the first refusal that differs between two units decides.
  int rank = 0;
  for (auto& refusal : refusals) rank = rank * 2 + refusal.holds(unit);
  return rank * 2 + !unit.IsFavorite;
}

// Sort rank of materials: selectable units before all others, regardless of the reason; favorites first in both groups.
template <class Data>
int RankMaterial(const std::vector<Refusal<Data>>& refusals, const Data& unit) {
  return 2 * std::ranges::any_of(refusals, [&](auto& refusal) { return refusal.holds(unit); }) + !unit.IsFavorite;
}

// Sorted and filtered list of the player's units, with a selection. The selection is kept by id across updates; units that are no longer
// listed or selectable are deselected.
template <class Data>
class DataListSelectableModel {
 public:
  using Id = decltype(IdOf(std::declval<const Data&>()));
  using Unit = std::shared_ptr<const Data>;

  DataListSelectableModel(Destroyable* owner, const UnitKind<Data>& kind) : kind(&kind), change(owner) {
    settings.order = kind.usualOrder;
  }

  // Set by the screen, which then calls Refresh().
  std::function<bool(const Data&)> isListed;  // null: all
  std::function<int(const Data&)> rank;       // primary sort key, always ascending
  std::vector<Refusal<Data>> refusals;        // the first that applies is reported
  int SelectableCount = 1;                    // 1: selecting another unit replaces the selection
  ListSettings settings;
  std::function<void()> listAll;              // resets the filter; set by the owner of the settings

  const UnitKind<Data>& Kind() const { return *kind; }

  template <class Units>
  void SetUnits(const Units& units) {
    all.clear();
    all.reserve(units.size());
    for (auto& [id, unit] : units) all.push_back(unit);
    Refresh();
  }
  void Refresh() {
    Arrange();
    std::vector<Id> remaining;
    for (auto& unit : dataList)
      if (IsSelected(IdOf(*unit)) && !FindRefusal(*unit)) remaining.push_back(IdOf(*unit));
    std::erase_if(selected, [&](Id id) { return !std::ranges::count(remaining, id); });
    change.Send();
  }

  const std::vector<Unit>& DataList() const { return dataList; }
  int ListedCount() const { return listedCount; }                   // including those hidden by the filter
  const std::vector<Id>& SelectedList() const { return selected; }  // in order of selection
  Stream<> OnChange() const { return change; }

  bool IsSelected(Id id) const { return std::ranges::count(selected, id); }
  const Refusal<Data>* FindRefusal(const Data& unit) const {  // null: selectable
    const auto found = std::ranges::find_if(
        refusals, [&](auto& one) { return !(one.ignoresSelected && IsSelected(IdOf(unit))) && one.holds(unit); });
    return found == refusals.end() ? nullptr : &*found;
  }
  SelectableState StateOf(const Data& unit) const {
    if (FindRefusal(unit)) return SelectableState::Unselectable;
    if (IsSelected(IdOf(unit))) return SelectableState::Selected;
    return SelectableCount > 1 && std::ssize(selected) >= SelectableCount ? SelectableState::Limited : SelectableState::NotSelected;
  }

  bool ToggleSelect(const Data& unit) {  // false: not selectable, or too many are selected
    const SelectableState state = StateOf(unit);
    if (state == SelectableState::Unselectable || state == SelectableState::Limited) return false;
    if (SelectableCount == 1) selected = {IdOf(unit)};
    else if (state == SelectableState::Selected) std::erase(selected, IdOf(unit));
    else selected.push_back(IdOf(unit));
    change.Send();
    return true;
  }
  void Choose(std::vector<Id> ids) {
    selected = std::move(ids);
    Refresh();
  }
  void ClearSelected() { Choose({}); }
  // Quantity of one item: its id is in the selection that many times.
  int CountOf(Id id) const { return static_cast<int>(std::ranges::count(selected, id)); }
  void SetCount(Id id, int count) {
    std::erase(selected, id);
    selected.insert(selected.end(), count, id);
    change.Send();
  }

 private:
  void Arrange() {
    struct SortedUnit {
      int rank;
      int64_t value;
      const Unit* unit;
    };
    std::vector<SortedUnit> sorted;
    sorted.reserve(all.size());
    listedCount = 0;
    const int sign = settings.isAscending ? 1 : -1;
    const auto& order = kind->orders.at(settings.order);
    for (auto& unit : all) {
      if (isListed && !isListed(*unit)) continue;
      ++listedCount;
      const uint32_t marks = settings.filter ? kind->marks(*unit) : 0;
      const auto isExcludedBy = [&](uint32_t group) {
        const uint32_t wanted = settings.filter & group;
        return wanted && !(wanted & marks);
      };
      if (std::ranges::any_of(kind->groups, isExcludedBy)) continue;
      const int64_t value = order.value(*unit);  // once per unit, not per comparison
      sorted.push_back({rank ? rank(*unit) : 0, value == noValue ? INT64_MAX : value * sign, &unit});
    }
    std::ranges::sort(sorted, [&](const SortedUnit& a, const SortedUnit& b) {
      if (a.rank != b.rank) return a.rank < b.rank;
      if (a.value != b.value) return a.value < b.value;
      for (auto& tie : kind->orders) {
        const int64_t x = tie.value(**a.unit), y = tie.value(**b.unit);
        const bool isFixed = kind->endsWithOldest && &tie == &kind->orders.back() && &tie != &order;
        if (x != y) return x == noValue || y == noValue ? y == noValue : (x < y) == (settings.isAscending || isFixed);
      }
      return false;
    });
    dataList.clear();
    for (auto& entry : sorted) dataList.push_back(*entry.unit);
  }

  const UnitKind<Data>* kind;
  std::vector<Unit> all, dataList;
  int listedCount = 0;
  std::vector<Id> selected;
  Subject<> change;
};

}  // namespace Velnor
