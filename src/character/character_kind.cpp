/*
 * Builds the tables by which lists of the player's characters are sorted, filtered and restricted.
 * CharacterKind() joins the sort orders with the filter module. Filtering works on bit masks:
 * MarksOf turns a character into bits and Filters() offers choices with the same bits, so both
 * must keep to one layout. The checks pair a test with the text keys of a refusal, and the three
 * vectors arrange the same five checks in different orders. Tests for decks, stills and residents
 * look into the data stores whenever they are called, so their answers follow the current data.
 */
#include "character/character_kind.h"

#include "common/constants/characters.h"
#include "common/text_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/character_masters.h"
#include "datastore/icon_type.h"
#include "datastore/still_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "dialog/questions.h"
#include "masterdata/master_data_manager.h"

namespace Velnor {

using Model::GetDataStore;

// Filter bits, from the lowest: six rarities, three attributes, twelve groups of teams.
static uint32_t TeamMark(int filterId) { return 1u << (9 + filterId); }

// Rarity 4, attribute 2 and team filter 3 set bits 3, 7 and 12: 8 + 128 + 4096 = 4232.
// TeamFilterId isn't checked here and must be 0 to 11 to stay inside the team mask.
static uint32_t MarksOf(const CharacterData& character) {
  uint32_t marks = TeamMark(character.TeamFilterId);
  if (character.Rarity >= 1 && character.Rarity <= 6) marks |= 1u << (character.Rarity - 1);
  // A value out of range must get no bit, because it would land in a neighbouring group: attribute
  // 0 would set bit 5, which is rarity 6, and attribute 4 would set bit 9, the first team bit.
  if (character.Attribute >= 1 && character.Attribute <= 3) marks |= 1u << (5 + character.Attribute);
  return marks;
}

// The groups stand in the same order as the masks in CharacterIconFilterModule, and the bit of a
// choice has to equal the one MarksOf sets for a matching character.
static std::vector<FilterGroup> Filters() {
  std::vector<FilterGroup> groups{{Text("SORT_CHARACTER_STATE_TEXT_RARITY"), {}},
                                  {Text("SORT_CHARACTER_STATE_TEXT_ATTRIBUTE"), {}},
                                  {Text("SORT_CHARACTER_STATE_TEXT_TEAM"), {}}};
  for (int rarity = 1; rarity <= 6; ++rarity)
    groups[0].choices.push_back({1u << (rarity - 1), std::to_string(rarity), "kit/star_on"});
  for (int attribute = 1; attribute <= 3; ++attribute) {
    const std::string number = std::to_string(attribute);
    groups[1].choices.push_back({1u << (5 + attribute), Text("ATTRIBUTE_NAME_" + number),
                                 "Prefabs/Attributes/AttributeIcons/icon_chara_attribute_" + number});
  }
  // Teams whose filter is Others get no choice of their own, and neither do those with IsVuvoOnly.
  for (auto& team : MasterDataManager::Get<MasterData::Teams>()) {
    const bool isOther = team.TeamFilterId == Server::Const::AppConst::TeamFilter::Others;
    const uint32_t mark = TeamMark(team.TeamFilterId);
    if (!team.IsVuvoOnly && !isOther)
      groups[2].choices.push_back(
          {mark, team.Name, "TeamEmblem/" + Model::Icon::IconType::ToMenuTeamEmblemName(team.IconName)});
  }
  // One shared choice, added after the loop so that it comes last, stands for the teams filed
  // under Others.
  groups[2].choices.push_back({TeamMark(Server::Const::AppConst::TeamFilter::Others), Text("FILTER_TEAM_OTHERS"), ""});
  return groups;
}

using C = const CharacterData&;
// The position in this list is the number in CharacterOrderCondition, from Rarity at 0 to
// CreatedAt at 14. StatusOf indexes the list by that number too, so an entry inserted or moved
// here without the enum would show and sort by the wrong value. CreatedAt sorts by the id of the
// player's copy instead of a time.
static const SortModuleBase<CharacterData> CharacterIconSortModule{
    .orders = {{"SORT_CHARACTER_STATE_TEXT_RARITY", "kit/icon_star", [](C c) -> int64_t { return c.Rarity; }},
               {"SORT_CHARACTER_STATE_TEXT_LEVEL", "kit/icon_up", [](C c) -> int64_t { return c.Level; }},
               {"SORT_CHARACTER_STATE_TEXT_RANK", "kit/icon_rank", [](C c) -> int64_t { return c.Rank; }},
               {"SORT_CHARACTER_STATE_TEXT_TOTALPOWER", "kit/icon_power", [](C c) -> int64_t { return c.BattlePower(); }},
               {"SORT_CHARACTER_STATE_TEXT_HP", "kit/icon_heart", [](C c) -> int64_t { return c.Hp(); }},
               {"SORT_CHARACTER_STATE_TEXT_ATTACK", "kit/icon_battle", [](C c) -> int64_t { return c.Attack(); }},
               {"SORT_CHARACTER_STATE_TEXT_DEFENSE", "kit/icon_guard", [](C c) -> int64_t { return c.Defense(); }},
               {"SORT_CHARACTER_STATE_TEXT_CRITICAL", "kit/icon_burst", [](C c) -> int64_t { return c.Critical(); }},
               {"SORT_CHARACTER_STATE_TEXT_GUARD", "kit/icon_lock", [](C c) -> int64_t { return c.Guard(); }},
               {"SORT_CHARACTER_STATE_TEXT_AGILITY", "kit/icon_slash", [](C c) -> int64_t { return c.Agility(); }},
               {"SORT_CHARACTER_STATE_TEXT_TEAM", "kit/icon_team", [](C c) -> int64_t { return c.TeamId; }},
               {"SORT_CHARACTER_STATE_TEXT_CHARACTER", "kit/icon_character",
                [](C c) -> int64_t { return c.CharacterId.Value; }},
               {"SORT_CHARACTER_STATE_TEXT_ATTRIBUTE", "kit/icon_attribute", [](C c) -> int64_t { return c.Attribute; }},
               {"SORT_CHARACTER_STATE_TEXT_BATTLETYPE", "kit/icon_kick", [](C c) -> int64_t { return c.BattleType; }},
               {"SORT_CHARACTER_STATE_TEXT_CREATEDAT", "kit/icon_clock", [](C c) -> int64_t { return c.Id.Value; }}},
    .usualOrder = CharacterOrderCondition::CreatedAt};
// The masks cover bits 0 to 5, 6 to 8 and 9 to 20. They must not overlap, and a new rarity or
// attribute would shift the groups above it, here as well as in TeamMark, MarksOf and Filters.
static const FilterModuleBase<CharacterData> CharacterIconFilterModule{
    .groups = {0x3F, 0x7 << 6, 0xFFF << 9}, .marks = MarksOf, .filters = Filters};

// The kind is made on the first call and shared by all callers after that.
const UnitKind<CharacterData>& CharacterKind() {
  static const UnitKind<CharacterData> kind{CharacterIconSortModule, CharacterIconFilterModule};
  return kind;
}

// Compares the id of the player's copy, not CharacterId, so another copy of the same character
// isn't affected. A count above zero converts to true.
static bool IsResident(const CharacterData& character) {
  const auto& residents = *GetDataStore<Model::Character::CharacterDataStore>().UserCharacterVuvoSetting;
  return std::ranges::count(residents, character.Id.Value, &Server::Models::UserCharacterVuvoSetting::UserCharacterId);
}

// A test returns true when the character must be refused. That is why some are negated:
// CharacterSelectableCheckRarity refuses characters below maximum rarity, and
// CharacterSelectableCanLimitBreak those that can't break their limit. LevelMax and LevelEmpty are
// exact opposites, so a list that used both would refuse everyone. The `extern` declarations in
// the header give these constants external linkage, which a const at namespace scope wouldn't have
// otherwise.
const ICharacterSelectableCheck CharacterSelectableCheckDeck{[](C c) { return GetDataStore<Model::UserDeckDataStore>().IsInDeck(c.Id); },
                                                             "CHARACTER_ICON_UNSELECTABLE_TEXT_DECK", "CHARACTER_ICON_ERROR_IN_DECK"},
    CharacterSelectableCheckFavorite{[](C c) { return c.IsFavorite; },
                                     "CHARACTER_ICON_UNSELECTABLE_TEXT_FAVORITE", "CHARACTER_ICON_ERROR_FAVORITE"},
    CharacterSelectableCheckStillEquip{[](C c) { return GetDataStore<Model::Still::StillBoardDataStore>().IsEquipCharacter(c.Id); },
                                       "CHARACTER_ICON_UNSELECTABLE_TEXT_STILL_EQUIP", "CHARACTER_ICON_ERROR_STILL_EQUIP"},
    CharacterSelectableCheckLocked{[](C c) { return c.IsLocked; }, "CHARACTER_ICON_UNSELECTABLE_TEXT_LOCKED", "CHARACTER_ICON_ERROR_LOCK",
                                   false, UnlockCharacterDialog::ShowDialog},
    CharacterSelectableCheckVuvo{IsResident, "CHARACTER_ICON_UNSELECTABLE_TEXT_VUVO", "CHARACTER_ICON_ERROR_VUVO"},
    CharacterSelectableCheckLevelMax{[](C c) { return c.IsMaxLevel(); },
                                     "CHARACTER_ICON_UNSELECTABLE_TEXT_LIMIT", "CHARACTER_ICON_UNSELECTABLE_TEXT_TARGET_UNREINFORCE"},
    CharacterSelectableCheckLevelEmpty{[](C c) { return !c.IsMaxLevel(); },
                                       "CHARACTER_ICON_UNSELECTABLE_TEXT_LACK_LEVEL", "CHARACTER_EVOLUTION_ERROR_900"},
    CharacterSelectableCheckRarityMax{[](C c) { return c.IsMaxRarity(); },
                                      "CHARACTER_SELECT_LIST_UNSELECTABLE_MAX", "CHARACTER_EVOLUTION_ERROR_901"},
    CharacterSelectableCheckRarity{[](C c) { return !c.IsMaxRarity(); },
                                   "CHARACTER_ICON_UNSELECTABLE_TEXT_IMPOSSIBLE", "CHARACTER_ICON_ERROR_UNDER_RARITY_SIX"},
    CharacterSelectableCanLimitBreak{[](C c) { return !c.CanLimitBreak(); },
                                     "CHARACTER_ICON_UNSELECTABLE_TEXT_LIMIT", "CHARACTER_ICON_ERROR_MAX_LIMIT_BREAK"},
    CharacterSelectableCheckRankMax{[](C c) { return c.IsMaxRank(); },
                                    "CHARACTER_ICON_UNSELECTABLE_TEXT_LIMIT", "CHARACTER_SELECT_TRANSITION_ERR_RANK_MAX"};

// These vectors copy the checks, so they must stay below them in the same file, where
// initialization runs from top to bottom. The order decides which reason comes first: for a
// character that is locked and in a deck, CharacterMaterialChecks puts the lock first,
// CharacterLimitBreakChecks the deck.
const std::vector<ICharacterSelectableCheck>
    CharacterSellChecks{CharacterSelectableCheckDeck, CharacterSelectableCheckFavorite, CharacterSelectableCheckStillEquip,
                        CharacterSelectableCheckLocked, CharacterSelectableCheckVuvo},
    CharacterMaterialChecks{CharacterSelectableCheckFavorite, CharacterSelectableCheckLocked, CharacterSelectableCheckStillEquip,
                            CharacterSelectableCheckDeck, CharacterSelectableCheckVuvo},
    CharacterLimitBreakChecks{CharacterSelectableCheckFavorite, CharacterSelectableCheckDeck, CharacterSelectableCheckStillEquip,
                              CharacterSelectableCheckLocked, CharacterSelectableCheckVuvo};

}  // namespace Velnor
