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

// By what stills can be put in order. The devices remember the numbers.
namespace StillOrderCondition {
enum Type {
  Rarity, Level, HP_Add, HP_Multiply, Attack_Add, Attack_Multiply, Defence_Add, Defence_Multiply, Critical_Add, Critical_Multiply,
  Guard_Add, Guard_Multiply, Agility_Add, Agility_Multiply, Newer
};
}

// How the player's stills are put in order and filtered, in every list of them.
const UnitKind<StillData>& StillKind();

struct StillIconData : UnitMarks {
  bool hasSetEffect = false, isEquipped = false;
};

// A still: its thumbnail, and below it the level or the value that the list is ordered by.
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

// A still of the gallery: one that the player has ever had.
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
