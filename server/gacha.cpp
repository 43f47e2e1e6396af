/*
 * Lists the gachas open to a player, draws from them by weight and hands out the result. An
 * ordinary play passes through FindOffer, Pay, Draw and Give in this order, so that nothing is
 * paid or drawn before the request is checked. A redraw gacha skips Pay and splits the path: one
 * call stores the result in the player's Offered, and a later one gives it. FindPlays counts the
 * use of each price option.
 */
#include "common/constants/gacha.h"
#include "common/constants/reasons.h"
#include "common/constants/tutorial.h"
#include "common/game_constants.h"
#include "handlers.h"
#include "net/endpoints/shop.h"

// Gachas. Contents, chances and prices are defined in content/live/gacha.json.

using namespace Server::Models;
using namespace Server::Const;
using Engine::DateTime;
using Orsik::Network::List;
using Server::AppResultCode;

namespace {

// Values of GachaManagement::ConfirmMng: the row has the chances of ordinary draws, or of those with a guaranteed rarity.
enum Table { Normal = 1, Confirmed };

struct Content {
  List<Server::Models::Gacha> Gachas;
  List<GachaDetail> GachaDetails;
  List<GachaManagement> GachaManagements;
  List<GachaCharacterLottery> GachaCharacterLotteries;
  List<GachaStillLottery> GachaStillLotteries;
  WIRE(Gachas, GachaDetails, GachaManagements, GachaCharacterLotteries, GachaStillLotteries)
};

template <class Row>
List<Row> Of(List<Row> rows, int gachaId) {
  std::erase_if(rows, [=](auto& row) { return row.GachaId != gachaId; });
  return rows;
}

// Record of how often the player has used a price option. The count is reset every day at the option's resale hour, if it has one.
UserGacha& FindPlays(Player& player, const GachaDetail& detail) {
  auto own = std::ranges::find(player.Gachas, detail.Id, &UserGacha::GachaDetailId);
  // The record is created on first sight, even if the caller only wants to read the count. This is
  // why IsUsedUp and WithOffers need a player they can change.
  if (own == player.Gachas.end())
    own = player.Gachas.insert(own, {.Id = detail.Id, .UserId = player.User().UserId, .GachaDetailId = detail.Id});
  if (detail.ResaleHour == AppConst::GachaResaleHourNone || !own->StartAt) return *own;
  const DateTime now = DateTime::Now();
  // The latest resale moment, which before today's hour lies on the day before. With hour 5 and a
  // time of 03:00 it is 05:00 yesterday: a play at 04:00 yesterday is older and clears the count,
  // one at 06:00 yesterday keeps it.
  DateTime resale = now.Date().AddHours(detail.ResaleHour);
  if (now < resale) resale = resale.AddDays(-1);
  if (*own->StartAt < resale) own->PlayCount = 0;
  return *own;
}

// A PurchaseLimit of 0 means no limit. The count comes from FindPlays, so a daily reset that is
// due happens before the comparison.
bool IsUsedUp(Player& player, const GachaDetail& detail) {
  return detail.PurchaseLimit > 0 && FindPlays(player, detail).PlayCount >= detail.PurchaseLimit;
}

// The tutorial has a gacha of its own, for one draw. All others open after the tutorial.
List<Server::Models::Gacha> FindOpen(const Player& player, const Content& content) {
  const bool isTutorial = player.User().TutorialState == AppConst::TutorialState::Running;
  const bool hasDrawn = player.User().TutorialId >= MasterConst::TutorialId::FinishGacha;
  List<Server::Models::Gacha> open;
  for (auto& gacha : ::FindOpen(MoveDates(content.Gachas))) {
    const bool isFirst = gacha.Id == Velnor::Constants::GetInt("GACHA_TUTORIAL_GACHA_ID");
    // Once TutorialId has reached FinishGacha, a player still in the tutorial finds no gacha at
    // all, so the tutorial draw can't be repeated.
    if (isFirst ? isTutorial && !hasDrawn : !isTutorial) open.push_back(gacha);
  }
  return open;
}

// Adds the open gachas to a response, without options whose purchase limit is used up for good.
template <class Reply>
Reply WithOffers(Player& player, const Content& content, Reply reply = {}) {
  for (auto& gacha : FindOpen(player, content)) {
    bool isOffered = false;
    for (auto& detail : Of(content.GachaDetails, gacha.Id)) {
      // An option with a resale hour stays in the list when used up, since its count is cleared
      // again. FindOffer refuses it until then.
      if (detail.ResaleHour == AppConst::GachaResaleHourNone && IsUsedUp(player, detail)) continue;
      reply.GachaDetails.push_back(detail);
      reply.UserGachas.push_back(FindPlays(player, detail));
      isOffered = true;
    }
    if (isOffered) reply.Gachas.push_back(gacha);
  }
  return reply;
}

// ---------------------------------------------------------------- drawing

// A gacha with the price option that the player has chosen.
struct Offer {
  Server::Models::Gacha gacha;
  GachaDetail detail;
  int price;
};

// Returns copies, since the list of open gachas ends with this function. A gacha that is closed
// for this player gives the same code as an unknown option.
Offer FindOffer(Player& player, const Content& content, int detailId, int times, bool isRedraw) {
  const auto detail = std::ranges::find(content.GachaDetails, detailId, &GachaDetail::Id);
  Require(detail != content.GachaDetails.end(), AppResultCode::GachaNotOpen);
  const auto open = FindOpen(player, content);
  const auto gacha = std::ranges::find(open, detail->GachaId, &Server::Models::Gacha::Id);
  Require(gacha != open.end(), AppResultCode::GachaNotOpen);
  // The redraw handlers never call Pay, so an ordinary gacha must not pass through them, nor a
  // redraw gacha through the paying handler.
  Require((gacha->GachaType == AppConst::GachaType::Redraw) == isRedraw, AppResultCode::InvalidGachaType);
  Require(times == 1 || times == 10, AppResultCode::GachaInvalidPlayCount);
  const bool isFree = times == 1 ? detail->IsOnceFree : detail->IsTenTimesFree;
  const int price = times == 1 ? detail->OncePrice : detail->TenTimesPrice;
  // A price of 0 without the free flag means that this number of draws is not on offer. With
  // OncePrice 0, TenTimesPrice 3000 and no flags, ten draws cost 3000 and a single one is refused.
  Require(isFree || price > 0, AppResultCode::GachaInvalidPlayCount);
  Require(!IsUsedUp(player, *detail), AppResultCode::NotPlayPurchaseLimit);
  return {*gacha, *detail, isFree ? 0 : price};
}

void Pay(Player& player, const Offer& offer) {
  const auto& detail = offer.detail;
  const bool isCrystal = detail.Category == AppConst::Category::Currency && (detail.ReferenceId == AppConst::CurrencyId::FreeCrystal ||
                                                                            detail.ReferenceId == AppConst::CurrencyId::Crystal);
  if (!offer.price) return;
  if (isCrystal)
    player.PayCrystals(offer.price, AppConst::HardCurrencyConsumedReasonIds::Gacha, AppConst::CurrencyId(detail.ReferenceId));
  else player.Pay(detail.Category, detail.ReferenceId, offer.price);
}

// Draws the rarity first, then one of the characters or stills that have it.
GachaItemObject Draw(const Content& content, const Offer& offer, Table table) {
  const int gachaId = offer.gacha.Id;
  // A guaranteed draw needs a Confirmed row for the gacha. Without one it is refused and does not
  // fall back to the ordinary chances.
  const auto management = std::ranges::find_if(
      content.GachaManagements, [=](auto& one) { return one.GachaId == gachaId && one.ConfirmMng == table; });
  Require(management != content.GachaManagements.end(), AppResultCode::GachaNotFoundGachaManagement);
  const int weights[] = {management->Rarity1Weight, management->Rarity2Weight, management->Rarity3Weight,
                         management->Rarity4Weight, management->Rarity5Weight, management->Rarity6Weight};
  // DrawByWeight returns the place of the drawn weight, and its distance from the start gives the
  // rarity: the third weight has index 2, so the rarity is 3.
  const int rarity = static_cast<int>(DrawByWeight(weights, std::identity()) - weights) + 1;
  const auto draw = [&](const auto& lotteries, auto id) {
    // Rows of other gachas or rarities get weight 0, which takes them out of the draw. If no item
    // has the drawn rarity, the draw fails and no other rarity is tried.
    const auto drawn = DrawByWeight(lotteries, [=](auto& one) { return one.GachaId == gachaId && one.Rarity == rarity ? one.Weight : 0; });
    Require(drawn != lotteries.end(), AppResultCode::WeightDrawFailed);
    return GachaItemObject{.CategoryId = offer.gacha.Category, .ReferenceId = (*drawn).*id, .ItemCount = 1, .Rarity = rarity};
  };
  return offer.gacha.Category == AppConst::Category::Character
             ? draw(content.GachaCharacterLotteries, &GachaCharacterLottery::CharacterId)
             : draw(content.GachaStillLotteries, &GachaStillLottery::StillId);
}

bool IsKnown(const Player& player, const GachaItemObject& item) {
  const auto& stills = player.Holdings->UserStillGalleries;
  return item.CategoryId == AppConst::Category::Character
             ? std::ranges::count(player.CharacterGallery, item.ReferenceId, &UserCharacterGallery::CharacterId)
             : std::ranges::count(stills, item.ReferenceId, &UserStillGallery::StillId);
}

// In a ten-draw the guaranteed items come last. A gacha without ten-draws gives its guarantee for each single draw.
List<GachaItemObject> Draw(const Player& player, const Content& content, const Offer& offer, int times) {
  const bool isTen = offer.detail.TenTimesPrice || offer.detail.IsTenTimesFree;
  // With a guarantee of 1, ten draws use Normal for i = 0 to 8 and Confirmed for i = 9. A single
  // draw has no guarantee if the option also sells ten; otherwise times - promised is 0 and the
  // one draw is Confirmed.
  const int promised = times == 10 || !isTen ? offer.detail.ConfirmLotteryCount : 0;
  List<GachaItemObject> drawn;
  for (int i = 0; i < times; ++i) {
    GachaItemObject item = Draw(content, offer, i < times - promised ? Normal : Confirmed);
    // The items are granted only later, by Give, so the galleries don't show what this draw has
    // already brought. Of two equal items in one ten-draw only the first is new. Comparing ids is
    // enough because all items of an offer share a category.
    item.IsNew = !IsKnown(player, item) && !std::ranges::count(drawn, item.ReferenceId, &GachaItemObject::ReferenceId);
    drawn.push_back(item);
  }
  return drawn;
}

// Grants the drawn items and adds them to the history. Items for which the player has no free slot are sent as presents.
void Give(Player& player, const Offer& offer, const List<GachaItemObject>& drawn) {
  const DateTime now = DateTime::Now();
  // FindPlays must run before StartAt is set: it clears a count from before the resale hour, and
  // with the new time that old count would pass as today's.
  auto& plays = FindPlays(player, offer.detail);
  // A ten-draw counts as one use of the option, not ten.
  ++plays.PlayCount;
  plays.StartAt = now;
  for (auto& item : drawn) {
    player.GrantOrSend(item.CategoryId, item.ReferenceId, item.ItemCount, AppConst::ReasonIds::ReasonIdGacha);
    player.Drawn.push_back({.Id = ++player.LastId,
                            .UserId = player.User().UserId,
                            .GachaId = offer.gacha.Id,
                            .PriceCategoryId = offer.detail.Category,
                            .PriceReferenceId = offer.detail.ReferenceId,
                            .CategoryId = item.CategoryId,
                            .ReferenceId = item.ReferenceId,
                            .Rarity = item.Rarity,
                            .PlayedAt = now,
                            .GachaName = offer.gacha.Name});
  }
  KeepLast(player.Drawn, Player::keptPurchases);
}

}  // namespace

std::function<List<Server::Models::Gacha>(const Player&)> FindGachas(const GameServer& server) {
  return [content = server.ReadLive<Content>("gacha")](const Player& player) { return FindOpen(player, content); };
}

void RegisterGachaHandlers(GameServer& server) {
  using namespace Server::Gacha;
  const auto content = server.ReadLive<Content>("gacha");
  server.On(GachaGetGachasPost, [content](Player& player) {
    return WithOffers<GetGachasResponse>(player, content, {.GachaManagements = content.GachaManagements});
  });
  server.On(GachaGetGachaRatesPost, [content](Player&, const auto& request) {
    return GetGachaRatesResponse{.GachaManagements = Of(content.GachaManagements, request.GachaId),
                                 .GachaCharacterLotteries = Of(content.GachaCharacterLotteries, request.GachaId),
                                 .GachaStillLotteries = Of(content.GachaStillLotteries, request.GachaId)};
  });
  server.On(GachaPlayGachaPost, [content](Player& player, const auto& request) {
    const Offer offer = FindOffer(player, content, request.GachaDetailId, request.PlayTimes, false);
    // If a later step fails, the payment is undone too, because GameServer::Call then puts back
    // the whole state.
    Pay(player, offer);
    const auto drawn = Draw(player, content, offer, request.PlayTimes);
    Give(player, offer, drawn);
    return WithOffers<PlayGachaResponse>(player, content, {.GachaItems = drawn});
  });

  // Redraw gachas are free and can be repeated. The player gets the items when he accepts the result (GachaCommitGacha).
  server.On(GachaPlayRedrawGachaPost, [content](Player& player, const auto& request) {
    const Offer offer = FindOffer(player, content, request.GachaDetailId, request.PlayTimes, true);
    // A stored result is shown again if isOfferOpen is set and the option is the same; otherwise a
    // new one replaces it. The flag is cleared either way, so the next call draws anew.
    if (!std::exchange(player.isOfferOpen, false) || player.OfferedBy != offer.detail.Id)
      player.Offered = Draw(player, content, offer, request.PlayTimes);
    player.OfferedBy = offer.detail.Id;
    return WithOffers<PlayRedrawGachaResponse>(player, content, {.GachaItems = player.Offered});
  });
  server.On(GachaCommitGachaPost, [content](Player& player, const auto& request) {
    Require(player.OfferedBy == request.GachaDetailId && !player.Offered.empty(), AppResultCode::UserGachaDrawItemNotFound);
    // The number of draws follows from the stored items, so ten items are checked as a ten-draw.
    // FindOffer runs again because the gacha may have closed, or the limit been reached, since the
    // draw.
    const int times = static_cast<int>(player.Offered.size());
    const Offer offer = FindOffer(player, content, request.GachaDetailId, times, true);
    // Emptied so that a second commit finds nothing and is refused.
    const auto kept = std::exchange(player.Offered, {});
    Give(player, offer, kept);
    auto& user = player.User();
    // Must come after FindOffer, which would no longer find the tutorial gacha, and before
    // WithOffers, so that the response leaves it out.
    if (user.TutorialState == AppConst::TutorialState::Running) user.TutorialId = MasterConst::TutorialId::FinishGacha;
    return WithOffers<CommitGachaResponse>(player, content, {.GachaItems = kept});
  });
}
