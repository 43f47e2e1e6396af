#pragma once
#include "datastore/character_data.h"
#include "ui/grid/data_list.h"

namespace Velnor {

using Model::Character::CharacterData;
using CharacterIconDataListSelectableModel = DataListSelectableModel<CharacterData>;
using ICharacterSelectableCheck = Refusal<CharacterData>;

// Sort orders of characters. Their numbers are saved on the devices and must not change.
namespace CharacterOrderCondition {
enum Type {
  Rarity, Level, Rank, TotalPower, Hp, Attack, Defense, Critical, Guard, Agility, TeamId, CharacterId, Attribute, BattleType, CreatedAt
};
}

// Sort orders and filters of all lists of the player's characters.
const UnitKind<CharacterData>& CharacterKind();

// Reasons why a character can't be selected. Each list uses those that apply to it, in order of priority.
extern const ICharacterSelectableCheck CharacterSelectableCheckDeck, CharacterSelectableCheckFavorite, CharacterSelectableCheckStillEquip,
    CharacterSelectableCheckLocked, CharacterSelectableCheckVuvo, CharacterSelectableCheckLevelMax, CharacterSelectableCheckLevelEmpty,
    CharacterSelectableCheckRarityMax, CharacterSelectableCheckRarity, CharacterSelectableCanLimitBreak, CharacterSelectableCheckRankMax;

// Reasons that protect a character from being used up. Their priority depends on the purpose.
extern const std::vector<ICharacterSelectableCheck> CharacterSellChecks, CharacterMaterialChecks, CharacterLimitBreakChecks;

}  // namespace Velnor
