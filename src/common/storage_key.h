/*
 * Defines the names under which values are saved, as compile-time constants generated by two
 * versions of the KEY macro. Both versions give the constant a name ending in "Key", but only the
 * second also stores that ending. Names that fit neither pattern are written out by hand, and
 * those that depend on an id are built by a function.
 */
#pragma once
#include <string>

// Keys of all saved values, in one place to keep them unique. Players have files with these names, so even the odd ones can't change.
namespace Velnor::StorageKey {

// KEY(LocalUserData) defines LocalUserDataKey with the value "LocalUserData". Since the string is
// made from the argument, renaming the argument also renames the saved value, and players would
// lose what they had stored under the old name.
#define KEY(name) inline constexpr const char* name##Key = #name;
// Listing a name twice doesn't compile, as the constant would be defined again. This also holds
// between the two groups: StillListOrderData here would collide with StillListOrderDataKey below.
KEY(LocalUserData) KEY(NormalDeckEditOrderData) KEY(NormalDeckEditFilterData) KEY(CharacterListOrderData)
KEY(CharacterListFilterData) KEY(CharacterReinforceOrderData) KEY(CharacterReinforceFilterData)
KEY(CharacterReinforceItemFilterData) KEY(CharacterEvolutionOrderData) KEY(CharacterEvolutionFilterData)
KEY(CharacterLimitBreakOrderData) KEY(CharacterLimitBreakFilterData) KEY(CharacterSelectOrderData)
KEY(CharacterBondsChangeOrderData) KEY(CharacterSelectFilterData) KEY(CharacterSelectReinforceOrderData)
KEY(CharacterSelectReinforceFilterData) KEY(CharacterSelectEvolutionOrderData) KEY(CharacterSelectEvolutionFilterData)
KEY(CharacterSelectRankUpOrderData) KEY(CharacterSelectRankUpFilterData) KEY(CharacterSelectLimitBreakOrderData)
KEY(CharacterSelectLimitBreakFilterData) KEY(CharacterSelectStillEquipOrderData) KEY(CharacterSelectStillEquipFilterData)
KEY(CharacterBondsChangeFilterData) KEY(CharacterSellOrderData) KEY(CharacterSellFilterData) KEY(StillEquipOrderData)
KEY(StillEquipFilterData) KEY(StillSellOrderData) KEY(StillSellFilterData) KEY(StillSelectReinforceOrderData)
KEY(StillSelectReinforceFilterData) KEY(StillSelectEffectOrderData) KEY(StillSelectEffectFilterData) KEY(SkillReinforceOrderData)
KEY(SkillReinforceFilterData) KEY(SkillReinforceItemFilterData) KEY(IsHideTodayNewsData) KEY(HideNewsDateData)
KEY(BattleEffectSetting) KEY(LowPowerModeSetting) KEY(NewEventReceivableRewardCounts) KEY(SoundVolumeScale)
KEY(AdminNotificationSetting) KEY(IsFirstDownload) KEY(NewCharacterIds) KEY(NewStillIds) KEY(NewItemIds) KEY(AddItemIds)
KEY(LastEditDeckIndex) KEY(PvpBoostStillDraw) KEY(BattleAutoMode) KEY(NewEventScheduleIds) KEY(NewAdventScheduleIds) KEY(ReviewEnd)
KEY(ReviewNotShow) KEY(NpcUserIds) KEY(TrialStoreOrders)
#undef KEY

// Here, the stored name also ends with "Key".
#define KEY(name) inline constexpr const char* name = #name;
KEY(StillListOrderDataKey) KEY(StillListFilterDataKey) KEY(StillReinforceOrderDataKey) KEY(StillReinforceFilterDataKey)
KEY(StillEffectOrderDataKey) KEY(StillEffectFilterDataKey) KEY(StillSelectOrderDataKey) KEY(StillSelectFilterDataKey)
KEY(StillEquipEditOrderDataKey) KEY(StillEquipEditFilterDataKey) KEY(NewSkillIdsKey)
#undef KEY
inline constexpr const char *InteriorIdsKey = "NewInteriorIds", *NewsDateDataKeyKey = "NewsDateDataKey";

// Each offer wall has its own saved value: id 3 gives "OfferWall3". Unlike the function's name,
// the stored name has no "Data".
inline std::string GetOfferWallDataKey(int offerWallId) { return "OfferWall" + std::to_string(offerWallId); }

}  // namespace Velnor::StorageKey
