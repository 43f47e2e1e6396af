/*
 * Describes the calls for the player's vuvo: request and response structs in Models, and in Vuvo
 * the Endpoint constants that tie a path to its two types. CallApi deduces both types from the
 * constant, so a request struct meant for another path does not compile. A successful reply can
 * still contain a null Record or List, so screens test the member they need. The endpoints marked
 * transaction are exactly those whose response returns a User.
 */
#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetUserAgitsResponse {
  // Models:: is needed because the member bears the name of its type: an unqualified UserVuvo
  // would change its meaning inside the struct, which compilers may reject. The lists do without
  // it, as their names are plural.
  Record<Models::UserVuvo> UserVuvo;
  List<UserVuvoLayout> UserVuvoLayouts;
  List<UserInterior> UserInteriors;
  List<UserInteriorSetting> UserInteriorSettings;
  List<UserCharacterVuvoSetting> UserCharacterVuvoSettings;
  List<UserPerson> UserPersons;
  WIRE(UserVuvo, UserVuvoLayouts, UserInteriors, UserInteriorSettings, UserCharacterVuvoSettings, UserPersons)
};

struct ChangeLayoutRequest {
  // An int64_t here but an int32_t in UserVuvo, so a number taken from the record widens without
  // loss; the way back would narrow.
  int64_t LayoutNumber{};
  WIRE(LayoutNumber)
};

struct ChangeLayoutResponse {
  Record<Models::UserVuvo> UserVuvo;
  List<UserInteriorSetting> UserInteriorSettings;
  WIRE(UserVuvo, UserInteriorSettings)
};

struct CreateInteriorRequest {
  // The requests that carry Gold, this one and ExtendedVuvoRequest, are answered with a User,
  // whose Gold is the balance to show afterwards.
  int32_t InteriorId{}, CreateCount{}, Gold{};
  WIRE(InteriorId, CreateCount, Gold)
};

struct CreateInteriorResponse {
  Record<Models::User> User;
  Record<Models::UserInterior> UserInterior;
  List<UserItem> UserItems;
  Record<Models::UserVuvo> UserVuvo;
  WIRE(User, UserInterior, UserItems, UserVuvo)
};

struct ExtendedVuvoRequest {
  int32_t Gold{};
  // Beginning with empty vectors lets a caller that has nothing to list leave both members alone.
  // The struct doesn't compare their lengths, so whoever fills one has to think of the other.
  List<int64_t> UserInteriorSettingIds = std::vector<int64_t>();  // like the next one: must not be null
  List<String> SetPositions = std::vector<String>();
  WIRE(Gold, UserInteriorSettingIds, SetPositions)
};

struct ExtendedVuvoResponse {
  Record<Models::User> User;
  Record<Models::UserVuvo> UserVuvo;
  List<UserInteriorSetting> UserInteriorSettings;
  WIRE(User, UserVuvo, UserInteriorSettings)
};

struct SetInteriorRequest {
  // The first id names the owned furniture, the second its row in a layout. Both are int64_t, so
  // swapping them compiles.
  int64_t UserInteriorId{}, UserInteriorSettingId{};
  String SetPosition;
  int32_t SetDirection{};
  List<int64_t> UserCharacterVuvoSettingIds = std::vector<int64_t>();  // like the next one: must not be null
  List<String> SetCharacterPositions = std::vector<String>();
  WIRE(UserInteriorId, UserInteriorSettingId, SetPosition, SetDirection, UserCharacterVuvoSettingIds, SetCharacterPositions)
};

struct SetInteriorResponse {
  Record<Models::UserInteriorSetting> UserInteriorSetting;
  // A list although one piece is set: the request can name characters too, and their settings come
  // back with the furniture.
  List<UserCharacterVuvoSetting> UserCharacterVuvoSettings;
  int32_t IsSetTheme{};
  WIRE(UserInteriorSetting, UserCharacterVuvoSettings, IsSetTheme)
};

struct StoreInteriorRequest {
  // Names a piece by furniture and number instead of by UserInteriorSetting::Id: UserInteriorId 40
  // with SetNumber 2 is the piece numbered 2 of that furniture.
  int64_t UserInteriorId{};
  int32_t SetNumber{};
  WIRE(UserInteriorId, SetNumber)
};

struct StoreInteriorResponse {
  List<UserInteriorSetting> UserInteriorSettings;
  WIRE(UserInteriorSettings)
};

struct StoreAllRequest {
  // Starts as null, unlike the lists in SetInteriorRequest, so a caller assigns a list even if it
  // is to be empty.
  List<int32_t> StoreSubCategories;
  WIRE(StoreSubCategories)
};

struct StoreAllResponse {
  List<UserInteriorSetting> UserInteriorSettings;
  // Character settings come back along with the furniture, so a caller that refreshes only the
  // furniture keeps outdated characters.
  List<UserCharacterVuvoSetting> UserCharacterVuvoSettings;
  WIRE(UserInteriorSettings, UserCharacterVuvoSettings)
};

struct SetCharacterRequest {
  List<int64_t> UserCharacterIds, UserCharacterVuvoSettingIds;
  List<String> SetPositions;
  WIRE(UserCharacterIds, UserCharacterVuvoSettingIds, SetPositions)
};

struct SetCharacterResponse {
  List<UserCharacterVuvoSetting> UserCharacterVuvoSettings;
  WIRE(UserCharacterVuvoSettings)
};

struct StoreCharacterRequest {
  List<int64_t> UserCharacterVuvoSettingIds;
  WIRE(UserCharacterVuvoSettingIds)
};

struct StoreCharacterResponse {
  List<UserCharacterVuvoSetting> UserCharacterVuvoSettings;
  WIRE(UserCharacterVuvoSettings)
};

struct ReinforceFriendlyRequest {
  int32_t PersonId{};
  // Id of the UserItem row. Its ItemId is an int32_t that would convert silently, but it names the
  // kind of item.
  int64_t MaterialUserItemId{};
  int32_t MaterialUseItemCount{};
  WIRE(PersonId, MaterialUserItemId, MaterialUseItemCount)
};

struct ReinforceFriendlyResponse {
  Record<Models::User> User;
  Record<Models::UserPerson> UserPerson;
  List<UserItem> UserItems;
  List<CommonItem> RewardItems;
  bool IsDelivery{};
  WIRE(User, UserPerson, UserItems, RewardItems, IsDelivery)
};

struct SaveVuvoNameRequest {
  // No layout number goes with the name; the LayoutNumber of the returned UserVuvoLayout tells
  // which layout was named.
  String Name;
  WIRE(Name)
};

struct SaveVuvoNameResponse {
  Record<Models::UserVuvoLayout> UserVuvoLayout;
  WIRE(UserVuvoLayout)
};

struct ReceiveVuvoRewardRequest {
  int64_t UserCharacterVuvoSettingId{};
  WIRE(UserCharacterVuvoSettingId)
};

struct ReceiveVuvoRewardResponse {
  Record<Models::User> User;
  List<UserItem> UserItems;
  Record<Models::UserCharacterVuvoSetting> UserCharacterVuvoSetting;
  List<CommonItem> RewardItems;
  WIRE(User, UserItems, UserCharacterVuvoSetting, RewardItems)
};

struct ReceiveVuvoEventRewardRequest {
  int64_t UserCharacterVuvoSettingId{};
  WIRE(UserCharacterVuvoSettingId)
};

// Same members as ReceiveVuvoRewardResponse, but a type of its own, so code written for one reply
// doesn't accept the other by accident.
struct ReceiveVuvoEventRewardResponse {
  Record<Models::User> User;
  List<UserItem> UserItems;
  Record<Models::UserCharacterVuvoSetting> UserCharacterVuvoSetting;
  List<CommonItem> RewardItems;
  WIRE(User, UserItems, UserCharacterVuvoSetting, RewardItems)
};

}  // namespace Models

namespace Vuvo {
// With ApiModel as its request, this endpoint fits the overload of CallApi that takes no request.
inline constexpr Endpoint<ApiModel, Models::GetUserAgitsResponse> VuvoGetUserAgitsPost{"/vuvo/get_user_agits"};
// The arguments are positional, so !transaction is written out only to reach the third one, the
// text.
inline constexpr Endpoint<Models::ChangeLayoutRequest, Models::ChangeLayoutResponse>
    VuvoChangeLayoutPost{"/vuvo/change_layout", !transaction, "アジト変更API通信失敗"};
// CallApi doesn't look at the transaction mark: while a failure may pass, it sends the same
// request up to four times, with retries at 3, 2, 1 and 0.
inline constexpr Endpoint<Models::CreateInteriorRequest, Models::CreateInteriorResponse>
    VuvoCreateInteriorPost{"/vuvo/create_interior", transaction};
inline constexpr Endpoint<Models::ExtendedVuvoRequest, Models::ExtendedVuvoResponse>
    VuvoExtendedVuvoPost{"/vuvo/extended_vuvo", transaction};
inline constexpr Endpoint<Models::SetInteriorRequest, Models::SetInteriorResponse> VuvoSetInteriorPost{"/vuvo/set_interior"};
inline constexpr Endpoint<Models::StoreInteriorRequest, Models::StoreInteriorResponse>
    VuvoStoreInteriorPost{"/vuvo/store_interior"};
inline constexpr Endpoint<Models::StoreAllRequest, Models::StoreAllResponse> VuvoStoreAllPost{"/vuvo/store_all"};
inline constexpr Endpoint<Models::SetCharacterRequest, Models::SetCharacterResponse>
    VuvoSetCharacterPost{"/vuvo/set_character"};
inline constexpr Endpoint<Models::StoreCharacterRequest, Models::StoreCharacterResponse>
    VuvoStoreCharacterPost{"/vuvo/store_character"};
inline constexpr Endpoint<Models::ReinforceFriendlyRequest, Models::ReinforceFriendlyResponse>
    VuvoReinforceFriendlyPost{"/vuvo/reinforce_friendly", transaction};
inline constexpr Endpoint<Models::SaveVuvoNameRequest, Models::SaveVuvoNameResponse>
    VuvoSaveVuvoNamePost{"/vuvo/save_vuvo_name"};
inline constexpr Endpoint<Models::ReceiveVuvoRewardRequest, Models::ReceiveVuvoRewardResponse>
    VuvoReceiveVuvoRewardPost{"/vuvo/receive_vuvo_reward", transaction};
inline constexpr Endpoint<Models::ReceiveVuvoEventRewardRequest, Models::ReceiveVuvoEventRewardResponse>
    VuvoReceiveVuvoEventRewardPost{"/vuvo/receive_vuvo_event_reward", transaction};
}  // namespace Vuvo

}  // namespace Server
