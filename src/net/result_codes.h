/*
 * Names the numbers by which the server reports how a call ended. There is nothing here but
 * constants: the struct serves only as a scope, so code writes AppResultCode::Success, while the
 * unscoped enum inside lets the name turn into an int32_t without a cast. The codes stand in
 * blocks by topic, and the blocks have holes, so a number that arrives need not have a name. The
 * message tables use the same numbers; a value changed here alone would no longer lead to its
 * text.
 */
#pragma once
#include <cstdint>

namespace Server {

// Error codes of the server. The tables of API error messages contain the texts for the player, by these codes.
struct AppResultCode {
  // With the fixed underlying type a variable of this enum can hold any int32_t, even one without
  // a name, so a switch over codes needs a default branch. The values are written out, so a name
  // added in the middle doesn't shift the ones after it.
  enum : int32_t {
    // Zero is Success, so a zero-initialised code reads as success until something sets it, and a
    // plain test for nonzero tells that a call didn't succeed.
    Success = 0, UnknownError = 1, InvalidConfiguration = 2, InvalidArgument = 3, DatabaseError = 4, InvalidEnvironment = 5,
    FileNotFound = 6, FileNotOpen = 7, InvalidTransaction = 8, ProhibitedMethod = 9, DecryptFailure = 10,
    // Request, session and data-version errors
    InvalidJson = 100, SessionError = 101, InvalidRequestHash = 102, InvalidMasterdata = 103, UnsupportedLanguage = 104,
    // 105 has no name: the list goes from 104 to 106. Code that walks a range of numbers or uses a
    // code as an array index has to expect such holes.
    EmptyArgument = 106, InvalidMasterDataVersionHash = 107, MasterDataNotFound = 108, SessionMultiplexRequest = 109,
    // The block jumps from 112 to 150, so a range test from 100 to 112 leaves out InvalidPrice and
    // the two codes after it.
    UpdateSlaveDatabase = 110, OperationDenied = 111, InvalidAssetbundleVersionHash = 112, InvalidPrice = 150,
    CanNotTransferItem = 151, CurrencyIdNotFound = 152,
    // Account and identity errors
    InvalidAccountUser = 201, UuidCreationError = 205, UserIdentificationError = 206, PublicUserIdCreationError = 207,
    // The last two names spell Brimwald, the codes from 4200 on spell Brimwold, so a text search
    // for one spelling misses the other.
    UserSessionUpdateError = 210, UserBrimwaldUserError = 211, UserBrimwaldUserNotFound = 212,
    // Player errors
    UserNotFound = 300, UserAlreadyExists = 301, WrongUuid = 302, UserDuplicated = 303, WrongUserid = 304, UserBanned = 310,
    // The Vuvo block has its own codes for names, 3001 and 3002. A handler for IncludeNgWord and
    // TooLongText alone doesn't catch those.
    IncludeNgWord = 311, IncorrectPlatform = 313, InvalidNameString = 314, TooLongText = 315, UserOverflowParameter = 320,
    // Overflow and Shorten come in pairs but in no fixed order: 320 is the overflow and 321 its
    // counterpart, while for action points 322 comes before the overflow 323. One can't be
    // computed from the other.
    UserShortenParameter = 321, UserActionPointShorten = 322, UserActionPointOverflow = 323, UserActionPointMax = 324,
    UserTransactionNotFound = 330, InvalidUserTransaction = 331, TutorialAlreadyCompleted = 361,
    UserTutorialInvalidState = 362, UserTutorialInvalidSequence = 363, UserTutorialNotFound = 364,
    UserNextNicknameChangedDate = 370,
    // Item errors
    ItemNotFound = 400, UserItemNotFound = 401, UserItemCountShorten = 402, UserItemOverflow = 403,
    // Three item codes end in Overflow: 403, 404 and 405. Code that treats them alike has to list
    // all three.
    UserItemCountOverflow = 404, UserItemTypeOverflow = 405, CategoryIdNotFound = 410, ItemCategoryDifferent = 420,
    ItemUsageDifferent = 421, ItemNotSell = 430, ItemNotUse = 431, ItemNotCompose = 432, BoxItemNotFound = 433,
    InvalidItemCategory = 434, NotInitializedItemTransferService = 435,
    // Character errors
    UserCharacterNotFound = 500, UserCharacterCountOverflow = 501, UserCharacterLock = 502, UserCharacterColumnNotFound = 503,
    UserCharacterSellSelect = 504, UserCharacterFavorite = 505, UserCharacterSellGoldError = 506,
    UserCharacterMaxAddCount = 507, UserCharacterAddCountError = 508, UserCharacterIsOrganized = 509,
    UserPersonNotFound = 510,
    // Deck errors
    UserDeckNotFound = 600, SameUserCharacter = 601, SamePerson = 602,
    // Quest errors
    QuestInvalidState = 700, QuestLockedSeason = 701, QuestLockedChapter = 702, QuestLockedEpisode = 703,
    UserQuestEpisodeNotFound = 704, QuestSkipNotClearEpisode = 710, QuestSkipNotClearMission = 711, InvalidQuestType = 720,
    // The skip codes lie on both sides of other quest codes: 710 and 711, then 731 and 732. A
    // range test from 710 to 732 would also catch InvalidQuestType (720) and
    // InvalidQuestBattleResult (730).
    InvalidQuestBattleResult = 730, QuestSkipCategoryNotFound = 731, QuestSkipActionPointError = 732,
    QuestCharacterParametersNotFound = 733,
    // Level-up (reinforce) errors
    ReinforceMaxLevel = 800, ReinforceMaxMaterialsSelect = 801, ReinforceNoMaterialsSelect = 802, ReinforceGoldError = 803,
    // Evolution errors
    EvolutionNotMaxLevel = 900, EvolutionMaxRarity = 901,
    // Present box errors
    UserDeliveryItemExpired = 1000, UserDeliveryItemAlreadyProcessed = 1001, UserDeliveryItemNotFound = 1002,
    UserDeliveryItemInvalidHistory = 1003,
    // Shop errors
    InvalidShopCategory = 1200, UserUpdateShopItemNotFound = 1201, UserUpdateShopItemExpired = 1202, ShopItemExpired = 1203,
    ShopLimitedItemSoldOut = 1204, LackOfVipLevel = 1205, NotConsumeItemCategory = 1206,
    ShopItemNotFoundInUserUpdateShopItem = 1207, PurchaseItemOverflow = 1208, ExcludeUpdateItemShop = 1209,
    ShopItemUpdateCountOverflow = 1210, ShopExpired = 1211, ShopInvalidBirthdayFormat = 1212, ShopItemNotFound = 1213,
    // Gacha errors
    GachaNotOpen = 1300, GachaInvalidPlayCount = 1302, InvalidCategory = 1332, WeightDrawFailed = 1333,
    // InvalidCategory has no prefix, although it stands among the gacha codes. The similar names
    // for items and the shop are InvalidItemCategory (434) and InvalidShopCategory (1200).
    NotPlayPurchaseLimit = 1334, NotPlayResaleDisable = 1335, UserGachaDrawItemNotFound = 1336, InvalidGachaType = 1337,
    GachaInvalidLottery = 1338, GachaNotFoundGachaManagement = 1339,
    // Paid-item purchase errors
    PremiumItemNotFound = 1400, PremiumItemIncorrectPlatform = 1401, PremiumItemOutOfPeriod = 1402,
    // SignatureVerificationError (1420) and SignatureVerificationFailed (1421) differ only in the
    // last word. They are separate codes, so a check for one misses the other.
    PremiumItemOutOfLimit = 1403, PremiumItemOverflow = 1404, PremiumItemShortage = 1405, SignatureVerificationError = 1420,
    SignatureVerificationFailed = 1421, HttpRequestError = 1422, PurchaseInfoAlreadyRegister = 1423,
    // The codes from 1440 are for one store and those from 1460 for the other. A duplicate
    // purchase is 1441 in the first and 1460 in the second, so shared handling has to name both.
    PurchaseInfoNotFound = 1424, AppstoreConnectionError = 1440, AppstoreDuplicatedTransactionId = 1441,
    AppstoreIncorrectDeveloperPayload = 1442, AppstoreIncorrectProductId = 1443, AppstoreReceiptNotFound = 1444,
    GooglePlayDuplicatedOrderId = 1460, GooglePlayIncorrectDeveloperPayload = 1461, GooglePlayIncorrectProductId = 1462,
    // Mission errors
    MissionNotAchieved = 1600, InvalidMission = 1601,
    // Serial-code errors
    SerialCampaignNotOpen = 1701, SerialNotFound = 1702, SerialCodeAlreadyConsumed = 1703, SerialCodeUserDuplication = 1704,
    SerialCodeUserAlreadyRegistered = 1705,
    // Friend errors
    FriendRequestExists = 2000, FriendAlreadyFriend = 2001, FriendMaxSendRequestCount = 2002, FriendCodeNotEntered = 2003,
    FriendNotFound = 2004, FriendMaxFriend = 2005, FriendTargetMaxFriend = 2006, FriendAlreadyApplied = 2007,
    // Argment and Responsed are part of the identifiers, so callers need exactly this spelling,
    // and a rename has to include them.
    FriendInvalidArgment = 2008, FriendAlreadyResponsed = 2009, FriendInstanceNotFound = 2010, FriendIllegalHandler = 2011,
    FriendResponseNotFound = 2012,
    // Skill-board errors
    UserCharacterSkillBoardNotFound = 2100, SkillPanelNotFound = 2101, SkillPanelAlreadyUnlocked = 2102,
    SkillPanelNotUnlock = 2103, SkillPanelInSkillBoardNotFound = 2104, SkillPanelReinforceNotUnlock = 2105,
    SkillPanelReinforceMaxLevel = 2106, SkillPanelReinforceLimitLevel = 2107, SkillBoardColumnNotFound = 2108,
    // Rank-up errors
    RankUpMaxRank = 2200, RankUpMaterialAttributeError = 2201,
    // Limit-break errors
    LimitBreakNotMaxRarity = 2300, LimitBreakMaterialSelectError = 2301, LimitBreakCharacterIdError = 2302,
    LimitBreakCharacterRarityError = 2303, LimitBreakAttributeError = 2304,
    // Battle-skill errors
    UserSkillNotFound = 2400, PersonCharacterNotFound = 2401, UserSkillLevelMax = 2402, NotConsumeUserCharacter = 2403,
    NotConsumeUserItem = 2404, SkillSlotNotUnlock = 2405, SkillAlreadyEquipped = 2406, SkillCannotEquipmentPerson = 2407,
    SkillNotSelectMaterial = 2408,
    // Still errors
    StillUserStillNotFound = 2500, StillSelectSame = 2501, StillSelectLock = 2502, StillSelectFavorite = 2503,
    StillSelectEquippedUserCharacter = 2504, StillUserStillLogNotFound = 2505, StillNotEquipmentError = 2506,
    StillRemoveGoldError = 2507, StillSetInvalidState = 2508, StillSellSelectError = 2520, StillSellGoldError = 2521,
    StillNewEquipmentSettings = 2530, StillOtherEquipped = 2531, StillEquipPosition = 2532, StillExchangeGoldError = 2533,
    StillSameUserStillId = 2534, StillOldEquipmentNotEquipped = 2535, StillSameStillEquipment = 2536,
    StillNotEquipment = 2537, StillMaxLevel = 2540, StillReinforceMaterialSelectError = 2541, StillReinforceGoldError = 2542,
    StillFixedStillEffect = 2550, StillNotRedraw = 2552, StillBoardNotFound = 2560, StillBoardSetStill = 2561,
    // Characters have similar codes, but at other distances: 2580 matches UserCharacterMaxAddCount
    // (507) and 2581 matches UserCharacterCountOverflow (501). Adding a constant doesn't turn one
    // block into the other.
    StillMaxAddCount = 2580, StillCountOverflow = 2581, StillAddCountUseCrystal = 2582,
    // Housing errors
    VuvoUserNotFound = 3000, VuvoNameIncludeNgWord = 3001, VuvoNameTooLongText = 3002, VuvoUserInteriorNotFound = 3010,
    VuvoInteriorSetPosition = 3011, VuvoInteriorSetDirection = 3012, VuvoInteriorSettingNotFound = 3013,
    VuvoInteriorSetOverflow = 3014, VuvoUserInteriorCountShorten = 3015, VuvoInteriorCountOverflow = 3020,
    // Gold has no common code. Each feature brings its own, such as 803 for reinforcing, 2542 for
    // stills and 3021 here, so a general reaction has to list them one by one.
    VuvoInteriorCreateGoldError = 3021, VuvoReinforceFriendlyPersonNotFound = 3030, VuvoMaxFriendlyLevel = 3031,
    VuvoReinforceFriendlyMaterialSelectError = 3032, VuvoCharacterSetRequestValueError = 3040,
    VuvoCharacterSetPosition = 3041, VuvoCharacterSettingNotFound = 3042, VuvoCharacterSetOverflow = 3043,
    VuvoSettingSamePerson = 3044, VuvoSelectStoreBundleSubCategory = 3050, VuvoSelectLayoutNotFound = 3060,
    VuvoExtendLevelShorten = 3070, VuvoExtendGoldError = 3071, VuvoExtendMaxError = 3072,
    VuvoCharacterReceiveRewardDate = 3080, VuvoSettingCharacterPersonNotFound = 3081,
    VuvoCharacterEventRewardCheckDate = 3090,
    // Mission-list errors
    UserMissionListNotFound = 3100, UserMissionCategoryAllClearNotFound = 3101, MissionCategoryNotFound = 3102,
    MissionNotCleared = 3103, MissionNotAllCleared = 3104, MissionSubCategoryNotFound = 3105,
    // Event-quest errors
    EventQuestExpired = 3200, EventQuestLockedEpisode = 3201, EventQuestInvalidState = 3202,
    UserEventQuestEpisodeNotFound = 3203, InvalidEventQuestType = 3204, UserEventRankingNotFound = 3205,
    // Daily-quest errors
    DailyQuestReset = 3300, DailyQuestScheduleLocked = 3301, DailyQuestUnlockPlayerLevelShorten = 3302,
    DailyQuestInvalidState = 3303, DailyQuestUseCrystal = 3304, UserDailyQuestNotFound = 3305, DailyQuestSkipPlayCount = 3306,
    DailyQuestUnlockCountOverflow = 3307, DailyQuestPurchaseRetryCountError = 3308, DailyQuestRetryCountNotPurchase = 3309,
    // Advent-quest errors
    AdventScheduleExpired = 3400, AdventQuestInvalidState = 3401, AdventQuestLocked = 3402, UserAdventQuestNotFound = 3403,
    // Player-versus-player errors
    PvpExpiredBoostStill = 3500, UserPvpNotFound = 3501, PvpRankingNotFound = 3502, NotReceivePvpReward = 3503,
    PvpMatchHistoryNotFound = 3504, PvpMatchTargetMyself = 3505, UserPvpOpponentNotFound = 3506, UserPvpDeckNotFound = 3507,
    PvpMaxPlayCount = 3508, InvalidPvpMatchLogic = 3509, PvpOpponentNotFound = 3510, PvpOpponentUpdated = 3511,
    PvpNotNpc = 3512,
    // Gallery and wallpaper errors
    UserGalleryBonusNotFound = 4000, UserGalleryBonusNotCleared = 4001, UserGalleryCountBonusAlreadyProcessed = 4002,
    UserGalleryCountNotEnough = 4003, UserStillGalleryNotFound = 4004, CannotRemoveAllWallpapers = 4005,
    // StillNotSetWallpaper starts with Still but is 4007, so a check for the still block, 2500 to
    // 2582, doesn't include it.
    InvalidWallpaperPosition = 4006, StillNotSetWallpaper = 4007,
    // Profile-icon error
    UserProfileIconNotFound = 4100,
    // Account service errors
    BrimwoldInitializeError = 4200, BrimwoldAuthenticateError = 4201, BrimwoldInheritPasswordError = 4202,
    BrimwoldInheritError = 4203, BrimwoldUserNotFound = 4204, BrimwoldCreateWalletError = 4205, BrimwoldGetCoinsError = 4206,
    BrimwoldWithDrawError = 4208, BrimwoldSetBirthdayError = 4209, BrimwoldGetProductError = 4210,
    BrimwoldVerifyReceiptError = 4211, BrimwoldGetCoinUsedLogError = 4212, BrimwoldGetPaymentLogError = 4213,
    // From here the numbers step back: 4212, 4213 and 4214 get a second name each. C++ allows
    // this, but a switch can't have both names of one value as cases, and the number alone doesn't
    // tell which name was meant.
    BrimwoldGetMonthlyPaymentError = 4214, BrimwoldPaymentGooglePlayIncorrectSignature = 4212,
    BrimwoldGrantFreeCoinError = 4213, BrimwoldDebugAddError = 4214,
    // First-visit error
    UserFirstTutorialAlreadyExists = 4300,
    // Login-bonus error
    LoginBonusAlreadyReceived = 4400,
    // VIP errors
    CannotReceiveVipDailyBonus = 4500, UserVipLevelNotEnough = 4501, VipEffectCountNotEnough = 4502,
    // Administration errors
    AdminUserNotFound = 8000, AdminAuthenticationError = 8001, AdminAuthorizationError = 8002,
    AdminOperationNotAllowed = 8003,
    // Administration transfer error
    AdminItemTransferItemNotFound = 8100,
    // Maintenance
    MaintenanceAll = 9000, MaintenanceAllEmergency = 9001,
    // More account service errors
    InheritCodeNotFound = 11004, WrongInheritPassword = 11005, SameDevice = 11008, BirthdayNotFound = 11021,
  };
};

}  // namespace Server
