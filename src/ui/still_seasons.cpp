/*
 * Builds the entries of the season filter from master data and the player's gallery, and shows one
 * entry per list row. GetSeasonDataList() marks the entry whose id is selectedSeason; if none
 * matches, no row appears selected.
 */
#include "ui/still_seasons.h"

#include "common/text_manager.h"
#include "datastore/gallery_data_stores.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"

namespace Velnor {

void GalleryStillSelectSeasonScrollItemView::Refresh(const GalleryStillSelectSeasonScrollItemData& season) {
  TypedViewBase::Refresh(season);
  id = season.SeasonId;
  object->name = "season" + std::to_string(id);  // for test scripts
  seasonName->text = season.SeasonName;
  countText->text = TextManager::Format("COMMON_FRACTION", season.NowCount, season.MaxCount);
  selectedObject->SetActive(season.IsSelected);
  // The image is optional, so a layout without one loads no banner.
  if (seasonImage) imageLoad = BannerLoader::LoadBanner(season.Image, *seasonImage);
}

std::vector<GalleryStillSelectSeasonScrollItemData> GetSeasonDataList(int selectedSeason) {
  const auto& store = Model::GetDataStore<Model::Gallery::GalleryStillDataStore>();
  std::vector<GalleryStillSelectSeasonScrollItemData> seasons;
  // Entries keep the order of the table. The total is fetched first, because a season with a total
  // of 0 is left out.
  for (auto& row : MasterDataManager::Get<MasterData::SeasonNames>())
    if (const int all = store.GetTotalKindNumForSeason(row.Id))
      seasons.push_back({row.Id, row.Name, row.Image, store.GetPossessionKindNumForSeason(row.Id), all, row.Id == selectedSeason});
  return seasons;
}

}  // namespace Velnor
