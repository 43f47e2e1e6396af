/*
 * Shows persons and teams in grids, with the persons limited to the selected team. TeamPersonsView
 * ties the two lists together: Show fills both and selects a team, and a click selects another.
 * Both go through SetSelectedTeam, which refreshes the persons, since their filter reads the team
 * selection.
 */
#include "character/person_grid.h"

#include "common/text_manager.h"
#include "datastore/icon_type.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"
#include "ui/icon_loader.h"

namespace Velnor {

const UnitKind<GalleryCharacterIconData>& PersonKind() {
  static const UnitKind<GalleryCharacterIconData> kind{
      {.orders = {{"", "", [](const GalleryCharacterIconData& person) -> int64_t { return -person.PersonId; }}}}};
  return kind;
}
const Refusal<GalleryCharacterIconData> NobodyOwned{[](const GalleryCharacterIconData& person) { return person.PossessionNum == 0; },
                                                    nullptr, "LIST_EMPTY"};

void GalleryCharacterIconView::Show(Unit next, const UnitMarks& marks) {
  unit = std::move(next);
  ShowMarks(marks);
  ShowImage(ImageKind::PersonIcon, unit->ImagePath, characterImage);
  nameText->text = unit->CharaName;
  status->text = TextManager::Format("COMMON_FRACTION", unit->PossessionNum, unit->TotalNum);
  object->name = std::to_string(unit->PersonId);  // for test scripts
}

const UnitKind<TeamScrollItemData>& TeamKind() {
  static const UnitKind<TeamScrollItemData> kind{
      {.orders = {{"", "", [](const TeamScrollItemData& team) -> int64_t { return -team.TeamId; }}}}};
  return kind;
}

TeamMap TeamsOfGallery() {
  const auto& gallery = Model::GetDataStore<Model::Gallery::GalleryCharacterDataStore>();
  TeamMap teams;
  // A total of 0 skips the team. IsCanReinforce is left out of the initializer and stays false.
  for (auto& row : MasterDataManager::Get<MasterData::Teams>())
    if (const int all = gallery.GetTotalKindNumForTeam(row.Id))
      teams[row.Id] = std::make_shared<TeamScrollItemData>(
          TeamScrollItemData{row.Id, row.Name, row.IconName, gallery.GetPossessionKindNumForTeam(row.Id), all});
  return teams;
}

void TeamScrollItemView::Show(Unit next, const UnitMarks& marks) {
  unit = std::move(next);
  ShowMarks(marks);
  teamName->text = unit->TeamName;
  status->text = TextManager::Format("COMMON_FRACTION", unit->NowCount, unit->MaxCount);
  // Set for each team, so a view that showed one without an emblem gets it back for the next.
  teamEmblem->object->SetActive(!unit->IconName.empty());
  if (!unit->IconName.empty())
    ShowImage(ImageKind::EmblemIcon, Model::Icon::IconType::ToMenuTeamEmblemName(unit->IconName), teamEmblem);
  canReinforceIcon->SetActive(unit->IsCanReinforce);
  object->name = std::to_string(unit->TeamId);  // for test scripts
}

void TeamPersonsView::OnStart() {
  ViewBase::OnStart();
  // With no team selected, nobody is listed. A person can belong to several teams and is listed
  // under each of them.
  persons.isListed = [this](auto& person) {
    return !teams.SelectedList().empty() && std::ranges::count(person.TeamIdList, teams.SelectedList()[0]);
  };
  teamScrollView->Bind(teams);
  characterGrid->Bind(persons);
  teamScrollView->OnClick().Subscribe([this](auto& team) { SetSelectedTeam(*team); }).AddTo(*this);
}

void TeamPersonsView::Show(const PersonMap& all, const TeamMap& allTeams, int teamId) {
  persons.SetUnits(all);
  teams.SetUnits(allTeams);
  const auto& shown = teams.DataList();
  // Without teams there is no first one to fall back on below.
  if (shown.empty()) return;
  const auto known = std::ranges::find(shown, teamId, &TeamScrollItemData::TeamId);
  // An ID that isn't listed selects the first team, e.g. the default 0 when no team has that ID.
  SetSelectedTeam(known == shown.end() ? *shown[0] : **known);
  characterGrid->Enter();
}

void TeamPersonsView::SetSelectedTeam(const TeamScrollItemData& team) {
  teams.ToggleSelect(team);
  // Has to follow ToggleSelect: before it, the filter would still see the previous selection.
  persons.Refresh();
  selectedTeamEmblem->object->SetActive(!team.IconName.empty());
  // The subscription is kept in a member because a local one would end with this call.
  if (!team.IconName.empty()) emblem = IconLoader::LoadMonoEmblem(team.IconName, *selectedTeamEmblem);
}

}  // namespace Velnor
