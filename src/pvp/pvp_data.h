#pragma once
#include "common/constants/pvp.h"
#include "datastore/character_data.h"
#include "engine/draw/sprite.h"
#include "net/endpoints/pvp.h"

// How the player stands in matches against other teams.
namespace Velnor {

namespace Models = Server::Models;
using namespace Server::Const;

// As it was when the server last told of it: later changes of his characters don't reach it.
struct PvpData {
  int PvpRank = 1, MaxPvpRank = 0, TotalPvpPoint = 0, PvpPoint = 0;
  int OffsetPvpPoint = 0, OffsetNextPvpPoint = 0;  // within the rank; the highest one shows the way that led to it
  int Ranking = 0, TotalWin = 0, TotalLose = 0;    // his place; 0: he has never fought
  std::vector<Model::Character::CharacterData> CharacterDatas;  // who fights for him
  int BattlePowerBase = 0, BattlePower = 0;  // without the boost, and with it
  Engine::DateTime NextTicketUpdatedAt, NextRewardUpdatedAt;

  PvpData() = default;
  PvpData(const Models::UserPvp& userPvp, const Models::Record<Models::PvpRanking>& pvpRanking, const Models::List<int64_t>& characterIds,
          int calcBattlePower);
  void SetBattlePower(int calcBattlePower) { BattlePower = calcBattlePower ? calcBattlePower : BattlePowerBase; }
  bool IsPlayPvp() const { return Ranking != 0; }
  float RankRate() const;  // how much of the rank's gauge is full
  std::string GetRankingText() const;
  std::string GetBattlePowerText() const;  // lit, when the boost lifts it
};

// The boost of the season: five stills, of which each that the player owns adds to an effect that was drawn for him.
struct PvpBoostStillData {
  struct Still {
    MasterStillId Id;
    int Value = 0;
    bool IsOwned = false;
  };
  std::optional<Models::BoostStill> BoostStill;
  std::vector<Still> Stills;
  int BoostStillEffectId = 0;  // 0: none is drawn yet
  AppConst::BoostStillEffectCategory BoostStillEffectCategory = AppConst::BoostStillEffectCategory::Atk;
  int BoostStillEffectScale = 0, TotalBoostStillEffectValue = 0;

  PvpBoostStillData() = default;
  PvpBoostStillData(const Models::Record<Models::BoostStill>& boostStill, const Models::Record<Models::UserBoostStill>& userBoostStill);
  void SetUserBoostStill(const Models::Record<Models::UserBoostStill>& userBoostStill);
  bool IsPeriodBoostStill() const { return BoostStill.has_value(); }
  bool IsHaveBoostStill() const { return TotalBoostStillEffectValue > 0; }
  bool IsDrawn() const { return IsPeriodBoostStill() && BoostStillEffectId; }
  std::string BoostStillEffectText() const;  // what it lifts
  std::string EffectValueText() const;       // and by how much
  std::string DrawnText() const;             // what the draw has done to it
  std::string PeriodText() const;            // empty for a season without a beginning
  std::shared_ptr<const Engine::Sprite> EffectPicture() const { return PictureOf(BoostStillEffectId); }
  static std::shared_ptr<const Engine::Sprite> PictureOf(int effectId);
  static std::string GetBoostStillEffectText(int category);
};

}  // namespace Velnor
