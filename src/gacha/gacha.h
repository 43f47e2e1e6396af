#pragma once
#include "common/constants/gacha.h"
#include "common/velnor.h"
#include "net/records.h"
#include "ui/reward.h"

// Data of the gachas, and of the results of a draw.
namespace Velnor {

namespace Models = Server::Models;
using namespace Server::Const;

NAMED_ENUM(GachaRarityMode, Normal, Rare, SuperRare)  // selects animations and effects

namespace GachaUtility {
GachaRarityMode GetCharacterRarityMode(int initialRarity, int rarity);
GachaRarityMode GetStillRarityMode(int rarity);
GachaRarityMode GetRarityMode(const Models::GachaItemObject& item);
RewardIconViewRefreshData IconOf(const Models::GachaItemObject& item);  // icon without background and rarity
}  // namespace GachaUtility

// One price option of a gacha, with the player's draw count.
struct GachaRecordParameter {
  Models::Gacha Gacha;
  Models::GachaDetail Detail;
  Models::UserGacha User;
  std::optional<Models::GachaManagement> Management;  // rarity weights of the guaranteed draws
  bool IsTutorialGacha = false;

  bool IsRedraw() const { return Gacha.GachaType == AppConst::GachaType::Redraw; }
  bool IsPurchaseLimit() const { return Detail.PurchaseLimit > 0; }
  bool CanPlayPurchaseLimit() const { return User.PlayCount < Detail.PurchaseLimit; }
  bool IsResale() const;      // the purchase limit is reset every day, at GetResaleHour()
  bool IsWaitResale() const;  // the limit is used up until the next reset
  int GetResaleHour() const;  // 0 to 23; throws if there is no reset

  bool IsFree(int playTimes) const { return playTimes == 1 ? Detail.IsOnceFree : Detail.IsTenTimesFree; }
  int PriceOf(int playTimes) const { return IsFree(playTimes) ? 0 : playTimes == 1 ? Detail.OncePrice : Detail.TenTimesPrice; }
  bool IsOffered(int playTimes) const { return IsFree(playTimes) || PriceOf(playTimes) > 0; }
  bool HasTickets(int playTimes) const;  // false only for tickets of which the player has too few; missing crystals can be bought
  bool IsPaidCrystal() const {
    return Detail.Category == AppConst::Category::Currency && Detail.ReferenceId == AppConst::CurrencyId::Crystal;
  }
};

// A gacha with all its price options: one page of the gacha screen.
struct GachaParameter {
  Models::Gacha Gacha;
  std::vector<GachaRecordParameter> GachaDetailList;
  bool IsTutorialGacha = false;
};

struct GachaPlayParameter {
  int GachaDetailId = 0, PlayTimes = 0;
  bool IsRedraw = false;
};

// A draw, with its price option before and after it. `After` is empty if the option isn't offered anymore.
struct GachaResultParameter {
  GachaRecordParameter Before;
  std::optional<GachaRecordParameter> After;
  int PlayTimes = 0;
};

}  // namespace Velnor
