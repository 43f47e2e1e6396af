#pragma once
#include "engine/text/label.h"
#include "framework/vorbex_base.h"
#include "ui/icon_loader.h"

namespace Velnor {

using namespace Orsik;

// Season by which stills are filtered, with the number of its stills that the player has owned.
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
  Subscription imageLoad;
};

std::vector<GalleryStillSelectSeasonScrollItemData> GetSeasonDataList(int selectedSeason);  // only seasons that have stills

}  // namespace Velnor
