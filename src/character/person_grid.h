#pragma once
#include "datastore/gallery_data_stores.h"
#include "ui/grid/unit_grid.h"

// The lists that know persons, not single cards: of the gallery, of skills, and of those who are given something.
namespace Velnor::Model::Gallery {
inline int IdOf(const GalleryCharacterIconData& person) { return person.PersonId; }
}  // namespace Velnor::Model::Gallery

namespace Velnor {

using Model::Gallery::GalleryCharacterIconData;
using PersonList = DataListSelectableModel<GalleryCharacterIconData>;
using PersonMap = std::map<int, std::shared_ptr<const GalleryCharacterIconData>>;
const UnitKind<GalleryCharacterIconData>& PersonKind();
extern const Refusal<GalleryCharacterIconData> NobodyOwned;  // the player has never had a card of that person

// A person, and how many of the cards the player has had.
class GalleryCharacterIconView : public UnitIconViewBase<GalleryCharacterIconData> {
 public:
  Ref<Image> characterImage;
  Ref<Label> nameText;
  LAYOUT_OF(UnitIconViewBase, GalleryCharacterIconView, characterImage, nameText);

  void Show(Unit unit, const UnitMarks& marks);
};
class GalleryCharacterGridScrollView : public GridScrollViewBase<GalleryCharacterIconView> {
 public:
  LAYOUT_OF(GridScrollViewBase, GalleryCharacterGridScrollView);
};

// A team, and what there is of it.
struct TeamScrollItemData {
  int TeamId = 0;
  std::string TeamName, IconName;
  int NowCount = 0, MaxCount = 0;
  bool IsCanReinforce = false;
};
inline int IdOf(const TeamScrollItemData& team) { return team.TeamId; }
using TeamList = DataListSelectableModel<TeamScrollItemData>;
const UnitKind<TeamScrollItemData>& TeamKind();
using TeamMap = std::map<int, std::shared_ptr<const TeamScrollItemData>>;
TeamMap TeamsOfGallery();  // those that somebody belongs to

class TeamScrollItemView : public UnitIconViewBase<TeamScrollItemData> {
 public:
  Ref<Image> teamEmblem;
  Ref<Label> teamName;
  Ref<Object> canReinforceIcon;
  LAYOUT_OF(UnitIconViewBase, TeamScrollItemView, teamEmblem, teamName, canReinforceIcon);

  void Show(Unit unit, const UnitMarks& marks);
};
class TeamScrollView : public GridScrollViewBase<TeamScrollItemView> {
 public:
  LAYOUT_OF(GridScrollViewBase, TeamScrollView);
};

// The persons of one team, and beside them the teams to choose it from.
class TeamPersonsView : public ViewBase {
 public:
  Ref<TeamScrollView> teamScrollView;
  Ref<GalleryCharacterGridScrollView> characterGrid;
  Ref<Image> selectedTeamEmblem;  // behind the persons; some teams have none
  LAYOUT_OF(ViewBase, TeamPersonsView, teamScrollView, characterGrid, selectedTeamEmblem);

  PersonList persons{this, PersonKind()};
  void Show(const PersonMap& all, const TeamMap& allTeams, int teamId = 0);  // with that team, or the first
  void OnStart() override;

 private:
  void SetSelectedTeam(const TeamScrollItemData& team);
  TeamList teams{this, TeamKind()};
  Subscription emblem;
};

}  // namespace Velnor
