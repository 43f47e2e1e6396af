#pragma once
#include "common/constants/gallery.h"
#include "engine/motion/timeline.h"
#include "gallery/gallery_top.h"
#include "ui/gauge_bar.h"
#include "ui/reward.h"
#include "ui/velnor_button.h"

// Collection rewards: a box for each milestone in the number of characters or stills that the player has collected.
namespace Velnor {

struct GalleryCountBonusItemData {
  int CountBonusId = 0, AchieveNum = 0, BonusState = AppConst::UserGalleryBonusState::None;
  bool IsSilver = false;
  float Offset = 0;  // position on the gauge, 0 to 1
  CommonItem Bonus;
};
struct GalleryCountBonusData {
  int MinValue = 0, MaxValue = 0;  // progress and length of the visible section of the gauge; 0: no gauge
  int PossessionNum = 0, TotalNum = 0;
  std::vector<GalleryCountBonusItemData> ItemDataList;
};

class GalleryCountBonusModel : public NetworkModelBase {
 public:
  static GalleryCountBonusData GetCountBonusDataByBonusType(AppConst::GalleryCountType type);
  Task<std::vector<CommonItem>> GetCountBonusItem(int countBonusId);  // empty: failed
  LAYOUT_OF(NetworkModelBase, GalleryCountBonusModel);
};

// A reward box. A tap opens it once the milestone has been reached; an event of its clip marks the moment when the lid opens.
class GalleryCountBonusItemView : public ViewBase, public IClipEvents {
 public:
  Ref<Image> box;
  Ref<Object> glow;
  Ref<Label> achieveNum;
  LAYOUT_OF(ViewBase, GalleryCountBonusItemView, box, glow, achieveNum);

  void Show(const GalleryCountBonusItemData& next);
  const GalleryCountBonusItemData& Data() const { return data; }
  Task<> PlayOpen() { return object->Get<Timeline>()->Play("gallery_box"); }
  void OnClipEvent(const std::string& name, int number) override;

 private:
  void ShowBox(bool isOpen);
  GalleryCountBonusItemData data;
};

class GalleryCountBonusView : public ViewBase {
 public:
  bool ofStills = false;
  Ref<GalleryCountBonusModel> model;
  Ref<GaugeBar> gauge;
  Ref<Label> possessionNum;
  Ref<GalleryCountBonusItemView> rewardBox;
  LAYOUT_OF(ViewBase, GalleryCountBonusView, ofStills, model, gauge, possessionNum, rewardBox);
  void ShowBoxes();

 private:
  Task<> Open(Ref<GalleryCountBonusItemView> box);
  std::vector<Ref<Object>> boxes;
  Task<> opening;
};

}  // namespace Velnor
