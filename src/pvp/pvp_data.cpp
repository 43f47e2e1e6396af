/*
 * Turns the server's PvP records into the values and texts that are shown to the player. PvpData
 * works out the progress within a rank and the battle power; PvpBoostStillData combines the
 * season's stills with the effect drawn for the player. The constructors do the calculations, and
 * they end or begin with setters that can also be called later to replace the battle power or the
 * drawn effect without rebuilding the rest. The texts are formed on request from the current
 * fields.
 */
#include "pvp/pvp_data.h"

#include "common/color_type.h"
#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "datastore/character_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/still_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/boost_stills.h"

namespace Velnor {

using Model::GetDataStore;

PvpData::PvpData(const Models::UserPvp& userPvp, const Models::Record<Models::PvpRanking>& pvpRanking,
                 const Models::List<int64_t>& characterIds, int calcBattlePower)
    : PvpRank(userPvp.PvpRank), MaxPvpRank(PvpRanksExtensions::FindMaxRank()), TotalPvpPoint(userPvp.TotalPvpPoint),
      PvpPoint(userPvp.PvpPoint), BattlePowerBase(userPvp.BattlePower), NextTicketUpdatedAt(userPvp.NextTicketUpdatedAt),
      NextRewardUpdatedAt(userPvp.NextRewardUpdatedAt) {
  // BattlePowerBase has been initialized above and is used if calcBattlePower is 0.
  SetBattlePower(calcBattlePower);
  const bool isHighest = PvpRank == MaxPvpRank;
  // isHighest counts as 1, so the highest rank uses the span of the rank below. Suppose
  // FindNextPoint gives 300 for rank 3 and 500 for rank 4. At rank 4, 360 points are 60 of 200. At
  // a highest rank of 5 with 900 points, rank becomes 4 and the points are capped at 500, which
  // gives 200 of 200.
  const int rank = PvpRank - isHighest, start = PvpRanksExtensions::FindNextPoint(rank - 1), next = PvpRanksExtensions::FindNextPoint(rank);
  OffsetPvpPoint = (isHighest ? std::min(TotalPvpPoint, next) : TotalPvpPoint) - start;
  OffsetNextPvpPoint = next - start;
  if (pvpRanking) {
    Ranking = pvpRanking->Rank;
    TotalWin = pvpRanking->TotalWin;
    TotalLose = pvpRanking->TotalLose;
  }
  // Ids that the store doesn't know are skipped, so the team can be shorter than characterIds.
  for (const int64_t id : characterIds)
    if (const auto one = GetDataStore<Model::Character::CharacterDataStore>().Get(UserCharacterId(id))) CharacterDatas.push_back(*one);
}

float PvpData::RankRate() const {
  // A span of 0 or less counts as a full gauge, which also prevents a division by 0. 60 of 200
  // points give 0.3.
  return OffsetNextPvpPoint > 0 ? Clamp01(static_cast<float>(OffsetPvpPoint) / static_cast<float>(OffsetNextPvpPoint)) : 1;
}
std::string PvpData::GetRankingText() const {
  return Ranking < 1 ? Text("PVP_USER_RANKING_NONE") : TextManager::Format("PROFILE_FORMAT_RANKING", Ranking);
}
std::string PvpData::GetBattlePowerText() const {
  return AddColorTag(TextManager::Format("COMMON_SET_COMMA", BattlePower),
                     BattlePower > BattlePowerBase ? ColorType::Positive : ColorType::BattlePower);
}

PvpBoostStillData::PvpBoostStillData(const Models::Record<Models::BoostStill>& boostStill,
                                     const Models::Record<Models::UserBoostStill>& userBoostStill) {
  if (boostStill) {
    const Models::BoostStill& row = *boostStill;
    BoostStill = row;
    // The row has five numbered pairs of columns. A still counts as owned if the store holds one
    // with the same master id, and just the owned ones enter the total: of the values 5, 10 and
    // 20, with the second not owned, 25 remains.
    for (auto [id, value] : {std::pair(row.StillId1, row.StillValue1), {row.StillId2, row.StillValue2}, {row.StillId3, row.StillValue3},
                             {row.StillId4, row.StillValue4}, {row.StillId5, row.StillValue5}}) {
      const bool isOwned = std::ranges::any_of(*GetDataStore<Model::Still::StillDataStore>().Stills,
                                               [id = MasterStillId(id)](auto& own) { return own.second->StillId == id; });
      Stills.push_back({MasterStillId(id), value, isOwned});
      if (isOwned) TotalBoostStillEffectValue += value;
    }
  }
  SetUserBoostStill(userBoostStill);
}

// Leaves the stills and their total alone, so it can be applied after a new draw. Without a record
// or a matching effect row, the category falls back to Atk and the scale to 0.
void PvpBoostStillData::SetUserBoostStill(const Models::Record<Models::UserBoostStill>& userBoostStill) {
  BoostStillEffectId = userBoostStill ? userBoostStill->BoostStillEffectId : 0;
  const auto effect = MasterDataManager::Get<MasterData::BoostStillEffects>().ListByKey(BoostStillEffectId);
  BoostStillEffectCategory = effect ? AppConst::BoostStillEffectCategory(effect->Category) : AppConst::BoostStillEffectCategory::Atk;
  BoostStillEffectScale = effect ? effect->Scale : 0;
}

std::string PvpBoostStillData::PeriodText() const {
  // A start before 1971 counts as no date.
  const bool hasBeginning = BoostStill && BoostStill->StartAt >= DateTime(1971, 1, 1);
  return hasBeginning ? DateTimeUtility::ConvertTextPeriod(BoostStill->StartAt, BoostStill->EndAt) : "";
}

// Null if no effect has this id.
std::shared_ptr<const Sprite> PvpBoostStillData::ImageNameOf(int effectId) {
  const auto effect = MasterDataManager::Get<MasterData::BoostStillEffects>().ListByKey(effectId);
  return effect ? Sprite::Find("pvp/" + effect->Image) : nullptr;
}

std::string PvpBoostStillData::GetBoostStillEffectText(int category) {
  static constexpr const char* keys[] = {"ATK", "HP", "PVP_PT", "EXP"};
  // Categories run from 1 to 4, and others throw before the array is read. Category 3 takes
  // keys[2] and so the text PVP_BOOSTSTILL_EFFECT_CATEGORY_PVP_PT.
  if (category < 1 || category > 4) throw InvalidOperation(Engine::Format("未知のcaseです。 case {0}", category));
  return Text(std::string("PVP_BOOSTSTILL_EFFECT_CATEGORY_") + keys[category - 1]);
}
std::string PvpBoostStillData::BoostStillEffectText() const {
  return BoostStillEffectId ? GetBoostStillEffectText(BoostStillEffectCategory) : "";
}
std::string PvpBoostStillData::EffectValueText() const {
  // A scale of 0, as without a drawn effect, counts as 1, so the percentage of the stills isn't
  // wiped out. A total of 15 gives 15 with scale 0 or 1, and 30 with scale 2.
  const int percent = TotalBoostStillEffectValue * std::max(1, BoostStillEffectScale);
  const std::string value = IsHaveBoostStill() ? TextManager::Format("PVP_BOOSTSTILL_EFFECT_PERCENT", percent)
                                               : Text("PVP_BOOSTSTILL_EFFECT_VALUE_NONE");
  return AddColorTag(TextManager::Format("PVP_BOOSTSTILL_EFFECT_VALUE", BoostStillEffectText(), value),
                     IsHaveBoostStill() ? ColorType::PvpBoostStillEffect : ColorType::PvpBoostStillEffectNone);
}
std::string PvpBoostStillData::DrawnText() const {
  if (!IsHaveBoostStill()) return Text("PVP_BOOSTSTILL_EFFECT_NOT_YET");
  return BoostStillEffectScale > 1 ? TextManager::Format("PVP_BOOSTSTILL_EFFECT_MULTIPLE", BoostStillEffectScale)
                                   : Text("PVP_BOOSTSTILL_EFFECT_UP");
}

}  // namespace Velnor
