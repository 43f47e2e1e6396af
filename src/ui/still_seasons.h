#pragma once
#include "engine/text/label.h"
#include "framework/vorbex_base.h"
#include "ui/icon_loader.h"

namespace Velnor {

using namespace Orsik;

// One of the seasons by which stills are listed, and how many of them the player has had.
struct GalleryStillSelectSeasonScrollItemData {
  int SeasonId = 0;  // 0: all seasons
  std::string SeasonName, Image;
  int NowCount = 0, MaxCount = 0;
  bool IsSelected = false;
};
class GalleryStillSelectSeasonScrollItemView : public TypedViewBase<GalleryStillSelectSeasonScrollItemData> {
 public:
  Ref<Label> seasonName, countText;
  Ref<Image> seasonImage;
  Ref<Object> selectedObject;
  LAYOUT_OF(ViewBase, GalleryStillSelectSeasonScrollItemView, seasonName, countText, seasonImage, selectedObject);
  void Refresh(const GalleryStillSelectSeasonScrollItemData& season) override;
  int id = 0;

 private:
  Subscription picture;
};

std::vector<GalleryStillSelectSeasonScrollItemData> GetSeasonDataList(int selectedSeason);  // those of which there is a still

}  // namespace Velnor
