/*
 * Tests a selectable list model without any view: units go in through SetUnits, and Refresh
 * applies order, filter and refusals. Both tests use the same four things and compare ids joined
 * into a string, so "3412" means 3 first and 2 last. Changes to settings, rules or units show up
 * after the next Refresh, which also drops selections that are no longer allowed.
 */
#include "ui/grid/data_list.h"

#include "common/typed_id.h"
#include "engine/core/event_log_test.h"

using namespace Velnor;

namespace {

struct Thing {
  UserCharacterId Id;
  int value = 0, colour = 0;
};

// A thing's mark is one bit chosen by its colour: colour 0 gives 0b001, 1 gives 0b010 and 2 gives
// 0b100. The first group holds colours 0 and 1, the second colour 2.
const UnitKind<Thing> things{{.orders = {{"VALUE", "", [](const Thing& one) -> int64_t { return one.value ? one.value : noValue; }},
                                         {"NEW", "", [](const Thing& one) -> int64_t { return one.Id.Value; }}}},
                             {.groups = {0b11, 0b100}, .marks = [](const Thing& one) -> uint32_t { return 1u << one.colour; }}};

class DataList : public EventLogTest {
 protected:
  DataList() {
    for (auto [id, value, colour] : {std::tuple(1, 5, 0), {2, 0, 1}, {3, 9, 2}, {4, 5, 1}})
      all[UserCharacterId(id)] = std::make_shared<Thing>(Thing{UserCharacterId(id), value, colour});
    list.SetUnits(all);
  }
  std::string Shown() {
    std::string ids;
    for (auto& one : list.DataList()) ids += one->Id.ToString();
    return ids;
  }
  std::string Chosen() {
    std::string ids;
    for (auto id : list.SelectedList()) ids += id.ToString();
    return ids;
  }
  Thing& Of(int id) { return *all[UserCharacterId(id)]; }

  // The units are shared with the list, so changing one through Of() changes what the list sees at
  // its next Refresh.
  std::map<UserCharacterId, std::shared_ptr<Thing>> all;
  DataListSelectableModel<Thing> list{nullptr, things};
};

TEST_F(DataList, IsOrderedAndFiltered) {
  // In 0b110 both groups have a bit set, so a thing would need colour 1 and colour 2 at once, and
  // none is left.
  const struct {
    ListSettings settings;
    const char *shown, *why;
  } cases[] = {{{0, false, 0}, "3412", "the newer of two alike first, without a value last"},
               {{0, true, 0}, "1432", "without a value last either way"},
               {{1, true, 0}, "1234", ""},
               {{1, true, 0b001}, "1", ""},
               {{1, true, 0b011}, "124", "any of a group"},
               {{1, true, 0b110}, "", "one of each group"}};
  for (auto& [settings, shown, why] : cases) {
    list.settings = settings;
    list.Refresh();
    EXPECT_EQ(Shown(), shown) << why;
  }
  list.settings = {1, true, 0};
  // Rank goes before the chosen order: 2 and 4 have colour 1 and lead, then comes 1, while 3 is
  // not listed because its value is 9.
  list.rank = [](auto& one) { return one.colour == 1 ? 0 : 1; };
  list.isListed = [](auto& one) { return one.value != 9; };
  list.Refresh();
  EXPECT_EQ(Shown(), "241");
}

TEST_F(DataList, KeepsASelectionWhileItIsAllowed) {
  list.ToggleSelect(Of(1));
  list.ToggleSelect(Of(4));
  EXPECT_EQ(Chosen(), "4") << "with a limit of one, a new selection replaces the old one";
  list.SelectableCount = 2;
  EXPECT_TRUE(list.ToggleSelect(Of(1)));
  EXPECT_FALSE(list.ToggleSelect(Of(3)));
  EXPECT_EQ(list.StateOf(Of(3)), SelectableState::Limited);
  EXPECT_EQ(Chosen(), "41");

  list.refusals = {{[](auto& one) { return one.value == 5; }, "FULL", "", true}};
  list.Refresh();
  EXPECT_EQ(Chosen(), "41") << "this refusal doesn't apply to selected units";
  list.refusals.push_back({[](auto& one) { return one.colour == 3; }, "LOCKED", ""});
  // Unlike the first refusal, the second isn't limited to unselected units, so it removes 4 from
  // the selection.
  Of(4).colour = 3;
  list.Refresh();
  EXPECT_EQ(Chosen(), "1") << "deselected, since it is locked now";
  EXPECT_EQ(list.StateOf(Of(3)), SelectableState::NotSelected) << "below the limit again";
  EXPECT_STREQ(list.FindRefusal(Of(4))->UnselectableIconText, "FULL") << "the first refusal that applies";
  list.settings.filter = 0b010;
  list.Refresh();
  EXPECT_EQ(Chosen(), "") << "deselected, since the filter hides it";
}

}  // namespace
