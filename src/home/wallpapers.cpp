/*
 * Lets the player choose the wallpapers and sends the differences to the server.
 * ShowWallpaperSettingDialog loads the gallery, opens the dialog with the stored wallpapers and,
 * on a decision, passes the edited list to the model. Until then edits touch only the dialog's own
 * `stills`, so canceling leaves the store as it was. Each edit ends in Show, which redraws slots,
 * seasons and cells from `stills`, `place` and `seasonId`.
 */
#include "home/wallpapers.h"

#include "common/text_manager.h"
#include "datastore/gallery_data_stores.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/roster.h"
#include "net/endpoints/still.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"
#include "ui/still_seasons.h"

namespace Velnor {

using Model::Gallery::GalleryStillDataStore;

// ---------------------------------------------------------------- requests

std::vector<std::pair<int, MasterStillId>> WallpaperChanges(const std::vector<MasterStillId>& before,
                                                            const std::vector<MasterStillId>& after) {
  // Slots are compared by position. Before {7, 9} and after {9, 7, 4} give (1, 9), (2, 7) and (3,
  // 4); two equal lists give no request.
  std::vector<std::pair<int, MasterStillId>> changes;
  for (std::size_t i = 0; i < after.size(); ++i)
    if (i >= before.size() || before[i] != after[i]) changes.push_back({static_cast<int>(i) + 1, after[i]});
  for (std::size_t i = after.size(); i < before.size(); ++i) changes.push_back({0, before[i]});
  return changes;
}

Task<bool> WallpaperModel::RequestGalleryApi() {
  const auto reply = co_await CallApi(Server::Gallery::GalleryGetUserGalleriesPost);
  if (reply) Model::GetDataStore<GalleryStillDataStore>().Set(reply->UserStillGalleries);
  co_return bool(reply);
}

// Stops at the first rejected request, or the player would see the same error up to five times.
Task<> WallpaperModel::RequestSetWallpaper(std::vector<MasterStillId> stillIds) {
  auto& store = Model::GetDataStore<GalleryStillDataStore>();
  // The changes are computed once, before the first request, so the store updates inside the loop
  // don't alter what is still to be sent.
  for (const auto& [position, still] : WallpaperChanges(*store.WallpaperStillIds, stillIds)) {
    // The request names the still by its UserStillGalleryId, not by its master id.
    const auto reply = co_await CallApi(Models::SetWallpaperRequest{position, store.GetGalleryStillIconData(still).UserStillGalleryId},
                                        Server::Still::StillSetWallpaperPost);
    if (!reply) co_return;
    // Updating after each reply keeps the accepted changes in the store even if a later request is
    // rejected.
    store.UpdateWallpaperPosition(reply->UserStillGalleries);
  }
}

// ---------------------------------------------------------------- dialog

struct WallpaperSelectData {
  MasterStillId StillId;
  bool isHung = false, isHere = false;  // isHung: in any slot; isHere: in the selected one
};
class WallpaperStillView : public TypedViewBase<WallpaperSelectData> {
 public:
  LAYOUT_OF(ViewBase, WallpaperStillView, image, hung, here, state);
  void OnStart() override {
    TypedViewBase::OnStart();
    object->Get<VelnorButton>()->OnClick().Subscribe([this] {
      // Reads `still` at the time of the tap, so a cell refreshed with other data sends its
      // current still. The cell must lie below the dialog in the object tree.
      object->GetInParents<WallpaperSettingDialogView>()->SetWallpaper(still);
    }).AddTo(*this);
  }
  void Refresh(const WallpaperSelectData& data) override {
    still = data.StillId;
    hung->SetActive(data.isHung);
    here->SetActive(data.isHere);
    // isHere is tested first because a still in the selected slot is also hung.
    state->text = data.isHere   ? Text("DIALOG_WALLPAPER_STILL_SELECT_ICON_STATE_SELECTED")
                  : data.isHung ? Text("DIALOG_WALLPAPER_STILL_SELECT_ICON_STATE_SETON")
                                : "";
    imageLoad = IconLoader::LoadStillIcon(MasterDataManager::Get<MasterData::Stills>().FindOrEmpty(still.Value).Image, *image);
  }

 private:
  Ref<Image> image;
  Ref<Object> hung, here;
  Ref<Label> state;
  MasterStillId still;
  Subscription imageLoad;
};

void WallpaperSettingDialogView::OnStart() {
  VelnorDialogViewBase::OnStart();
  for (int i = 0; i < static_cast<int>(places.size()); ++i) {
    places[i]->OnClick().Subscribe([this, i] {
      // With two stills, a tap on the fifth place (i = 4) selects place 2, the first empty one.
      place = std::min(i, static_cast<int>(stills.size()));  // no empty slot between two stills
      Show();
    }).AddTo(*this);
  }
  seasons->OnClickItem<GalleryStillSelectSeasonScrollItemView>([this](auto& season) {
    seasonId = season.id;
    // The list of another season may be shorter than the old scroll position.
    scrollView->ScrollTo(0);
    Show();
  });
  removeButton->OnClick().Subscribe([this] { RemoveWallpaper(); }).AddTo(*this);
}

void WallpaperSettingDialogView::SetParameters(const std::vector<MasterStillId>& wallpapers) {
  stills = wallpapers;
  if (stills.size() > maxDisplayStill) stills.resize(maxDisplayStill);
  place = seasonId = 0;
  Show();
}

void WallpaperSettingDialogView::SetWallpaper(MasterStillId still) {
  // `place` equal to the size means the first empty slot. There a still already in use changes
  // nothing. In a filled slot it trades places: {7, 9} with place 0 and still 9 becomes {9, 7}.
  const bool isNew = place == static_cast<int>(stills.size());
  const auto known = std::ranges::find(stills, still);
  if (known != stills.end()) {
    if (!isNew) std::swap(*known, stills[place]);  // no still is used twice
  } else if (isNew) {
    stills.push_back(still);
  } else {
    stills[place] = still;
  }
  Show();
}

void WallpaperSettingDialogView::RemoveWallpaper() {
  if (place == static_cast<int>(stills.size())) return;  // an empty slot; grayed-out buttons still receive taps
  if (stills.size() == 1) return OverLayText::Show(Text("DIALOG_WALLPAPER_SETTING_WARNING"));
  stills.erase(stills.begin() + place);
  // Keeps the selection on a filled slot: removing place 2 of {7, 9, 4} selects place 1, while
  // removing place 0 leaves 0 selected, now with 9.
  place = std::min(place, static_cast<int>(stills.size()) - 1);
  Show();
}

void WallpaperSettingDialogView::Show() {
  imageLoads.clear();
  for (int i = 0; i < static_cast<int>(places.size()); ++i) {
    const bool isFilled = i < static_cast<int>(stills.size());
    const auto image = places[i]->object->Find("image")->Get<Image>();
    image->object->SetActive(isFilled);
    places[i]->object->Find("chosen")->SetActive(i == place);
    if (!isFilled) continue;
    const auto& still = MasterDataManager::Get<MasterData::Stills>().FindOrEmpty(stills[i].Value);
    imageLoads.push_back(IconLoader::LoadStillIcon(still.Image, *image));
  }
  removeButton->SetGrayout(stills.size() <= 1 || place >= static_cast<int>(stills.size()));

  const auto& store = Model::GetDataStore<GalleryStillDataStore>();
  auto lists = GetSeasonDataList(seasonId);
  // The entry for all seasons has id 0, the value that turns off the season filter below.
  lists.insert(lists.begin(), {0, Text("COMMON_ALL"), "", store.GetPossessionKindNum(), store.GetTotalKindNum(), !seasonId});
  seasons->Refresh(std::move(lists));

  std::vector<WallpaperSelectData> cells;
  for (auto& [id, still] : *store.GalleryStillDataDict) {
    // Stills without a UserStillGalleryId are left out, as RequestSetWallpaper needs that id.
    if (!still->UserStillGalleryId || (seasonId && still->SeasonId != seasonId)) continue;
    const auto hangs = std::ranges::find(stills, id);
    const bool isHung = hangs != stills.end();
    // isHung must be tested too: for a still in no slot the distance is stills.size(), which
    // equals `place` when the empty slot is selected.
    cells.push_back({id, isHung, isHung && hangs - stills.begin() == place});
  }
  std::ranges::sort(cells, {}, [](auto& cell) { return cell.StillId.Value; });
  scrollView->Refresh(cells);
  noContentsText->SetActive(cells.empty());
}

Task<> ShowWallpaperSettingDialog() {
  const auto model = Scenes::FindComponent<WallpaperModel>();
  co_await model->RequestGalleryApi();  // if this fails, the stills already known are offered
  const auto dialog = co_await CustomDialog<WallpaperSettingDialogView>::Open(
      *Model::GetDataStore<GalleryStillDataStore>().WallpaperStillIds);
  // FirstOf gives the index of the stream that fired first, so 0 is the decision. The dialog stays
  // open until the requests are done.
  if (co_await FirstOf(dialog->OnClickDecision().First(), dialog->OnClickCancel().First()) == 0)
    co_await model->RequestSetWallpaper(dialog->WallpaperStillIds());
  co_await dialog->Close();
}

}  // namespace Velnor
