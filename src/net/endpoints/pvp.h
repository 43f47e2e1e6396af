/*
 * Declares the body types and endpoint constants for the player-versus-player calls. A client can
 * fetch its standing and a list of opponents, then name one opponent by PvpRankingId to see an NPC
 * profile or to save a match. The same id type therefore links the ranking records to the later
 * requests. Drawing a boost still, saving a match and receiving a reward pass transaction; the
 * fetching calls do not.
 */
#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetPvpResponse {
  Record<Models::UserPvp> UserPvp;
  Record<Models::PvpRanking> PvpRanking;
  List<int64_t> UserCharacterIds;
  Record<Models::UserBoostStill> UserBoostStill;
  Record<Models::BoostStill> BoostStill;
  // The two Is fields are integers, not bool, and start at 0, so a default-built response reads as
  // false for both.
  int32_t IsDrawBoostStill{}, IsReceivePvpReward{}, TotalBattlePower{};
  WIRE(UserPvp, PvpRanking, UserCharacterIds, UserBoostStill, BoostStill, IsDrawBoostStill, IsReceivePvpReward,
       TotalBattlePower)
};

struct GetOpponentResponse {
  List<PvpRanking> OpponentPvpRankings;
  WIRE(OpponentPvpRankings)
};

struct GetPvpNpcProfileRequest {
  // The profile is looked up by the ranking id, not by an id of the profile itself.
  int32_t PvpRankingId{};
  WIRE(PvpRankingId)
};

struct GetPvpNpcProfileResponse {
  Record<Models::PvpNpcProfile> PvpNpcProfile;
  WIRE(PvpNpcProfile)
};

struct DrawBoostStillRequest {
  int32_t BoostStillId{};
  WIRE(BoostStillId)
};

struct DrawBoostStillResponse {
  Record<Models::User> User;
  Record<Models::UserBoostStill> UserBoostStill;
  // GetPvpResponse has the same field, so a total kept from that call should be replaced with this
  // one after a draw.
  int32_t TotalBattlePower{};
  WIRE(User, UserBoostStill, TotalBattlePower)
};

struct SavePvpRequest {
  // Price is not worked out here; a caller that forgets to set it leaves it at 0.
  int32_t PvpRankingId{}, Price{};
  WIRE(PvpRankingId, Price)
};

struct SavePvpResponse {
  Record<Models::User> User;
  Record<Models::UserPvp> UserPvp;
  Record<Models::PvpRanking> PvpRanking;
  // These types need no Models:: prefix because neither member has the same name as its type,
  // unlike the three records above.
  Record<PvpBattleObject> PlayerPvpBattleObject, OpponentPvpBattleObject;
  Record<UserVuvo> OpponentUserVuvo;
  List<UserVuvoLayout> OpponentUserVuvoLayouts;
  List<UserInterior> OpponentUserInteriors;
  List<UserInteriorSetting> OpponentUserInteriorSettings;
  // The outcome arrives in the response, and SavePvpRequest has no field for a result. The caller
  // must take the winner from here and not decide it locally.
  int32_t IsPlayerWin{};
  WIRE(User, UserPvp, PvpRanking, PlayerPvpBattleObject, OpponentPvpBattleObject, OpponentUserVuvo, OpponentUserVuvoLayouts,
       OpponentUserInteriors, OpponentUserInteriorSettings, IsPlayerWin)
};

struct GetPvpRankingResponse {
  List<PvpRanking> TopPvpRankings, MyPvpRankings;
  Record<PvpRanking> UserPvpRanking;
  WIRE(TopPvpRankings, MyPvpRankings, UserPvpRanking)
};

struct GetPvpMatchHistoryResponse {
  List<PvpMatchHistory> PvpMatchHistories;
  WIRE(PvpMatchHistories)
};

struct ReceivePvpRewardResponse {
  // The user and item rows are listed directly and not through Holdings, so code written against
  // Holdings does not accept this type.
  Record<Models::User> User;
  List<UserItem> UserItems;
  List<CommonItem> RewardItems;
  WIRE(User, UserItems, RewardItems)
};

}  // namespace Models

namespace Pvp {
inline constexpr Endpoint<ApiModel, Models::GetPvpResponse> PvpGetPvpPost{"/pvp/get_pvp"};
inline constexpr Endpoint<ApiModel, Models::GetOpponentResponse> PvpGetOpponentPost{"/pvp/get_opponent"};
// !transaction only fills the second place so that the failure text can be given as the third
// value.
inline constexpr Endpoint<Models::GetPvpNpcProfileRequest, Models::GetPvpNpcProfileResponse>
    PvpGetPvpNpcProfilePost{"/pvp/get_pvp_npc_profile", !transaction, "NPCプロフィール情報取得失敗"};
inline constexpr Endpoint<Models::DrawBoostStillRequest, Models::DrawBoostStillResponse>
    PvpDrawBoostStillPost{"/pvp/draw_boost_still", transaction};
inline constexpr Endpoint<Models::SavePvpRequest, Models::SavePvpResponse> PvpSavePvpPost{"/pvp/save_pvp", transaction};
inline constexpr Endpoint<ApiModel, Models::GetPvpRankingResponse> PvpGetPvpRankingPost{"/pvp/get_pvp_ranking"};
inline constexpr Endpoint<ApiModel, Models::GetPvpMatchHistoryResponse> PvpGetPvpMatchHistoryPost{"/pvp/get_pvp_match_history"};
inline constexpr Endpoint<ApiModel, Models::ReceivePvpRewardResponse> PvpReceivePvpRewardPost{"/pvp/receive_pvp_reward", transaction};
}  // namespace Pvp

}  // namespace Server
