#pragma once
#include <array>

#include "common/constants/stills.h"
#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "datastore/parameter_map.h"
#include "masterdata/table.h"
#include "masterdata/tables/stills.h"
#include "net/records.h"

namespace Velnor::Model::Still {

// Still that the player owns, with its random effects: two for a rare still, otherwise one.
struct StillData {
  UserStillId Id;
  int UserId = 0;
  MasterStillId StillId;
  MasterData::Row<MasterData::Stills> Record;
  std::string ImagePath;
  int SeasonId = 0, StillConditionEffectId = 0;
  bool IsFavorite = false, IsLocked = false, IsGacha = false;

  // Exp and NextExp are totals; OffsetExp and OffsetNextExp count from the start of the level, for gauges.
  int Level = 0, MaxLevel = 0, Exp = 0, NextExp = 0, OffsetExp = 0, OffsetNextExp = 0;

  std::array<int, 2> StillEffectIds{}, StillEffectInitValues{}, StillEffectValues{};  // StillEffectValues grow with the level

  StillData() = default;
  explicit StillData(const UserStill& record) { SetData(record); }
  bool SetData(const UserStill& record);  // if the still is unknown: logs an error, returns false
  bool Equals(const UserStill& record) const;

  void AddExp(int exp);  // for previews, on a copy

  int Rarity() const { return Record->Rarity; }
  bool IsMaxLevel() const { return Level >= MaxLevel; }
  bool CanRedraw() const { return Record->IsRedraw; }
  std::string StillConditionEffectDesc() const { return GetStillConditionEffectText(StillConditionEffectId, Level, Level); }

  // Returns the index of its first effect on this parameter. isRate: finds effects in percent, otherwise absolute ones.
  std::optional<int> GetEffectIndex(AppConst::StillEffectSubCategory subCategory, bool isRate) const;
  bool HaveEffect(AppConst::StillEffectSubCategory subCategory, bool isRate) const {
    return GetEffectIndex(subCategory, isRate).has_value();
  }

  static int CalcStillEffectValue(int initValue, int level) { return Multiply(initValue, level); }
  static float CalcStillCondEffectValue(int initValue, int level, bool isRate);
  static std::string GetStillCondColorText(float value, bool isLvUp);
  // Highlights values that are better at dispLevel than at currentLevel.
  static std::string GetStillConditionEffectText(int id, int dispLevel, int currentLevel);

 private:
  void SetLevel(int level, int exp);
};

}  // namespace Velnor::Model::Still

namespace Velnor {

namespace StillLevelsExtensions {
MasterData::Row<MasterData::StillLevels> GetStillLevelRecord(int rarity, int level);
int GetStillLevel(int rarity, int exp);  // may exceed the maximum level
int GetStillNextExp(int rarity, int level);  // total experience at which the next level starts; 0 for an unknown level
int GetCurrentLevelExp(int rarity, int level);  // total experience at which this level starts
int GetStillMaxLevel(int rarity);
}  // namespace StillLevelsExtensions

namespace StillCommonsExtensions {
int GetStillSellPrice(int rarity, bool isGacha);
int GetRemovePrice(int rarity);  // price of unequipping it
}

namespace StillEffectsExtensions {
std::string GetStillEffectName(int stillEffectId);
std::string GetValueText(int stillEffectId, int value);
}

}  // namespace Velnor
