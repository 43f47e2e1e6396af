/*
 * Defines plain data structs that requests and responses are built from; apart from ToItem, they
 * hold no logic. WIRE names the members that take part in the exchange, so a new member has to be
 * added there as well as declared. Rows refer to each other by numeric ids that nothing here
 * resolves or checks, so the code that uses them does the matching. Numbers start at 0, which
 * means that a member nobody filled looks the same as a 0 that was sent; std::optional keeps the
 * two apart. A struct has to be declared before another one names it in a Record or List.
 */
#pragma once
#include "framework/network/json.h"

// Records exchanged with the server: the player's possessions, schedules, prices and rewards. Only members of the types String, List,
// Record and std::optional can be null. The constants for categories, types and states are in common/constants/.
namespace Server::Models {

using Engine::DateTime;
using Orsik::Network::List;
using Orsik::Network::Record;
using Orsik::Network::String;

struct User {
  int32_t UserId{};
  String PublicUserId, Nickname;
  // Crystal, FreeCrystal, Gold and Ruby are separate balances, and ConsumeCurrencyHistoryObject
  // counts paid crystals, free crystals and rubies apart as well. Merging them would lose how a
  // payment was split.
  int32_t PlatformId{}, Level{}, Exp{}, VipLevel{}, Crystal{}, FreeCrystal{}, Gold{}, ActionPoint{};
  // Test this for a value before calculating with it: reading an empty std::optional through * is
  // undefined behaviour.
  std::optional<DateTime> ActionPointRecoveredAt;
  int32_t AddCharacterCount{}, AddStillCount{}, UserProfileIconId{};
  std::optional<DateTime> LoginAt;
  int32_t LoginDays{}, ContinuousLoginDays{}, TutorialState{}, TutorialId{};
  std::optional<DateTime> AchievementUpdatedAt;
  int32_t PaymentSequenceNo{};
  String ProfileText;
  std::optional<DateTime> NextNicknameChangedAt;
  int32_t IsAgreement{}, TotalPaymentCrystal{}, MaxActionPoint{}, Ruby{};
  WIRE(UserId, PublicUserId, Nickname, PlatformId, Level, Exp, VipLevel, Crystal, FreeCrystal, Gold, ActionPoint,
       ActionPointRecoveredAt, AddCharacterCount, AddStillCount, UserProfileIconId, LoginAt, LoginDays, ContinuousLoginDays,
       TutorialState, TutorialId, AchievementUpdatedAt, PaymentSequenceNo, ProfileText, NextNicknameChangedAt, IsAgreement,
       TotalPaymentCrystal, MaxActionPoint, Ruby)
};

// Repeats several members of User, but adds AccountId and IdentificationKey. As User has neither,
// the key doesn't travel with responses that return a User.
struct UserIdentity {
  int32_t UserId{}, AccountId{};
  String PublicUserId, Nickname;
  int32_t PlatformId{};
  String IdentificationKey;
  WIRE(UserId, AccountId, PublicUserId, Nickname, PlatformId, IdentificationKey)
};

struct UserProfile {
  int32_t UserId{};
  String IdentificationKey, Nickname;
  DateTime LastPlayedAt;
  // The keys are written out in camelCase and go with the members by position: lastPlayedAt is the
  // fourth key, LastPlayedAt the fourth member. Adding to only one of the two lists would shift
  // the pairs behind it.
  WIRE_KEYS("userId,identificationKey,nickname,lastPlayedAt",
            UserId, IdentificationKey, Nickname, LastPlayedAt)
};

struct UserProfileIcon {
  int32_t Id{}, UserId{}, CategoryId{}, ReferenceId{};
  WIRE(Id, UserId, CategoryId, ReferenceId)
};

struct UserFirstTutorial {
  int32_t Id{}, UserId{}, SceneNumber{};
  WIRE(Id, UserId, SceneNumber)
};

struct UserLoginBonus {
  int32_t Id{}, UserId{}, LoginBonusId{}, LoginCount{};
  DateTime AcceptAt;
  WIRE(Id, UserId, LoginBonusId, LoginCount, AcceptAt)
};

struct LoginBonus {
  int32_t Id{};
  String Name;
  // Leads to the LoginBonusItem rows with the same SetId. For a UserLoginBonus at LoginCount 3
  // whose bonus has item set 20, the matching row has SetId 20 and LoginCount 3. Since rows name
  // the set and not the bonus, two bonuses can share one set.
  int32_t Type{}, LoginBonusItemSetId{}, ViewType{};
  std::optional<DateTime> StartAt, EndAt;
  String Image;
  WIRE(Id, Name, Type, LoginBonusItemSetId, ViewType, StartAt, EndAt, Image)
};

struct LoginBonusItem {
  int32_t Id{}, SetId{}, LoginCount{}, CategoryId{}, ReferenceId{}, ItemCount{};
  // Empty is different from 0 here: a reward can come without a rarity or level. ToItem drops
  // both, so keep the row if a screen shows them.
  std::optional<int32_t> Rarity, Level;
  WIRE(Id, SetId, LoginCount, CategoryId, ReferenceId, ItemCount, Rarity, Level)
};

struct HomeBanner {
  int32_t Id{}, Sequence{}, SceneNumber{}, ReferenceId{};
  String Image, Webview;
  // Neither end can be null, whereas a LoginBonus can lack one or both. Code that handles both
  // kinds of period has to treat the missing ends itself.
  DateTime StartAt, EndAt;
  WIRE(Id, Sequence, SceneNumber, ReferenceId, Image, Webview, StartAt, EndAt)
};

struct BannerVersion {
  int32_t Id{};
  String Url;
  int32_t Version{};
  WIRE(Id, Url, Version)
};

struct Tip {
  int32_t Id{};
  String Title;
  DateTime StartAt, EndAt;
  String Image, Text;
  WIRE(Id, Title, StartAt, EndAt, Image, Text)
};

// Announcement that opens over the home screen.
struct OfferWall {
  int32_t Id{}, CategoryId{}, SceneNumber{}, LinkId{};
  String BannerUrl;
  DateTime StartAt, EndAt;
  WIRE(Id, CategoryId, SceneNumber, LinkId, BannerUrl, StartAt, EndAt)
};

struct UserVipDailyLog {
  int32_t Id{}, UserId{};
  DateTime ReceiveDailyAt;
  int32_t ReceiveVipLevel{};
  WIRE(Id, UserId, ReceiveDailyAt, ReceiveVipLevel)
};

struct UserVipEffect {
  int32_t Id{}, UserId{}, VipLevelEffectId{}, Count{};
  std::optional<DateTime> UsedAt;
  WIRE(Id, UserId, VipLevelEffectId, Count, UsedAt)
};

struct VipDailyBonus {
  int32_t Id{}, VipLevel{}, CategoryId{}, ReferenceId{}, ItemCount{};
  std::optional<int32_t> Rarity, Level;
  WIRE(Id, VipLevel, CategoryId, ReferenceId, ItemCount, Rarity, Level)
};

// Item in the player's present box. State: 0 waiting, 1 received.
struct UserDeliveryItem {
  int64_t Id{};
  // ToItem accepts this row, but takes over only category, reference and count. Code that needs
  // Value1 to Value5 has to hold on to the row itself.
  int32_t UserId{}, CategoryId{}, ReferenceId{}, ItemCount{}, Value1{}, Value2{}, Value3{}, Value4{}, Value5{}, ReasonId{},
      ReasonValue{}, State{};
  // An empty std::optional compares less than any value, so Expire < now would be true for an item
  // without an expiry date. Check that there is a value first.
  std::optional<DateTime> StateChangedAt, Expire;
  WIRE(Id, UserId, CategoryId, ReferenceId, ItemCount, Value1, Value2, Value3, Value4, Value5, ReasonId, ReasonValue, State,
       StateChangedAt, Expire)
};

// Amount of anything that can be owned. CategoryId: AppConst::Category; ReferenceId: id within the category.
struct CommonItem {
  int32_t CategoryId{}, ReferenceId{}, ItemCount{};
  WIRE(CategoryId, ReferenceId, ItemCount)
};
// Works for any row that has these three members, such as VipDailyBonus, UserDeliveryItem or
// ShopItemBonus: a row with CategoryId 3, ReferenceId 12, ItemCount 5 and Level 40 becomes {3, 12,
// 5}. The braces fill CommonItem in the order of its declaration, and since all three are int32_t,
// swapping two there would compile and mix them up. A row that lacks one of the names, such as
// UserProfileIcon without ItemCount, fails to compile at the call.
CommonItem ToItem(const auto& row) { return {row.CategoryId, row.ReferenceId, row.ItemCount}; }

struct UserItem {
  // Id names the player's row and ItemId the kind of item. ReinforceFriendlyRequest refers to the
  // row, ItemPlace to the kind.
  int64_t Id{};
  int32_t UserId{}, ItemId{}, ItemCount{};
  WIRE(Id, UserId, ItemId, ItemCount)
};

// Place where an item can be obtained. FunctionCategory: AppConst::ItemPlaceCategories.
struct ItemPlace {
  int32_t ItemId{}, FunctionCategory{}, FunctionReferenceId{};
  WIRE(ItemId, FunctionCategory, FunctionReferenceId)
};

struct UserMissionList {
  int64_t Id{};
  int32_t UserId{}, Category{}, MissionListId{}, Count{}, State{};
  DateTime StartAt, EndAt;
  WIRE(Id, UserId, Category, MissionListId, Count, State, StartAt, EndAt)
};

// Has neither MissionListId nor Count: a row stands for a whole Category in a period, not for a
// single mission.
struct UserCategoryMissionAllClear {
  int64_t Id{};
  int32_t UserId{}, Category{}, State{};
  DateTime StartAt, EndAt;
  WIRE(Id, UserId, Category, State, StartAt, EndAt)
};

struct UserCharacter {
  int64_t Id{};
  // These values belong to the owned copy, so two rows with the same CharacterId can differ in
  // Rarity and Level. Only Id tells such copies apart.
  int32_t UserId{}, CharacterId{}, Rarity{}, Level{}, Exp{}, Rank{}, LimitBreak{}, LimitBreakSuccessRate{};
  // These refer to UserSkill rows by their int64_t Id, not to a BattleSkillId. The level and
  // experience of a skill are in that row.
  int64_t UniqueUserSkillId{}, CommonUserSkillId1{}, CommonUserSkillId2{};
  int32_t IsLocked{}, IsFavorite{}, ReasonId{}, State{};
  DateTime StateChangedAt, CreatedAt;
  WIRE(Id, UserId, CharacterId, Rarity, Level, Exp, Rank, LimitBreak, LimitBreakSuccessRate, UniqueUserSkillId,
       CommonUserSkillId1, CommonUserSkillId2, IsLocked, IsFavorite, ReasonId, State, StateChangedAt, CreatedAt)
};

struct UserStill {
  int64_t Id{};
  // Effect and value belong together by number: StillEffectValue2 is the strength of
  // StillEffectId2. They are stored with the owned still, so two copies of one StillId can have
  // different effects.
  int32_t UserId{}, StillId{}, StillEffectId1{}, StillEffectValue1{}, StillEffectId2{}, StillEffectValue2{}, Level{}, Exp{},
      IsLocked{}, IsFavorite{};
  // The other end of the link that UserStillBoard holds. If character 900 wears still 51 in the
  // second slot, the board has UserCharacterId 900 and UserStillId2 51, and the still with Id 51
  // has 900 here. A change of equipment has to be applied to both, or the two views disagree.
  int64_t EquippedUserCharacterId{};
  int32_t ReasonId{}, State{};
  WIRE(Id, UserId, StillId, StillEffectId1, StillEffectValue1, StillEffectId2, StillEffectValue2, Level, Exp, IsLocked,
       IsFavorite, EquippedUserCharacterId, ReasonId, State)
};

// Stills equipped by a character. IsStillSetEffect...: whether the still in this slot is part of the set effect.
struct UserStillBoard {
  int64_t Id{};
  int32_t UserId{};
  // The five slots are separate members, so code that goes over them has to name each id together
  // with the flag of the same number. StillSetEffectId exists once, for the whole board.
  int64_t UserCharacterId{}, UserStillId1{};
  int32_t IsStillSetEffect1{};
  int64_t UserStillId2{};
  int32_t IsStillSetEffect2{};
  int64_t UserStillId3{};
  int32_t IsStillSetEffect3{};
  int64_t UserStillId4{};
  int32_t IsStillSetEffect4{};
  int64_t UserStillId5{};
  int32_t IsStillSetEffect5{}, StillSetEffectId{}, State{};
  WIRE(Id, UserId, UserCharacterId, UserStillId1, IsStillSetEffect1, UserStillId2, IsStillSetEffect2, UserStillId3,
       IsStillSetEffect3, UserStillId4, IsStillSetEffect4, UserStillId5, IsStillSetEffect5, StillSetEffectId, State)
};

struct UserSkill {
  int64_t Id{};
  int32_t UserId{}, PersonId{}, BattleSkillId{}, Level{}, Exp{}, IsNew{};
  WIRE(Id, UserId, PersonId, BattleSkillId, Level, Exp, IsNew)
};

struct UserDeck {
  // Id and DeckNo are two different numbers. The quest transactions refer to a deck by UserDeckId,
  // which corresponds to Id.
  int32_t Id{}, UserId{}, DeckNo{};
  // Four fixed places with the int64_t ids of UserCharacter rows, not CharacterId, so a deck holds
  // particular copies.
  int64_t UserCharacterId1{}, UserCharacterId2{}, UserCharacterId3{}, UserCharacterId4{};
  int32_t IsMyDeck{};
  WIRE(Id, UserId, DeckNo, UserCharacterId1, UserCharacterId2, UserCharacterId3, UserCharacterId4, IsMyDeck)
};

struct UserPerson {
  // Friendship is kept for the person: UserCharacter has no such members, so owned copies don't
  // each have a level of their own.
  int32_t Id{}, UserId{}, PersonId{}, FriendlyLevel{}, FriendlyExp{};
  WIRE(Id, UserId, PersonId, FriendlyLevel, FriendlyExp)
};

// PvP season: stills that strengthen the effect drawn by the player.
struct BoostStill {
  int32_t Id{};
  DateTime StartAt, EndAt;
  // StillId and StillValue form five pairs by number, but there are only four effects, so the
  // number of a still says nothing about an effect. A loop over one group must not use its bounds
  // for the other.
  int32_t StillId1{}, StillValue1{}, StillId2{}, StillValue2{}, StillId3{}, StillValue3{}, StillId4{}, StillValue4{},
      StillId5{}, StillValue5{}, BoostStillEffectId1{}, BoostStillEffectId2{}, BoostStillEffectId3{}, BoostStillEffectId4{};
  WIRE(Id, StartAt, EndAt, StillId1, StillValue1, StillId2, StillValue2, StillId3, StillValue3, StillId4, StillValue4, StillId5,
       StillValue5, BoostStillEffectId1, BoostStillEffectId2, BoostStillEffectId3, BoostStillEffectId4)
};

struct UserBoostStill {
  // BoostStillId names the season's row, and BoostStillEffectId is to be looked for among the four
  // effects of that row. It is an id, not a position from 1 to 4.
  int32_t Id{}, UserId{}, BoostStillId{}, BoostStillEffectId{};
  WIRE(Id, UserId, BoostStillId, BoostStillEffectId)
};

struct UserCharacterGallery {
  int64_t Id{};
  // The galleries refer to kinds, not to the Id of an owned row, so an entry doesn't depend on a
  // particular copy.
  int32_t UserId{}, PersonId{}, CharacterId{};
  WIRE(Id, UserId, PersonId, CharacterId)
};

struct UserStillGallery {
  int64_t Id{};
  int32_t UserId{}, StillId{}, WallpaperPosition{};
  WIRE(Id, UserId, StillId, WallpaperPosition)
};

struct UserGalleryBonus {
  int64_t Id{};
  int32_t UserId{}, GalleryBonusId{}, Count{}, State{};
  WIRE(Id, UserId, GalleryBonusId, Count, State)
};

// Without the Count and State of UserGalleryBonus, a row can only say by its existence that it
// belongs to this player and bonus.
struct UserGalleryCountBonus {
  int64_t Id{};
  int32_t UserId{}, GalleryCountBonusId{};
  WIRE(Id, UserId, GalleryCountBonusId)
};

struct UserVuvo {
  // LayoutNumber connects three records: with 2 here, the name is in the UserVuvoLayout with
  // LayoutNumber 2, and the furniture in the UserInteriorSetting rows with LayoutNumber 2.
  int32_t Id{}, UserId{}, Level{}, Exp{}, LayoutNumber{}, Extension{};
  WIRE(Id, UserId, Level, Exp, LayoutNumber, Extension)
};

struct UserVuvoLayout {
  int64_t Id{};
  int32_t UserId{}, LayoutNumber{};
  String Name;
  WIRE(Id, UserId, LayoutNumber, Name)
};

// Character that lives in the player's house. State 0: moved out.
struct UserCharacterVuvoSetting {
  int64_t Id{};
  int32_t UserId{};
  // Id of the owned character. PersonId is repeated beside it, so friendship can be looked up in
  // UserPerson without going through the character.
  int64_t UserCharacterId{};
  int32_t PersonId{};
  String Position;
  int32_t State{};
  DateTime VuvoSetAt, VuvoRewardCheckAt;
  int32_t VuvoEventId{};
  // These can't be null, so on their own they don't tell whether there is an event at all.
  DateTime VuvoEventCheckStartAt, VuvoEventCheckEndAt;
  WIRE(Id, UserId, UserCharacterId, PersonId, Position, State, VuvoSetAt, VuvoRewardCheckAt, VuvoEventId, VuvoEventCheckStartAt,
       VuvoEventCheckEndAt)
};

// Furniture of one kind that the player owns.
struct UserInterior {
  int64_t Id{};
  // ItemCount counts pieces, not rows: three equal chairs are one row with ItemCount 3, and
  // UserInteriorSetting tells them apart by SetNumber.
  int32_t UserId{}, InteriorId{}, ItemCount{}, IsFirstCreate{};
  WIRE(Id, UserId, InteriorId, ItemCount, IsFirstCreate)
};

// Piece of furniture in a room layout. SetNumber distinguishes pieces of the same kind, from 1; 0: put away.
struct UserInteriorSetting {
  int64_t Id{};
  int32_t UserId{};
  int64_t UserInteriorId{};
  // InteriorId repeats what the UserInterior row says, so the kind of a piece is known without
  // finding that row first.
  int32_t InteriorId{}, LayoutNumber{}, SetNumber{};
  String Position;
  int32_t Direction{};
  WIRE(Id, UserId, UserInteriorId, InteriorId, LayoutNumber, SetNumber, Position, Direction)
};

struct UserPvp {
  int32_t Id{}, UserId{}, PvpRank{}, PvpPoint{}, TotalPvpPoint{}, FreePlayCount{}, PlayCount{}, BattlePower{};
  DateTime NextTicketUpdatedAt, NextRewardUpdatedAt;
  WIRE(Id, UserId, PvpRank, PvpPoint, TotalPvpPoint, FreePlayCount, PlayCount, BattlePower, NextTicketUpdatedAt,
       NextRewardUpdatedAt)
};

// Rank: position in the ranking; PvpRank: rank of the player, e.g. Gold III. Without a UserId, it is an NPC.
struct PvpRanking {
  int32_t Id{};
  // Test UserId before using it. For an NPC, PvpInitialNpcId is the id that also appears in
  // PvpNpcProfile.
  std::optional<int32_t> UserId, PvpInitialNpcId;
  int32_t Rank{}, PvpRank{};
  String Nickname;
  int32_t ProfileIconCategoryId{}, ProfileIconReferenceId{}, Level{}, BattlePower{}, TotalWin{}, TotalLose{};
  // Can be missing although the counts beside it can't. Working it out from TotalWin and TotalLose
  // needs a check too, as 0 and 0 leave nothing to divide by.
  std::optional<int32_t> WinRate;
  WIRE(Id, UserId, PvpInitialNpcId, Rank, PvpRank, Nickname, ProfileIconCategoryId, ProfileIconReferenceId, Level, BattlePower,
       TotalWin, TotalLose, WinRate)
};

struct PvpBattleObject {
  int32_t UserId{};
  String Nickname;
  int32_t BattlePower{};
  // Kinds of characters as int32_t, not the int64_t ids of owned ones, so they can't be looked up
  // among UserCharacter rows by Id.
  List<int32_t> CharacterIds;
  WIRE(UserId, Nickname, BattlePower, CharacterIds)
};

struct PvpMatchHistory {
  int64_t Id{};
  int32_t AttackerUserId{};
  // The attacker has a user id in every row, the defender may have none. DefenderPvpRankingId is a
  // plain number and so is there for either.
  std::optional<int32_t> DefenderUserId;
  int32_t AttackerPvpRankingId{}, DefenderPvpRankingId{};
  DateTime MatchAt;
  // Compare this with AttackerUserId: an empty value is never equal to a number. Comparing it with
  // DefenderUserId is misleading, since two empty optionals count as equal even though neither
  // names a player.
  std::optional<int32_t> WinUserId;
  int32_t IsChangeRank{}, AttackerRank{}, AttackerPvpRank{};
  // Nickname, icon and ranks of both sides are part of the row, so a list of matches can be drawn
  // without fetching the two rankings.
  String AttackerNickname;
  int32_t AttackerProfileIconCategoryId{}, AttackerProfileIconReferenceId{}, DefenderRank{}, DefenderPvpRank{};
  String DefenderNickname;
  int32_t DefenderProfileIconCategoryId{}, DefenderProfileIconReferenceId{};
  WIRE(Id, AttackerUserId, DefenderUserId, AttackerPvpRankingId, DefenderPvpRankingId, MatchAt, WinUserId, IsChangeRank,
       AttackerRank, AttackerPvpRank, AttackerNickname, AttackerProfileIconCategoryId, AttackerProfileIconReferenceId,
       DefenderRank, DefenderPvpRank, DefenderNickname, DefenderProfileIconCategoryId, DefenderProfileIconReferenceId)
};

struct PvpNpcProfile {
  int32_t PvpInitialNpcId{}, Rank{}, PvpRank{};
  String Nickname;
  int32_t ProfileIconCategoryId{}, ProfileIconReferenceId{}, Level{}, BattlePower{}, TotalWin{}, MemberCount{}, VuvoLevel{};
  String ProfileText;
  // Clears and completions are counted apart for each of the three difficulties, which makes six
  // numbers. Added together, they would count two different things.
  int32_t QuestNormalClearCount{}, QuestHardClearCount{}, QuestVeryHardClearCount{}, QuestNormalCompleteCount{},
      QuestHardCompleteCount{}, QuestVeryHardCompleteCount{};
  WIRE(PvpInitialNpcId, Rank, PvpRank, Nickname, ProfileIconCategoryId, ProfileIconReferenceId, Level, BattlePower, TotalWin,
       MemberCount, VuvoLevel, ProfileText, QuestNormalClearCount, QuestHardClearCount, QuestVeryHardClearCount,
       QuestNormalCompleteCount, QuestHardCompleteCount, QuestVeryHardCompleteCount)
};

// StageClearTime: remaining seconds, not elapsed ones. UniqueSkillCount: number of special skills used.
struct QuestBattleResult {
  // To get the time used, subtract from the limit: with a limit of 180 seconds and 45 here, the
  // battle took 135. A higher value therefore means a faster clear.
  int32_t StageClearState{}, StageClearTime{};
  // Bare numbers without character ids, so only the position tells whose health it is. Leaving out
  // a character would shift those behind it.
  List<int32_t> CharacterRestHps;
  int32_t UniqueSkillCount{}, SkillCount{}, SkillKillCount{};
  WIRE(StageClearState, StageClearTime, CharacterRestHps, UniqueSkillCount, SkillCount, SkillKillCount)
};

struct UserQuestEpisode {
  int32_t Id{}, UserId{}, QuestEpisodeId{}, State{}, IsClearMission1{}, IsClearMission2{}, IsClearMission3{},
      BestQuestClearRankId{};
  WIRE(Id, UserId, QuestEpisodeId, State, IsClearMission1, IsClearMission2, IsClearMission3, BestQuestClearRankId)
};

struct AdventSchedule {
  int32_t Id{}, EventQuestScheduleId{};
  String Name;
  DateTime StartAt, EndAt;
  int32_t Sequence{};
  String AdventTopImage, IconImage, BackgroundImage, Description;
  WIRE(Id, EventQuestScheduleId, Name, StartAt, EndAt, Sequence, AdventTopImage, IconImage, BackgroundImage, Description)
};

struct AdventQuest {
  // UnlockAdventQuestId refers to another row of this same kind, not to a schedule.
  int32_t Id{}, AdventScheduleId{}, Difficulty{}, UnlockAdventQuestId{};
  String StageName;
  int32_t EnemyLevel{}, TotalPower{}, ActionPoint{}, PlayerExp{}, CharacterExp{}, Gold{}, QuestMissionId1{}, QuestMissionId2{},
      QuestMissionId3{}, ClearLimitTime{}, MaxNormalDropItemCount{}, NormalDropItemRate{}, MaxRareDropItemCount{},
      RareDropItemRate{}, StageBgmCueId{};
  WIRE(Id, AdventScheduleId, Difficulty, UnlockAdventQuestId, StageName, EnemyLevel, TotalPower, ActionPoint, PlayerExp,
       CharacterExp, Gold, QuestMissionId1, QuestMissionId2, QuestMissionId3, ClearLimitTime, MaxNormalDropItemCount,
       NormalDropItemRate, MaxRareDropItemCount, RareDropItemRate, StageBgmCueId)
};

struct AdventQuestDropItem {
  int32_t Id{}, AdventQuestId{}, CategoryId{}, ReferenceId{}, ItemCount{}, Sequence{};
  WIRE(Id, AdventQuestId, CategoryId, ReferenceId, ItemCount, Sequence)
};

struct AdventQuestMissionReward {
  // MissionNumber is not a mission id but the number of a slot: 2 goes with QuestMissionId2 in
  // AdventQuest and IsClearMission2 in UserAdventQuest.
  int32_t Id{}, AdventQuestId{}, MissionNumber{}, CategoryId{}, ReferenceId{}, ItemCount{};
  WIRE(Id, AdventQuestId, MissionNumber, CategoryId, ReferenceId, ItemCount)
};

struct UserAdventQuest {
  int32_t Id{}, UserId{}, AdventScheduleId{}, AdventQuestId{};
  // Optional here and in UserDailyQuest, but a plain number in UserQuestEpisode and
  // UserEventQuestEpisode. Code shared by these kinds has to decide what a missing state means
  // before it compares.
  std::optional<int32_t> State;
  int32_t IsClearMission1{}, IsClearMission2{}, IsClearMission3{};
  std::optional<int32_t> BestQuestClearRankId;
  WIRE(Id, UserId, AdventScheduleId, AdventQuestId, State, IsClearMission1, IsClearMission2, IsClearMission3,
       BestQuestClearRankId)
};

struct UserDailyQuest {
  int32_t Id{}, UserId{}, DailyQuestScheduleId{}, DailyQuestId{};
  std::optional<int32_t> State;
  // BestQuestClearRankId is a plain number, unlike in UserAdventQuest, so it can't be missing
  // here.
  int32_t PlayCount{}, IsClearMission1{}, IsClearMission2{}, IsClearMission3{}, BestQuestClearRankId{};
  WIRE(Id, UserId, DailyQuestScheduleId, DailyQuestId, State, PlayCount, IsClearMission1, IsClearMission2, IsClearMission3,
       BestQuestClearRankId)
};

// RetryCount: paid plays used today; RetryRemainingCount: paid plays bought, but not used yet.
struct UserDailyQuestSchedule {
  // A player who buys three paid plays and uses one has RetryCount 1 and RetryRemainingCount 2.
  // Using another moves one from the second to the first: 2 and 1.
  int32_t Id{}, UserId{}, DailyQuestScheduleId{}, IsLocked{}, RetryCount{}, RetryRemainingCount{};
  std::optional<DateTime> ResetAt;
  WIRE(Id, UserId, DailyQuestScheduleId, IsLocked, RetryCount, RetryRemainingCount, ResetAt)
};

struct UserDailyQuestTransaction {
  int64_t Id{};
  int32_t UserId{}, DailyQuestId{}, UserDeckId{}, NormalDropItemCount{}, RareDropItemCount{}, State{};
  // Either can be empty, so a duration can only be calculated once both are known to have a value.
  std::optional<DateTime> StartedAt, EndedAt;
  WIRE(Id, UserId, DailyQuestId, UserDeckId, NormalDropItemCount, RareDropItemCount, State, StartedAt, EndedAt)
};

struct Gacha {
  int32_t Id{};
  String Name;
  int32_t Category{}, GachaType{}, BgmCueId{};
  String ImageTop, ImageTitle, Webview, Webview2, Information;
  int32_t LeftUiType{}, Sequence{};
  std::optional<DateTime> StartAt, EndAt;
  WIRE(Id, Name, Category, GachaType, BgmCueId, ImageTop, ImageTitle, Webview, Webview2, Information, LeftUiType, Sequence,
       StartAt, EndAt)
};

struct EventQuestSchedule {
  int32_t Id{}, Type{};
  String Name;
  // Two periods: the event itself and the time it is displayed. With an event from day 1 to 10
  // that is displayed until day 14, day 12 lies in the second but not in the first, so choose the
  // pair that suits the question.
  DateTime StartAt, EndAt, DisplayStartAt, DisplayEndAt;
  // These switches are real bools, where most records use an int32_t for an Is... member. RuleUrl
  // is a String and can be null, whatever IsRule says.
  bool IsRule{};
  String RuleUrl;
  bool IsRewardList{}, IsRanking{}, IsMission{};
  int32_t GachaId{}, ShopId{}, Sequence{};
  String TopBannerImage, ListBannerImage, ListSideImage;
  // Qualified, as the member has the same name as its type. The record can be null even though
  // GachaId is always a number, so test it rather than GachaId before reading it.
  Record<Models::Gacha> Gacha;
  WIRE(Id, Type, Name, StartAt, EndAt, DisplayStartAt, DisplayEndAt, IsRule, RuleUrl, IsRewardList, IsRanking, IsMission,
       GachaId, ShopId, Sequence, TopBannerImage, ListBannerImage, ListSideImage, Gacha)
};

struct EventQuestEpisode {
  int32_t Id{}, EventQuestScheduleId{};
  String Name;
  int32_t Difficulty{}, No{}, UnlockEventQuestEpisodeId{}, Type{}, ScenarioId{};
  String StageName;
  // Runs parallel to AdventQuest up to RareDropItemRate, after which QuestBgmCueId comes before
  // StageBgmCueId. Copy between the two by name, not by position.
  int32_t EnemyLevel{}, TotalPower{}, ActionPoint{}, PlayerExp{}, CharacterExp{}, Gold{}, QuestMissionId1{}, QuestMissionId2{},
      QuestMissionId3{}, ClearLimitTime{}, MaxNormalDropItemCount{}, NormalDropItemRate{}, MaxRareDropItemCount{},
      RareDropItemRate{}, QuestBgmCueId{}, StageBgmCueId{};
  WIRE(Id, EventQuestScheduleId, Name, Difficulty, No, UnlockEventQuestEpisodeId, Type, ScenarioId, StageName, EnemyLevel,
       TotalPower, ActionPoint, PlayerExp, CharacterExp, Gold, QuestMissionId1, QuestMissionId2, QuestMissionId3,
       ClearLimitTime, MaxNormalDropItemCount, NormalDropItemRate, MaxRareDropItemCount, RareDropItemRate, QuestBgmCueId,
       StageBgmCueId)
};

struct EventQuestDropItem {
  int32_t Id{}, EventQuestEpisodeId{}, CategoryId{}, ReferenceId{}, ItemCount{}, Sequence{};
  WIRE(Id, EventQuestEpisodeId, CategoryId, ReferenceId, ItemCount, Sequence)
};

struct EventQuestMissionReward {
  int32_t Id{}, EventQuestEpisodeId{}, MissionNumber{}, CategoryId{}, ReferenceId{}, ItemCount{};
  WIRE(Id, EventQuestEpisodeId, MissionNumber, CategoryId, ReferenceId, ItemCount)
};

struct EventQuestReward {
  // TotalPoint is the amount at which the reward is due, to be measured against the player's
  // TotalPoint, not Point. Someone who earned 1200 and spent 500 has Point 700, yet has passed a
  // reward at 1000.
  int32_t Id{}, EventQuestScheduleId{}, TotalPoint{}, CategoryId{}, ReferenceId{}, ItemCount{};
  WIRE(Id, EventQuestScheduleId, TotalPoint, CategoryId, ReferenceId, ItemCount)
};

struct EventRankingReward {
  int32_t Id{}, EventQuestScheduleId{}, UpperLimitRank{}, LowerLimitRank{}, CategoryId{}, ReferenceId{}, ItemCount{};
  WIRE(Id, EventQuestScheduleId, UpperLimitRank, LowerLimitRank, CategoryId, ReferenceId, ItemCount)
};

struct EventRankingObject {
  // A line of the ranking doesn't name its event, so the code that asked for it has to remember
  // which schedule it belongs to.
  int32_t UserId{}, Rank{};
  String Nickname;
  int32_t UserLevel{}, ProfileIconCategoryId{}, ProfileIconReferenceId{}, BattlePower{}, TotalPoint{};
  WIRE(UserId, Rank, Nickname, UserLevel, ProfileIconCategoryId, ProfileIconReferenceId, BattlePower, TotalPoint)
};

struct UserEventQuestEpisode {
  int32_t Id{}, UserId{}, EventQuestScheduleId{}, EventQuestEpisodeId{}, State{}, IsClearMission1{}, IsClearMission2{},
      IsClearMission3{}, BestQuestClearRankId{};
  WIRE(Id, UserId, EventQuestScheduleId, EventQuestEpisodeId, State, IsClearMission1, IsClearMission2, IsClearMission3,
       BestQuestClearRankId)
};

// Point: points that the player can spend; TotalPoint: all points earned.
struct UserEventRankingObject {
  int32_t UserId{}, EventQuestScheduleId{}, Point{}, TotalPoint{}, Rank{};
  WIRE(UserId, EventQuestScheduleId, Point, TotalPoint, Rank)
};

struct UserEventRewardHistory {
  int64_t Id{};
  // EventQuestRewardId refers to an EventQuestReward. Matching the two is how rewards already
  // given are told from those still open.
  int32_t UserId{}, EventQuestScheduleId{}, EventQuestRewardId{};
  WIRE(Id, UserId, EventQuestScheduleId, EventQuestRewardId)
};

struct UserEventQuestTransaction {
  int64_t Id{};
  int32_t UserId{}, EventQuestEpisodeId{}, UserDeckId{}, NormalDropItemCount{}, RareDropItemCount{}, EventPointRateId{},
      State{};
  std::optional<DateTime> StartedAt, EndedAt;
  WIRE(Id, UserId, EventQuestEpisodeId, UserDeckId, NormalDropItemCount, RareDropItemCount, EventPointRateId, State, StartedAt,
       EndedAt)
};

// Conditions for draws. ConfirmLotteryCount: number of guaranteed items; ResaleHour: hour at which the purchase limit is reset.
struct GachaDetail {
  // The price of ten draws is a number of its own and need not be ten times OncePrice: 300 and
  // 2700 are possible. Show it as it is instead of multiplying.
  int32_t Id{}, GachaId{}, Category{}, ReferenceId{}, PurchaseLimit{}, StepType{}, StepCycleLimit{}, ConfirmLotteryCount{},
      IsOnceFree{}, IsTenTimesFree{}, OncePrice{}, TenTimesPrice{}, ResaleHour{}, Sequence{};
  WIRE(Id, GachaId, Category, ReferenceId, PurchaseLimit, StepType, StepCycleLimit, ConfirmLotteryCount, IsOnceFree,
       IsTenTimesFree, OncePrice, TenTimesPrice, ResaleHour, Sequence)
};

// Chances of a gacha by rarity. ConfirmMng: 1 for ordinary draws, 2 for guaranteed items.
struct GachaManagement {
  // A weight counts in relation to the others in its row: with 0, 0, 70, 25, 5 and 0, rarity 4 has
  // 25 of 100, or 25%. Select the row by ConfirmMng before adding up, since rows for ordinary and
  // guaranteed draws have separate totals.
  int32_t Id{}, GachaId{}, ConfirmMng{}, Rarity1Weight{}, Rarity2Weight{}, Rarity3Weight{}, Rarity4Weight{}, Rarity5Weight{},
      Rarity6Weight{};
  // Nine keys for nine members, matched by position and written out in snake_case, with the digit
  // directly after rarity. A new member needs its key at the same place in the string.
  WIRE_KEYS("id,gacha_id,confirm_mng,rarity1_weight,rarity2_weight,rarity3_weight,rarity4_weight,rarity5_weight,rarity6_weight",
            Id, GachaId, ConfirmMng, Rarity1Weight, Rarity2Weight, Rarity3Weight, Rarity4Weight, Rarity5Weight, Rarity6Weight)
};

// The three lottery structs name what can be drawn by CharacterId, StillId or ItemId and have no
// CategoryId. ToItem can't take them, so the category has to be supplied by the code that builds a
// CommonItem.
struct GachaCharacterLottery {
  int32_t Id{}, GachaId{}, CharacterId{}, Rarity{}, Level{}, Weight{};
  WIRE(Id, GachaId, CharacterId, Rarity, Level, Weight)
};

struct GachaStillLottery {
  int32_t Id{}, GachaId{}, StillId{}, Rarity{}, Level{}, Weight{};
  WIRE(Id, GachaId, StillId, Rarity, Level, Weight)
};

struct GachaItemLottery {
  int32_t Id{}, GachaId{}, ItemId{}, Rarity{}, Level{}, Weight{}, ItemCount{};
  WIRE(Id, GachaId, ItemId, Rarity, Level, Weight, ItemCount)
};

struct GachaItemObject {
  int32_t CategoryId{}, ReferenceId{}, ItemCount{}, Rarity{}, IsNew{};
  WIRE(CategoryId, ReferenceId, ItemCount, Rarity, IsNew)
};

struct UserGacha {
  int64_t Id{};
  // Progress is kept for a GachaDetail, not for the gacha as a whole. To find the gacha, go
  // through the GachaId of that detail.
  int32_t UserId{}, GachaDetailId{}, PlayCount{}, LastStep{}, Box{}, IsPlayOnceFree{}, IsPlayTenTimesFree{};
  std::optional<DateTime> StartAt, EndAt;
  WIRE(Id, UserId, GachaDetailId, PlayCount, LastStep, Box, IsPlayOnceFree, IsPlayTenTimesFree, StartAt, EndAt)
};

struct UserGachaHistory {
  int64_t Id{};
  // Two pairs of category and reference: the ones with Price say what was paid, the others what
  // was drawn.
  int32_t UserId{}, GachaId{}, PriceCategoryId{}, PriceReferenceId{}, CategoryId{}, ReferenceId{}, Rarity{};
  DateTime PlayedAt;
  // Stored with the entry, so the history can be shown without the Gacha row.
  String GachaName;
  WIRE(Id, UserId, GachaId, PriceCategoryId, PriceReferenceId, CategoryId, ReferenceId, Rarity, PlayedAt, GachaName)
};

struct Shop {
  int32_t Id{};
  String Name;
  int32_t Category{}, InitialFreeUpdateCount{}, InitialUpdateCount{}, ItemUpdateInterval{}, ItemUpdateMaxItemCount{};
  std::optional<DateTime> StartAt, EndAt;
  int32_t Sequence{};
  String Image;
  WIRE(Id, Name, Category, InitialFreeUpdateCount, InitialUpdateCount, ItemUpdateInterval, ItemUpdateMaxItemCount, StartAt,
       EndAt, Sequence, Image)
};

struct ShopItem {
  int32_t Id{}, ShopId{};
  String Name;
  // The price is the same triple as in CommonItem, but the prefix keeps ToItem from accepting it.
  // What the buyer gets is in the ShopItemDetail rows whose GroupId equals ShopItemDetailGroupId;
  // with two such rows, one purchase contains both.
  int32_t ShopItemDetailGroupId{}, PriceCategoryId{}, PriceReferenceId{}, PriceItemCount{}, StockCount{}, ResaleInterval{},
      VipLevel{};
  std::optional<DateTime> StartAt, EndAt;
  int32_t Sequence{};
  // One product id for each store, and either can be null, so pick the one for the platform and
  // test it before starting a purchase.
  String Image, ProductIdAppleStore, ProductIdGooglePlay;
  int32_t ShopItemBonusGroupId{};
  WIRE(Id, ShopId, Name, ShopItemDetailGroupId, PriceCategoryId, PriceReferenceId, PriceItemCount, StockCount, ResaleInterval,
       VipLevel, StartAt, EndAt, Sequence, Image, ProductIdAppleStore, ProductIdGooglePlay, ShopItemBonusGroupId)
};

struct ShopItemDetail {
  int32_t Id{}, GroupId{}, CategoryId{}, ReferenceId{}, ItemCount{};
  WIRE(Id, GroupId, CategoryId, ReferenceId, ItemCount)
};

// Same members as ShopItemDetail, but found through ShopItemBonusGroupId. Group 15 here has
// nothing to do with group 15 there, and as ToItem accepts both types, a mix-up would not show
// when compiling.
struct ShopItemBonus {
  int32_t Id{}, GroupId{}, CategoryId{}, ReferenceId{}, ItemCount{};
  WIRE(Id, GroupId, CategoryId, ReferenceId, ItemCount)
};

struct ShopCampaign {
  int32_t Id{}, ShopId{}, ShopItemId{};
  String Name;
  std::optional<DateTime> StartAt, EndAt;
  int32_t DiscountRate{};
  WIRE(Id, ShopId, ShopItemId, Name, StartAt, EndAt, DiscountRate)
};

struct ShopItemUpdate {
  // The price in crystals depends on shop and UpdateCount together, so look it up by both.
  int32_t Id{}, ShopId{}, UpdateCount{}, Crystal{};
  WIRE(Id, ShopId, UpdateCount, Crystal)
};

struct UserLimitedShopItem {
  int64_t Id{};
  int32_t UserId{}, ShopId{}, ShopItemId{};
  std::optional<DateTime> StartAt, EndAt;
  int32_t StockCount{};
  WIRE(Id, UserId, ShopId, ShopItemId, StartAt, EndAt, StockCount)
};

// Items that a shop currently offers to the player. ShopItemIds: separated by colons.
struct UserUpdateShopItem {
  int64_t Id{};
  int32_t UserId{}, ShopId{};
  DateTime StartAt, EndAt;
  // For example, "101:205:309" stands for the ShopItem rows 101, 205 and 309. The text can be
  // null, so check that before splitting it, and convert the parts to int32_t to compare them with
  // ShopItem::Id.
  String ShopItemIds;
  int32_t FreeUpdateCount{}, UpdateCount{};
  WIRE(Id, UserId, ShopId, StartAt, EndAt, ShopItemIds, FreeUpdateCount, UpdateCount)
};

struct ProductObject {
  String ProductId, Name, ConsumeType, SellingType, PurchaseType;
  int32_t Price{}, Coin{};
  // Named StartTime and EndTime, so a template that reads StartAt and EndAt from other records
  // doesn't fit this one.
  DateTime StartTime, EndTime;
  int32_t PurchaseCount{}, PurchaseCountMax{};
  WIRE(ProductId, Name, ConsumeType, SellingType, PurchaseType, Price, Coin, StartTime, EndTime, PurchaseCount,
       PurchaseCountMax)
};

struct PurchaseHistoryObject {
  DateTime PurchasedAt;
  String ProductName;
  int32_t Price{};
  WIRE(PurchasedAt, ProductName, Price)
};

// Payment by the player. PaidCoin: crystals; FreeCoinA: free crystals; FreeCoinB: rubies.
struct ConsumeCurrencyHistoryObject {
  DateTime ConsumedAt;
  // One payment can draw on several balances: 100 crystals may appear as PaidCoinCount 30 and
  // FreeCoinACount 70. Showing just one of the counts would understate it.
  int32_t ReasonId{}, PaidCoinCount{}, FreeCoinACount{}, FreeCoinBCount{};
  WIRE(ConsumedAt, ReasonId, PaidCoinCount, FreeCoinACount, FreeCoinBCount)
};

// The record can be null even in a successful reply, so test User before reading ActionPoint from
// it.
struct RecoverActionPointResponse {
  Record<Models::User> User;
  WIRE(User)
};

// Player data that a request has changed. Base of many responses.
struct Holdings {
  Record<Models::User> User;
  // As the lists name changed rows, merge them into what is already known by Id: a row that isn't
  // here was left alone, not lost. Replacing the whole collection would drop the rest of the
  // player's possessions. A list can also be null, which needs a test before going over it.
  List<UserItem> UserItems;
  List<UserCharacter> UserCharacters;
  List<UserPerson> UserPersons;
  List<UserStill> UserStills;
  List<UserInterior> UserInteriors;
  List<UserGalleryBonus> UserGalleryBonuses;
  List<UserSkill> UserSkills;
  WIRE(User, UserItems, UserCharacters, UserPersons, UserStills, UserInteriors, UserGalleryBonuses, UserSkills)
};

}  // namespace Server::Models
