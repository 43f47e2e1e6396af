#pragma once
#include "datastore/character_data.h"
#include "ui/grid/data_list.h"

namespace Velnor {

using Model::Character::CharacterData;
using CharacterIconDataListSelectableModel = DataListSelectableModel<CharacterData>;
using ICharacterSelectableCheck = Refusal<CharacterData>;

// By what characters can be put in order. The devices remember the numbers.
namespace CharacterOrderCondition {
enum Type {
  Rarity, Level, Rank, TotalPower, Hp, Attack, Defense, Critical, Guard, Agility, TeamId, CharacterId, Attribute, BattleType, CreatedAt
};
}

// How the player's characters are put in order and filtered, in every list of them.
const UnitKind<CharacterData>& CharacterKind();

// Why one can't be chosen. A list takes those that hold for it, in the order in which they count.
extern const ICharacterSelectableCheck CharacterSelectableCheckDeck, CharacterSelectableCheckFavorite, CharacterSelectableCheckStillEquip,
    CharacterSelectableCheckLocked, CharacterSelectableCheckVuvo, CharacterSelectableCheckLevelMax, CharacterSelectableCheckLevelEmpty,
    CharacterSelectableCheckRarityMax, CharacterSelectableCheckRarity, CharacterSelectableCanLimitBreak, CharacterSelectableCheckRankMax;

// Why the player keeps one: what counts first depends on what he would give him away for.
extern const std::vector<ICharacterSelectableCheck> CharacterSellChecks, CharacterMaterialChecks, CharacterLimitBreakChecks;

}  // namespace Velnor
