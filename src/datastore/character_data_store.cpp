/*
 * Derives from the player's characters who can evolve or break their limit, and who also has the
 * gold and materials for it. Both pairs of lists are rebuilt from scratch on each update, so they
 * hold no state of their own. The list of house residents is separate and is merged by record id.
 * Edits happen in place, and subscribers hear of them only through the Notify() calls that end
 * each operation.
 */
#include "datastore/character_data_store.h"

#include "datastore/battle_power_calculator.h"
#include "datastore/character_masters.h"
#include "datastore/item_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Model::Character {

PersonDataStore::PersonDataStore() = default;
CharacterDataStore::CharacterDataStore() : UnitStore(StorageKey::NewCharacterIdsKey) {}

void CharacterDataStore::Initialize() {
  // Each of the two updates needs characters, gold and materials, so a change in one of these
  // sources reruns both.
  CombineLatest(Characters.WithoutValue(), GetDataStore<UserDataStore>().Gold.WithoutValue(),
                GetDataStore<Item::ItemDataStore>().Items.WithoutValue())
      .Subscribe([this] {
        UpdateEvolutions();
        UpdateLimitBreaks();
      }).AddTo(*this);
}

void CharacterDataStore::SetVuvoCharacters(const std::vector<Server::Models::UserCharacterVuvoSetting>& residents) {
  for (auto& resident : residents) {
    // Erasing the known entry before adding the new one prevents duplicates of an Id. An updated
    // resident therefore moves to the end of the list, and one with State 0 is just removed.
    std::erase_if(UserCharacterVuvoSetting.Edit(), [&](auto& known) { return known.Id == resident.Id; });
    if (resident.State != 0) UserCharacterVuvoSetting.Edit().push_back(resident);
  }
  UserCharacterVuvoSetting.Notify();
}

void CharacterDataStore::RemoveVuvoCharacters(const std::vector<int>& personIds) {
  std::erase_if(UserCharacterVuvoSetting.Edit(),
                [&](auto& resident) { return std::ranges::count(personIds, resident.PersonId); });
  UserCharacterVuvoSetting.Notify();
}

void CharacterDataStore::ClearVuvoCharacters() {
  UserCharacterVuvoSetting.Edit().clear();
  UserCharacterVuvoSetting.Notify();
}

void CharacterDataStore::CalcBattlePowers() {
  std::vector<CharacterData*> all;
  for (auto& [id, character] : *Characters) all.push_back(character.get());
  BattlePowerCalculator::Calc(all);
  // The calculation changes the characters through pointers, which the container can't notice, so
  // it has to be notified by hand.
  units.Notify();
}

using Materials = std::vector<const Item::ItemData*>;

// The pointers refer to the item store's own objects, so use them only within the current update.
static Materials FindMaterials(AppConst::ItemCategory category) {
  Materials materials;
  for (auto& [id, item] : *GetDataStore<Item::ItemDataStore>().Items)
    if (item->Category == category) materials.push_back(item.get());
  return materials;
}

// Returns how many the player has of the first material with a suitable attribute.
static int CountMaterial(const Materials& materials, auto suits) {
  const auto found = std::ranges::find_if(materials, suits, &Item::ItemData::Attribute);
  return found == materials.end() ? 0 : (*found)->ItemCount;
}

void CharacterDataStore::UpdateEvolutions() {
  auto &capable = EvolutionCapableCharacterIds.Edit(), &enough = EvolutionCapableAndEnoughItemsCharacterIds.Edit();
  capable.clear();
  enough.clear();
  const int gold = *GetDataStore<UserDataStore>().Gold;
  const float rate = *GetDataStore<VipEffectDataStore>().CharacterEvolutionCostRate;
  const Materials materials = FindMaterials(AppConst::ItemCategory::EvolutionMaterial);
  for (auto& [id, character] : *Characters) {
    if (character->IsMaxRarity() || !character->IsMaxLevel()) continue;
    capable.push_back(id);
    // The cost is keyed by the present rarity, so EvolutionItems needs a row for each rarity below
    // the maximum.
    const auto cost = MasterDataManager::Get<MasterData::EvolutionItems>().ListByKey(character->Rarity);
    // Evolution needs the character's own attribute; generic material counts only for limit
    // breaks.
    const int owned = CountMaterial(materials, [&](auto attribute) { return attribute == character->Attribute; });
    if (gold >= AtRate(rate, cost->Gold) && owned >= cost->Count) enough.push_back(id);
  }
  EvolutionCapableCharacterIds.Notify();
  EvolutionCapableAndEnoughItemsCharacterIds.Notify();
}

void CharacterDataStore::UpdateLimitBreaks() {
  auto &capable = LimitBreakCapableCharacterIds.Edit(), &enough = LimitBreakCapableAndEnoughItemsCharacterIds.Edit();
  capable.clear();
  enough.clear();
  std::map<MasterCharacterId, int> copies;  // by character variant; a duplicate can be used as material
  for (auto& [id, character] : *Characters) {
    if (!character->IsMaxRarity() || !character->CanLimitBreak()) continue;
    capable.push_back(id);
    // Only characters that can still break their limit are counted. The count must be complete
    // before the second loop judges anyone, hence two passes.
    ++copies[character->CharacterId];
  }
  const int gold = *GetDataStore<UserDataStore>().Gold;
  const Materials materials = FindMaterials(AppConst::ItemCategory::LimitBreakMaterial);
  for (auto id : capable) {
    const CharacterData& character = *Get(id);
    // Costs are stored under the number to be reached: a character with 2 limit breaks looks up
    // row 3.
    const int next = character.LimitBreakNum + 1;
    const auto cost = MasterDataManager::Get<MasterData::CharacterLimitBreaks>().ListByKey(next);
    const int owned = CountMaterial(materials, [&](auto attribute) {
      return attribute == MasterConst::Attribute::Generic || attribute == character.Attribute;
    });
    // The character counts itself, so a spare copy exists only from 2 upwards. Without a cost row
    // the required count is 0, which is always met.
    const bool hasMaterial = owned >= (cost ? cost->ItemCount : 0) || copies[character.CharacterId] > 1;
    if (hasMaterial && gold >= CharacterLimitBreaksExtensions::FindSpendGold(character.Rarity, next)) enough.push_back(id);
  }
  LimitBreakCapableCharacterIds.Notify();
  LimitBreakCapableAndEnoughItemsCharacterIds.Notify();
}

}  // namespace Velnor::Model::Character
