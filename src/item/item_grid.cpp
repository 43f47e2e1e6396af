/*
 * Supplies what grids of items share: sort order, attribute filter and the drawing of one icon.
 * ItemKind() bundles order and filter for a list model. HaveAttributes() and FindItem() search the
 * master data rather than the inventory, while ItemIconView::Show() draws from the item and its
 * marks.
 */
#include "item/item_grid.h"

#include "common/color_type.h"
#include "common/text_manager.h"
#include "datastore/item_data_store.h"
#include "engine/base/color.h"
#include "masterdata/master_data_manager.h"
#include "ui/icon_loader.h"

namespace Velnor {

static std::vector<FilterGroup> Filters() {
  FilterGroup attributes{Text("SORT_CHARACTER_STATE_TEXT_ATTRIBUTE"), {}};
  for (int attribute = 1; attribute <= 3; ++attribute) {
    const std::string number = std::to_string(attribute);
    attributes.choices.push_back({1u << attribute, Text("ATTRIBUTE_NAME_" + number),
                                  "Prefabs/Attributes/AttributeIcons/icon_chara_attribute_" + number});
  }
  return {attributes};
}

// An item's mark is one bit at the position of its attribute: attribute 2 gives 1 << 2 = 4, the
// bit of the second choice in Filters(). The mask 0b1110 covers bits 1 to 3, so attribute 0 falls
// outside it. Filters is stored as a function, so its texts are looked up when it is called, not
// during static initialization.
static const FilterModuleBase<ItemData> ItemIconFilterModule{
    .groups = {0b1110}, .marks = [](const ItemData& item) { return 1u << item.Attribute; }, .filters = Filters};

const UnitKind<ItemData>& ItemKind() {
  static const UnitKind<ItemData> kind{{.orders = {{"", "", [](const ItemData& item) -> int64_t { return -item.ItemId.Value; }}}},
                                       ItemIconFilterModule};
  return kind;
}

bool HaveAttributes(Server::Const::AppConst::ItemCategory category) {
  return std::ranges::any_of(Orsik::MasterDataManager::Get<MasterData::Items>(),
                             [=](auto& row) { return row.Category == category && row.Attribute != 0; });
}

// The first matching master row decides; an owned item of the same category and attribute but with
// another id isn't considered.
std::shared_ptr<const ItemData> FindItem(Server::Const::AppConst::ItemCategory category, Server::Const::MasterConst::Attribute attribute) {
  for (auto& row : Orsik::MasterDataManager::Get<MasterData::Items>()) {
    if (row.Category != category || row.Attribute != static_cast<int>(attribute)) continue;
    const auto* own = Model::GetDataStore<Model::Item::ItemDataStore>().Items->Find(MasterItemId(row.Id));
    return own ? *own : std::make_shared<const ItemData>(row);
  }
  throw InvalidOperation("no item of category " + std::to_string(category) + " has attribute " +
                         std::to_string(static_cast<int>(attribute)));
}

void ItemIconView::Show(Unit next, const ItemIconData& marks) {
  static const char* const colors[] = {"#737990", "#737990", "#4FA3E8", "#A779FF", "#FF6FB0", "#FFC145", "#FFFFFF"};
  unit = std::move(next);
  ShowMarks(marks);
  ShowImage(ImageKind::ItemIcon, unit->Image, itemImage);
  // Clamping keeps the index within the table: a rarity of 9 takes the last color.
  rarityLine->color = ReadColor(colors[std::clamp(unit->Rarity, 0, 6)]).value_or(Color());
  fragment->SetActive(unit->Category == Server::Const::AppConst::ItemCategory::CharacterFragment);
  if (nameText) nameText->text = unit->Name;
  status->object->SetActive(marks.IsShowItemCount);
  // A chosenCount of 0 still counts as set, since the optional is tested and not its number. With
  // 5 owned, 2 chosen passes 2 and 5, while a need of 3 passes 5 and 3.
  status->text = marks.chosenCount     ? TextManager::Format("COMMON_SET_COMMA_FRACTION", *marks.chosenCount, unit->ItemCount)
                 : marks.NeedCount > 0 ? TextManager::Format("COMMON_SET_COMMA_FRACTION", unit->ItemCount, marks.NeedCount)
                                       : TextManager::Format("COMMON_SET_COMMA", unit->ItemCount);
  status->color = GetColor(unit->ItemCount < marks.NeedCount ? ColorType::NumNotEnough : ColorType::CommonWhiteText);
  object->name = std::to_string(unit->ItemId.Value);  // for test scripts
}

}  // namespace Velnor
