#pragma once
#include "datastore/still_data.h"
#include "datastore/unit_store.h"

namespace Velnor::Model::Still {

class StillDataStore final : public UnitStore<UserStillId, StillData, UserStill> {
 public:
  const decltype(units)& Stills = units;
  const decltype(newIds)& NewStillIds = newIds;

  StillDataStore();
  using UnitStore::Apply;
  void Apply(const UserStill& record) { Merge({record}, false); }  // never marked as new
};

// Slots of a board: the still, and whether it is part of the set effect.
inline constexpr struct {
  int64_t UserStillBoard::*still;
  int32_t UserStillBoard::*isStillSetEffect;
} stillBoardSlots[] = {{&UserStillBoard::UserStillId1, &UserStillBoard::IsStillSetEffect1},
                       {&UserStillBoard::UserStillId2, &UserStillBoard::IsStillSetEffect2},
                       {&UserStillBoard::UserStillId3, &UserStillBoard::IsStillSetEffect3},
                       {&UserStillBoard::UserStillId4, &UserStillBoard::IsStillSetEffect4},
                       {&UserStillBoard::UserStillId5, &UserStillBoard::IsStillSetEffect5}};

inline std::vector<UserStillId> GetUserStillIds(const UserStillBoard& board) {  // without empty slots
  std::vector<UserStillId> ids;
  for (auto& slot : stillBoardSlots)
    if (board.*slot.still) ids.emplace_back(board.*slot.still);
  return ids;
}

// Stills equipped by each character.
class StillBoardDataStore final : public DataStoreBase {
 public:
  StillBoardDataStore();

  Dictionary<UserCharacterId, UserStillBoard> Dict;
  std::pair<UserCharacterId, std::array<UserStillId, 5>> Seen;  // board that StillEquip showed last, to highlight new stills

  void Set(const std::vector<UserStillBoard>& boards) {
    Dict.clear();
    Apply(boards);
  }
  void Apply(const std::vector<UserStillBoard>& boards) {
    for (auto& board : boards) Dict[UserCharacterId(board.UserCharacterId)] = board;
  }
  void Remove(const std::vector<UserCharacterId>& ids) {
    for (auto id : ids) Dict.erase(id);
  }

  UserCharacterId GetEquipUserCharacterId(UserStillId still) const;  // character that has it equipped; 0: none
  bool IsEquip(UserStillId still) const { return GetEquipUserCharacterId(still) != UserCharacterId(); }
  bool IsEquipCharacter(UserCharacterId character) const {
    const auto* board = Dict.Find(character);
    return board && !GetUserStillIds(*board).empty();
  }
  // Returns whether the first equipped copy of this still is another one than `id`.
  bool IsEquipStillId(const StillDataStore& stills, MasterStillId still, UserStillId id) const;
};

}  // namespace Velnor::Model::Still
