#pragma once
#include "common/constants/pvp.h"
#include "datastore/character_data.h"
#include "engine/draw/sprite.h"
#include "net/endpoints/pvp.h"

// The player's PvP data.
namespace Velnor {

namespace Models = Server::Models;
using namespace Server::Const;

// Snapshot from the last response of the server. Later changes to the player's characters don't affect it.
struct PvpData {
  int PvpRank = 1, MaxPvpRank = 0, TotalPvpPoint = 0, PvpPoint = 0;  // TotalPvpPoint: all ever won; PvpPoint: left to spend
  // Points since the current rank was reached, and points from there to the next one. At the highest rank: those of the previous rank.
  int OffsetPvpPoint = 0, OffsetNextPvpPoint = 0;
  int Ranking = 0, TotalWin = 0, TotalLose = 0;    // Ranking: position, 0 before the first match
  std::vector<Model::Character::CharacterData> CharacterDatas;  // the player's team
  int BattlePowerBase = 0, BattlePower = 0;  // without the boost, and with it
  Engine::DateTime NextTicketUpdatedAt, NextRewardUpdatedAt;

  PvpData() = default;
  PvpData(const Models::UserPvp& userPvp, const Models::Record<Models::PvpRanking>& pvpRanking, const Models::List<int64_t>& characterIds,
          int calcBattlePower);
  void SetBattlePower(int calcBattlePower) { BattlePower = calcBattlePower ? calcBattlePower : BattlePowerBase; }
  bool IsPlayPvp() const { return Ranking != 0; }
  float RankRate() const;  // fill level of the rank's gauge, 0 to 1
  std::string GetRankingText() const;
  std::string GetBattlePowerText() const;  // highlighted if the boost raises it
};

// Boost of the season: an effect that is drawn for the player. Each of the season's five stills that the player owns raises it.
struct PvpBoostStillData {
  struct Still {
    MasterStillId Id;
    int Value = 0;
    bool IsOwned = false;
  };
  std::optional<Models::BoostStill> BoostStill;
  std::vector<Still> Stills;
  int BoostStillEffectId = 0;  // 0: not drawn yet
  AppConst::BoostStillEffectCategory BoostStillEffectCategory = AppConst::BoostStillEffectCategory::Atk;
  int BoostStillEffectScale = 0, TotalBoostStillEffectValue = 0;  // multiplier; percentage from the owned stills

  PvpBoostStillData() = default;
  PvpBoostStillData(const Models::Record<Models::BoostStill>& boostStill, const Models::Record<Models::UserBoostStill>& userBoostStill);
  void SetUserBoostStill(const Models::Record<Models::UserBoostStill>& userBoostStill);
  bool IsPeriodBoostStill() const { return BoostStill.has_value(); }
  bool IsHaveBoostStill() const { return TotalBoostStillEffectValue > 0; }
  bool IsDrawn() const { return IsPeriodBoostStill() && BoostStillEffectId; }
  std::string BoostStillEffectText() const;  // what it raises, e.g. attack
  std::string EffectValueText() const;       // the same, with the percentage
  std::string DrawnText() const;             // result of the draw: by how much it multiplies the effect
  std::string PeriodText() const;            // empty if the season has no start date
  std::shared_ptr<const Engine::Sprite> EffectImage() const { return ImageNameOf(BoostStillEffectId); }
  static std::shared_ptr<const Engine::Sprite> ImageNameOf(int effectId);
  static std::string GetBoostStillEffectText(int category);
};

}  // namespace Velnor
