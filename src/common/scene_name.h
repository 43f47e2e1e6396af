#pragma once
#include "engine/base/named_enum.h"

// Screens of the game. Each has a scene of the same name.
NAMED_ENUM(SceneName,
            TitleSplash, Title, UserRegister, UserLogin, Home, Vuvo, Battle, BattleWinResult, ResultCharacterDetail,
            ResultUserDetail, ResultDropItem, ResultEventDetail, SkelarViewer, QuestTop, StoryQuestSeason, StoryQuestEpisode,
            StoryDeckReady, EventTop, EventList, EventOverview, EventStoryQuestEpisode, PvpTop, PvpOpponent, PvpBattle,
            PvpResult, Shop, NormalDeckEdit, CharacterTop, CharacterSelect, CharacterList, CharacterDetail,
            CharacterReinforce, CharacterEvolution, CharacterLimitBreak, CharacterRankUp, GachaTop, StillTop, StillSelect,
            StillEquip, StillEquipEdit, StillList, StillReinforce, StillSell, StillDrawEffectWindow, GalleryTop,
            GalleryCharacter, GalleryCharacterDetail, GalleryStill, GalleryStillSelect, GalleryStillDetail, GalleryBonus,
            ItemList, MissionTop, PresentBoxWindow, Config, Profile, Download, DailyQuest, DailyQuestDifficulty,
            BattleSkillReinforce, AdventQuest, AdventQuestDifficulty, BattleSkillCharacterList, BattleSkillList,
            CharacterSell, AdvScenarioGallery, WallpaperStillSelect, BattleRetry, BattleTutorialAdv, Vip,
            SampleCast = 1000, SamplePerson)  // for developers

// Scenes that are part of several screens. They enter and exit with the screens that list them.
NAMED_ENUM(SubSceneName, Header, BattleUI, CharacterDetailWindow, QuestDetail, StoryDeckSelect, VuvoDialog, VuvoMenu)
