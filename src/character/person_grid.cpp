#include "character/person_grid.h"

#include "common/text_manager.h"
#include "datastore/icon_type.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"
#include "ui/icon_loader.h"

namespace Velnor {

const UnitKind<GalleryCharacterIconData>& PersonKind() {
  static const UnitKind<GalleryCharacterIconData> kind{.orders = {{"", "", [](const GalleryCharacterIconData& person) -> int64_t { return -person.PersonId; }}}};
  return kind;
}
const Refusal<GalleryCharacterIconData> NobodyOwned{[](const GalleryCharacterIconData& person) { return person.PossessionNum == 0; }, nullptr, "LIST_EMPTY"};

void GalleryCharacterIconView::Show(Unit next, const UnitMarks& marks) {
  unit = std::move(next);
  ShowMarks(marks);
  ShowPicture(PictureKind::PersonIcon, unit->ImagePath, characterImage);
  nameText->text = unit->CharaName;
  status->text = TextManager::Format("COMMON_FRACTION", unit->PossessionNum, unit->TotalNum);
  object->name = std::to_string(unit->PersonId);  // for scripts
}

const UnitKind<TeamScrollItemData>& TeamKind() {
  static const UnitKind<TeamScrollItemData> kind{
      .orders = {{"", "", [](const TeamScrollItemData& team) -> int64_t { return -team.TeamId; }}}};
  return kind;
}

Subscription ShowSelectedTeamEmblem(const TeamScrollItemData& team, Image& target) {
  target.object->SetActive(!team.IconName.empty());
  if (team.IconName.empty()) return {};
  return IconLoader::LoadEmblemIcon(Model::Icon::IconType::ToMonoTeamLargeEmblemName(team.IconName), target);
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

void TeamScrollItemView::Show(Unit next, const UnitMarks& marks) {
  unit = std::move(next);
  ShowMarks(marks);
  teamName->text = unit->TeamName;
  status->text = TextManager::Format("COMMON_FRACTION", unit->NowCount, unit->MaxCount);
  teamEmblem->object->SetActive(!unit->IconName.empty());
  if (!unit->IconName.empty())
    ShowPicture(PictureKind::EmblemIcon, Model::Icon::IconType::ToMenuTeamEmblemName(unit->IconName), teamEmblem);
  canReinforceIcon->SetActive(unit->IsCanReinforce);
  object->name = std::to_string(unit->TeamId);  // for scripts
}

}  // namespace Velnor
