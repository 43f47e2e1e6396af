/*
 * Shows the inventory as a grid of icons under tabs. The item store feeds the list model, whose
 * isListed test keeps the owned items of the selected tab. A click on a tab changes the selection
 * and refreshes the model; a click on an icon opens the detail window. Tab badges are computed on
 * entering, and the lists of new items are emptied on leaving.
 */
#include "core/presented_scene.h"
#include "datastore/item_data_store.h"
#include "item/item_detail_window.h"
#include "item/item_grid.h"
#include "masterdata/master_data_manager.h"
#include "ui/tabs.h"

namespace Velnor {

using namespace Server::Const;
using Model::GetDataStore;
using Model::Item::ItemDataStore;
using Category = MasterConst::ItemListCategory;

class ItemListPresenter : public ScreenPresenter {
 public:
  Ref<ItemGridScrollView> itemGrid;
  std::vector<Ref<ItemTabButtonView>> tabButtons;  // in the order of the categories
  LAYOUT_OF(ScreenPresenter, ItemListPresenter, itemGrid, tabButtons);

  Task<> Enter() override {
    for (std::size_t i = 0; i < tabButtons.size(); ++i) {
      // IsNew() goes first, so the category lookup, which can throw, runs only for new items.
      const auto isNewThere = [&](auto& entry) { return IsNew(*entry.second) && IsInTab(*entry.second, categories[i]); };
      tabButtons[i]->SetNewBatch(std::ranges::any_of(*GetDataStore<ItemDataStore>().Items, isNewThere));
    }
    itemGrid->Enter();
    co_return;
  }
  Task<> Exit(SceneName) override {  // removes the badges of all new items
    auto& store = GetDataStore<ItemDataStore>();
    for (auto* ids : {&store.NewItemIds, &store.AddItemIds}) {
      ids->Edit().clear();
      ids->NotifyAndSave();
    }
    co_return;
  }

 protected:
  void Initialize() override {
    // Reads `selected` at each call, so SetFilter() only has to change it and refresh.
    items.isListed = [this](const ItemData& item) { return item.ItemCount > 0 && IsInTab(item, selected); };
    itemGrid->decorate = [](const ItemData& item, ItemIconData& marks) { marks.IsNew = IsNew(item); };
    itemGrid->Bind(items);
    itemGrid->OnClick().Subscribe([](auto& item) { ItemListDetailWindowPresenter::ShowWindow(item->ItemId, false).Forget(); }).AddTo(*this);
    for (std::size_t i = 0; i < tabButtons.size(); ++i)
      tabButtons[i]->OnClick().Subscribe([this, i] { SetFilter(categories[i]); }).AddTo(*this);
    GetDataStore<ItemDataStore>().Items.Subscribe([this](auto& all) { items.SetUnits(all); }).AddTo(*this);
    SetFilter(Category::ReinforceMaterial);
  }

 private:
  // Parallel to tabButtons: both are read with the same index, so a new tab needs an entry at the
  // same position in each, and there must not be more buttons than entries here.
  static constexpr Category categories[] = {Category::ReinforceMaterial, Category::CharacterMaterial, Category::Bonds,
                                            Category::InteriorMaterial,  Category::Event,             Category::Others};

  static Category CategoryOf(const ItemData& item) {
    const auto& rows = MasterDataManager::Get<MasterData::ItemCategories>();
    const auto row = std::ranges::find(rows, static_cast<int>(item.Category), &MasterData::ItemCategoryT::Category);
    if (row == rows.end()) throw InvalidOperation("no tab of the item list shows items of category " + std::to_string(item.Category));
    return Category(row->ItemListCategory);
  }
  // The event tab goes by the item's own flag, the others by master data. An event item whose
  // category belongs to Bonds therefore appears in both tabs.
  static bool IsInTab(const ItemData& item, Category tab) { return tab == Category::Event ? item.IsEvent : CategoryOf(item) == tab; }
  static bool IsNew(const ItemData& item) { return std::ranges::count(*GetDataStore<ItemDataStore>().AddItemIds, item.Id); }

  // `selected` must be set before Refresh(), because isListed reads it.
  void SetFilter(Category category) {
    selected = category;
    for (std::size_t i = 0; i < tabButtons.size(); ++i) tabButtons[i]->SetSelected(categories[i] == category);
    items.Refresh();
    itemGrid->object->Get<InfiniteScrollView>()->ScrollTo(0);
  }

  ItemIconDataListSelectableModel items{this, ItemKind()};
  Category selected = Category::ReinforceMaterial;
};

// Inventory of items.
class ItemListScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, ItemListScene);
};

}  // namespace Velnor
