/*
 * Fills a character from a server record and the master tables, then derives its level gauge and
 * locked skill slots. Both SetData() overloads copy the master row first, set the progress next
 * and finish with UpdateAfterFill(), which reads what they wrote. The level limits aren't stored
 * but looked up from the rarity and limit break number at each call. SetExp(), SetRank() and
 * SetRarity() let BattlePowerCalculator refresh the parameters in place.
 */
#include "datastore/character_data.h"

#include "common/game_constants.h"
#include "common/text_manager.h"
#include "datastore/battle_power_calculator.h"
#include "datastore/character_masters.h"
#include "masterdata/master_data_manager.h"
#include "net/utility.h"

namespace Velnor::Model::Character {

static MasterData::Row<MasterData::Characters> FindMaster(int characterId) {
  const auto master = MasterDataManager::Get<MasterData::Characters>().ListByKey(characterId);
  if (!master) LogError("not found master id:" + std::to_string(characterId));
  return master;
}

bool CharacterData::SetMaster(int characterId) {
  const auto found = FindMaster(characterId);
  // Returning before the first assignment leaves the character as it was if the id is unknown.
  if (!found) return false;
  const auto& master = *found;
  // Requires that the TeamId of each character exists in Teams.
  const auto& team = *MasterDataManager::Get<MasterData::Teams>().ListByKey(master.TeamId);

  CharacterId = MasterCharacterId(characterId);
  PersonId = master.PersonId;
  Image = master.IconName;
  AvatarName = master.AvatarName;
  MotionListName = master.MotionListName;
  Title = master.Title;
  Name = master.Name;
  FullName = ToFullName(Title, Name);
  Description = master.Description;
  Attribute = MasterConst::Attribute(master.Attribute);
  BattleType = MasterConst::BattleType(master.BattleStyle);
  TeamId = master.TeamId;
  TeamName = team.Name;
  TeamFilterId = AppConst::TeamFilter(team.TeamFilterId);
  EmblemName = team.IconName;
  InitialRarity = master.InitialRarity;
  GrowId = master.CharacterGrowId;
  // The index is the slot number: special skill, then the two common ones. The unlock rarities
  // below and UserBattleSkillIds must keep the same order.
  InitialBattleSkillIds = {master.BattleSpSkillId, master.BattleSkillId1, master.BattleSkillId2};
  BattleSkillSlotUnlockedRarities = {master.BattleSpSkillUnlockRarity, master.BattleSkillUnlockRarity1,
                                     master.BattleSkillUnlockRarity2};
  return true;
}

bool CharacterData::SetData(const UserCharacter& record) {
  // Converted before any field is written, so a conversion that throws would leave the character
  // unchanged.
  const bool isLocked = Server::Utility::IntToBool(record.IsLocked), isFavorite = Server::Utility::IntToBool(record.IsFavorite);
  if (!SetMaster(record.CharacterId)) return false;
  Id = UserCharacterId(record.Id);
  CreatedAt = record.CreatedAt;
  IsLocked = isLocked;
  IsFavorite = isFavorite;
  Rarity = record.Rarity;
  Rank = record.Rank;
  Level = record.Level;
  Exp = record.Exp;
  LimitBreakNum = record.LimitBreak;
  LimitBreakSuccessRate = record.LimitBreakSuccessRate;
  UserBattleSkillIds = {UserSkillId(record.UniqueUserSkillId), UserSkillId(record.CommonUserSkillId1),
                        UserSkillId(record.CommonUserSkillId2)};
  // Must come last, because it reads the Rarity, Level, Exp and LimitBreakNum assigned above.
  UpdateAfterFill();
  return true;
}

bool CharacterData::SetData(MasterCharacterId characterId, int level) {
  LogError("このメソッドはインスタンスを不正な状態にするため利用してはいけません。\n呼び出し元を修正してください。");
  if (!SetMaster(characterId.Value)) return false;
  Id = {};
  CreatedAt = DateTime::Now();
  IsLocked = IsFavorite = false;
  Rarity = InitialRarity;
  Level = level;
  Rank = Exp = LimitBreakNum = LimitBreakSuccessRate = 0;
  UserBattleSkillIds = {};
  UpdateAfterFill();
  return true;
}

// A slot opens once the rarity reaches its unlock rarity: with an unlock rarity of 3, it is locked
// at rarity 2 and open at 3.
void CharacterData::UpdateAfterFill() {
  UpdateOffsets();
  for (int slot = 0; slot < 3; ++slot) IsLockedBattleSkillSlots[slot] = Rarity < BattleSkillSlotUnlockedRarities[slot];
}

// The maximum level has no next one: uses the range of the level before it, so that the gauge is full.
void CharacterData::UpdateOffsets() {
  // If level 9 starts at 900 and the maximum level 10 at 1000, a character with 1000 experience at
  // level 10 is measured as level 9: OffsetExp and OffsetNextExp are both 100.
  const int level = Level == MaxLevel() ? Level - 1 : Level;
  const int start = CharacterLevelsExtensions::GetCurrentLevelExp(Rarity, level);
  NextExp = CharacterLevelsExtensions::GetNextLevelExp(Rarity, level);
  OffsetExp = Subtract(Exp, start);
  OffsetNextExp = NextExp - start;
}

int CharacterData::MaxLevel() const { return CharacterLevelsExtensions::GetMaxLevel(Rarity, LimitBreakNum); }
int CharacterData::GetNextLimitBreakMaxLevel() const { return CharacterLevelsExtensions::GetMaxLevel(Rarity, LimitBreakNum + 1); }
bool CharacterData::IsMaxRarity() const { return Rarity >= Constants::GetInt("CHARACTER_MAX_RARITY"); }
bool CharacterData::IsMaxRank() const { return Rank >= Constants::GetInt("CHARACTER_MAX_RANK"); }
// Below the highest rarity the maximum number is 0, so this is false there.
bool CharacterData::CanLimitBreak() const { return LimitBreakNum < CharacterLevelsExtensions::GetMaxLimitBreakNum(Rarity); }

void CharacterData::SetExp(int exp) {
  Exp = exp;
  // The level table ignores limit breaks, so its result is capped: level 12 by experience with a
  // maximum of 10 gives 10. Exp itself keeps the surplus.
  const int before = std::exchange(Level, std::min(CharacterLevelsExtensions::GetLevel(Rarity, exp), MaxLevel()));
  UpdateOffsets();
  if (Level != before && FindMaster(CharacterId.Value)) BattlePowerCalculator::Calc(*this);
}

void CharacterData::SetRank(int rank) {
  Rank = rank;
  BattlePowerCalculator::Calc(*this);
}

void CharacterData::SetRarity(int rarity) {
  Rarity = rarity;
  BattlePowerCalculator::Calc(*this);
}

void CharacterData::SetNextLimitBreakNum() {
  // Callers must check CanLimitBreak() first. The increment is enough to raise MaxLevel(), which
  // looks up the new number at each call.
  if (!CanLimitBreak()) throw InvalidOperation("defective program ...");
  ++LimitBreakNum;
}

void CharacterData::SetParameter(const ParameterMap& base, const ParameterMap& passive) {
  HpBase = base.Hp;
  AttackBase = base.Attack;
  DefenseBase = base.Defense;
  CriticalBase = base.Critical;
  GuardBase = base.Guard;
  HpCorrection = passive.Hp;
  AttackCorrection = passive.Attack;
  DefenseCorrection = passive.Defense;
  CriticalCorrection = passive.Critical;
  GuardCorrection = passive.Guard;
}

std::string CharacterData::ToFullName(const std::string& title, const std::string& characterName) {
  // Without a title the name is used as it is, as the text template expects both parts.
  return title.empty() ? characterName : TextManager::Format("CHARACTER_NAME_ONE_LINE", title, characterName);
}

}  // namespace Velnor::Model::Character
