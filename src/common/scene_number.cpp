/*
 * Translates the screen numbers of the server and the master tables into SceneName through a fixed
 * table. Each pair is written out because the two enums don't always agree on the spelling: Daily
 * (1520) leads to DailyQuest, and GallryBonus (2306) to GalleryBonus.
 */
#include "common/scene_number.h"

#include <map>

#include "engine/base/error.h"

namespace Velnor {

// Having a screen of the same name isn't enough: StoryDeckReady and CharacterDetail exist in both
// enums but aren't in the table, so they throw, as None and WebView do.
SceneName SceneNumberExtensions::ToSceneName(Server::Const::MasterConst::SceneNumber sceneNumber) {
  using Number = Server::Const::MasterConst::SceneNumber;
  using enum SceneName;
  // Built once, on the first call. A screen can be reached by number only after it gets an entry
  // here.
  static const std::map<Number, SceneName> screens = {
      {Number::Home, Home}, {Number::Vuvo, Vuvo}, {Number::Battle, Battle},
      {Number::QuestTop, QuestTop}, {Number::StoryQuestSeason, StoryQuestSeason}, {Number::StoryQuestEpisode, StoryQuestEpisode},
      {Number::EventTop, EventTop}, {Number::EventList, EventList}, {Number::EventOverview, EventOverview},
      {Number::Daily, DailyQuest}, {Number::DailyDifficulty, DailyQuestDifficulty},
      {Number::Advent, AdventQuest}, {Number::AdventDifficulty, AdventQuestDifficulty}, {Number::PvpTop, PvpTop},
      {Number::NormalDeckEdit, NormalDeckEdit}, {Number::CharacterTop, CharacterTop}, {Number::CharacterSelect, CharacterSelect},
      {Number::CharacterList, CharacterList}, {Number::CharacterReinforce, CharacterReinforce},
      {Number::CharacterEvolution, CharacterEvolution}, {Number::CharacterLimitBreak, CharacterLimitBreak},
      {Number::CharacterRankUp, CharacterRankUp},
      {Number::StillTop, StillTop}, {Number::StillSelect, StillSelect}, {Number::StillEquip, StillEquip}, {Number::StillList, StillList},
      {Number::StillReinforce, StillReinforce}, {Number::StillDrawEffect, StillDrawEffectWindow},
      {Number::GalleryTop, GalleryTop}, {Number::GalleryCharacter, GalleryCharacter}, {Number::GalleryStillSelect, GalleryStillSelect},
      {Number::GallryBonus, GalleryBonus}, {Number::Shop, Shop}, {Number::GachaTop, GachaTop}, {Number::ItemList, ItemList},
      {Number::MissionTop, MissionTop}};
  const auto found = screens.find(sceneNumber);
  // The message contains the number, which helps to find the row or banner that refers to it.
  if (found == screens.end()) throw Engine::InvalidOperation("未知のcaseです。 case " + std::to_string(sceneNumber));
  return found->second;
}

}  // namespace Velnor
