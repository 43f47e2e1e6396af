#pragma once
#include "net/records.h"
#include "ui/facts.h"

// Whatever the game hands out: a category, an id within it, and how many.
namespace Velnor {

using namespace Server::Const;
using Server::Models::CommonItem;
using Server::Models::ToItem;

namespace RewardUtility {
std::string MakeDispItemName(AppConst::Category category, int referenceId);
std::string MakeDispItemDescription(AppConst::Category category, int referenceId);
int RarityOf(const CommonItem& item);  // 0: it has none
std::string ImageOf(const CommonItem& item);  // the name of its icon
inline std::string MakeDispItemName(const CommonItem& item) {
  return MakeDispItemName(AppConst::Category(item.CategoryId), item.ReferenceId);
}
inline std::string MakeDispItemDescription(const CommonItem& item) {
  return MakeDispItemDescription(AppConst::Category(item.CategoryId), item.ReferenceId);
}
}  // namespace RewardUtility

// What a reward's icon is asked to show.
struct RewardIconViewRefreshData {
  AppConst::Category Category{};
  int ReferenceId = 0, Count = 0;  // currencies and items show the count from 1 on
  bool CommonCountFormat = true;   // with the sign before it
  bool IsShowBackground = true, IsShowRarity = true;
  bool IsSimple = false;  // currencies and items without their frame
};

// One reward, whatever it is. Rows are used again, so each time it sets all that it shows.
class RewardIconView : public TypedViewBase<RewardIconViewRefreshData> {
 public:
  Ref<Image> rewardIcon, background, rarityLine;
  std::vector<Color> rarityColors;  // from rarity 1 on
  Ref<FactPicture> attributeReceiver;
  Ref<Object> frame, fragment;  // of characters; of what a character is put together from
  Ref<Label> numText;
  std::vector<Ref<Object>> characterEffectObjects, stillEffectObjects;  // normal, rare, super rare; a screen may want them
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
