/*
 * Declares the bodies and endpoints for stills, still boards, wallpapers and galleries. Most
 * changes name a row by its 64-bit user id and get the updated rows back, which the client can put
 * in place of its own copies. Calls that draw, restore, equip, remove, reinforce, sell or add to
 * the count pass transaction; saving boards, names and states and setting a wallpaper do not. Some
 * calls share a response type, so changing one struct can affect more than one endpoint.
 */
#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetUserStillsResponse {
  List<UserStill> UserStills;
  List<UserStillBoard> UserStillBoards;
  WIRE(UserStills, UserStillBoards)
};

struct AddStillCountRequest {
  // Two separate inputs: how much to add and the crystal amount that goes with it. Neither is
  // computed from the other here.
  int32_t AddValue{}, Crystal{};
  WIRE(AddValue, Crystal)
};

struct DrawStillEffectRequest {
  int64_t UserStillId{};
  WIRE(UserStillId)
};

struct DrawStillEffectResponse {
  // The user row comes back here but not in RestoreStillEffectResponse, so only a draw gives the
  // client new user data to store.
  Record<Models::User> User;
  Record<Models::UserStill> UserStill;
  WIRE(User, UserStill)
};

struct RestoreStillEffectRequest {
  int64_t UserStillId{};
  WIRE(UserStillId)
};

struct RestoreStillEffectResponse {
  Record<Models::UserStill> UserStill;
  WIRE(UserStill)
};

struct EquipStillRequest {
  // Both ids are 64-bit, so passing the character and the still in the wrong order compiles
  // without complaint.
  int64_t UserCharacterId{}, NewUserStillId{};
  int32_t Position{}, Gold{};
  WIRE(UserCharacterId, NewUserStillId, Position, Gold)
};

struct EquipStillResponse {
  Record<Models::User> User;
  // A list and not a single record, so one equip call can report more than one changed still;
  // RemoveStillResponse returns just one.
  List<UserStill> UserStills;
  Record<Models::UserStillBoard> UserStillBoard;
  WIRE(User, UserStills, UserStillBoard)
};

struct RemoveStillRequest {
  // The still is named by its own id, with no Position field as in EquipStillRequest.
  int64_t UserCharacterId{}, UserStillId{};
  int32_t Gold{};
  WIRE(UserCharacterId, UserStillId, Gold)
};

struct RemoveStillResponse {
  Record<Models::User> User;
  Record<Models::UserStillBoard> UserStillBoard;
  Record<Models::UserStill> UserStill;
  WIRE(User, UserStillBoard, UserStill)
};

struct ReinforceStillRequest {
  int64_t ReinforceUserStillId{};
  // Stills and items are both given as lists of 64-bit ids. Keep them apart when filling the
  // request, because the compiler cannot tell one from the other.
  List<int64_t> MaterialUserStillIds, MaterialUserItemIds;
  int32_t Gold{};
  WIRE(ReinforceUserStillId, MaterialUserStillIds, MaterialUserItemIds, Gold)
};

struct ReinforceStillResponse {
  Record<Models::User> User;
  // The response returns the reinforced still and item rows but has no field for the material
  // stills. A client that needs to drop those has to use the ids it sent.
  Record<UserStill> ReinforceUserStill;
  List<UserItem> UserItems;
  WIRE(User, ReinforceUserStill, UserItems)
};

struct SellStillRequest {
  // Takes several stills in one request, and Gold is a single value beside the whole list, not one
  // value for each still.
  List<int64_t> UserStillIds;
  int32_t Gold{};
  WIRE(UserStillIds, Gold)
};

struct SaveStillBoardRequest {
  // A board is named here by its own id, while SaveStillBoardNameRequest finds it by
  // UserCharacterId. Both are 64-bit, so the wrong one would still compile.
  int64_t UserStillBoardId{};
  List<int64_t> UserStillIds;
  WIRE(UserStillBoardId, UserStillIds)
};

struct SaveStillBoardNameResponse {
  Record<Models::UserStillBoard> UserStillBoard;
  WIRE(UserStillBoard)
};

struct SaveStillBoardNameRequest {
  int64_t UserCharacterId{};
  String Name;
  WIRE(UserCharacterId, Name)
};

struct SaveStillFavoriteStateRequest {
  // There is no on or off value in the request, only ids. The caller cannot state the wanted state
  // and should read the new one from the UserStills that come back.
  List<int64_t> UserStillIds;
  WIRE(UserStillIds)
};

struct SaveStillFavoriteStateResponse {
  List<UserStill> UserStills;
  WIRE(UserStills)
};

struct SaveStillLockedStateRequest {
  // Same shape as the favorite request, but a separate type, so the two calls cannot be confused
  // when a body is built.
  List<int64_t> UserStillIds;
  WIRE(UserStillIds)
};

struct SaveStillLockedStateResponse {
  List<UserStill> UserStills;
  WIRE(UserStills)
};

struct SetWallpaperRequest {
  int32_t Position{};
  // This is the id of a gallery row, not the UserStillId used by the equip and effect requests,
  // although both are 64-bit integers.
  int64_t UserStillGalleryId{};
  WIRE(Position, UserStillGalleryId)
};

struct SetWallpaperResponse {
  List<UserStillGallery> UserStillGalleries;
  WIRE(UserStillGalleries)
};

struct GetUserGalleriesResponse {
  List<UserCharacterGallery> UserCharacterGalleries;
  List<UserStillGallery> UserStillGalleries;
  List<UserGalleryBonus> UserGalleryBonuses;
  List<UserGalleryCountBonus> UserGalleryCountBonuses;
  WIRE(UserCharacterGalleries, UserStillGalleries, UserGalleryBonuses, UserGalleryCountBonuses)
};

struct ReceiveGalleryBonusRequest {
  // A 64-bit id of the user's own bonus row, whereas the count bonus below is claimed with a
  // 32-bit GalleryCountBonusId.
  int64_t UserGalleryBonusId{};
  WIRE(UserGalleryBonusId)
};

struct ReceiveGalleryBonusResponse {
  Record<Models::UserGalleryBonus> UserGalleryBonus;
  WIRE(UserGalleryBonus)
};

struct ReceiveGalleryCountBonusRequest {
  int32_t GalleryCountBonusId{};
  WIRE(GalleryCountBonusId)
};

struct ReceiveGalleryCountBonusResponse {
  Record<Models::User> User;
  Record<Models::UserGalleryCountBonus> UserGalleryCountBonus;
  // The granted items are listed only for the count bonus; ReceiveGalleryBonusResponse returns
  // just the updated bonus row.
  List<CommonItem> BonusItems;
  WIRE(User, UserGalleryCountBonus, BonusItems)
};

}  // namespace Models

namespace Still {
inline constexpr Endpoint<ApiModel, Models::GetUserStillsResponse> StillGetUserStillsPost{"/still/get_user_stills"};
// Shares its response type with the sell call below and with QuestContinueQuestPost, so a change
// to that type reaches all three.
inline constexpr Endpoint<Models::AddStillCountRequest, Models::RecoverActionPointResponse>
    StillAddStillCountPost{"/still/add_still_count", transaction};
inline constexpr Endpoint<Models::DrawStillEffectRequest, Models::DrawStillEffectResponse>
    StillDrawStillEffectPost{"/still/draw_still_effect", transaction};
inline constexpr Endpoint<Models::RestoreStillEffectRequest, Models::RestoreStillEffectResponse>
    StillRestoreStillEffectPost{"/still/restore_still_effect", transaction};
inline constexpr Endpoint<Models::EquipStillRequest, Models::EquipStillResponse> StillEquipStillPost{"/still/equip_still", transaction};
inline constexpr Endpoint<Models::RemoveStillRequest, Models::RemoveStillResponse> StillRemoveStillPost{"/still/remove_still", transaction};
inline constexpr Endpoint<Models::ReinforceStillRequest, Models::ReinforceStillResponse>
    StillReinforceStillPost{"/still/reinforce_still", transaction};
inline constexpr Endpoint<Models::SellStillRequest, Models::RecoverActionPointResponse>
    StillSellStillPost{"/still/sell_still", transaction};
// Saving a board answers with the response type of the name call, since both return a single
// UserStillBoard.
inline constexpr Endpoint<Models::SaveStillBoardRequest, Models::SaveStillBoardNameResponse>
    StillSaveStillBoardPost{"/still/save_still_board"};
inline constexpr Endpoint<Models::SaveStillBoardNameRequest, Models::SaveStillBoardNameResponse>
    StillSaveStillBoardNamePost{"/still/save_still_board_name"};
inline constexpr Endpoint<Models::SaveStillFavoriteStateRequest, Models::SaveStillFavoriteStateResponse>
    StillSaveStillFavoriteStatePost{"/still/save_still_favorite_state"};
inline constexpr Endpoint<Models::SaveStillLockedStateRequest, Models::SaveStillLockedStateResponse>
    StillSaveStillLockedStatePost{"/still/save_still_locked_state"};
inline constexpr Endpoint<Models::SetWallpaperRequest, Models::SetWallpaperResponse>
    StillSetWallpaperPost{"/still/set_wallpaper"};
}  // namespace Still

namespace Gallery {
inline constexpr Endpoint<ApiModel, Models::GetUserGalleriesResponse>
    GalleryGetUserGalleriesPost{"/gallery/get_user_galleries"};
// Both receive calls pass transaction, while fetching the galleries leaves it at the default.
inline constexpr Endpoint<Models::ReceiveGalleryBonusRequest, Models::ReceiveGalleryBonusResponse>
    GalleryReceiveGalleryBonusPost{"/gallery/receive_gallery_bonus", transaction};
inline constexpr Endpoint<Models::ReceiveGalleryCountBonusRequest, Models::ReceiveGalleryCountBonusResponse>
    GalleryReceiveGalleryCountBonusPost{"/gallery/receive_gallery_count_bonus", transaction};
}  // namespace Gallery

}  // namespace Server
