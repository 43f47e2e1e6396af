/*
 * Defines the calls that list, change, strengthen and sell the player's characters, and those for
 * decks and skills. A request names the records concerned by id, and the reply brings records for
 * the caller to take over instead of working out the result itself. Calls that use up or sell
 * something are marked as transactions, while reading, marking, deck changes and skill swaps are
 * not. Which kinds of record come back differs from call to call, so check the response struct
 * before relying on one.
 */
#pragma once
#include "net/endpoint.h"
#include "net/records.h"

namespace Server {

namespace Models {

struct GetUserCharactersResponse {
  List<UserCharacter> UserCharacters;
  WIRE(UserCharacters)
};

// Crystal is the price the player was shown: if that was 100 and the server arrives at 120, the
// request is refused and has to be made again with the new price.
struct AddCharacterCountRequest {
  int32_t AddValue{}, Crystal{};
  WIRE(AddValue, Crystal)
};

// Carries ids but no on or off value, so read the resulting state from the records in the reply.
struct SaveFavoriteStateRequest {
  List<int64_t> UserCharacterIds;
  WIRE(UserCharacterIds)
};

struct SaveFavoriteStateResponse {
  List<UserCharacter> UserCharacters;
  WIRE(UserCharacters)
};

// Same fields as SaveFavoriteStateRequest but a type of its own, so an object meant for one
// endpoint can't be passed to the other.
struct SaveLockedStateRequest {
  List<int64_t> UserCharacterIds;
  WIRE(UserCharacterIds)
};

struct SaveLockedStateResponse {
  List<UserCharacter> UserCharacters;
  WIRE(UserCharacters)
};

// Gold is a single amount for the whole list of characters, not one per character.
struct SellCharacterRequest {
  List<int64_t> UserCharacterIds;
  int32_t Gold{};
  WIRE(UserCharacterIds, Gold)
};

// Doesn't name the characters that were sold: the caller knows them only from the ids it sent.
// Decks and stills are included because a sale can affect them too.
struct SellCharacterResponse {
  Record<Models::User> User;
  List<UserDeck> UserDecks;
  List<UserStill> UserStills;
  List<UserStillBoard> UserStillBoards;
  WIRE(User, UserDecks, UserStills, UserStillBoards)
};

// Also the reply of both calls that save a deck, so the caller can handle reading and saving in
// the same way.
struct GetUserDecksResponse {
  List<UserDeck> UserDecks;
  WIRE(UserDecks)
};

struct SaveMyDeckRequest {
  int32_t UserDeckId{};
  WIRE(UserDeckId)
};

struct SaveUserDeckRequest {
  int32_t UserDeckId{};
  List<int64_t> UserCharacterIds;
  WIRE(UserDeckId, UserCharacterIds)
};

// Names only the character. What the evolution used up shows in the User and UserItem of the
// reply.
struct EvolutionRequest {
  int64_t EvolutionUserCharacterId{};
  WIRE(EvolutionUserCharacterId)
};

struct EvolutionResponse {
  Record<Models::User> User;
  Record<UserCharacter> EvolutionUserCharacter;
  Record<Models::UserItem> UserItem;
  Record<Models::UserSkill> UserSkill;
  WIRE(User, EvolutionUserCharacter, UserItem, UserSkill)
};

struct LimitBreakRequest {
  // Both ids have the same type, so swapping them compiles, but would offer the wrong character as
  // material. Set them by name.
  int64_t UserCharacterId{}, MaterialUserCharacterId{};
  int32_t MaterialItemId{};
  WIRE(UserCharacterId, MaterialUserCharacterId, MaterialItemId)
};

struct LimitBreakResponse {
  Record<Models::User> User;
  Record<Models::UserCharacter> UserCharacter;
  // Decks come back as well, since the character used as material may have been in one.
  List<UserDeck> UserDecks;
  Record<Models::UserItem> UserItem;
  WIRE(User, UserCharacter, UserDecks, UserItem)
};

struct RankUpRequest {
  int64_t UserCharacterId{};
  // These are 32-bit item ids, unlike the 64-bit MaterialUserItemIds of the reinforce requests.
  // Don't pass one for the other.
  int32_t MaterialItemId{}, RateUpItemId{};
  WIRE(UserCharacterId, MaterialItemId, RateUpItemId)
};

struct RankUpResponse {
  Record<Models::User> User;
  Record<Models::UserCharacter> UserCharacter;
  // A list, where evolution and limit break return a single UserItem: this request can name two
  // items, the material and the rate-up item.
  List<UserItem> UserItems;
  WIRE(User, UserCharacter, UserItems)
};

struct ReinforceRequest {
  int64_t ReinforceUserCharacterId{};
  // Characters and items go in separate lists, and either may be empty in the struct, as both
  // start out that way.
  List<int64_t> MaterialUserCharacterIds, MaterialUserItemIds;
  int32_t Gold{};
  WIRE(ReinforceUserCharacterId, MaterialUserCharacterIds, MaterialUserItemIds, Gold)
};

struct ReinforceResponse {
  Record<Models::User> User;
  Record<UserCharacter> ReinforceUserCharacter;
  List<UserDeck> UserDecks;
  List<UserItem> UserItems;
  WIRE(User, ReinforceUserCharacter, UserDecks, UserItems)
};

struct GetUserSkillsResponse {
  List<UserSkill> UserSkills;
  WIRE(UserSkills)
};

struct ChangeSkillRequest {
  int64_t UserCharacterId{};
  // Stands between two 64-bit ids, so keep to this order when filling the struct by position.
  int32_t SlotNumber{};
  int64_t UserSkillId{};
  WIRE(UserCharacterId, SlotNumber, UserSkillId)
};

struct ChangeSkillResponse {
  Record<Models::UserCharacter> UserCharacter;
  WIRE(UserCharacter)
};

// Unlike ReinforceRequest, this has no Gold field, so no price shown to the player is sent along.
struct ReinforceSkillRequest {
  int64_t UserSkillId{};
  List<int64_t> MaterialUserCharacterIds, MaterialUserItemIds;
  WIRE(UserSkillId, MaterialUserCharacterIds, MaterialUserItemIds)
};

struct ReinforceSkillResponse {
  Record<Models::User> User;
  Record<Models::UserSkill> UserSkill;
  // The experience gained comes as a number of its own, so it needn't be derived by comparing the
  // skill before and after.
  int32_t AddedExp{};
  List<UserItem> UserItems;
  List<UserCharacter> UserCharacters;
  WIRE(User, UserSkill, AddedExp, UserItems, UserCharacters)
};

struct SetSkillDisplayedRequest {
  List<int64_t> UserSkillIds;
  WIRE(UserSkillIds)
};

struct SetSkillDisplayedResponse {
  List<UserSkill> UserSkills;
  WIRE(UserSkills)
};

}  // namespace Models

namespace Character {
inline constexpr Endpoint<ApiModel, Models::GetUserCharactersResponse>
    CharacterGetUserCharactersPost{"/character/get_user_characters"};
// Spends crystals, so it must stay a transaction: otherwise a lost response could leave the game
// with an outdated balance.
inline constexpr Endpoint<Models::AddCharacterCountRequest, Models::RecoverActionPointResponse>
    CharacterAddCharacterCountPost{"/character/add_character_count", transaction};
inline constexpr Endpoint<Models::SaveFavoriteStateRequest, Models::SaveFavoriteStateResponse>
    CharacterSaveFavoriteStatePost{"/character/save_favorite_state"};
inline constexpr Endpoint<Models::SaveLockedStateRequest, Models::SaveLockedStateResponse>
    CharacterSaveLockedStatePost{"/character/save_locked_state"};
inline constexpr Endpoint<Models::SellCharacterRequest, Models::SellCharacterResponse>
    CharacterSellCharacterPost{"/character/sell_character", transaction};
}  // namespace Character

namespace Deck {
inline constexpr Endpoint<ApiModel, Models::GetUserDecksResponse> DeckGetUserDecksPost{"/deck/get_user_decks"};
inline constexpr Endpoint<Models::SaveMyDeckRequest, Models::GetUserDecksResponse> DeckSaveMyDeckPost{"/deck/save_my_deck"};
inline constexpr Endpoint<Models::SaveUserDeckRequest, Models::GetUserDecksResponse>
    DeckSaveUserDeckPost{"/deck/save_user_deck"};
}  // namespace Deck

namespace Evolution {
inline constexpr Endpoint<Models::EvolutionRequest, Models::EvolutionResponse> EvolutionEvolutionPost{"/evolution/evolution", transaction};
}  // namespace Evolution

namespace LimitBreak {
inline constexpr Endpoint<Models::LimitBreakRequest, Models::LimitBreakResponse>
    LimitBreakLimitBreakPost{"/limit_break/limit_break", transaction};
}  // namespace LimitBreak

namespace RankUp {
inline constexpr Endpoint<Models::RankUpRequest, Models::RankUpResponse> RankUpRankUpPost{"/rank_up/rank_up", transaction};
}  // namespace RankUp

namespace Reinforce {
inline constexpr Endpoint<Models::ReinforceRequest, Models::ReinforceResponse> ReinforceReinforcePost{"/reinforce/reinforce", transaction};
}  // namespace Reinforce

namespace Skill {
inline constexpr Endpoint<ApiModel, Models::GetUserSkillsResponse> SkillGetUserSkillsPost{"/skill/get_user_skills"};
// The only call here with its own log text. !transaction has to be written out because the text is
// Endpoint's third member.
inline constexpr Endpoint<Models::ChangeSkillRequest, Models::ChangeSkillResponse>
    SkillChangeSkillPost{"/skill/change_skill", !transaction, "入れ替え失敗"};
inline constexpr Endpoint<Models::ReinforceSkillRequest, Models::ReinforceSkillResponse>
    SkillReinforceSkillPost{"/skill/reinforce_skill", transaction};
inline constexpr Endpoint<Models::SetSkillDisplayedRequest, Models::SetSkillDisplayedResponse>
    SkillSetSkillDisplayedPost{"/skill/set_skill_displayed"};
}  // namespace Skill

}  // namespace Server
