/*
 * Ties the item, delivery and mission calls to their paths and body types. The structs under
 * Models are plain data, and each names its fields a second time in WIRE or WIRE_OF, so a new
 * field has to be added in both places. The Endpoint constants further down take a request type
 * and a response type as template arguments and the path as the first value. Calls that use up,
 * sell or receive something pass transaction, while calls that only fetch leave it out or pass
 * !transaction.
 */
#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetItemPlaceResponse {
  List<ItemPlace> ItemPlaces;
  // Empty is a separate state from any real time, so test it before reading; dereferencing an
  // empty optional is undefined behaviour.
  std::optional<DateTime> NextUpdateTime;
  List<UserDailyQuestSchedule> UserDailyQuestSchedules;
  List<UserDailyQuest> UserDailyQuests;
  List<AdventSchedule> AdventSchedules;
  List<AdventQuest> AdventQuests;
  List<UserAdventQuest> UserAdventQuests;
  List<EventQuestSchedule> EventQuestSchedules;
  List<EventQuestEpisode> EventQuestEpisodes;
  List<UserEventQuestEpisode> UserEventQuestEpisodes;
  List<Gacha> Gachas;
  WIRE(ItemPlaces, NextUpdateTime, UserDailyQuestSchedules, UserDailyQuests, AdventSchedules, AdventQuests, UserAdventQuests,
       EventQuestSchedules, EventQuestEpisodes, UserEventQuestEpisodes, Gachas)
};

struct UseItemsRequest {
  int64_t UserItemId{};
  // Both are plain integers that start at 0, so a caller that does not set SelectBoxItemId cannot
  // be told apart from one that set it to 0.
  int32_t UseCount{}, SelectBoxItemId{};
  WIRE(UserItemId, UseCount, SelectBoxItemId)
};

struct UseItemsResponse : Holdings {
  List<CommonItem> GetItems;
  // WIRE_OF takes the base type first and then only the fields added here; the fields of Holdings
  // are not repeated.
  WIRE_OF(Holdings, GetItems)
};

struct ComposeItemsRequest {
  int64_t UserItemId{};
  int32_t ComposeCount{}, ComposePrice{};
  WIRE(UserItemId, ComposeCount, ComposePrice)
};

struct SellItemsRequest {
  int64_t UserItemId{};
  int32_t SellCount{}, SellPrice{};
  WIRE(UserItemId, SellCount, SellPrice)
};

struct SellItemsResponse {
  // The type is written as Models::User because the member has the same name. With a bare User,
  // the name would change its meaning inside the struct, which compilers may reject.
  Record<Models::User> User;
  Record<Models::UserItem> UserItem;
  WIRE(User, UserItem)
};

struct GetDeliveryItemsRequest {
  int32_t Page{};
  // The explicit empty vector makes a request with no category filter carry an empty list. The
  // elements are optional too, so a single entry may also be empty.
  List<std::optional<int32_t>> Categories = std::vector<std::optional<int32_t>>();  // must not be null
  // Optional, so that leaving out a filter or an order differs from choosing the value 0.
  std::optional<int32_t> Expire, Order;
  WIRE(Page, Categories, Expire, Order)
};

struct GetDeliveryItemsResponse {
  int32_t MaxCount{}, MaxPage{};
  List<UserDeliveryItem> UserDeliveryItems;
  WIRE(MaxCount, MaxPage, UserDeliveryItems)
};

struct GetDeliveryItemLogsRequest {
  int32_t Page{};
  WIRE(Page)
};

struct ReceiveDeliveryItemsRequest {
  List<int64_t> Ids;
  WIRE(Ids)
};

// ExpiredUserDeliveryItems and MaxUserDeliveryItems weren't received: they have expired, or the player has no free slots.
struct ReceiveDeliveryItemsResponse : Holdings {
  List<UserProfileIcon> UserProfileIcons;
  // The three lists have to be read separately. If five ids were sent, a result could be three
  // items in the first list, one expired and one in MaxUserDeliveryItems, so the number of ids
  // sent is not the number received.
  List<UserDeliveryItem> UserDeliveryItems, ExpiredUserDeliveryItems, MaxUserDeliveryItems;
  int32_t MissionCount{};
  WIRE_OF(Holdings, UserProfileIcons, UserDeliveryItems, ExpiredUserDeliveryItems, MaxUserDeliveryItems, MissionCount)
};

struct GetUserMissionListsResponse {
  List<UserMissionList> UserMissionLists;
  List<UserCategoryMissionAllClear> UserMissionCategoryAllClears;
  List<EventQuestSchedule> EventQuestSchedules;
  List<EventQuestEpisode> EventQuestEpisodes;
  List<AdventSchedule> AdventSchedules;
  List<AdventQuest> AdventQuests;
  List<UserDailyQuestSchedule> UserDailyQuestSchedules;
  List<UserDailyQuest> UserDailyQuests;
  List<Gacha> Gachas;
  WIRE(UserMissionLists, UserMissionCategoryAllClears, EventQuestSchedules, EventQuestEpisodes, AdventSchedules, AdventQuests,
       UserDailyQuestSchedules, UserDailyQuests, Gachas)
};

struct ReceiveMissionRewardRequest {
  int64_t UserMissionListId{};
  WIRE(UserMissionListId)
};

struct ReceiveMissionRewardResponse : Holdings {
  List<UserMissionList> UserMissionLists;
  List<UserCategoryMissionAllClear> UserMissionCategoryAllClears;
  // Unlike the delivery response there is no list of expired items here, only this one beside the
  // mission lists.
  List<UserDeliveryItem> MaxUserDeliveryItems;
  WIRE_OF(Holdings, UserMissionLists, UserMissionCategoryAllClears, MaxUserDeliveryItems)
};

struct ReceiveCategoryAllClearRewardRequest {
  int32_t Category{};
  WIRE(Category)
};

}  // namespace Models

namespace Item {
inline constexpr Endpoint<ApiModel, ApiModel> ItemGetUserItemsPost{"/item/get_user_items"};
inline constexpr Endpoint<ApiModel, Models::GetItemPlaceResponse> ItemGetItemPlacePost{"/item/get_item_place"};
inline constexpr Endpoint<Models::UseItemsRequest, Models::UseItemsResponse> ItemUseItemsPost{"/item/use_items", transaction};
// Composing answers with the same type as using items, so a change to UseItemsResponse affects
// both calls.
inline constexpr Endpoint<Models::ComposeItemsRequest, Models::UseItemsResponse> ItemComposeItemsPost{"/item/compose_items", transaction};
inline constexpr Endpoint<Models::SellItemsRequest, Models::SellItemsResponse> ItemSellItemsPost{"/item/sell_items", transaction};
// The failure text is the third value, so the second has to be written out even though this is
// only a fetch; !transaction fills that place.
inline constexpr Endpoint<Models::GetDeliveryItemsRequest, Models::GetDeliveryItemsResponse>
    ItemGetDeliveryItemsPost{"/item/get_delivery_items", !transaction, "プレゼントデータの取得に失敗しました"};
// The log call shares the response type of the delivery list but has its own request, which
// carries a page and no filters.
inline constexpr Endpoint<Models::GetDeliveryItemLogsRequest, Models::GetDeliveryItemsResponse>
    ItemGetDeliveryItemLogsPost{"/item/get_delivery_item_logs", !transaction, "履歴データの取得に失敗しました"};
inline constexpr Endpoint<Models::ReceiveDeliveryItemsRequest, Models::ReceiveDeliveryItemsResponse>
    ItemReceiveDeliveryItemsPost{"/item/receive_delivery_items", transaction};
}  // namespace Item

namespace Mission {
inline constexpr Endpoint<ApiModel, Models::GetUserMissionListsResponse>
    MissionGetUserMissionListsPost{"/mission/get_user_mission_lists", !transaction, "ミッション情報の取得に失敗しました。"};
inline constexpr Endpoint<Models::ReceiveMissionRewardRequest, Models::ReceiveMissionRewardResponse>
    MissionReceiveMissionRewardPost{"/mission/receive_mission_reward", transaction};
// Claiming a whole category and claiming one mission list return the same type, so one handler can
// serve both; only the request key differs, a 32-bit Category against a 64-bit UserMissionListId.
inline constexpr Endpoint<Models::ReceiveCategoryAllClearRewardRequest, Models::ReceiveMissionRewardResponse>
    MissionReceiveCategoryAllClearRewardPost{"/mission/receive_category_all_clear_reward", transaction};
}  // namespace Mission

}  // namespace Server
