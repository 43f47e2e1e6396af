#pragma once
#include "common/constants/gacha.h"
#include "common/velnor.h"
#include "net/records.h"
#include "ui/reward.h"

// What can be drawn, and what was.
namespace Velnor {

namespace Models = Server::Models;
using namespace Server::Const;

NAMED_ENUM(GachaRarityMode, Normal, Rare, SuperRare)  // how much is made of it

namespace GachaUtility {
GachaRarityMode GetCharacterRarityMode(int initialRarity, int rarity);
GachaRarityMode GetStillRarityMode(int rarity);
GachaRarityMode GetRarityMode(const Models::GachaItemObject& item);
RewardIconViewRefreshData IconOf(const Models::GachaItemObject& item);  // of a thing, which lies on a card of its own
}  // namespace GachaUtility

// One price of a gacha, with what the player has drawn for it.
struct GachaRecordParameter {
  Models::Gacha Gacha;
  Models::GachaDetail Detail;
  Models::UserGacha User;
  std::optional<Models::GachaManagement> Management;  // the chances of what it promises
  bool IsTutorialGacha = false;

  bool IsRedraw() const { return Gacha.GachaType == AppConst::GachaType::Redraw; }
  bool IsPurchaseLimit() const { return Detail.PurchaseLimit > 0; }
  bool CanPlayPurchaseLimit() const { return User.PlayCount < Detail.PurchaseLimit; }
  bool IsResale() const;      // a limit that is used up begins anew at some hour
  bool IsWaitResale() const;  // it is used up
  int GetResaleHour() const;

  bool IsFree(int playTimes) const { return playTimes == 1 ? Detail.IsOnceFree : Detail.IsTenTimesFree; }
  int PriceOf(int playTimes) const { return IsFree(playTimes) ? 0 : playTimes == 1 ? Detail.OncePrice : Detail.TenTimesPrice; }
  bool IsOffered(int playTimes) const { return IsFree(playTimes) || PriceOf(playTimes) > 0; }
  bool HasTickets(int playTimes) const;  // whoever lacks crystals can get some, tickets he can't
  bool IsPaidCrystal() const {
    return Detail.Category == AppConst::Category::Currency && Detail.ReferenceId == AppConst::CurrencyId::Crystal;
  }
};

// A gacha with all its prices: a page of the list.
struct GachaParameter {
  Models::Gacha Gacha;
  std::vector<GachaRecordParameter> GachaDetailList;
  bool IsTutorialGacha = false;
};

struct GachaPlayParameter {
  int GachaDetailId = 0, PlayTimes = 0;
  bool IsRedraw = false;
};

// A draw, with the price as it is before and after it; it may be gone by then.
struct GachaResultParameter {
  GachaRecordParameter Before;
  std::optional<GachaRecordParameter> After;
  int PlayTimes = 0;
};

}  // namespace Velnor
