#pragma once
#include <array>

#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "datastore/parameter_map.h"
#include "net/records.h"

namespace Velnor::Model::Character {

// Character that the player owns. To preview an upgrade, screens modify a copy.
struct CharacterData {
  UserCharacterId Id;
  DateTime CreatedAt;
  bool IsLocked = false, IsFavorite = false;

  // Identity.
  MasterCharacterId CharacterId;
  int PersonId = 0, TeamId = 0;
  std::string Title, Name, FullName, TeamName, Description;
  std::string Image, AvatarName, MotionListName, EmblemName;
  MasterConst::Attribute Attribute = MasterConst::Attribute::None;
  MasterConst::BattleType BattleType = MasterConst::BattleType::Balance;
  AppConst::TeamFilter TeamFilterId = AppConst::TeamFilter::Team0;

  // Progress. Exp and NextExp are totals; OffsetExp and OffsetNextExp count from the start of the level, for gauges.
  int InitialRarity = 0, Rarity = 0, Rank = 0, Level = 0, LimitBreakNum = 0, LimitBreakSuccessRate = 0, GrowId = 0;
  int Exp = 0, NextExp = 0, OffsetExp = 0, OffsetNextExp = 0;

  // Skill slots: the special skill, then two common ones. Each slot is unlocked at a certain rarity.
  std::array<UserSkillId, 3> UserBattleSkillIds;
  std::array<int, 3> InitialBattleSkillIds{}, BattleSkillSlotUnlockedRarities{};
  std::array<bool, 3> IsLockedBattleSkillSlots{};

  // Results of the last BattlePowerCalculator::Calc(). SetData() leaves them unchanged.
  int HpBase = 0, AttackBase = 0, DefenseBase = 0, CriticalBase = 0, GuardBase = 0, AgilityBase = 0;
  int HpCorrection = 0, AttackCorrection = 0, DefenseCorrection = 0, CriticalCorrection = 0, GuardCorrection = 0;
  int BattlePowerBase = 0, BattlePowerCorrection = 0;  // from the parameters; from skills and stills
  static constexpr int AgilityCorrection = 0;
  float AttackWaitTime = 0;

  CharacterData() = default;
  explicit CharacterData(const UserCharacter& record) { SetData(record); }

  bool SetData(const UserCharacter& record);              // if the character is unknown: logs an error, returns false
  bool SetData(MasterCharacterId characterId, int level);  // deprecated, always logs an error; for characters that the player doesn't own

  bool Equals(const UserCharacter&) const { return false; }  // UnitStore::Apply() then applies every record

  int Hp() const { return Add(HpBase, HpCorrection); }
  int Attack() const { return Add(AttackBase, AttackCorrection); }
  int Defense() const { return Add(DefenseBase, DefenseCorrection); }
  int Critical() const { return Add(CriticalBase, CriticalCorrection); }
  int Guard() const { return Add(GuardBase, GuardCorrection); }
  int Agility() const { return AgilityBase; }
  int BattlePower() const { return Add(BattlePowerBase, BattlePowerCorrection); }

  int MaxLevel() const;
  bool IsMaxLevel() const { return Level >= MaxLevel(); }
  bool IsMaxRarity() const;
  bool IsMaxRank() const;
  bool CanLimitBreak() const;
  int GetNextLimitBreakMaxLevel() const;

  // Setters that also recalculate the parameters and the battle power; SetExp() and AddExp() only if the level changes.
  void SetExp(int exp);
  void AddExp(int exp) { SetExp(Add(Exp, exp)); }
  void SetRank(int rank);
  void SetRarity(int rarity);

  void SetNextLimitBreakNum();
  void SetParameter(const ParameterMap& base, const ParameterMap& passive);

  static std::string ToFullName(const std::string& title, const std::string& characterName);

 private:
  bool SetMaster(int characterId);
  void UpdateAfterFill();
  void UpdateOffsets();
};

}  // namespace Velnor::Model::Character
