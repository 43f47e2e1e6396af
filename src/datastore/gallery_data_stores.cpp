/*
 * Joins the player's gallery records with the master tables, and answers how much of each team or
 * season is collected. The character and still stores keep the raw records beside the entries
 * built from them: records serve overall counts and lookups, entries serve counts by team or
 * season. Stills also derive the ordered wallpaper list, which needs the entries to be filled
 * first. The bonus stores just hold records, which Apply adds to.
 */
#include "datastore/gallery_data_stores.h"

#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"

namespace Velnor::Model::Gallery {

GalleryStillDataStore::GalleryStillDataStore() = default;
GalleryCountBonusDataStore::GalleryCountBonusDataStore() = default;
GalleryCharacterDataStore::GalleryCharacterDataStore() = default;
GalleryBonusDataStore::GalleryBonusDataStore() = default;

using namespace MasterData;

void GalleryBonusDataStore::Set(const std::vector<UserGalleryBonus>& bonuses) {
  // Observers aren't notified here, but once in Apply, even if there are no new bonuses.
  Dict.Edit().clear();
  Apply(bonuses);
}
void GalleryBonusDataStore::Apply(const std::vector<UserGalleryBonus>& bonuses) {
  for (auto& bonus : bonuses) Dict.Edit()[bonus.GalleryBonusId] = bonus;
  Dict.Notify();
}

// A person with variants in several teams is listed under the last of them.
void GalleryCharacterDataStore::Set(const std::vector<UserCharacterGallery>& galleries) {
  records = galleries;
  // Counted over all teams beforehand, because the loops below visit a person once per variant and
  // each visit replaces the entry. For one variant each in teams 1 and 3, visited in that order,
  // the entry for 3 remains, with a TotalNum of 2.
  std::map<int, int> total, owned;  // number of variants by person
  for (auto& character : MasterDataManager::Get<Characters>()) ++total[character.PersonId];
  for (auto& record : records) ++owned[record.PersonId];

  for (auto& team : MasterDataManager::Get<Teams>()) {
    for (auto& character : MasterDataManager::Get<Characters>()) {
      if (character.TeamId != team.Id) continue;
      const auto& person = *MasterDataManager::Get<Persons>().ListByKey(character.PersonId);
      auto entry = std::make_shared<GalleryCharacterIconData>();
      entry->PersonId = person.Id;
      entry->ImagePath = person.Image;
      entry->CharaName = person.Name;
      entry->TotalNum = total[person.Id];
      // Gives 0 for a person without records, so persons never owned are listed too.
      entry->PossessionNum = owned[person.Id];
      entry->TeamIdList = {team.Id};
      GalleryCharacterDict.Edit()[person.Id] = entry;
    }
  }
  GalleryCharacterDict.Notify();
}

// Relies on Set giving each entry exactly one team, as front() needs a list that isn't empty.
int GalleryCharacterDataStore::GetPossessionKindNumForTeam(int teamId) const {
  int count = 0;
  for (auto& [id, person] : *GalleryCharacterDict)
    if (person->TeamIdList.front() == teamId) count += person->PossessionNum;
  return count;
}
int GalleryCharacterDataStore::GetTotalKindNum() const { return MasterDataManager::Get<Characters>().ListLength(); }
int GalleryCharacterDataStore::GetTotalKindNumForTeam(int teamId) const {
  return static_cast<int>(std::ranges::count(MasterDataManager::Get<Characters>(), teamId, &CharacterT::TeamId));
}

std::vector<UserCharacterGallery> GalleryCharacterDataStore::GetPossessionCharacterDataByPersonId(int personId) const {
  std::vector<UserCharacterGallery> found;
  std::ranges::copy_if(records, std::back_inserter(found), [=](auto& record) { return record.PersonId == personId; });
  return found;
}
std::vector<const CharacterT*> GalleryCharacterDataStore::GetTotalCharacterDataByPersonId(int personId) const {
  return MasterDataManager::Get<Characters>().FindAll(&CharacterT::PersonId, personId);
}

void GalleryCountBonusDataStore::Set(const std::vector<UserGalleryCountBonus>& bonuses) {
  // Drops earlier bonuses and starts both types with an empty list. This map isn't observable, so
  // changes notify nobody.
  GalleryCountBonusDict = {{AppConst::GalleryCountType::Character, {}}, {AppConst::GalleryCountType::Still, {}}};
  for (auto& bonus : bonuses) Apply(bonus);
}
void GalleryCountBonusDataStore::Apply(const UserGalleryCountBonus& bonus) {
  // The master row decides which list the bonus goes to, so an unknown id is only logged. A bonus
  // already listed isn't added again.
  const auto master = MasterDataManager::Get<GalleryCountBonuses>().ListByKey(bonus.GalleryCountBonusId);
  if (!master) return LogError("not found master id:" + std::to_string(bonus.GalleryCountBonusId));
  const auto type = AppConst::GalleryCountType(master->Type);
  if (!GetGalleryBonusStateForId(master->Id, type)) GalleryCountBonusDict[type].push_back(bonus);
}
AppConst::UserGalleryBonusState GalleryCountBonusDataStore::GetGalleryBonusStateForId(int id,
                                                                                      AppConst::GalleryCountType type) const {
  const auto received = GalleryCountBonusDict.find(type);
  const bool isReceived = received != GalleryCountBonusDict.end() &&
                          std::ranges::count(received->second, id, &UserGalleryCountBonus::GalleryCountBonusId);
  return isReceived ? AppConst::UserGalleryBonusState::Received : AppConst::UserGalleryBonusState::None;
}

void GalleryStillDataStore::Set(const std::vector<UserStillGallery>& galleries) {
  records = galleries;
  for (auto& record : records) {
    const auto master = MasterDataManager::Get<Stills>().ListByKey(record.StillId);
    // Such a record gets no entry but stays in records, so GetPossessionKindNum counts it and
    // UpdateWallpapers has to check for the entry.
    if (!master) {
      LogError("not found master id:" + std::to_string(record.StillId));
      continue;
    }
    auto& entry = GalleryStillDataDict.Edit()[MasterStillId(record.StillId)];
    // An existing entry is refilled in place, so holders of the shared pointer see the new values.
    // Its other fields return to their defaults.
    if (!entry) entry = std::make_shared<GalleryStillIconData>();
    *entry = {};
    entry->Record = master;
    entry->ImagePath = master->Image;
    entry->SeasonId = master->SeasonId;
    entry->UserStillGalleryId = record.Id;
  }
  GalleryStillDataDict.Notify();
  UpdateWallpapers();
}

// Matches by the id of the player's record, not of the still. Only the position is taken over, and
// unknown records are ignored.
void GalleryStillDataStore::UpdateWallpaperPosition(const std::vector<UserStillGallery>& galleries) {
  for (auto& changed : galleries)
    if (auto known = std::ranges::find(records, changed.Id, &UserStillGallery::Id); known != records.end())
      known->WallpaperPosition = changed.WallpaperPosition;
  UpdateWallpapers();
}

void GalleryStillDataStore::UpdateWallpapers() {
  // Sorts by position and keeps stills that share one, in record order. Position 0 means not
  // chosen: stills A, B and C at 2, 0 and 1 give C, A.
  std::multimap<int, MasterStillId> byPosition;
  for (auto& record : records) {
    const MasterStillId id(record.StillId);
    if (record.WallpaperPosition != 0 && GalleryStillDataDict->contains(id)) byPosition.emplace(record.WallpaperPosition, id);
  }
  std::vector<MasterStillId> ids;
  for (auto& [position, id] : byPosition) ids.push_back(id);
  WallpaperStillIds.Set(ids);
}

int GalleryStillDataStore::GetPossessionKindNumForSeason(int seasonId) const {
  return static_cast<int>(
      std::ranges::count_if(*GalleryStillDataDict, [=](auto& entry) { return entry.second->SeasonId == seasonId; }));
}
int GalleryStillDataStore::GetTotalKindNum() const { return MasterDataManager::Get<Stills>().ListLength(); }
int GalleryStillDataStore::GetTotalKindNumForSeason(int seasonId) const {
  return static_cast<int>(std::ranges::count(MasterDataManager::Get<Stills>(), seasonId, &StillT::SeasonId));
}

// The still must have an entry, as the result of at() is dereferenced.
GalleryStillIconData GalleryStillDataStore::GetGalleryStillIconData(MasterStillId stillId) const {
  GalleryStillIconData entry = *GalleryStillDataDict->at(stillId);
  entry.State = SelectableState::NotSelected;
  entry.IsNew = false;
  return entry;
}

}  // namespace Velnor::Model::Gallery
