/*
 * Puts the lists of characters, teams, persons and stills on one screen and fills them from the
 * master tables. The model turns each row into a record the player owns, with levels and counts
 * computed from its id, so they vary but are the same on every start. The scene waits for this
 * data, then binds each list to its view and sets its units. Choosing a team filters the list of
 * persons.
 */
#include "calls/network_model_base.h"
#include "character/common_grid.h"
#include "character/person_grid.h"
#include "core/navigate_on_click.h"
#include "core/velnor_scene_base.h"
#include "masterdata/master_data_manager.h"

// All lists of the game on one screen, with mock data: --scene ListSample
namespace Velnor {

using Model::GetDataStore;

class ListSampleModel : public NetworkModelBase {
 public:
  LAYOUT_OF(NetworkModelBase, ListSampleModel);

  Task<bool> Load() {
    if (!co_await SetupRemoteData("", 0)) co_return false;
    std::vector<Models::UserCharacter> characters;
    std::vector<Models::UserCharacterGallery> seen;
    for (auto& row : MasterDataManager::Get<MasterData::Characters>()) {
      // Spreads the levels over 1 to 40: id 101 gives 707 % 40 = 27 and so level 28. Levels
      // divisible by 3 are locked and those divisible by 5 are favourites, so level 15 is both.
      const int level = 1 + row.Id * 7 % 40;
      characters.push_back({.Id = row.Id, .CharacterId = row.Id, .Rarity = row.InitialRarity, .Level = level, .IsLocked = level % 3 == 0,
                            .IsFavorite = level % 5 == 0});
      // Only ids that end in 01, such as 101 or 201, enter the gallery, so that it's partly
      // filled.
      if (row.Id % 100 == 1) seen.push_back({.Id = row.Id, .PersonId = row.PersonId, .CharacterId = row.Id});
    }
    characters.push_back(characters[0]);  // a duplicate of the first character
    // The copy needs an id of its own. The scene uses this id to mark the character as part of the
    // deck.
    characters.back().Id = 1;
    UpdateUserCharacters(characters);
    std::vector<Models::UserStill> stills;
    std::vector<Models::UserStillGallery> images;
    for (auto& row : MasterDataManager::Get<MasterData::Stills>()) {
      stills.push_back({.Id = row.Id, .StillId = row.Id, .StillEffectId1 = 1, .StillEffectValue1 = 5, .Level = 1 + row.Id % 9});
      images.push_back({.Id = row.Id, .StillId = row.Id});
    }
    UpdateUserStills(stills);
    std::vector<Models::UserItem> items;
    // Counts run from 1 to 7, so no item is listed with zero.
    for (auto& row : MasterDataManager::Get<MasterData::Items>())
      items.push_back({.Id = row.Id, .ItemId = row.Id, .ItemCount = 1 + row.Id % 7});
    UpdateUserItems(items, true);
    GetDataStore<Model::Gallery::GalleryCharacterDataStore>().Set(seen);
    GetDataStore<Model::Gallery::GalleryStillDataStore>().Set(images);
    co_return true;
  }
};

class ListSampleScene : public VelnorSceneBase {
 public:
  Ref<ListSampleModel> model;
  Ref<CommonGridPresenter> grid;
  Ref<Object> left;
  Ref<TeamScrollView> teams;
  Ref<GalleryCharacterGridScrollView> persons;
  Ref<GalleryStillGridScrollView> stills;
  Ref<VelnorButton> sizeButton, sellCharactersButton, sellStillsButton;
  LAYOUT_OF(VelnorSceneBase, ListSampleScene, model, grid, left, teams, persons, stills, sizeButton, sellCharactersButton,
            sellStillsButton);

 protected:
  Task<> CoEntranceDirection(SceneName previous) override {
    // The stores must be filled before the lists below read them. If loading fails, the entrance
    // isn't played.
    if (!co_await model->Load()) co_return;
    teams->Bind(teamList);
    teamList.SetUnits(TeamsOfGallery());
    teams->OnClick().Subscribe([this](auto& team) {
      teamList.ToggleSelect(*team);
      // The filter of the persons depends on the selected team, so they have to be listed anew
      // after each change.
      personList.Refresh();
    }).AddTo(*this);
    // Without a selected team everyone is listed, otherwise the persons who belong to the first
    // selected team.
    personList.isListed = [this](auto& person) {
      return teamList.SelectedList().empty() || std::ranges::count(person.TeamIdList, teamList.SelectedList()[0]);
    };
    personList.refusals = {NobodyOwned};
    persons->Bind(personList);
    persons->OnClick().Subscribe([this](auto& person) { personList.ToggleSelect(*person); }).AddTo(*this);
    personList.SetUnits(*GetDataStore<Model::Gallery::GalleryCharacterDataStore>().GalleryCharacterDict);
    stills->Bind(stillList);
    stillList.SetUnits(*GetDataStore<Model::Gallery::GalleryStillDataStore>().GalleryStillDataDict);

    grid->SetSelectableCount(5);
    Open(false);
    // Marks the duplicate that Load added, not the original with the same character.
    grid->SetInDeckCharacters({UserCharacterId(1)});
    NavigateOnClick(*sellCharactersButton, SceneName::CharacterSell);
    NavigateOnClick(*sellStillsButton, SceneName::StillSell);
    sizeButton->OnClick().Subscribe([this] { Open(!isFullSize); }).AddTo(*this);
    // Comes last, so that the lists are filled when the scene enters.
    co_await VelnorSceneBase::CoEntranceDirection(previous);
  }

 private:
  // Opens the list again in the other size. The full size needs the room of the left part, which
  // is hidden for it.
  void Open(bool isFull) {
    isFullSize = isFull;
    left->SetActive(!isFull);
    grid->OpenCharacterList("CharacterList", isFull, true);
  }
  TeamList teamList{this, TeamKind()};
  PersonList personList{this, PersonKind()};
  GalleryStillList stillList{this, GalleryStillKind()};
  bool isFullSize = false;
};

}  // namespace Velnor
