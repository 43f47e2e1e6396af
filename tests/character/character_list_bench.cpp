/*
 * Measures how long the character list takes to refresh with sorting, filtering and selection
 * checks switched on. The data is built once before the timed loop, so the result covers Refresh()
 * alone.
 */
#include <benchmark/benchmark.h>

#include "character/character_kind.h"
#include "common/constants/characters.h"

using namespace Velnor;

// Sorts 2,000 characters by battle power, filters them and checks which can be selected. No player owns that many.
static void ListTwoThousandCharacters(benchmark::State& state) {
  std::map<UserCharacterId, std::shared_ptr<const CharacterData>> all;
  for (int i = 1; i <= 2'000; ++i) {
    auto one = std::make_shared<CharacterData>();
    one->Id = UserCharacterId(i);
    one->Rarity = 1 + i % 6;
    one->Level = i % 80;
    one->Attribute = Server::Const::MasterConst::Attribute(1 + i % 3);
    // 7919 shares no factor with 5,000, so the 2,000 powers are all different and far from sorted.
    one->BattlePowerBase = i * 7919 % 5'000;
    all[one->Id] = one;
  }
  CharacterIconDataListSelectableModel list(nullptr, CharacterKind());
  list.settings = {.order = 3, .filter = 0b111100};
  list.rank = [](auto& one) { return one.IsFavorite ? 0 : 1; };
  list.refusals = {CharacterSelectableCheckFavorite, CharacterSelectableCheckLocked};
  list.SetUnits(all);
  for (auto _ : state) list.Refresh();
}
BENCHMARK(ListTwoThousandCharacters)->Unit(benchmark::kMillisecond);
