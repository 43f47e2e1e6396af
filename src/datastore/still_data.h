#pragma once
#include <array>

#include "common/constants/stills.h"
#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "masterdata/table.h"
#include "masterdata/tables/stills.h"
#include "net/records.h"

namespace Velnor::Model::Still {

// A still that the player owns, with the two effects that it was drawn with.
struct StillData {
  UserStillId Id;
  int UserId = 0;
  MasterStillId StillId;
  MasterData::Row<MasterData::Stills> Record;
  std::string ImagePath;
  int SeasonId = 0, StillConditionEffectId = 0;
  bool IsFavorite = false, IsLocked = false, IsGacha = false;

  // Experience counts in total; the offsets show the way through the present level.
  int Level = 0, MaxLevel = 0, Exp = 0, NextExp = 0, OffsetExp = 0, OffsetNextExp = 0;

  std::array<int, 2> StillEffectIds{}, StillEffectInitValues{}, StillEffectValues{};  // values grow with the level

  StillData() = default;
  explicit StillData(const UserStill& record) { SetData(record); }
  bool SetData(const UserStill& record);  // false, and a line in the log, for an unknown still
  bool Equals(const UserStill& record) const;

  void AddExp(int exp);  // in a copy, to show what would come of it

  int Rarity() const { return Record->Rarity; }
  bool IsMaxLevel() const { return Level >= MaxLevel; }
  bool CanRedraw() const { return Record->IsRedraw; }
  std::string StillConditionEffectDesc() const { return GetStillConditionEffectText(StillConditionEffectId, Level, Level); }

  // The first of the two that changes this value, by a rate or by an amount.
  std::optional<int> GetEffectIndex(AppConst::StillEffectSubCategory subCategory, bool isRate) const;
  bool HaveEffect(AppConst::StillEffectSubCategory subCategory, bool isRate) const {
    return GetEffectIndex(subCategory, isRate).has_value();
  }

  static int CalcStillEffectValue(int initValue, int level) { return initValue * level; }
  static float CalcStillCondEffectValue(int initValue, int level, bool isRate);
  static std::string GetStillCondColorText(float value, bool isLvUp);
  // What stands out is better at this level than at the present one.
  static std::string GetStillConditionEffectText(int id, int dispLevel, int currentLevel);

 private:
  void SetLevel(int level, int exp);
};

}  // namespace Velnor::Model::Still

namespace Velnor {

namespace StillLevelsExtensions {
MasterData::Row<MasterData::StillLevels> GetStillLevelRecord(int rarity, int level);
int GetStillLevel(int rarity, int exp);  // it may be above the highest one
int GetStillNextExp(int rarity, int level);  // where the next level starts; 0 for an unknown one
int GetCurrentLevelExp(int rarity, int level);
int GetStillMaxLevel(int rarity);
}  // namespace StillLevelsExtensions

namespace StillCommonsExtensions {
int GetStillSellPrice(int rarity, bool isGacha);
int GetRemovePrice(int rarity);  // of one that is worn
}

namespace StillEffectsExtensions {
std::string GetStillEffectName(int stillEffectId);
std::string GetValueText(int stillEffectId, int value);
}

}  // namespace Velnor
