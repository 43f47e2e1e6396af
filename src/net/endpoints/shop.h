/*
 * Declares the bodies and endpoints for gacha, shop, purchase history and VIP calls. Gacha has two
 * paths: a normal play returns the drawn items and the Holdings data together, while a redraw play
 * returns only items and gacha state, and a separate commit call returns the Holdings data. Shop
 * calls cover buying with a price, buying crystals with a receipt, and refreshing a shop's items.
 * The payment limit pair appears in several responses, so any of them can update the values a
 * client keeps.
 */
#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetGachasResponse {
  // Gacha is also the name of a namespace inside Server further down. The two can coexist only
  // because the record type is not declared directly in Server.
  List<Gacha> Gachas;
  List<GachaDetail> GachaDetails;
  List<GachaManagement> GachaManagements;
  List<UserGacha> UserGachas;
  WIRE(Gachas, GachaDetails, GachaManagements, UserGachas)
};

struct GetGachaRatesRequest {
  int32_t GachaId{};
  WIRE(GachaId)
};

struct GetGachaRatesResponse {
  List<GachaManagement> GachaManagements;
  List<GachaCharacterLottery> GachaCharacterLotteries;
  List<GachaStillLottery> GachaStillLotteries;
  List<GachaItemLottery> GachaItemLotteries;
  WIRE(GachaManagements, GachaCharacterLotteries, GachaStillLotteries, GachaItemLotteries)
};

struct PlayGachaRequest {
  // The key is the id of a gacha detail and not of the gacha itself, which GetGachaRatesRequest
  // uses. Both are 32-bit integers, so a mix-up would still compile.
  int32_t GachaDetailId{}, PlayTimes{};
  WIRE(GachaDetailId, PlayTimes)
};

struct PlayGachaResponse : Holdings {
  List<GachaItemObject> GachaItems;
  List<Gacha> Gachas;
  List<GachaDetail> GachaDetails;
  List<UserGacha> UserGachas;
  WIRE_OF(Holdings, GachaItems, Gachas, GachaDetails, UserGachas)
};

struct PlayRedrawGachaRequest {
  int32_t GachaDetailId{}, PlayTimes{};
  WIRE(GachaDetailId, PlayTimes)
};

// Has the same four lists as PlayGachaResponse but no Holdings base, so a client has no holdings
// data to apply after a redraw and should treat these items as a result still to be committed.
struct PlayRedrawGachaResponse {
  List<GachaItemObject> GachaItems;
  List<Gacha> Gachas;
  List<GachaDetail> GachaDetails;
  List<UserGacha> UserGachas;
  WIRE(GachaItems, Gachas, GachaDetails, UserGachas)
};

struct CommitGachaRequest {
  // Only the detail id is sent. The request has no field for choosing among earlier draws or for
  // naming the items.
  int32_t GachaDetailId{};
  WIRE(GachaDetailId)
};

// This is where the redraw path gets its Holdings data, along with the items, so that after the
// commit it can be handled like a normal play.
struct CommitGachaResponse : Holdings {
  List<GachaItemObject> GachaItems;
  List<Gacha> Gachas;
  List<GachaDetail> GachaDetails;
  List<UserGacha> UserGachas;
  WIRE_OF(Holdings, GachaItems, Gachas, GachaDetails, UserGachas)
};

struct GetUserShopsResponse {
  List<UserUpdateShopItem> UserUpdateShopItems;
  List<UserLimitedShopItem> UserLimitedShopItems;
  List<Shop> Shops;
  List<ShopItem> ShopItems;
  List<ShopItemDetail> ShopItemDetails;
  List<ShopItemUpdate> ShopItemUpdates;
  List<ShopCampaign> ShopCampaigns;
  List<ProductObject> Products;
  List<ShopItemBonus> ShopItemBonuses;
  List<EventQuestSchedule> EventQuestSchedules;
  List<UserEventRankingObject> UserEventRankingObjects;
  Record<Models::UserPvp> UserPvp;
  // An empty limit differs from a limit of 0. Check that both values are present before
  // subtracting: with a limit of 5000 and 1200 already paid, 3800 remains, but with an empty limit
  // there is no remainder to compute.
  std::optional<int32_t> MonthlyPaymentLimit, CurrentMonthPayment;
  WIRE(UserUpdateShopItems, UserLimitedShopItems, Shops, ShopItems, ShopItemDetails, ShopItemUpdates, ShopCampaigns, Products,
       ShopItemBonuses, EventQuestSchedules, UserEventRankingObjects, UserPvp, MonthlyPaymentLimit, CurrentMonthPayment)
};

struct GetProductsResponse {
  List<ProductObject> Products;
  WIRE(Products)
};

struct PurchaseItemRequest {
  // The price travels with the two ids and is not looked up here, so the caller has to copy it
  // from the item it shows; otherwise it stays 0.
  int32_t ShopId{}, ShopItemId{}, Price{};
  WIRE(ShopId, ShopItemId, Price)
};

struct PurchaseItemResponse : Holdings {
  // A single record, while GetUserShopsResponse and UpdateShopItemsResponse carry a list of the
  // same type. Merge this one into a stored list instead of replacing the list.
  Record<Models::UserLimitedShopItem> UserLimitedShopItem;
  Record<Models::UserEventRankingObject> UserEventRankingObject;
  Record<Models::UserPvp> UserPvp;
  WIRE_OF(Holdings, UserLimitedShopItem, UserEventRankingObject, UserPvp)
};

struct PurchaseCrystalRequest {
  // All four are text of the same type in one declaration, so swapping two of them when filling
  // the request gives no compile error.
  String Receipt, ProductId, OrderId, Signature;
  WIRE(Receipt, ProductId, OrderId, Signature)
};

// Does not derive from Holdings although it returns the user and several owned lists itself. Code
// that takes a Holdings reference will not accept it, so these fields need their own handling.
struct PurchaseCrystalResponse {
  int32_t CrystalAfter{};
  List<ProductObject> Products;
  Record<Models::User> User;
  List<UserItem> UserItems;
  List<UserCharacter> UserCharacters;
  List<UserPerson> UserPersons;
  List<UserStill> UserStills;
  List<UserLimitedShopItem> UserLimitedShopItems;
  List<UserDailyQuestSchedule> UserDailyQuestSchedules;
  List<UserVipEffect> UserVipEffects;
  // Both levels are sent so that a change can be seen without older state: 2 before and 3 after
  // means one level gained, while equal values mean no change.
  int32_t VipLevelBefore{}, VipLevelAfter{};
  std::optional<int32_t> MonthlyPaymentLimit, CurrentMonthPayment;
  WIRE(CrystalAfter, Products, User, UserItems, UserCharacters, UserPersons, UserStills, UserLimitedShopItems,
       UserDailyQuestSchedules, UserVipEffects, VipLevelBefore, VipLevelAfter, MonthlyPaymentLimit, CurrentMonthPayment)
};

struct SetBirthdayRequest {
  String Birthday;
  WIRE(Birthday)
};

struct SetBirthdayResponse {
  // Same pair as in GetUserShopsResponse, so values kept from the shop call can be refreshed once
  // the birthday is set.
  std::optional<int32_t> MonthlyPaymentLimit, CurrentMonthPayment;
  WIRE(MonthlyPaymentLimit, CurrentMonthPayment)
};

struct UpdateShopItemsRequest {
  int32_t ShopId{}, Price{};
  WIRE(ShopId, Price)
};

struct UpdateShopItemsResponse {
  Record<Models::User> User;
  Record<Models::UserUpdateShopItem> UserUpdateShopItem;
  List<UserLimitedShopItem> UserLimitedShopItems;
  WIRE(User, UserUpdateShopItem, UserLimitedShopItems)
};

struct GetPurchaseHistoriesResponse {
  List<ConsumeCurrencyHistoryObject> ConsumeCurrencyHistories;
  List<PurchaseHistoryObject> PurchaseHistories;
  List<UserGachaHistory> UserGachaHistories;
  WIRE(ConsumeCurrencyHistories, PurchaseHistories, UserGachaHistories)
};

// There is no user row and no Holdings data in this response, only the daily log and the bonus
// entries.
struct ReceiveVipDailyBonusResponse {
  Record<Models::UserVipDailyLog> UserVipDailyLog;
  List<VipDailyBonus> VipDailyBonuses;
  WIRE(UserVipDailyLog, VipDailyBonuses)
};

}  // namespace Models

namespace Gacha {
// !transaction is written out only to reach the third value, the text for a failed fetch.
inline constexpr Endpoint<ApiModel, Models::GetGachasResponse> GachaGetGachasPost{"/gacha/get_gachas", !transaction, "ガチャ一覧の取得に失敗しました。"};
inline constexpr Endpoint<Models::GetGachaRatesRequest, Models::GetGachaRatesResponse>
    GachaGetGachaRatesPost{"/gacha/get_gacha_rates"};
inline constexpr Endpoint<Models::PlayGachaRequest, Models::PlayGachaResponse>
    GachaPlayGachaPost{"/gacha/play_gacha", transaction, "GachaPlayGachaPostの実行に失敗しました。"};
inline constexpr Endpoint<Models::PlayRedrawGachaRequest, Models::PlayRedrawGachaResponse>
    GachaPlayRedrawGachaPost{"/gacha/play_redraw_gacha", transaction, "GachaPlayRedrawGachaPostの実行に失敗しました。"};
inline constexpr Endpoint<Models::CommitGachaRequest, Models::CommitGachaResponse>
    GachaCommitGachaPost{"/gacha/commit_gacha", transaction, "GachaCommitGachaPostの実行に失敗しました。"};
}  // namespace Gacha

namespace Shop {
inline constexpr Endpoint<ApiModel, Models::GetUserShopsResponse> ShopGetUserShopsPost{"/shop/get_user_shops"};
inline constexpr Endpoint<ApiModel, Models::GetProductsResponse> ShopGetProductsPost{"/shop/get_products"};
inline constexpr Endpoint<Models::PurchaseItemRequest, Models::PurchaseItemResponse>
    ShopPurchaseItemPost{"/shop/purchase_item", transaction};
// Unlike the item purchase above, this call leaves the transaction argument at its default.
inline constexpr Endpoint<Models::PurchaseCrystalRequest, Models::PurchaseCrystalResponse>
    ShopPurchaseCrystalPost{"/shop/purchase_crystal"};
inline constexpr Endpoint<Models::SetBirthdayRequest, Models::SetBirthdayResponse> ShopSetBirthdayPost{"/shop/set_birthday"};
// Refreshing a shop takes a price too, and like the item purchase it passes transaction.
inline constexpr Endpoint<Models::UpdateShopItemsRequest, Models::UpdateShopItemsResponse>
    ShopUpdateShopItemsPost{"/shop/update_shop_items", transaction};
}  // namespace Shop

namespace PurchaseHistory {
inline constexpr Endpoint<ApiModel, Models::GetPurchaseHistoriesResponse>
    PurchaseHistoryGetPurchaseHistoriesPost{"/purchase_history/get_purchase_histories", !transaction, "履歴取得に失敗しました"};
}  // namespace PurchaseHistory

namespace Vip {
inline constexpr Endpoint<ApiModel, Models::ReceiveVipDailyBonusResponse>
    VipReceiveVipDailyBonusPost{"/vip/receive_vip_daily_bonus", transaction};
}  // namespace Vip

}  // namespace Server
