#pragma once
#include "datastore/gallery_data_stores.h"
#include "datastore/still_data.h"
#include "ui/facts.h"
#include "ui/grid/unit_grid.h"

namespace Velnor::Model::Gallery {
inline MasterStillId IdOf(const GalleryStillIconData& still) { return MasterStillId(still.Record->Id); }
}  // namespace Velnor::Model::Gallery

namespace Velnor {

using Model::Still::StillData;
using StillIconDataListSelectableModel = DataListSelectableModel<StillData>;

// Sort orders of stills. Their numbers are saved on the devices and must not change.
namespace StillOrderCondition {
enum Type {
  Rarity, Level, HP_Add, HP_Multiply, Attack_Add, Attack_Multiply, Defence_Add, Defence_Multiply, Critical_Add, Critical_Multiply,
  Guard_Add, Guard_Multiply, Agility_Add, Agility_Multiply, Newer
};
}

// Sort orders and filters of all lists of the player's stills.
const UnitKind<StillData>& StillKind();

struct StillIconData : UnitMarks {
  bool hasSetEffect = false;  // part of the set effect of the board that is being edited
  bool isEquipped = false;
};

// Card of a still: thumbnail, and the effect that the list is sorted by, or the level.
class StillIconView : public UnitIconViewBase<StillData, StillIconData> {
 public:
  Ref<StillDataSender> sender;
  Ref<Image> stillImage;
  Ref<Object> setEffectObject, tag;
  LAYOUT_OF(UnitIconViewBase, StillIconView, sender, stillImage, setEffectObject, tag);

  void Show(Unit unit, const StillIconData& marks);
};

class StillGridScrollView : public GridScrollViewBase<StillIconView> {
 public:
  LAYOUT_OF(GridScrollViewBase, StillGridScrollView);
};

// Still in the gallery: one that the player has ever owned.
using GalleryStillData = Model::Gallery::GalleryStillIconData;
using GalleryStillList = DataListSelectableModel<GalleryStillData>;
const UnitKind<GalleryStillData>& GalleryStillKind();

class GalleryStillIconView : public UnitIconViewBase<GalleryStillData> {
 public:
  Ref<FactSender> sender;
  Ref<Image> stillImage;
  LAYOUT_OF(UnitIconViewBase, GalleryStillIconView, sender, stillImage);

  void Show(Unit unit, const UnitMarks& marks);
};
class GalleryStillGridScrollView : public GridScrollViewBase<GalleryStillIconView> {
 public:
  LAYOUT_OF(GridScrollViewBase, GalleryStillGridScrollView);
};

}  // namespace Velnor
