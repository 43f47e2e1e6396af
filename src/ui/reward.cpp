/*
 * Turns a category and an id into texts and icons by looking the id up in the master data table of
 * that category. LookOf() gathers what a reward looks like in one Look, which RarityOf(),
 * ImageOf() and RewardIconView::Refresh() share, so a new category needs a case there and in both
 * text functions. The effect objects have setters of their own, which turn all of them off before
 * they turn one on.
 */
#include "ui/reward.h"

#include "common/constants/items.h"
#include "common/item_utility.h"
#include "common/text_manager.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"
#include "masterdata/tables/housing.h"
#include "masterdata/tables/items.h"
#include "masterdata/tables/stills.h"

namespace Velnor {

// Returns a reference into the table, so callers bind it with `const auto&` to avoid copying the
// row.
template <class List>
static const auto& Find(int id) { return MasterDataManager::Get<List>().FindOrEmpty(id); }

// ---------------------------------------------------------------- names and descriptions

std::string RewardUtility::MakeDispItemName(AppConst::Category category, int referenceId) {
  switch (category) {
    case AppConst::Category::Currency: return Find<MasterData::Currencies>(referenceId).Name;
    case AppConst::Category::Item: return Find<MasterData::Items>(referenceId).Name;
    case AppConst::Category::Character: return Find<MasterData::Characters>(referenceId).Name;
    case AppConst::Category::Still: return Find<MasterData::Stills>(referenceId).Name;
    case AppConst::Category::Interior: return Find<MasterData::Interiors>(referenceId).Name;
  }
  // Reached only by a value without a case, since each case returns. The caller still gets a text,
  // with the number of the category in it.
  LogError(Format("未知のcaseです。 case {0}", static_cast<int>(category)));
  return Format("Unknown Category[{0}]", static_cast<int>(category));
}

std::string RewardUtility::MakeDispItemDescription(AppConst::Category category, int referenceId) {
  switch (category) {
    case AppConst::Category::Currency: return Find<MasterData::Currencies>(referenceId).Description;
    case AppConst::Category::Item: return Find<MasterData::Items>(referenceId).Description;
    case AppConst::Category::Character: return Find<MasterData::Characters>(referenceId).Description;
    // For stills the name also serves as the description.
    case AppConst::Category::Still: return Find<MasterData::Stills>(referenceId).Name;
    case AppConst::Category::Interior: return Find<MasterData::Interiors>(referenceId).Description;
  }
  LogError(Format("未知のcaseです。 MakeDispItemDescription case {0}", static_cast<int>(category)));
  return "";
}

// ---------------------------------------------------------------- icon

// Appearance of a reward.
struct Look {
  ImageKind kind;
  std::string image;
  // Stays 0 for currencies and unknown categories, which hides the rarity line.
  int rarity = 0;
  // isCounted: the count may be shown at all; Refresh() also requires it to be above 0.
  bool isCounted = false, isFragment = false;
  std::optional<MasterConst::Attribute> attribute{};  // only for characters
};

static Look LookOf(const RewardIconViewRefreshData& data) {
  // IsSimple matters only for currencies, ordinary items and the fallback; the other categories,
  // and character fragments, set their own kind.
  const ImageKind item = data.IsSimple ? ImageKind::SimpleItemIcon : ImageKind::ItemIcon;
  switch (data.Category) {
    case AppConst::Category::Currency:
      return {.kind = item, .image = Find<MasterData::Currencies>(data.ReferenceId).Image, .isCounted = true};
    case AppConst::Category::Item: {
      const auto& row = Find<MasterData::Items>(data.ReferenceId);
      if (row.Category != AppConst::ItemCategory::CharacterFragment)
        return {.kind = item, .image = row.Image, .rarity = row.Rarity, .isCounted = true};
      // A fragment looks like the character that it is combined into: icon and rarity come from
      // the character's row, not from the item's. The attribute stays empty, so that frame and
      // attribute remain hidden, unlike for a whole character.
      const auto& whole = Find<MasterData::Characters>(row.ComposeToReferenceId);
      return {.kind = ImageKind::CharacterIcon, .image = whole.IconName, .rarity = whole.InitialRarity, .isCounted = true,
              .isFragment = true};
    }
    case AppConst::Category::Character: {
      const auto& row = Find<MasterData::Characters>(data.ReferenceId);
      return {.kind = ImageKind::CharacterIcon, .image = row.IconName, .rarity = row.InitialRarity,
              .attribute = MasterConst::Attribute(row.Attribute)};
    }
    case AppConst::Category::Still: {
      const auto& row = Find<MasterData::Stills>(data.ReferenceId);
      return {.kind = ImageKind::StillIcon, .image = row.Image, .rarity = row.Rarity};
    }
    case AppConst::Category::Interior: {
      const auto& row = Find<MasterData::Interiors>(data.ReferenceId);
      return {.kind = ImageKind::InteriorIcon, .image = row.Image, .rarity = row.Rarity};
    }
  }
  LogError(Format("未知のcaseです。 case {0}", static_cast<int>(data.Category)));
  return {.kind = item};
}

// The display options and the count keep their defaults, which is enough because LookOf() reads
// only the category, the id and IsSimple.
static Look LookOf(const CommonItem& item) {
  return LookOf({.Category = AppConst::Category(item.CategoryId), .ReferenceId = item.ReferenceId});
}
int RewardUtility::RarityOf(const CommonItem& item) { return LookOf(item).rarity; }
std::string RewardUtility::ImageOf(const CommonItem& item) { return LookOf(item).image; }

void RewardIconView::Refresh(const RewardIconViewRefreshData& data) {
  TypedViewBase::Refresh(data);
  const Look look = LookOf(data);
  // The member keeps the subscription of the current load and replaces the one from the row's
  // previous content.
  icon = IconLoader::Load(look.kind, look.image, *rewardIcon);
  // Character portraits always need the background, since they are cut off at its edges.
  background->object->SetActive(data.IsShowBackground || look.kind == ImageKind::CharacterIcon);
  rarityLine->object->SetActive(data.IsShowRarity && look.rarity > 0);
  // Rarity 1 takes color 0. Rarity 0 must not get here, as the index would be -1; a rarity beyond
  // the list makes at() throw.
  if (look.rarity > 0) rarityLine->color = rarityColors.at(look.rarity - 1);
  fragment->SetActive(look.isFragment);
  frame->SetActive(look.attribute.has_value());
  attributeReceiver->object->SetActive(look.attribute.has_value());
  if (look.attribute) attributeReceiver->Show({.Attribute = look.attribute});
  numText->object->SetActive(look.isCounted && data.Count > 0);
  numText->text = data.CommonCountFormat ? TextManager::Format("COMMON_COUNT", data.Count) : std::to_string(data.Count);
}

// byRarity: index into `effects` for each rarity, starting with rarity 1.
static void ShowEffect(const std::vector<Ref<Object>>& effects, const std::vector<std::size_t>& byRarity, int rarity) {
  // A rarity outside the table is an error in the data or the call, so it throws instead of
  // showing nothing.
  if (rarity < 1 || rarity > std::ssize(byRarity)) throw OutOfRange(Format("未知のcaseです。 case {0}", rarity));
  // The effect lists are optional and may be shorter than the table expects. Still rarity 6 maps
  // to index 2, so with only two objects nothing is turned on.
  if (const std::size_t effect = byRarity[rarity - 1]; effect < effects.size()) effects[effect]->SetActive(true);
}

void RewardIconView::SetCharacterEffectObject(int initRarity, int rarity) {
  OffAllEffect();
  // The table has a single entry and is read with rarity 1, so the current rarity plays no part.
  // Otherwise rarities 1 and 2 give effect 0, 3 and 4 give effect 1, and others throw after
  // everything has been turned off.
  if (initRarity == 4) ShowEffect(characterEffectObjects, {2}, 1);  // highest initial rarity: always the last effect
  else ShowEffect(characterEffectObjects, {0, 0, 1, 1}, rarity);
}
void RewardIconView::SetStillEffectObject(int rarity) {
  // Needed first because ShowEffect() only turns objects on; a reused row would keep its former
  // effect.
  OffAllEffect();
  ShowEffect(stillEffectObjects, {0, 0, 1, 1, 1, 2}, rarity);
}
void RewardIconView::OffAllEffect() {
  for (auto* effects : {&characterEffectObjects, &stillEffectObjects})
    for (auto& effect : *effects) effect->SetActive(false);
}

}  // namespace Velnor
