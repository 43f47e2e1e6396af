/*
 * Turns the server's gacha records into decisions for the screens: which rarity effect a drawn
 * item gets, and whether a price option can be drawn now or waits for its daily reset.
 * GetRarityMode() picks the scale by item category, because characters and stills reach the effect
 * tiers at different rarities. The record methods combine an option's limit and reset hour with
 * the player's draw count and tickets.
 */
#include "gacha/gacha.h"

#include "datastore/owned.h"
#include "engine/base/format.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"

namespace Velnor {

GachaRarityMode GachaUtility::GetCharacterRarityMode(int initialRarity, int rarity) {
  constexpr int special = 4;  // initial rarity that only special characters have
  // Checked first, so the current rarity plays no part here. Initial rarity 3 at rarity 5 gives
  // Rare, while a still of rarity 5 gives SuperRare.
  if (initialRarity == special) return GachaRarityMode::SuperRare;
  if (rarity < 1 || rarity > 6) LogError(Format(" 想定外のRarity : {0} ", rarity));
  return rarity >= 4 && rarity <= 6 ? GachaRarityMode::Rare : GachaRarityMode::Normal;
}

GachaRarityMode GachaUtility::GetStillRarityMode(int rarity) {
  if (rarity < 1 || rarity > 6) throw ArgumentError(Format("未知のcaseです。 case:{0}", rarity));
  return rarity < 4 ? GachaRarityMode::Normal : rarity == 4 ? GachaRarityMode::Rare : GachaRarityMode::SuperRare;
}

GachaRarityMode GachaUtility::GetRarityMode(const Models::GachaItemObject& item) {
  // GetStillRarityMode() throws outside 1 to 6, so the value is clamped: 0 becomes 1, which is
  // Normal.
  if (item.CategoryId != AppConst::Category::Character) return GetStillRarityMode(std::clamp(item.Rarity, 1, 6));  // may be 0
  return GetCharacterRarityMode(MasterDataManager::Get<MasterData::Characters>().FindOrEmpty(item.ReferenceId).InitialRarity, item.Rarity);
}

RewardIconViewRefreshData GachaUtility::IconOf(const Models::GachaItemObject& item) {
  return {.Category = AppConst::Category(item.CategoryId),
          .ReferenceId = item.ReferenceId,
          .Count = item.ItemCount,
          .IsShowBackground = false,
          .IsShowRarity = false};
}

bool GachaRecordParameter::IsResale() const {
  if (Detail.ResaleHour >= 0 && Detail.ResaleHour < 24) return true;
  if (Detail.ResaleHour == AppConst::GachaResaleHourNone) return false;
  throw InvalidOperation(Format("再購入の期限が異常値です gacha detail resaleHour is {0}", Detail.ResaleHour));
}

bool GachaRecordParameter::IsWaitResale() const {
  if (!IsPurchaseLimit() || CanPlayPurchaseLimit()) return false;
  // A used-up limit without a reset is logged, yet still counts as waiting, so its button is
  // greyed out.
  if (!IsResale()) LogError(Format("完全に終了したガチャデータが送られてきた : gacha detail id is {0}", Detail.Id));
  return true;
}

bool GachaRecordParameter::HasTickets(int playTimes) const {
  // A free draw has price 0 and so passes without tickets.
  return Detail.Category != AppConst::Category::Item ||
         PriceOf(playTimes) <= Model::CountOwned(AppConst::Category::Item, Detail.ReferenceId);
}

int GachaRecordParameter::GetResaleHour() const {
  if (!IsResale()) throw InvalidOperation("期限が有効ではないのに再購入時刻を取得しようとした。");
  return Detail.ResaleHour;
}

}  // namespace Velnor
