/*
 * Defines the numeric codes by which data from outside the program names a screen, and declares
 * their conversion to SceneName. The values are shared with the server and the master tables, so
 * an existing number can't be changed on this side alone. They are independent of the values in
 * SceneName, so casting one enum to the other gives a wrong screen.
 */
#pragma once
#include "common/constants.h"
#include "common/scene_name.h"

namespace Server::Const::MasterConst {

// screens, as referred to by the server and the master tables, e.g. in banners
CONSTANTS(SceneNumber, None = 0, WebView = 1, Home = 1100, Vuvo = 1200, Battle = 1300, QuestTop = 1400, StoryQuestSeason = 1401,
          StoryQuestEpisode = 1402, StoryDeckReady = 1403, EventTop = 1500, EventList = 1501, EventOverview = 1502,
          Daily = 1520, DailyDifficulty = 1521, Advent = 1540, AdventDifficulty = 1541, PvpTop = 1600, DeckTop = 2000,
          NormalDeckEdit = 2001, CharacterTop = 2100, CharacterSelect = 2101, CharacterList = 2102, CharacterDetail = 2103,
          CharacterReinforce = 2104, CharacterEvolution = 2105, CharacterLimitBreak = 2106, CharacterRankUp = 2107,
          CharacterBondsEvolution = 2108, CharacterBondsChange = 2109, BattleSkillReinforce = 2110, StillTop = 2200,
          StillSelect = 2201, StillEquip = 2202, StillEquipEdit = 2203, StillList = 2204, StillReinforce = 2205,
          StillSell = 2206, StillDrawEffect = 2207, GalleryTop = 2300, GalleryCharacter = 2301, GalleryCharacterDetail = 2302,
          GalleryStill = 2303, GalleryStillSelect = 2304, GalleryStillDetail = 2305, GallryBonus = 2306, Shop = 3000,
          GachaTop = 3100, ItemList = 3200, PresentBoxWindow = 3300, MissionTop = 4000)

}  // namespace Server::Const::MasterConst

namespace Velnor::SceneNumberExtensions {
// A new number also needs an entry in the table behind this function, otherwise it throws:
// declaring the constant alone doesn't connect it to a screen.
SceneName ToSceneName(Server::Const::MasterConst::SceneNumber sceneNumber);  // throws for numbers without a screen
}  // namespace Velnor::SceneNumberExtensions
