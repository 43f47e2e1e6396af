/*
 * Passes records from server responses to the data stores and keeps track of whether battle powers
 * have to be recalculated. The updates that affect battle power set needCalc instead of
 * calculating, so a response with characters, stills and skills costs one calculation.
 * CalcBattlePowers() does it on demand, otherwise OnDestroy() does it at the end. Until then, the
 * stores may hold new records next to old battle powers.
 */
#include "calls/network_model_base.h"
#include "datastore/advent_quest_data_store.h"
#include "datastore/battle_skill_data_store.h"
#include "datastore/character_data_store.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/event_quest_data_store.h"
#include "datastore/gacha_data_store.h"
#include "datastore/gallery_data_stores.h"
#include "datastore/interior_data_store.h"
#include "datastore/item_data_store.h"
#include "datastore/mission_data_store.h"
#include "datastore/still_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "datastore/user_vip_data_store.h"

namespace Velnor {

using namespace Model;
using Character::CharacterDataStore;
using Skill::BattleSkillDataStore;
using Still::StillDataStore;

// Fills an empty store, e.g. after the login; otherwise merges the changes. Returns whether anything has changed.
static bool Fill(auto& store, bool isEmpty, const auto& records) {
  // The caller tests for emptiness, because the stores name their collections differently. Filling
  // an empty store counts as a change even if the records are empty too.
  if (!isEmpty) return store.Apply(records);
  store.Set(records);
  return true;
}

void NetworkModelBase::UpdateUser(const Record<User>& user) {
  if (user) GetDataStore<UserDataStore>().Set(*user);
}
// Null and empty lists are both skipped, so an empty list can't remove the player's decks.
void NetworkModelBase::UpdateUserDecks(const List<UserDeck>& decks) {
  if (!decks.empty()) GetDataStore<UserDeckDataStore>().Set(decks);  // every player has some
}
void NetworkModelBase::UpdateUserItems(const List<UserItem>& items, bool isLogin) {
  auto& store = GetDataStore<Item::ItemDataStore>();
  // The first list becomes the whole content; later ones are added to it. isLogin matters only for
  // the first, so it has no effect once the store has items.
  if (store.Items->empty()) store.Set(items, isLogin);
  else store.Add(items);
}

// Players usually have missions, so an empty list is logged.
void NetworkModelBase::UpdateUserMissionLists(const List<UserMissionList>& missions) {
  // Null means that the response has no mission data, so the store stays as it is. An empty list
  // goes on to Set() and replaces the content.
  if (missions.IsNull()) return;
  if (missions.empty()) LogError("ミッションデータが１つもありません。");
  GetDataStore<Mission::MissionDataStore>().Set(missions);
}
void NetworkModelBase::UpdateUserCategoryMissionAllClears(const List<UserCategoryMissionAllClear>& allClears) {
  if (allClears.IsNull()) return;
  if (allClears.empty()) LogError("カテゴリミッションデータが１つもありません。");
  GetDataStore<Mission::CategoryMissionDataStore>().Set(allClears);
}

void NetworkModelBase::UpdateCharacterCharacterVuvoSettings(const List<UserCharacterVuvoSetting>& residents) {
  GetDataStore<CharacterDataStore>().SetVuvoCharacters(residents);
}
void NetworkModelBase::RemoveCharacterCharacterVuvoSettings(const std::vector<int>& personIds) {
  GetDataStore<CharacterDataStore>().RemoveVuvoCharacters(personIds);
}

void NetworkModelBase::UpdateUserCharacters(const List<UserCharacter>& characters) {
  auto& store = GetDataStore<CharacterDataStore>();
  // The |= keeps a true value from an earlier update, which a plain assignment would lose. It also
  // runs Fill() in any case, whereas a short-circuit || would skip the update once needCalc is
  // true.
  needCalc |= Fill(store, store.Characters->empty(), characters);
}
// The still boards are keyed by the same character ids, so both stores have to drop them together.
void NetworkModelBase::RemoveUserCharacters(const std::vector<UserCharacterId>& ids) {
  GetDataStore<Still::StillBoardDataStore>().Remove(ids);
  GetDataStore<CharacterDataStore>().Remove(ids);
  needCalc = true;
}

void NetworkModelBase::UpdateUserStills(const List<UserStill>& stills) {
  auto& store = GetDataStore<StillDataStore>();
  // Unlike for characters and skills, the result of Fill() is ignored: each call requests a
  // recalculation, even if no still has changed.
  Fill(store, store.Stills->empty(), stills);
  needCalc = true;
}
void NetworkModelBase::RemoveUserStills(const std::vector<UserStillId>& ids) {
  GetDataStore<StillDataStore>().Remove(ids);
  needCalc = true;
}

void NetworkModelBase::UpdateUserSkills(const List<UserSkill>& skills) {
  auto& store = GetDataStore<BattleSkillDataStore>();
  needCalc |= Fill(store, store.Skills->empty(), skills);
}

// Sets needCalc without checking for changes, as do the three updates below.
void NetworkModelBase::UpdateUserPersons(const List<UserPerson>& persons) {
  GetDataStore<Character::PersonDataStore>().Apply(persons);
  needCalc = true;
}
void NetworkModelBase::UpdateUserInteriors(const List<UserInterior>& interiors) {
  GetDataStore<Vuvo::InteriorDataStore>().Apply(interiors);
  needCalc = true;
}
void NetworkModelBase::UpdateUserGalleryBonuses(const List<UserGalleryBonus>& bonuses) {
  GetDataStore<Gallery::GalleryBonusDataStore>().Apply(bonuses);
  needCalc = true;
}
void NetworkModelBase::UpdateUserVipEffects(const List<UserVipEffect>& effects) {
  GetDataStore<UserVipDataStore>().SetUserVipEffects(effects);
  needCalc = true;
}

void NetworkModelBase::UpdateGachas(const List<Gacha>& gachas) { GetDataStore<GachaDataStore>().Apply(gachas); }
void NetworkModelBase::UpdateEvents(const List<EventQuestSchedule>& schedules, const List<EventQuestEpisode>& episodes) {
  auto& store = GetDataStore<EventQuestDataStore>();
  store.SetEventQuestSchedules(schedules);
  store.SetEventQuestEpisodes(episodes);
}
void NetworkModelBase::UpdateAdvents(const List<AdventSchedule>& schedules, const List<AdventQuest>& quests) {
  auto& store = GetDataStore<AdventQuestDataStore>();
  store.SetAdventSchedules(schedules);
  store.SetAdventQuests(quests);
}
// Both lists go to the store in one call, unlike those of events and advents, which are set one
// after the other.
void NetworkModelBase::UpdateDailyQuests(const List<UserDailyQuestSchedule>& schedules, const List<UserDailyQuest>& quests) {
  GetDataStore<DailyQuestDataStore>().ApplyAll(schedules, quests);
}

void NetworkModelBase::CalcBattlePowers() {
  // The exchange clears the flag and reads the old value in one step, so a second call without new
  // changes does nothing.
  if (std::exchange(needCalc, false)) GetDataStore<CharacterDataStore>().CalcBattlePowers();
}

void NetworkModelBase::OnDestroy() {
  // Without a dataManager, a pending calculation is dropped. The base class is called last in
  // either case, after the stores have been used.
  if (needCalc && dataManager) {
    LogInfo("戦闘力/パラメータの再計算をします");
    CalcBattlePowers();
  }
  ModelBase::OnDestroy();
}

}  // namespace Velnor
