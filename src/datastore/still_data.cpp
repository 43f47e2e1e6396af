/*
 * Turns a player's still record and its master row into ready-to-show state, and looks up still
 * levels, prices and effect names in the master tables. SetData copies the stored values and then
 * hands level and experience to SetLevel, which works out what depends on them: effect values,
 * maximum level and gauge offsets. AddExp goes through SetLevel too, so a preview is calculated
 * like real data. The static text functions take levels as arguments and read no instance, so they
 * can describe a level not reached yet.
 */
#include "datastore/still_data.h"

#include "common/color_type.h"
#include "common/text_manager.h"
#include "datastore/level_table.h"
#include "engine/base/format.h"
#include "net/utility.h"

namespace Velnor {

using namespace MasterData;

namespace StillLevelsExtensions {

using Table = LevelTable<StillLevels, &StillLevelT::Rarity>;

Row<StillLevels> GetStillLevelRecord(int rarity, int level) { return Table::Find(rarity, level); }
int GetStillLevel(int rarity, int exp) { return Table::LevelOf(rarity, exp); }
int GetStillNextExp(int rarity, int level) { return Table::NextLevelExp(rarity, level); }
// A level starts where the one before it ends, so level 5 reads the total stored for level 4.
// Level 1 asks for level 0 and starts at 0 if that level is unknown.
int GetCurrentLevelExp(int rarity, int level) { return GetStillNextExp(rarity, level - 1); }
int GetStillMaxLevel(int rarity) { return Table::MaxLevel(rarity); }

}  // namespace StillLevelsExtensions

int StillCommonsExtensions::GetStillSellPrice(int rarity, bool isGacha) {
  const auto row = MasterDataManager::Get<StillCommons>().FindFirst(&StillCommonT::Rarity, rarity);
  // One row per rarity holds both prices, and isGacha picks the column. A rarity without a row
  // sells for 0.
  return !row ? 0 : isGacha ? row->SellGacha : row->Sell;
}
int StillCommonsExtensions::GetRemovePrice(int rarity) {
  const auto row = MasterDataManager::Get<StillCommons>().FindFirst(&StillCommonT::Rarity, rarity);
  return row ? row->RemovePrice : 0;
}

std::string StillEffectsExtensions::GetStillEffectName(int stillEffectId) {
  const auto row = MasterDataManager::Get<StillEffects>().ListByKey(stillEffectId);
  return row ? row->Name : "";
}
std::string StillEffectsExtensions::GetValueText(int stillEffectId, int value) {
  const auto row = MasterDataManager::Get<StillEffects>().ListByKey(stillEffectId);
  return TextManager::Format(row->IsRate ? "STILL_EFFECT_RATE_FORMAT" : "STILL_EFFECT_FORMAT", value);
}

}  // namespace Velnor

namespace Velnor::Model::Still {

using namespace StillLevelsExtensions;

bool StillData::SetData(const UserStill& record) {
  const bool isFavorite = Server::Utility::IntToBool(record.IsFavorite), isLocked = Server::Utility::IntToBool(record.IsLocked);
  const auto master = MasterDataManager::Get<Stills>().ListByKey(record.StillId);
  // Checked before the first assignment, so an unknown still leaves an existing object exactly as
  // it was.
  if (!master) {
    LogError("not found master id:" + std::to_string(record.StillId));
    return false;
  }
  Id = UserStillId(record.Id);
  UserId = record.UserId;
  StillId = MasterStillId(record.StillId);
  Record = master;
  ImagePath = master->Image;
  SeasonId = master->SeasonId;
  StillConditionEffectId = master->StillConditionEffectId;
  IsFavorite = isFavorite;
  IsLocked = isLocked;
  IsGacha = master->IsGacha;
  StillEffectIds = {record.StillEffectId1, record.StillEffectId2};
  StillEffectInitValues = {record.StillEffectValue1, record.StillEffectValue2};
  // Has to come last: SetLevel reads the rarity through Record and multiplies the initial effect
  // values set just above.
  SetLevel(record.Level, record.Exp);
  return true;
}

void StillData::SetLevel(int level, int exp) {
  Level = level;
  Exp = exp;
  for (int i = 0; i < 2; ++i) StillEffectValues[i] = CalcStillEffectValue(StillEffectInitValues[i], Level);
  MaxLevel = GetStillMaxLevel(Rarity());
  NextExp = GetStillNextExp(Rarity(), Level);
  // At the maximum level the gauge starts one level lower, so it shows the span leading up to that
  // level.
  const int start = GetCurrentLevelExp(Rarity(), Level == MaxLevel ? Level - 1 : Level);
  OffsetExp = Subtract(Exp, start);
  OffsetNextExp = NextExp - start;
}

void StillData::AddExp(int exp) {
  // Experience stops at the total where the maximum level starts, but is not cut if it is already
  // higher. With that total at 1000, 900 plus 300 gives 1000, while 1200 plus 300 stays 1200.
  const int maxExp = GetCurrentLevelExp(Rarity(), MaxLevel), total = std::min(Add(Exp, exp), std::max(Exp, maxExp));
  SetLevel(std::min(GetStillLevel(Rarity(), total), MaxLevel), total);
}

bool StillData::Equals(const UserStill& record) const {
  // Compares only what comes from the record, not values derived from master tables.
  // UnitStore::Merge skips SetData when this returns true, so a new record field has to be added
  // here as well.
  return std::tuple(Id.Value, UserId, StillId.Value, Exp, Level, int(IsFavorite), int(IsLocked)) ==
             std::tuple(record.Id, record.UserId, record.StillId, record.Exp, record.Level, record.IsFavorite, record.IsLocked) &&
         StillEffectIds == std::array{record.StillEffectId1, record.StillEffectId2} &&
         StillEffectInitValues == std::array{record.StillEffectValue1, record.StillEffectValue2};
}

std::optional<int> StillData::GetEffectIndex(AppConst::StillEffectSubCategory subCategory, bool isRate) const {
  for (int i = 0; i < 2; ++i) {
    const auto effect = MasterDataManager::Get<StillEffects>().ListByKey(StillEffectIds[i]);
    // A slot whose id has no master row is passed over. If both slots match, the first wins.
    if (effect && effect->SubCategory == subCategory && effect->IsRate == isRate) return i;
  }
  return {};
}

float StillData::CalcStillCondEffectValue(int initValue, int level, bool isRate) {
  const float value = static_cast<float>(CalcStillEffectValue(initValue, level));
  // Rates are divided by 100 after scaling with the level: 50 at level 3 gives 150 and returns
  // 1.5, or 150 if isRate is false.
  return isRate ? value / 100 : value;
}

std::string StillData::GetStillCondColorText(float value, bool isLvUp) {
  const std::string text = ToText(value, value == std::trunc(value) ? "F0" : "F1");
  return isLvUp ? AddColorTag(text, ColorType::Positive) : text;
}

std::string StillData::GetStillConditionEffectText(int id, int dispLevel, int currentLevel) {
  if (id == 0) return "";
  const auto& effect = *MasterDataManager::Get<StillConditionEffects>().ListByKey(id);
  std::string text = ReplaceAll(effect.Description, "{condition_value_1}", std::to_string(effect.ConditionValue1));
  text = ReplaceAll(text, "{condition_value_2}", std::to_string(effect.ConditionValue2));
  if (effect.IsTimeLimit) text = ReplaceAll(text, "{effect_time}", std::to_string(effect.EffectTime));

  int number = 0;
  // Placeholders are numbered by the order in which rows are found: the first fills {param0}, the
  // second {param1}. Reordering the rows would swap values in the text.
  for (auto* found : MasterDataManager::Get<StillConditionEffectParameters>().FindAll(
           &StillConditionEffectParameterT::StillConditionEffectId, id)) {
    const auto& row = *found;
    const bool grows = row.PlusMinus == 0;
    // Rows that don't grow use level 1 and are not highlighted. For an absolute EffectValue of 20,
    // dispLevel 4 and currentLevel 3, a growing row shows 80 in color, another one a plain 20.
    const float value = CalcStillCondEffectValue(row.EffectValue, grows ? dispLevel : 1, row.IsRate);
    text = ReplaceAll(text, "{param" + std::to_string(number++) + "}",
                      GetStillCondColorText(value, grows && dispLevel > currentLevel));
  }
  return text;
}

}  // namespace Velnor::Model::Still
