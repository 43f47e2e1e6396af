#include "character/person_grid.h"

#include "common/text_manager.h"
#include "datastore/icon_type.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"
#include "ui/icon_loader.h"

namespace Velnor {

const UnitKind<PersonData>& PersonKind() {
  static const UnitKind<PersonData> kind{.orders = {{"", "", [](const PersonData& person) -> int64_t { return -person.PersonId; }}}};
  return kind;
}
const Refusal<PersonData> NobodyOwned{[](const PersonData& person) { return person.PossessionNum == 0; }, nullptr, "LIST_EMPTY"};

void PersonIconView::Show(Unit unit, const UnitMarks& marks) {
  person = std::move(unit);
  ShowMarks(marks);
  if (std::exchange(shownImage, person->ImagePath) != person->ImagePath)
    picture = IconLoader::Load(PictureKind::PersonIcon, person->ImagePath, *characterImage);
  nameText->text = person->CharaName;
  status->text = TextManager::Format("COMMON_FRACTION", person->PossessionNum, person->TotalNum);
  object->name = std::to_string(person->PersonId);  // for scripts
}

const UnitKind<TeamScrollItemData>& TeamKind() {
  static const UnitKind<TeamScrollItemData> kind{
      .orders = {{"", "", [](const TeamScrollItemData& team) -> int64_t { return -team.TeamId; }}}};
  return kind;
}

std::map<int, std::shared_ptr<const TeamScrollItemData>> TeamsOfGallery() {
  const auto& gallery = Model::GetDataStore<Model::Gallery::GalleryCharacterDataStore>();
  std::map<int, std::shared_ptr<const TeamScrollItemData>> teams;
  for (auto& row : MasterDataManager::Get<MasterData::Teams>())
    if (const int all = gallery.GetTotalKindNumForTeam(row.Id))
      teams[row.Id] = std::make_shared<TeamScrollItemData>(
          TeamScrollItemData{row.Id, row.Name, row.IconName, gallery.GetPossessionKindNumForTeam(row.Id), all});
  return teams;
}

void TeamScrollItemView::Show(Unit unit, const UnitMarks& marks) {
  team = std::move(unit);
  ShowMarks(marks);
  teamName->text = team->TeamName;
  status->text = TextManager::Format("COMMON_FRACTION", team->NowCount, team->MaxCount);
  teamEmblem->object->SetActive(!team->IconName.empty());
  if (!team->IconName.empty())
    picture = IconLoader::Load(PictureKind::EmblemIcon, Model::Icon::IconType::ToMenuTeamEmblemName(team->IconName), *teamEmblem);
  canReinforceIcon->SetActive(team->IsCanReinforce);
  object->name = std::to_string(team->TeamId);  // for scripts
}

}  // namespace Velnor
