#pragma once
#include "net/records.h"
#include "ui/facts.h"

// Rewards and other things that the player can own: a category, an id within it, and a count.
namespace Velnor {

using namespace Server::Const;
using Server::Models::CommonItem;
using Server::Models::ToItem;

namespace RewardUtility {
std::string MakeDispItemName(AppConst::Category category, int referenceId);
std::string MakeDispItemDescription(AppConst::Category category, int referenceId);
int RarityOf(const CommonItem& item);  // 0: none
std::string ImageOf(const CommonItem& item);  // the name of its icon
inline std::string MakeDispItemName(const CommonItem& item) {
  return MakeDispItemName(AppConst::Category(item.CategoryId), item.ReferenceId);
}
inline std::string MakeDispItemDescription(const CommonItem& item) {
  return MakeDispItemDescription(AppConst::Category(item.CategoryId), item.ReferenceId);
}
}  // namespace RewardUtility

// Content and display options of a reward icon.
struct RewardIconViewRefreshData {
  AppConst::Category Category{};
  int ReferenceId = 0, Count = 0;  // Count: only shown for currencies and items; 0: hidden
  bool CommonCountFormat = true;   // with a multiplication sign
  bool IsShowBackground = true, IsShowRarity = true;
  bool IsSimple = false;  // currencies and items: icon without a frame
};

// Icon of any reward. List rows are reused, so Refresh() sets everything that is visible.
class RewardIconView : public TypedViewBase<RewardIconViewRefreshData> {
 public:
  Ref<Image> rewardIcon, background, rarityLine;
  std::vector<Color> rarityColors;  // index 0: rarity 1
  Ref<FactImage> attributeReceiver;
  Ref<Object> frame, fragment;  // frame: for characters; fragment: for items that are combined into a character
  Ref<Label> numText;
  std::vector<Ref<Object>> characterEffectObjects, stillEffectObjects;  // normal, rare, super rare; optional
  LAYOUT_OF(ViewBase, RewardIconView, rewardIcon, background, rarityLine, rarityColors, attributeReceiver, frame, fragment, numText,
            characterEffectObjects, stillEffectObjects);

  using TypedViewBase::Refresh;
  void Refresh(const RewardIconViewRefreshData& data) override;
  void Refresh(const CommonItem& item, bool showsCount = true) {
    Refresh({.Category = AppConst::Category(item.CategoryId), .ReferenceId = item.ReferenceId, .Count = showsCount ? item.ItemCount : 0});
  }
  bool IsIconLoaded() const { return rewardIcon->IsEnabled(); }

  void SetCharacterEffectObject(int initRarity, int rarity);
  void SetStillEffectObject(int rarity);
  void OffAllEffect();

 private:
  Subscription icon;
};

}  // namespace Velnor
