#pragma once
#include <functional>

#include "common/velnor.h"
#include "datastore/selectable_data.h"
#include "engine/core/stream.h"
#include "engine/core/task.h"

namespace Velnor {

using Model::SelectableState;

// One mark that a list can be filtered by, and what stands on its button.
struct FilterChoice {
  uint32_t mark;
  std::string text, picture;
};
struct FilterGroup {
  std::string text;
  std::vector<FilterChoice> choices;
};

// By what units of one kind are put in order.
template <class Data>
struct SortModuleBase {
  struct Order {
    const char *text, *picture;     // the key of its name, and its sign; empty only where it is the only order, and nobody chooses
    int64_t (*value)(const Data&);  // noValue: last, whichever way the order goes
  };
  std::vector<Order> orders;    // by the number that is saved; those that come first break ties
  int usualOrder = 0;
  bool endsWithOldest = false;  // the last tie goes to the older one, whatever the order, unless that is it
};

// What marks they can be filtered by.
template <class Data>
struct FilterModuleBase {
  std::vector<uint32_t> groups;  // of marks: any within one will do, and none asked for asks nothing
  uint32_t (*marks)(const Data&) = nullptr;
  std::vector<FilterGroup> (*filters)() = nullptr;  // those that some unit can have
};

// There is one table for each kind.
template <class Data>
struct UnitKind : SortModuleBase<Data>, FilterModuleBase<Data> {
  bool resetsOpenTab = false;  // of the window for both: else order and filter begin anew together
};
inline constexpr int64_t noValue = INT64_MIN;

// The lists whose settings the device remembers, each under its name.
NAMED_ENUM(OrderFilterKey, NormalDeckEdit, CharacterList, CharacterReinforce, CharacterReinforceItem, CharacterLimitBreak, CharacterSell,
           CharacterSelectReinforce, CharacterSelectEvolution, CharacterSelectRankUp, CharacterSelectLimitBreak, CharacterSelectStillEquip,
           SkillReinforce, SkillReinforceItem)
NAMED_ENUM(StillOrderFilterKey, StillList, StillReinforce, StillReinforceItem, StillSell, StillEquipEdit, StillSelectReinforce,
           StillSelectEffect)

struct ListSettings {
  int order = 0;
  bool isAscending = false;
  uint32_t filter = 0;
  bool operator==(const ListSettings&) const = default;
};

// What tells units of one kind apart.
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

// Why a unit can't be chosen.
template <class Data>
struct Refusal {
  std::function<bool(const Data&)> holds;
  const char *UnselectableIconText, *UnselectableMessage;  // keys of texts: on the card, and to whoever taps it
  bool sparesChosen = false;    // it only stops further ones
  Engine::Task<bool> (*unlock)() = nullptr;  // whether the player wants to open the lock that is the reason
};

// Who may be chosen comes first, then the favourites.
template <class Data>
int RankBy(const std::vector<Refusal<Data>>& refusals, const Data& unit) {
  // The first refusal that tells two of them apart decides: the one that passes it is first.
  int rank = 0;
  for (auto& refusal : refusals) rank = rank * 2 + refusal.holds(unit);
  return rank * 2 + !unit.IsFavorite;
}

// Who can be used up: whatever the reason, those who can't come after the others, and among both the favourites are first.
template <class Data>
int RankMaterial(const std::vector<Refusal<Data>>& refusals, const Data& unit) {
  return 2 * std::ranges::any_of(refusals, [&](auto& refusal) { return refusal.holds(unit); }) + !unit.IsFavorite;
}

// What a screen shows of the player's units, and which of them are chosen. It keeps ids: whatever happens to the units meanwhile, a
// choice lasts for as long as its unit is listed and may be chosen.
template <class Data>
class DataListSelectableModel {
 public:
  using Id = decltype(IdOf(std::declval<const Data&>()));
  using Unit = std::shared_ptr<const Data>;

  DataListSelectableModel(Living* owner, const UnitKind<Data>& kind) : kind(&kind), change(owner) {
    settings.order = kind.usualOrder;
  }

  // What the screen wants. Refresh() follows.
  std::function<bool(const Data&)> isListed;  // none: all
  std::function<int(const Data&)> rank;       // smaller first, whatever the order
  std::vector<Refusal<Data>> refusals;        // the first that holds counts
  int SelectableCount = 1;                    // of one, the next takes the place
  ListSettings settings;
  std::function<void()> listAll;              // without the filter; whoever keeps the settings sets it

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
    std::vector<Id> still;
    for (auto& unit : dataList)
      if (IsSelected(IdOf(*unit)) && !WhyNot(*unit)) still.push_back(IdOf(*unit));
    std::erase_if(selected, [&](Id id) { return !std::ranges::count(still, id); });
    change.Send();
  }

  const std::vector<Unit>& DataList() const { return dataList; }
  int ListedCount() const { return listedCount; }                   // with those whom the filter hides
  const std::vector<Id>& SelectedList() const { return selected; }  // in the order in which they were chosen
  Stream<> OnChange() const { return change; }

  bool IsSelected(Id id) const { return std::ranges::count(selected, id); }
  const Refusal<Data>* WhyNot(const Data& unit) const {  // or none
    const auto found = std::ranges::find_if(
        refusals, [&](auto& one) { return !(one.sparesChosen && IsSelected(IdOf(unit))) && one.holds(unit); });
    return found == refusals.end() ? nullptr : &*found;
  }
  SelectableState StateOf(const Data& unit) const {
    if (WhyNot(unit)) return SelectableState::Unselectable;
    if (IsSelected(IdOf(unit))) return SelectableState::Selected;
    return SelectableCount > 1 && std::ssize(selected) >= SelectableCount ? SelectableState::Limited : SelectableState::NotSelected;
  }

  bool ToggleSelect(const Data& unit) {  // false: it can't be chosen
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
  // Several of one: its id is chosen so often.
  int CountOf(Id id) const { return static_cast<int>(std::ranges::count(selected, id)); }
  void SetCount(Id id, int count) {
    std::erase(selected, id);
    selected.insert(selected.end(), count, id);
    change.Send();
  }

 private:
  void Arrange() {
    struct Place {
      int rank;
      int64_t value;
      const Unit* unit;
    };
    std::vector<Place> places;
    places.reserve(all.size());
    listedCount = 0;
    const int sign = settings.isAscending ? 1 : -1;
    const auto& order = kind->orders.at(settings.order);
    for (auto& unit : all) {
      if (isListed && !isListed(*unit)) continue;
      ++listedCount;
      const uint32_t marks = settings.filter ? kind->marks(*unit) : 0;
      const auto isMissed = [&](uint32_t group) {
        const uint32_t wanted = settings.filter & group;
        return wanted && !(wanted & marks);
      };
      if (std::ranges::any_of(kind->groups, isMissed)) continue;
      const int64_t value = order.value(*unit);  // once a unit, not once a comparison
      places.push_back({rank ? rank(*unit) : 0, value == noValue ? INT64_MAX : value * sign, &unit});
    }
    std::ranges::sort(places, [&](const Place& a, const Place& b) {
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
    for (auto& place : places) dataList.push_back(*place.unit);
  }

  const UnitKind<Data>* kind;
  std::vector<Unit> all, dataList;
  int listedCount = 0;
  std::vector<Id> selected;
  Subject<> change;
};

}  // namespace Velnor
