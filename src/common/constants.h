#pragma once
#include <cstdint>

// Numbers that the client shares with the server and with the tables: kinds, states, ids and limits. Their values and
// their spelling are fixed.

// Each name stands for its number and belongs to its kind: AppConst::Category::Item.
#define CONSTANTS(Kind, ...)             \
  struct Kind##Values {                  \
    enum Kind : int32_t { __VA_ARGS__ }; \
  };                                     \
  using Kind = Kind##Values::Kind;

namespace Server::Const {

struct AppConst {
  static constexpr int32_t Empty = 0, On = 1, Off = 0;
  static constexpr int32_t IosPlatformId = 1, AndroidPlatformId = 2, OtherPlatformId = 100;
  static constexpr int32_t UserNicknameMaxLength = 12, UserProfileTextMaxLength = 200, UserVuvoNameMaxLength = 24,
                           UserStillBoardNameMaxLength = 12;
  static constexpr int32_t MaxCharacterReinforceSelectMaterial = 10;
  static constexpr int32_t NotSetSkill = 0;
  static constexpr int32_t EpisodeMissionNum = 3, QuestMissionNum = 3, QuestPlayMinActionPoint = 1;
  static constexpr int32_t InvalidEventQuestScheduleId = 0, InvalidGachaId = 0;
  static constexpr int32_t EventRankingRewardLowerLimitEndRank = 0;  // the reward goes to every rank below, too
  static constexpr int32_t PvpMatchOpponentCount = 5;
  static constexpr int32_t StillDrawEffectCount = 2, StillEffectPlus = 0, StillEffectMinus = 1;
  static constexpr int64_t NotEquipStillId = 0;
  static constexpr int32_t MaxEquipStillCount = 5;
  static constexpr int32_t IsNewNew = 1, IsNewNotNew = 0;
  static constexpr int32_t GachaResaleHourNone = 999;  // it is never sold again
  static constexpr int32_t MaxWallpaperPosition = 5;

  // what a reward, a price or a material is; the reference id then names one of these
  CONSTANTS(Category, Currency = 1, Item = 2, Character = 3, Still = 4, Interior = 5)
  // Cash is real money
  CONSTANTS(CurrencyId, Gold = 1, FreeCrystal = 2, Crystal = 3, Ruby = 4, EventPoint = 10, PvpPoint = 11, Cash = 99)
  CONSTANTS(MaterialType, Character = 1, Item = 2, Still = 3)
  // what paid crystals were spent on
  CONSTANTS(HardCurrencyConsumedReasonIds, Shop = 1, ShopItemUpdate = 2, Gacha = 3, ActionPointRecovery = 4,
            CharacterCountAdd = 5, StillCountAdd = 6, StillEffectDraw = 7, DailyQuest = 8, BoostStillDraw = 9, Pvp = 10,
            DoContinue = 11, AdminTool = 99)
  CONSTANTS(ProfileIconCategories, Character = 1, Team = 2)
  CONSTANTS(ItemCategory, None = 0, ReinforceMaterial = 101, EvolutionMaterial = 201, ExpensiveRankUpMaterial = 301,
            RankUpMaterial = 302, RankUpSuccessRateUp = 303, RankUpSuccessRateUpFragment = 304, LimitBreakMaterial = 401,
            LimitBreakMaterialFragment = 402, StillMaterial = 501, CharacterFragment = 601, ReincarnationMaterial = 701,
            ReincarnationMaterialFragment = 702, InteriorMaterial = 801, FriendlyUp = 901, SkillMaterial = 1001,
            SelectBox = 1101, RandomBox = 1102, GachaTicket = 1201, StoryQuestSkipTicket = 1301, EventQuestSkipTicket = 1302,
            DailyQuestSkipTicket = 1303, AdventQuestSkipTicket = 1304, ActionPointRecovery = 1401,
            ActionPointRecoveryRate = 1402, ServerExchangeTicket = 9901)
  // a part of ItemCategory
  CONSTANTS(CategoryRank, None = 0, Expensive = 301, Normal = 302, SuccessRateUp = 303)
  // a part of ItemCategory
  CONSTANTS(CategoryLimitBreak, None = 0, Material = 401, Fragment = 402)
  // where an item can be obtained
  CONSTANTS(ItemPlaceCategories, Quest = 1, DailyQuest = 2, AdventQuest = 3, EventQuest = 4, Pvp = 5, Gacha = 6, Shop = 7)
  CONSTANTS(BaseParameters, Hp = 1, Attack = 2, Defense = 3, Critical = 4, Guard = 5)
  // the teams of the character list
  CONSTANTS(TeamFilter, Team0 = 0, Team1 = 1, Team2 = 2, Team3 = 3, Team4 = 4, Team5 = 5, Team6 = 6, Team7 = 7, Team8 = 8,
            Team9 = 9, Team10 = 10, Others = 11)
  CONSTANTS(QuestType, QuestStory = 1, EventQuestStory = 2, DailyQuestStory = 3, AdventQuestStory = 4)
  CONSTANTS(EpisodeState, Hide = 0, Unlocked = 1, NotCleared = 2, Cleared = 3, Complete = 4)
  CONSTANTS(EpisodeType, Battle = 1, Scenario = 2)
  CONSTANTS(MissionNumber, FirstClearMission = 0, NormalMission1 = 1, NormalMission2 = 2, NormalMission3 = 3,
            CompleteMission = 99)
  CONSTANTS(Difficulty, Normal = 1, Hard = 2, VeryHard = 3, Extreme = 4, Ultimate = 5)
  CONSTANTS(DailyQuestCategory, Daily = 1, DayOfWeek = 2)
  // the weekdays, and the two quests of every day
  CONSTANTS(DailyQuestSubCategory, Monday = 1, Tuesday = 2, Wednesday = 3, Thursday = 4, Friday = 5, Saturday = 6, Sunday = 7,
            Exp = 8, Coin = 9)
  CONSTANTS(EventQuestScheduleTypes, Story = 1, Advent = 2)
  CONSTANTS(EventRankingTypes, TopRanking = 1, MyRanking = 2)
  CONSTANTS(BoostStillEffectCategory, Atk = 1, Hp = 2, PvpPoint = 3, Exp = 4)
  CONSTANTS(StillEffectCategory, Status = 1, Skill = 2, Other = 3, Resist = 4, ResistPart = 5)
  CONSTANTS(StillEffectSubCategory, StatusHp = 101, StatusAttack = 102, StatusDefense = 103, StatusCritical = 104,
            StatusGuard = 105, StatusAgility = 106, ResistPartHand = 501, ResistPartFoot = 502, ResistPartOther = 503,
            ResistPartWeapon = 504, ResistPartStageObject = 505)
  // what those stills have in common
  CONSTANTS(StillSetEffectTypes, Person = 1, Team = 2, Rarity = 3)
  // what the five stills of a board can form
  CONSTANTS(StillSetEffectHands, OnePair = 1, TwoPair = 2, ThreeCard = 3, FourCard = 4, FiveCard = 5, FullHouse = 6, Flush = 7)
  CONSTANTS(VuvoExtendedSizes, SizeS = 1, SizeM = 2, SizeL = 3)
  CONSTANTS(GalleryBonusCategory, CharacterGet = 1, RankUp = 2, LimitBreak = 3, Evolution = 4)
  // whom a gallery bonus strengthens
  CONSTANTS(GalleryBonusEffectCategory, Team = 1, Person = 2)
  CONSTANTS(GalleryCountType, Character = 1, Still = 2)
  CONSTANTS(UserGalleryBonusState, None = 0, Cleared = 1, Received = 2)
  CONSTANTS(GachaType, Normal = 1, Box = 2, Step = 3, Redraw = 99)
  // the tabs of the shop
  CONSTANTS(ShopCategory, None = 0, Crystal = 1, Item = 2, Exchange = 3, EventExchange = 4, SetItems = 5, Vip = 6, Pvp = 7)
  // how a shop item is paid
  CONSTANTS(PriceCategory, Cash = 1, Crystal = 2, Gold = 3, Point = 4)
  CONSTANTS(MissionCategory, None = 0, Player = 1, Quest = 2, Pvp = 3, DailyBattle = 4, Advent = 5, Event = 6, Character = 7,
            Still = 8, Gacha = 9, Gallery = 10, Vuvo = 11, Other = 12)
  // what a mission asks for
  CONSTANTS(MissionSubCategory, PlayerLevel = 101, SeasonClear = 201, NormalAllClear = 202, HardAllClear = 203,
            VeryHardAllClear = 204, NormalBattleMissionAllClear = 205, HardBattleMissionAllClear = 206,
            VeryHardBattleMissionAllClear = 207, MainStoryBattleClear = 208, NormalEpisodeClear = 209, HardEpisodeClear = 210,
            VeryHardEpisodeClear = 211, PersonDeckSetPlay = 212, CharacterDeckSetPlay = 213, PvpPlay = 301, PvpWin = 302,
            DailyBattleStageClear = 401, DailyBattleClear = 402, DailyBattleStageTypeClear = 403,
            DailyBattlePersonDeckSetPlay = 404, DailyBattleCharacterDeckSetPlay = 405, AdventNormalClear = 501,
            AdventHardClear = 502, AdventVeryHardClear = 503, AdventExtremeClear = 504, AdventUltimateClear = 505,
            AdventClear = 506, AdventPersonDeckSetPlay = 507, AdventCharacterDeckSetPlay = 508, EventBattleClear = 601,
            EventBattlePersonDeckSetPlay = 602, EventBattleCharacterDeckSetPlay = 603, GetCharacter = 701, DeckChange = 702,
            CharacterReinforce = 703, Evolution = 704, LimitBreak = 705, CharacterLevel = 706, PersonGet = 707, GetRarity = 708,
            EvolutionRarity = 709, CharacterRank = 710, LimitBreakCount = 711, TotalBattlePower = 712,
            PersonEnemyKnockDown = 713, CharacterEnemyKnockDown = 714, GetStill = 801, StillSet = 802, StillReinforce = 803,
            GetSeasonStill = 804, GachaPurchase = 901, SelectGachaPurchase = 902, SelectTypeGachaPurchase = 903,
            GalleryCharacterCount = 1001, GalleryStillCount = 1002, VuvoLevel = 1101, Friendly = 1102,
            InteriorCollection = 1103, Extended = 1104, CreateInterior = 1105, TalkEventCount = 1106, GetRewardCount = 1107,
            TakeOver = 1201, LoginCount = 1202, EnemyKnockDown = 1203, CurrencyCount = 1204)
  CONSTANTS(MissionListCategory, Beginner = 1, Daily = 2, Weekly = 3, Accumulation = 4, Event = 5)
  CONSTANTS(MissionState, None = 0, Challenge = 1, Clear = 2, Complete = 3)
  CONSTANTS(DayOfWeek, None = 0, Monday = 1, Tuesday = 2, Wednesday = 3, Thursday = 4, Friday = 5, Saturday = 6, Sunday = 7)
  // why something lies in the present box
  CONSTANTS(ReasonIds, ReasonIdApology = 1, ReasonIdLoginBonus = 2, ReasonIdGacha = 3, ReasonIdQuest = 4,
            ReasonIdPurchaseItem = 5, ReasonIdFriendlyLevel = 6, ReasonIdVuvoCharacterReward = 7, ReasonIdVuvoEventReward = 8,
            ReasonIdMission = 9, ReasonIdPvp = 10, ReasonIdUseItem = 11, ReasonIdComposeItem = 12, ReasonIdInitial = 13,
            ReasonIdEventPointReward = 14, ReasonIdVipDailyBonus = 15, ReasonIdShopItemBonus = 16,
            ReasonIdEventRankingReward = 17, ReasonIdVipRankReward = 18, ReasonIdPurchaseCrystal = 19)
  // the special ones from 7 on
  CONSTANTS(BattleSkillTypeIds, Panch = 1, Kick = 2, Throw = 3, Wepon = 4, Buff = 5, Debuff = 6, Sppanch = 7, Spkick = 8,
            Spthrow = 9, Spwepon = 10, Spbuff = 11, Spdebuff = 12)
  CONSTANTS(LoginBonusType, Beginner = 1, Normal = 2, Loop = 3)
  CONSTANTS(TutorialState, Initial = 0, Running = 1, Completed = 2)
  // what a VIP level makes better
  CONSTANTS(VipEffectType, VipShopItemBuyCountUp = 1003, QuestPlayerExpUp = 3001, QuestGoldUp = 3002,
            QuestCharacterExpUp = 3003, QuestFreeSkipCountUp = 3004, QuestDropItemCountUp = 3005, QuestRareDropRateUp = 3006,
            DailyChallengeCountUp = 4001, DailyChallengeLimitUp = 4002, DailyChallengeCostDown = 4003,
            PvpChallengeCountUp = 5001, PvpChallengeLimitUp = 5002, PvpChallengeCostDown = 5003, PvpPointUp1 = 5004,
            PvpPlayerExpUp1 = 5005, PvpPointUp2 = 5006, PvpPlayerExpUp2 = 5007, PvpPointUp3 = 5008, PvpPlayerExpUp3 = 5009,
            PvpPointUp4 = 5010, PvpPlayerExpUp4 = 5011, PvpPointUp5 = 5012, PvpPlayerExpUp5 = 5013, PvpPointUp6 = 5014,
            PvpPlayerExpUp6 = 5015, PvpPointUp7 = 5016, PvpPlayerExpUp7 = 5017, PvpPointUp8 = 5018, PvpPlayerExpUp8 = 5019,
            PvpPointUp9 = 5020, PvpPlayerExpUp9 = 5021, PvpPointUp10 = 5022, PvpPlayerExpUp10 = 5023,
            ShopFreeUpdateCountUp = 6001, ShopUpdateCountLimitUp = 6002, ShopUpdateCostDown = 6003, ShopItemBuyCountUp = 6004,
            ReinforceCostDown = 7001, EvolutionCostDown = 7002, RankUpCostDown = 7003, LimitBreakCostDown = 7004,
            SkillReinforceCostDown = 7005, StillReinforceCostDown = 8001, StillRemoveCostDown = 8002)
  CONSTANTS(OfferWallCategory, Event = 0, Gacha = 1, Shop = 2, Notice = 99)
};

struct MasterConst {
  static constexpr int32_t HighRarityValue = 4;
  static constexpr float BuffEffectValueRate = 100;
  static constexpr int32_t NetworkErrorCodeOffset = 20000;  // an HTTP status counts from here as an error code
  static constexpr int32_t NetworkErrorCodeMediaAssetNotFound = 21000;
  static constexpr const char* GachaRateFourRarityNotation = "(SP)";

  // The end of one step is the start of the next.
  CONSTANTS(TutorialId, FinishInputName = 110, StartBattle = 110, FinishBattleTutorial1 = 121, FinishBattleTutorial2 = 122,
            FinishBattleTutorial3 = 123, FinishBattleTutorial4 = 124, FinishBattleTutorial5 = 125, FinishBattleTutorial6 = 126,
            FinishBattleTutorial7 = 127, FinishBattle = 130, StartDownload = 130, SkipFromInputName = 131,
            SkipFromBattleTutorialStart = 132, SkipFromBattleTutorial1 = 133, SkipFromBattleTutorial2 = 134,
            SkipFromBattleTutorial3 = 135, SkipFromBattleTutorial4 = 136, SkipFromBattleTutorial5 = 137,
            SkipFromBattleTutorial6 = 138, SkipFromBattleTutorial7 = 139, FinishDownload = 150, StartGacha = 150,
            FinishGacha = 160, StartDeckEdit = 160, FinishDeckEdit = 170)
  CONSTANTS(Attribute, None = 0, Spirit = 1, Technique = 2, Physical = 3, Generic = 4)
  CONSTANTS(BattleType, Balance = 0, Power = 1, Unique = 2, Speed = 3, Others = 4)
  // when a buff takes effect
  CONSTANTS(BuffEffectConditionType, None = 0, Hp = 1, Start = 2, BossAppearance = 3, FirstDamage = 4)
  CONSTANTS(BuffEffectCategory, Hp = 1, Attack = 2, Defense = 3, CriticalProbability = 4, CriticalRate = 5,
            GuardProbability = 6, GuardRate = 7, DamageRate = 8, HyperArmor = 9, Regeneration = 10, Freeze = 11)
  // which attacks or opponents a buff applies to
  CONSTANTS(BuffEffectTarget, All = 0, NormalAttack = 101, Skill = 102, SpSkill = 103, TraibeFinish = 104, PunchKick = 201,
            Weapon = 202, Throw = 203, Grip = 204, Ground = 301, Aerial = 302, Enemy = 401, Boss = 402, Team = 403,
            Attribute = 404, AdvantageAttribute = 405, DisadvantageAttribute = 406)
  CONSTANTS(EnemyAiType, Normal = 0, Spear = 1, Throw = 2, Rod = 3, Fat = 4, BossNormal = 5, Tutorial = 6)
  CONSTANTS(StageItemCategory, HpHeal = 1, SpSkillStock = 2)
  // the tabs of the item list
  CONSTANTS(ItemListCategory, ReinforceMaterial = 1, CharacterMaterial = 2, Bonds = 3, InteriorMaterial = 4, Event = 5,
            Others = 99)
  // where banners, item places and first-visit explanations lead to
  CONSTANTS(SceneNumber, None = 0, WebView = 1, Home = 1100, Vuvo = 1200, Battle = 1300, QuestTop = 1400,
            StoryQuestSeason = 1401, StoryQuestEpisode = 1402, StoryDeckReady = 1403, EventTop = 1500, EventList = 1501,
            EventOverview = 1502, Daily = 1520, DailyDifficulty = 1521, Advent = 1540, AdventDifficulty = 1541, PvpTop = 1600,
            DeckTop = 2000, NormalDeckEdit = 2001, CharacterTop = 2100, CharacterSelect = 2101, CharacterList = 2102,
            CharacterDetail = 2103, CharacterReinforce = 2104, CharacterEvolution = 2105, CharacterLimitBreak = 2106,
            CharacterRankUp = 2107, CharacterBondsEvolution = 2108, CharacterBondsChange = 2109, BattleSkillReinforce = 2110,
            StillTop = 2200, StillSelect = 2201, StillEquip = 2202, StillEquipEdit = 2203, StillList = 2204,
            StillReinforce = 2205, StillSell = 2206, StillDrawEffect = 2207, GalleryTop = 2300, GalleryCharacter = 2301,
            GalleryCharacterDetail = 2302, GalleryStill = 2303, GalleryStillSelect = 2304, GalleryStillDetail = 2305,
            GallryBonus = 2306, Shop = 3000, GachaTop = 3100, ItemList = 3200, PresentBoxWindow = 3300, MissionTop = 4000)
  CONSTANTS(EmoteIcon, Angry = 0, Annoy = 1, Discourage = 2, Fine = 3, Panick = 4, Surprise = 5, Sweat = 6)
  CONSTANTS(ScenarioCategory, Story = 1, Event = 3)
  CONSTANTS(ScenarioSeries, Season1 = 1, Season2 = 2, Movie = 3)
  CONSTANTS(LoginBonusViewType, Day = 1, Week = 2)
  // the best first
  CONSTANTS(BattleResultRank, SSS = 0, SS = 1, S = 2, A = 3, B = 4, C = 5)
  // items
  CONSTANTS(GachaTicketId, CharaGachaTicketOne = 1201001, CharaGachaTicketTen = 1201002, StillGachaTicketOne = 1201003,
            StillGachaTicketTen = 1201004)
  // whether the store has a newer client
  CONSTANTS(ClientUpdateType, None = 0, Optional = 1, Require = 2)
  // what follows an error dialog, as the error messages name it
  struct ApiErrorAction {
    static constexpr const char *MoveTitle = "ReturnTitle", *MoveHome = "ReturnHome", *None = "CloseDialog",
                      *None2 = "ReturnPrevState", *MoveAdvent = "ReturnAdvent", *Retry = "RetryConnect";
  };
  // the rarity that is shown by a name
  CONSTANTS(RarityName, SP = 4)
};

struct ServerConst {
  static constexpr int32_t InvalidId = 0;

  // the tabs of the mission screen
  CONSTANTS(MissionCategory, None = 0, Beginner = 1, Daily = 2, Weekly = 3, Cumulative = 4, Event = 5)
};

}  // namespace Server::Const
