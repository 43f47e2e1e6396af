#pragma once
#include <map>

#include "common/constants/gallery.h"
#include "common/typed_id.h"
#include "datastore/collection.h"
#include "datastore/data_store.h"
#include "datastore/selectable_data.h"
#include "engine/base/dictionary.h"
#include "masterdata/table.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/stills.h"
#include "net/records.h"

// Collection: everything that the player has ever owned, and the rewards for it.
namespace Velnor::Model::Gallery {

struct GalleryCharacterIconData : ISelectableData {
  int PersonId = 0;
  std::string ImagePath, CharaName;
  int TotalNum = 0, PossessionNum = 0;  // variants of this person: all, and those that the player has owned
  bool IsNew = false;
  std::vector<int> TeamIdList;
};

struct GalleryStillIconData : ISelectableData {
  MasterData::Row<MasterData::Stills> Record;
  std::string ImagePath;
  bool IsNew = false;
  int SeasonId = 0;
  int64_t UserStillGalleryId = 0;
  std::string UnselectableText;

  int Rarity() const { return Record->Rarity; }
};

// The player's progress towards gallery bonuses, by bonus id. Once received, a bonus strengthens all characters.
class GalleryBonusDataStore final : public DataStoreBase {
 public:
  GalleryBonusDataStore();

  Collection<std::map<int, UserGalleryBonus>> Dict{this};

  void Set(const std::vector<UserGalleryBonus>& bonuses);
  void Apply(const std::vector<UserGalleryBonus>& bonuses);
};

// All persons with the player's collection progress, by person id.
class GalleryCharacterDataStore final : public DataStoreBase {
 public:
  GalleryCharacterDataStore();

  Collection<Dictionary<int, std::shared_ptr<GalleryCharacterIconData>>> GalleryCharacterDict{this};

  void Set(const std::vector<UserCharacterGallery>& galleries);
  int GetPossessionKindNum() const { return static_cast<int>(records.size()); }
  int GetPossessionKindNumForTeam(int teamId) const;
  int GetTotalKindNum() const;
  int GetTotalKindNumForTeam(int teamId) const;
  std::vector<UserCharacterGallery> GetPossessionCharacterDataByPersonId(int personId) const;
  std::vector<const MasterData::CharacterT*> GetTotalCharacterDataByPersonId(int personId) const;

 private:
  std::vector<UserCharacterGallery> records;
};

// Received rewards for the number of collected characters or stills.
class GalleryCountBonusDataStore final : public DataStoreBase {
 public:
  GalleryCountBonusDataStore();

  std::map<AppConst::GalleryCountType, std::vector<UserGalleryCountBonus>> GalleryCountBonusDict;

  void Set(const std::vector<UserGalleryCountBonus>& bonuses);
  void Apply(const UserGalleryCountBonus& bonus);
  AppConst::UserGalleryBonusState GetGalleryBonusStateForId(int id, AppConst::GalleryCountType type) const;
};

// Stills that the player has ever owned, by still id, and those chosen as wallpapers of the home screen.
class GalleryStillDataStore final : public DataStoreBase {
 public:
  GalleryStillDataStore();

  Collection<Dictionary<MasterStillId, std::shared_ptr<GalleryStillIconData>>> GalleryStillDataDict{this};
  Held<std::vector<MasterStillId>> WallpaperStillIds{this};

  void Set(const std::vector<UserStillGallery>& galleries);
  void UpdateWallpaperPosition(const std::vector<UserStillGallery>& galleries);
  int GetPossessionKindNum() const { return static_cast<int>(records.size()); }
  int GetPossessionKindNumForSeason(int seasonId) const;
  int GetTotalKindNum() const;
  int GetTotalKindNumForSeason(int seasonId) const;
  GalleryStillIconData GetGalleryStillIconData(MasterStillId stillId) const;  // returns a copy with the selection and IsNew reset

 private:
  void UpdateWallpapers();

  std::vector<UserStillGallery> records;
};

}  // namespace Velnor::Model::Gallery
