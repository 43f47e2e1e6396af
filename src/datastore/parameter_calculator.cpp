/*
 * Computes the parameters of characters and enemies from master rows and the player's stores. For
 * a character, the level parameters come first; rank and stills add shares of these, which gives
 * the base. Interiors, gallery and friendship then form the passive part, where friendship depends
 * on the finished base. Fractions are dropped at each step, so changing the order of steps changes
 * results. One entry point stores the values in the characters, others calculate without touching
 * them, and GetStillSetEffect() picks the set effect that a choice of stills earns.
 */
#include "datastore/parameter_calculator.h"

#include "datastore/character_data_store.h"
#include "datastore/character_masters.h"
#include "datastore/gallery_data_stores.h"
#include "datastore/interior_data_store.h"
#include "datastore/still_data_store.h"
#include "engine/base/format.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/housing.h"

namespace Velnor::Model::Character::ParameterCalculator {

using namespace MasterData;
using Still::StillData;
using Stills = std::vector<const StillData*>;

// Finds the row for an id from the server. Unknown ids are logged, and have no effect.
template <class List>
static Row<List> FindKnown(int id) {
  const auto row = MasterDataManager::Get<List>().ListByKey(id);
  if (!row) LogErrorOnce(std::string(List::GetFullyQualifiedName()) + " has no row " + std::to_string(id));
  return row;
}

static ParameterMap ValuesOf(const auto& row) { return {row.Hp, row.Attack, row.Defense, row.Critical, row.Guard}; }

// Each level adds `growth` per mille of the value at level 1.
static ParameterMap CalcLevelParameter(const ParameterMap& first, const ParameterMap& growth, int level) {
  ParameterMap values = first;
  // Growth 50 on a first value of 1000 adds 50 per level, so level 11 gives 1500. At level 1
  // nothing is added.
  for (auto p : BaseParameters) values[p] = Add(first[p], FloorToInt(growth[p] * 0.001 * first[p] * (level - 1.0)));
  return values;
}

LevelParameter CalcLevelParameter(MasterCharacterId characterId, int characterGrowId, int rarity, int level) {
  // Both tables must have a row for these keys. Agility is passed on as it is, since levels don't
  // change it.
  const auto& first = *CharacterParametersExtensions::GetParameter(characterId.Value, rarity);
  const auto& growth = *MasterDataManager::Get<CharacterGrows>().ListByKey(characterGrowId);
  return {CalcLevelParameter(ValuesOf(first), ValuesOf(growth), level), first.Agility};
}

LevelParameter CalcLevelParameter(const EnemyT& enemy, int level) {
  const auto& grow = *MasterDataManager::Get<EnemyGrows>().ListByKey(enemy.GrowType);
  // Critical and Guard have no growth, so the linear step leaves them at their first values.
  const ParameterMap first = ValuesOf(enemy), growth{grow.Hp, grow.Attack, grow.Defense, 0, 0};
  ParameterMap values = CalcLevelParameter(first, growth, level);
  // Above the border, a power curve is added on top of the linear growth. With growth 100, Power
  // 1500 and 40 levels above it, rise is 4 and 4 to the power of 1.5 is 8, so 8 times the first
  // value is added.
  if (level > grow.BorderLevel) {
    for (auto p : BaseParameters) {
      const double rise = std::max(0.0, growth[p] * 0.001 * (level - grow.BorderLevel));  // pow() of a negative number would be NaN
      values[p] = FloorToInt(std::pow(rise, grow.Power * 0.001) * first[p] + values[p]);
    }
  }
  return {values, enemy.Agility};
}

static ParameterMap CalcRankParameter(const ParameterMap& level, int rank) {
  // The rate is in units of 1/10000: 500 adds 5 %, so 100 for Hp 2000. Critical and Guard get
  // nothing from the rank.
  const double rate = CharacterRanksExtensions::GetRecordFromRank(rank)->AddPowerRate * 0.01 * 0.01;
  return {FloorToInt(rate * level.Hp), FloorToInt(rate * level.Attack), FloorToInt(rate * level.Defense)};
}

// Returns the base parameter that the effect changes; 0 if it changes none.
static int GetBaseParameterCategory(Row<StillEffects> effect) {
  using enum AppConst::StillEffectSubCategory;
  if (effect && effect->SubCategory == StatusAgility) LogWarning("移動速度は効果対象にならない");
  // Relies on the subcategories from StatusHp to StatusGuard being consecutive and in the order of
  // the base parameters, which start at 1: StatusHp gives 1, the next one 2. A missing row also
  // gives 0.
  return effect && effect->SubCategory >= StatusHp && effect->SubCategory <= StatusGuard ? effect->SubCategory - StatusHp + 1 : 0;
}

static Stills FindStills(const std::vector<UserStillId>& ids) {
  Stills stills;
  auto& store = GetDataStore<Still::StillDataStore>();
  // Keeps one entry per id, in the same order. The pointers don't own the stills, so the list is
  // meant for use within one calculation; those who walk it skip null entries.
  for (auto id : ids) stills.push_back(store.Get(id).get());
  return stills;
}

std::vector<UserStillId> GetUserStillIdsForStillSetEffect(const UserStillBoard& board) {
  std::vector<UserStillId> ids;
  if (board.StillSetEffectId == 0) return ids;
  for (auto& slot : Still::stillBoardSlots)
    if (board.*slot.isStillSetEffect) ids.emplace_back(board.*slot.still);
  return ids;
}

// Applies the set effect: increases each parameter that its stills change, once for each different still effect.
static void CalcStillSetEffect(ParameterMap& values, const UserStillBoard& board) {
  if (board.StillSetEffectId == 0) return;
  const auto setEffect = FindKnown<StillSetEffects>(board.StillSetEffectId);
  if (!setEffect) return;
  std::vector<int> effectIds;
  for (auto* still : FindStills(GetUserStillIdsForStillSetEffect(board))) {
    if (!still) continue;
    for (int id : still->StillEffectIds)
      if (!std::ranges::count(effectIds, id)) effectIds.push_back(id);
  }
  // Different effects on the same parameter build on each other: at a rate of 10, two of them turn
  // 1000 into 1100 and then 1210. The rate applies to what the stills add, not to the level
  // parameters.
  for (int id : effectIds)
    if (int* value = values.Find(GetBaseParameterCategory(MasterDataManager::Get<StillEffects>().ListByKey(id))))
      *value = Add(*value, FloorToInt(static_cast<double>(*value) * setEffect->ParameterRate * 0.01));
}

static ParameterMap CalcStillParameter(const ParameterMap& level, const Stills& stills, const UserStillBoard* board) {
  ParameterMap values;
  for (auto* still : stills) {
    if (!still) continue;
    for (int i = 0; i < 2; ++i) {
      const auto effect = MasterDataManager::Get<StillEffects>().ListByKey(still->StillEffectIds[i]);
      const int parameter = GetBaseParameterCategory(effect);
      if (!parameter) continue;
      // The initial value counts once per level: 12 at level 5 gives 60.
      int amount = Multiply(still->StillEffectInitValues[i], still->Level);
      // The sign must be set before the rate is applied, because rounding goes down: 3 % of 250
      // adds 7, but a minus effect takes away 8.
      if (effect->PlusMinus == AppConst::StillEffectMinus) amount = -amount;
      // A rate is a percentage of the level parameter, so the stills don't increase each other
      // here and their order doesn't matter.
      if (effect->IsRate) amount = FloorToInt(amount * 0.01 * level[AppConst::BaseParameters(parameter)]);
      int& value = *values.Find(parameter);
      value = Add(value, amount);
    }
  }
  // Must come after the loop, as it scales the sums of all the stills.
  if (board) CalcStillSetEffect(values, *board);
  return values;
}

static ParameterMap CalcBaseParameter(const ParameterMap& level, int rank, const Stills& stills, const UserStillBoard* board) {
  // Rank and stills both start from `level`; neither sees what the other adds.
  return level + CalcRankParameter(level, rank) + CalcStillParameter(level, stills, board);
}

// The effect of an interior counts once per InteriorEffectActiveCount pieces, up to a limit.
static ParameterMap CalcInteriorPassive() {
  ParameterMap values;
  for (auto& [id, interior] : GetDataStore<Vuvo::InteriorDataStore>().Dict) {
    const auto row = FindKnown<Interiors>(id);
    // Null for an unknown interior, or if its category isn't a base parameter; such interiors add
    // nothing.
    int* value = row ? values.Find(row->InteriorEffectCategory) : nullptr;
    if (!value) continue;
    // With 25 pieces, an active count of 10, a limit of 5 and a value of 30, there are 2 steps,
    // which add 60.
    const int steps = FloorToInt(static_cast<double>(interior.ItemCount) / row->InteriorEffectActiveCount);
    *value += std::min(steps, row->InteriorEffectLimitCount) * row->InteriorEffectValue;
  }
  return values;
}

static ParameterMap GetGalleryPassive() {
  ParameterMap values;
  for (auto& [id, bonus] : *GetDataStore<Gallery::GalleryBonusDataStore>().Dict) {
    // A bonus has no effect until its state is Received.
    if (bonus.State != AppConst::UserGalleryBonusState::Received) continue;
    const auto row = FindKnown<GalleryBonuses>(id);
    if (int* value = row ? values.Find(row->StatusCategory) : nullptr) *value += row->StatusUpValue;
  }
  return values;
}

static ParameterMap CalcFriendlyPassive(const ParameterMap& base, int personId) {
  ParameterMap values;
  const auto& persons = GetDataStore<PersonDataStore>().Dict;
  const auto person = persons.find(personId);
  if (person == persons.end()) return values;  // the player hasn't met this person
  const auto friendly = FriendlyLevelsExtensions::GetByLevel(person->second.FriendlyLevel);
  if (!friendly) {
    LogErrorOnce("not found friendly level:" + std::to_string(person->second.FriendlyLevel));
    return values;
  }
  // The rate is per mille of the base, which already includes rank and stills: 25 on 4000 adds
  // 100.
  for (auto p : BaseParameters) values[p] = FloorToInt(friendly->ParameterRate * 0.001 * base[p]);
  return values;
}

// Updates the given characters and returns their boosted totals. A character whose calculation
// throws is logged and left out, so the result can be shorter than the input: match entries by
// pointer, not by position.
std::vector<std::pair<CharacterData*, ParameterMap>> CalcCharacterParameters(const std::vector<CharacterData*>& userCharacters,
                                                                             const Boosts& boosts) {
  std::vector<std::pair<CharacterData*, ParameterMap>> totals;
  // The same for all characters, so it is worked out once, before the loop. Friendship can't be,
  // because it needs the base of the character.
  const ParameterMap common = CalcInteriorPassive() + GetGalleryPassive();
  const auto& boards = GetDataStore<Still::StillBoardDataStore>().Dict;
  for (CharacterData* character : userCharacters) {
    LogExceptions([&] {
      const auto level = CalcLevelParameter(character->CharacterId, character->GrowId, character->Rarity, character->Level);
      const UserStillBoard* board = boards.Find(character->Id);
      Stills stills;
      if (board) stills = FindStills(Still::GetUserStillIds(*board));
      const ParameterMap base = CalcBaseParameter(level.Parameters, character->Rank, stills, board);
      ParameterMap passive = common + CalcFriendlyPassive(base, character->PersonId);
      passive.Critical = passive.Guard = 0;  // unlike in CalcEquipStillParameter()

      character->AgilityBase = level.Agility;
      // The character keeps the values without boosts; these go only into the returned totals.
      character->SetParameter(base, passive);
      // Boosts multiply the sum of base and passive: 1.5 on 5000 gives 7500. A factor of 0 stands
      // for no boost and leaves the total as it is.
      ParameterMap total = base + passive;
      for (auto [parameter, factor] : boosts)
        if (factor != 0) total[parameter] = FloorToInt(factor * total[parameter]);
      totals.emplace_back(character, total);
    });
  }
  return totals;
}

// Calculates the character as if it wore these stills, without changing it or reading its saved
// board.
BaseAndPassive CalcEquipStillParameter(const CharacterData& baseCharacter, const std::vector<UserStillId>& userStillIds) {
  const auto level =
      CalcLevelParameter(baseCharacter.CharacterId, baseCharacter.GrowId, baseCharacter.Rarity, baseCharacter.Level);
  const Stills stills = FindStills(userStillIds);
  // The set effect is worked out from the given stills, in a temporary board that lives until the
  // calculation below is done.
  const auto board = GetStillSetEffect(stills);
  const ParameterMap base = CalcBaseParameter(level.Parameters, baseCharacter.Rank, stills, board ? &*board : nullptr);
  return {base, CalcInteriorPassive() + CalcFriendlyPassive(base, baseCharacter.PersonId) + GetGalleryPassive()};
}

// Gives the base for a character that needn't be owned: no stills, no set effect and no passive
// part.
ParameterMap CalcCharacterParameter(MasterCharacterId characterId, int rarity, int level, int rank) {
  const int growId = MasterDataManager::Get<Characters>().ListByKey(characterId.Value)->CharacterGrowId;
  return CalcBaseParameter(CalcLevelParameter(characterId, growId, rarity, level).Parameters, rank, {}, nullptr);
}

// Groups the stills by StillSetEffectTypes: by person, team or rarity. A still can be in several groups.
static std::vector<Stills> Split(const Stills& stills, int type) {
  using Type = AppConst::StillSetEffectTypes;
  // `first` is the position of the first still found for the id, and `rarity` the highest among
  // the stills; both serve to order the groups.
  struct Group {
    int id, first, rarity = 0;
    Stills stills;
  };
  std::vector<Group> groups;
  for (int i = 0; i < static_cast<int>(stills.size()); ++i) {
    // Skipped stills still count as positions, so `first` matches the caller's list.
    if (!stills[i] || stills[i]->StillId.Value == 0) continue;
    const auto& row = *stills[i]->Record;
    std::vector<int> ids;
    if (type == Type::Person) ids = {row.PersonId1, row.PersonId2, row.PersonId3};
    if (type == Type::Team) ids = {row.TeamId1, row.TeamId2};
    if (type == Type::Rarity) ids = {row.Rarity};
    for (int id : ids) {
      // 0 marks an unused person or team column; without this check, unrelated stills would form a
      // group.
      if (id == 0) continue;
      auto group = std::ranges::find(groups, id, &Group::id);
      if (group == groups.end()) group = groups.insert(group, {.id = id, .first = i});
      group->stills.push_back(stills[i]);
      group->rarity = std::max(group->rarity, row.Rarity);
    }
  }
  if (type == Type::Person) {
    // Largest group first, then the highest rarity, then the earliest position. The id settles
    // what is left, as this sort doesn't keep the order of equal elements. Groups by team aren't
    // sorted and stay in order of appearance.
    std::ranges::sort(groups, {}, [](const Group& group) {
      return std::tuple(-static_cast<int>(group.stills.size()), -group.rarity, group.first, group.id);
    });
  }
  if (type == Type::Rarity) std::ranges::sort(groups, std::greater(), &Group::id);

  std::vector<Stills> result;
  for (auto& group : groups) result.push_back(std::move(group.stills));
  return result;
}

// Finds the stills that form a hand: one group of exactly sameCount1 stills or, if sameCount2 isn't 0, the union of two groups
// with at least these sizes, where the second counts only stills that the first doesn't have. Empty if there is none.
static Stills FindHand(const std::vector<Stills>& groups, size_t sameCount1, size_t sameCount2) {
  for (auto& first : groups) {
    // The size must match exactly: three stills of one person aren't a pair.
    if (sameCount2 == 0 && first.size() == sameCount1) return first;
    if (sameCount2 == 0 || first.size() < sameCount1) continue;
    // This also meets `first` itself, which adds no stills and so can't reach the size. For 3 and
    // 2, a group A, B, C and a group C, D, E give a hand of five; with C, D as the second, it
    // would be four and fail.
    for (auto& second : groups) {
      Stills hand = first;
      for (auto* still : second)
        if (!std::ranges::count(first, still)) hand.push_back(still);
      if (hand.size() >= first.size() + sameCount2) return hand;
    }
  }
  return {};
}

std::optional<UserStillBoard> GetStillSetEffect(const Stills& stills) {
  // The position in `stills` is also the slot on the board, so the count is checked before slots
  // are filled.
  const int count = static_cast<int>(stills.size());
  if (count > AppConst::MaxEquipStillCount) throw ArgumentError(Format("スチルの数が不正 stillCount: {0}", count));

  std::vector<const StillSetEffectT*> rows;
  for (auto& row : MasterDataManager::Get<StillSetEffects>()) rows.push_back(&row);
  // Best hand first, and the lowest id among equals. The loop returns at the first match, so this
  // order decides which set effect wins.
  std::ranges::sort(rows, {}, [](auto* row) { return std::pair(-row->HandRank, row->Id); });
  for (auto* row : rows) {
    constexpr size_t counts[][2] = {{2, 0}, {2, 2}, {3, 0}, {4, 0}, {5, 0}, {3, 2}, {5, 0}};  // group sizes, by StillSetEffectHands
    // Hands count from 1: Hand 6 reads {3, 2}. Rows with a number outside the table are ignored.
    if (row->Hand < 1 || row->Hand > static_cast<int>(std::size(counts))) continue;
    const auto [sameCount1, sameCount2] = counts[row->Hand - 1];
    // Grouped again for each row, since the type differs between rows.
    const Stills hand = FindHand(Split(stills, row->Type), sameCount1, sameCount2);
    if (hand.empty()) continue;

    UserStillBoard board{.StillSetEffectId = row->Id};
    for (int i = 0; i < count; ++i) {
      if (!stills[i]) continue;
      board.*Still::stillBoardSlots[i].still = stills[i]->Id.Value;
      // Stills outside the hand are stored too, with the flag off, so that they don't take part in
      // the set effect.
      board.*Still::stillBoardSlots[i].isStillSetEffect = std::ranges::count(hand, stills[i]);
    }
    return board;
  }
  // No row matched: the stills still count, but without a set effect.
  return {};
}

}  // namespace Velnor::Model::Character::ParameterCalculator
