#pragma once
#include <array>

#include "common/typed_id.h"
#include "datastore/data_store.h"
#include "datastore/parameter_map.h"
#include "net/records.h"

namespace Velnor::Model::Character {

// A character that the player owns. Screens change a copy to show what would come of it.
struct CharacterData {
  UserCharacterId Id;
  DateTime CreatedAt;
  bool IsLocked = false, IsFavorite = false;

  // Who it is.
  MasterCharacterId CharacterId;
  int PersonId = 0, TeamId = 0;
  std::string Title, Name, FullName, TeamName, Description;
  std::string Image, AvatarName, MotionListName, EmblemName;
  MasterConst::Attribute Attribute = MasterConst::Attribute::None;
  MasterConst::BattleType BattleType = MasterConst::BattleType::Balance;
  AppConst::TeamFilter TeamFilterId = AppConst::TeamFilter::Team0;

  // How far it has grown. Experience counts in total; the offsets show the way through the present level.
  int InitialRarity = 0, Rarity = 0, Rank = 0, Level = 0, LimitBreakNum = 0, LimitBreakSuccessRate = 0, GrowId = 0;
  int Exp = 0, NextExp = 0, OffsetExp = 0, OffsetNextExp = 0;

  // The special skill, then the two common ones; a slot opens at its rarity.
  std::array<UserSkillId, 3> UserBattleSkillIds;
  std::array<int, 3> InitialBattleSkillIds{}, BattleSkillSlotUnlockedRarities{};
  std::array<bool, 3> IsLockedBattleSkillSlots{};

  // As they were computed last. A new record leaves them as they are.
  int HpBase = 0, AttackBase = 0, DefenseBase = 0, CriticalBase = 0, GuardBase = 0, AgilityBase = 0;
  int HpCorrection = 0, AttackCorrection = 0, DefenseCorrection = 0, CriticalCorrection = 0, GuardCorrection = 0;
  int BattlePowerBase = 0, BattlePowerCorrection = 0;  // from the parameters; from skills and stills
  static constexpr int AgilityCorrection = 0;
  float AttackWaitTime = 0;

  CharacterData() = default;
  explicit CharacterData(const UserCharacter& record) { SetData(record); }

  bool SetData(const UserCharacter& record);              // false, and a line in the log, for an unknown character
  bool SetData(MasterCharacterId characterId, int level);  // one that the player doesn't own

  bool Equals(const UserCharacter&) const { return false; }  // filled with every record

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

  // These compute the parameters and the battle power anew.
  void SetExp(int exp);
  void AddExp(int exp) { SetExp(Exp + exp); }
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
