#pragma once
#include <map>

#include "datastore/character_data.h"
#include "datastore/unit_store.h"

namespace Velnor::Model::Character {

// The player's characters, and which of them can evolve or break their limit.
class CharacterDataStore final : public UnitStore<UserCharacterId, CharacterData, UserCharacter> {
 public:
  using Ids = std::vector<UserCharacterId>;

  const decltype(units)& Characters = units;
  const decltype(newIds)& NewCharacterIds = newIds;

  // A character can evolve at its maximum level, and break its limit at the maximum rarity. "EnoughItems": the player also has the
  // necessary gold and materials.
  Collection<Ids> EvolutionCapableCharacterIds{this}, EvolutionCapableAndEnoughItemsCharacterIds{this};
  Collection<Ids> LimitBreakCapableCharacterIds{this}, LimitBreakCapableAndEnoughItemsCharacterIds{this};

  Collection<std::vector<Server::Models::UserCharacterVuvoSetting>> UserCharacterVuvoSetting{this};  // residents of the player's house

  CharacterDataStore();
  void ClearNewCharacterIds() { ClearNewIds(); }

  void SetVuvoCharacters(const std::vector<Server::Models::UserCharacterVuvoSetting>& residents);  // adds or updates; State 0: removes
  void RemoveVuvoCharacters(const std::vector<int>& personIds);
  void ClearVuvoCharacters();

  void CalcBattlePowers();  // recalculates all characters, after a change that affects their parameters

 private:
  void Initialize() override;
  void UpdateEvolutions();
  void UpdateLimitBreaks();
};

// Friendship level of each person, by person id.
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
