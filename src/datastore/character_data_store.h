#pragma once
#include <map>

#include "datastore/character_data.h"
#include "datastore/unit_store.h"

namespace Velnor::Model::Character {

// The player's characters, and who of them can grow beyond experience.
class CharacterDataStore final : public UnitStore<UserCharacterId, CharacterData, UserCharacter> {
 public:
  using Ids = std::vector<UserCharacterId>;

  const decltype(units)& Characters = units;
  const decltype(newIds)& NewCharacterIds = newIds;

  // At their highest level, or rarity; and of those the ones that the player has the gold and the materials for.
  Collection<Ids> EvolutionCapableCharacterIds{this}, EvolutionCapableAndEnoughItemsCharacterIds{this};
  Collection<Ids> LimitBreakCapableCharacterIds{this}, LimitBreakCapableAndEnoughItemsCharacterIds{this};

  Collection<std::vector<Server::Models::UserCharacterVuvoSetting>> UserCharacterVuvoSetting{this};  // who lives in the house

  CharacterDataStore();
  void ClearNewCharacterIds() { ClearNewIds(); }

  void SetVuvoCharacters(const std::vector<Server::Models::UserCharacterVuvoSetting>& residents);  // adds them
  void RemoveVuvoCharacters(const std::vector<int>& personIds);
  void ClearVuvoCharacters();

  void CalcBattlePowers();  // of all, after something that they depend on has changed

 private:
  void Initialize() override;
  void UpdateEvolutions();
  void UpdateLimitBreaks();
};

// How well the player knows each person.
class PersonDataStore final : public DataStoreBase {
 public:
  PersonDataStore();

  std::map<int, UserPerson> Dict;

  void Set(const std::vector<UserPerson>& persons) {
    Dict.clear();
    Apply(persons);
  }
  void Apply(const std::vector<UserPerson>& persons) {
    for (auto& person : persons) Dict[person.PersonId] = person;
  }
};

}  // namespace Velnor::Model::Character
