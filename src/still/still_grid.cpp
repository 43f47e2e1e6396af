/*
 * Defines how lists of stills are sorted and filtered, and how a single icon shows its still.
 * Sorting rests on a table of value functions, filtering on a bit mask that MarksOf computes per
 * still and Filters offers as choices. Positions in the sort table and bits in the mask are tied
 * together, so a change in one place needs matching changes in the others. Gallery stills get a
 * simpler kind with one fixed order.
 */
#include "still/still_grid.h"

#include "common/constants/stills.h"
#include "common/text_manager.h"
#include "datastore/still_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"
#include "ui/icon_loader.h"

namespace Velnor {

using namespace Server::Const;
using Still = const StillData&;

// Value of an effect at the still's level; noValue if the still doesn't have it.
template <int subCategory, bool isRate>
static int64_t EffectOf(Still still) {
  // An effect counts as present just if both the subcategory and the kind of value, fixed or rate,
  // match. As a template, each combination becomes a plain function that fits the sort table.
  const auto index = still.GetEffectIndex(AppConst::StillEffectSubCategory(subCategory), isRate);
  return index ? StillData::CalcStillEffectValue(still.StillEffectInitValues[*index], still.Level) : noValue;
}

// Filter bits, from the lowest: six rarities, twelve effects, three for the season: the first, the second, all later ones.
static uint32_t EffectMark(const MasterData::StillEffectT& effect) {
  // Each subcategory takes two bits, fixed value before rate: 103 as a rate gives 6 + 2 * 2 + 1 =
  // 11. The caller must check IsStatus first, because 107 would already reach bit 18, which
  // belongs to the seasons.
  return 1u << (6 + 2 * (effect.SubCategory - 101) + (effect.IsRate != 0));
}
static bool IsStatus(const MasterData::StillEffectT& effect) { return effect.SubCategory >= 101 && effect.SubCategory <= 106; }
static uint32_t SeasonMark(int season) { return 1u << (season == 1 ? 18 : season == 2 ? 19 : 20); }

static uint32_t MarksOf(Still still) {
  // The clamp keeps the rarity within bits 0 to 5. Rarity 4 in season 2 sets bits 3 and 19.
  uint32_t marks = 1u << std::clamp(still.Rarity() - 1, 0, 5) | SeasonMark(still.SeasonId);
  for (int id : still.StillEffectIds)
    if (const auto effect = MasterDataManager::Get<MasterData::StillEffects>().ListByKey(id); effect && IsStatus(*effect))
      marks |= EffectMark(*effect);
  return marks;
}

static std::vector<FilterGroup> Filters() {
  FilterGroup rarities{Text("SORT_STILL_STATE_TEXT_RARITY"), {}}, effects{Text("FILTER_EFFECT"), {}},
      seasons{Text("FILTER_SEASON"), {}};
  for (auto& common : MasterDataManager::Get<MasterData::StillCommons>())
    rarities.choices.push_back({1u << (common.Rarity - 1), std::to_string(common.Rarity), "kit/star_on"});
  for (auto& order : StillKind().orders) {
    // The bit follows from the number of choices added so far, so the effects in the sort table
    // must keep the order of EffectMark. ATTACK_ADD comes after two others and gets bit 8, just as
    // 6 + 2 * (102 - 101) does.
    const uint32_t mark = 1u << (effects.choices.size() + 6);
    if (std::string_view(order.text).ends_with("_ADD") || std::string_view(order.text).ends_with("_MULTIPLY"))
      effects.choices.push_back({mark, Text(order.text), ""});
  }
  // Seasons after the second have no choice of their own; they share the one added below, where
  // SeasonMark(0) gives bit 20.
  for (auto& season : MasterDataManager::Get<MasterData::SeasonNames>())
    if (season.Id <= 2) seasons.choices.push_back({SeasonMark(season.Id), season.Name, ""});
  seasons.choices.push_back({SeasonMark(0), Text("FILTER_TEAM_OTHERS"), ""});
  return {rarities, effects, seasons};
}

// StillIconView::Show uses StillOrderCondition as an index into these orders, so their sequence
// must match that enumeration. The last order uses the id as a measure of age.
static const SortModuleBase<StillData> StillIconSortModule{
    .orders = {{"SORT_STILL_STATE_TEXT_RARITY", "kit/icon_star", [](Still still) -> int64_t { return still.Rarity(); }},
               {"SORT_STILL_STATE_TEXT_LEVEL", "kit/icon_up", [](Still still) -> int64_t { return still.Level; }},
               {"SORT_STILL_STATE_TEXT_HP_ADD", "kit/icon_heart", EffectOf<101, false>},
               {"SORT_STILL_STATE_TEXT_HP_MULTIPLY", "kit/icon_heart", EffectOf<101, true>},
               {"SORT_STILL_STATE_TEXT_ATTACK_ADD", "kit/icon_battle", EffectOf<102, false>},
               {"SORT_STILL_STATE_TEXT_ATTACK_MULTIPLY", "kit/icon_battle", EffectOf<102, true>},
               {"SORT_STILL_STATE_TEXT_DEFENCE_ADD", "kit/icon_guard", EffectOf<103, false>},
               {"SORT_STILL_STATE_TEXT_DEFENCE_MULTIPLY", "kit/icon_guard", EffectOf<103, true>},
               {"SORT_STILL_STATE_TEXT_CRITICAL_ADD", "kit/icon_burst", EffectOf<104, false>},
               {"SORT_STILL_STATE_TEXT_CRITICAL_MULTIPLY", "kit/icon_burst", EffectOf<104, true>},
               {"SORT_STILL_STATE_TEXT_GUARD_ADD", "kit/icon_lock", EffectOf<105, false>},
               {"SORT_STILL_STATE_TEXT_GUARD_MULTIPLY", "kit/icon_lock", EffectOf<105, true>},
               {"SORT_STILL_STATE_TEXT_AGILITY_ADD", "kit/icon_slash", EffectOf<106, false>},
               {"SORT_STILL_STATE_TEXT_AGILITY_MULTIPLY", "kit/icon_slash", EffectOf<106, true>},
               {"SORT_STILL_STATE_TEXT_NEWER", "kit/icon_clock", [](Still still) -> int64_t { return still.Id.Value; }}},
    .usualOrder = StillOrderCondition::Newer,
    .endsWithOldest = true};
// The masks cover bits 0 to 5, 6 to 17 and 18 to 20, one per group, and must agree with the bits
// set in MarksOf.
static const FilterModuleBase<StillData> StillIconFilterModule{
    .groups = {0x3F, 0xFFF << 6, 0x7 << 18}, .marks = MarksOf, .filters = Filters};

const UnitKind<StillData>& StillKind() {
  static const UnitKind<StillData> kind{StillIconSortModule, StillIconFilterModule, true};
  return kind;
}

void StillIconView::Show(Unit next, const StillIconData& marks) {
  // next is empty after the move, so the code below reads unit.
  unit = std::move(next);
  ShowMarks(marks);
  sender->SetData(*unit);
  ShowImage(ImageKind::StillIcon, unit->ImagePath, stillImage);
  // Relies on the effect orders being consecutive, from HP_Add to Agility_Multiply.
  const bool isByEffect = marks.order >= StillOrderCondition::HP_Add && marks.order <= StillOrderCondition::Agility_Multiply;
  const int64_t value = isByEffect ? StillKind().orders[marks.order].value(*unit) : noValue;
  // The text follows the sort order: the effect's value when sorting by an effect, a substitute if
  // the still lacks that effect, and the level for the other orders.
  status->text = !isByEffect        ? TextManager::Format("COMMON_LEVEL_VALUE", unit->Level)
                 : value == noValue ? Text("COMMON_PARAMETER_INIT")
                                    : TextManager::Format("COMMON_SET_COMMA", static_cast<int>(value));
  setEffectObject->SetActive(marks.hasSetEffect);
  tag->SetActive(marks.isEquipped);
  object->name = std::to_string(unit->StillId.Value);  // for test scripts
}

const UnitKind<GalleryStillData>& GalleryStillKind() {
  // The id is negated to reverse the order: ids 3 and 5 become -3 and -5, so 3 counts as the
  // greater.
  static const UnitKind<GalleryStillData> kind{
      {.orders = {{"", "", [](const GalleryStillData& still) -> int64_t { return -still.Record->Id; }}}}};
  return kind;
}

void GalleryStillIconView::Show(Unit next, const UnitMarks& marks) {
  unit = std::move(next);
  ShowMarks(marks);
  // Passes on the rarity alone, and the text below is the name, where an owned still would show
  // its level or an effect.
  sender->Show({.Rarity = unit->Rarity()});
  status->text = unit->Record->Name;
  ShowImage(ImageKind::StillIcon, unit->ImagePath, stillImage);
  object->name = std::to_string(unit->Record->Id);  // for test scripts
}

}  // namespace Velnor
