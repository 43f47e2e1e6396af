#pragma once
#include "datastore/gallery_data_stores.h"
#include "ui/grid/unit_grid.h"

// Lists of persons, for the gallery, skills and gifts. The player owns variants of a person, see Character in docs/architecture.md.
namespace Velnor::Model::Gallery {
inline int IdOf(const GalleryCharacterIconData& person) { return person.PersonId; }
}  // namespace Velnor::Model::Gallery

namespace Velnor {

using Model::Gallery::GalleryCharacterIconData;
using PersonList = DataListSelectableModel<GalleryCharacterIconData>;
using PersonMap = std::map<int, std::shared_ptr<const GalleryCharacterIconData>>;
const UnitKind<GalleryCharacterIconData>& PersonKind();
extern const Refusal<GalleryCharacterIconData> NobodyOwned;  // the player has never owned a variant of this person

// Card of a person, with a count, e.g. of the variants that the player has owned.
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

// Team, with the sums of its persons' counts, e.g. owned and existing variants.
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
TeamMap TeamsOfGallery();  // only teams with members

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

// List of teams, and the persons of the selected one.
class TeamPersonsView : public ViewBase {
 public:
  Ref<TeamScrollView> teamScrollView;
  Ref<GalleryCharacterGridScrollView> characterGrid;
  Ref<Image> selectedTeamEmblem;  // behind the persons; hidden if the team has none
  LAYOUT_OF(ViewBase, TeamPersonsView, teamScrollView, characterGrid, selectedTeamEmblem);

  PersonList persons{this, PersonKind()};
  void Show(const PersonMap& all, const TeamMap& allTeams, int teamId = 0);  // with that team, or the first, selected
  void OnStart() override;

 private:
  void SetSelectedTeam(const TeamScrollItemData& team);
  TeamList teams{this, TeamKind()};
  Subscription emblem;
};

}  // namespace Velnor
