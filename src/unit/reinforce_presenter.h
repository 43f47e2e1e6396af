#pragma once
#include "common/auto_material_select.h"
#include "common/constants/items.h"
#include "datastore/item_data_store.h"
#include "dialog/character_dialogs.h"
#include "dialog/common_dialog.h"
#include "dialog/list_bar.h"
#include "item/item_count_dialog.h"
#include "item/item_detail_window.h"
#include "item/item_grid.h"
#include "ui/facts.h"
#include "ui/tabs.h"
#include "unit/growth_presenter.h"

namespace Velnor {

using namespace Server::Const;

// Material that gives experience: an item or a unit.
struct ExpMaterialData {
  int64_t Id = 0;
  float Value = 0;                    // experience that one gives
  int MaxCount = 1, SelectCount = 0;  // available and selected number
};

// Level-up screen: a character, still or skill (`Unit`) gains experience from items and from units of the kind `Spent`, which are used up.
template <class Unit, class Spent = Unit>
class UnitReinforcePresenter : public UnitGrowthPresenter<Unit> {
  using Base = UnitGrowthPresenter<Unit>;

 public:
  using Data = typename Unit::Data;
  using SpentData = typename Spent::Data;
  using Id = decltype(SpentData::Id);

  Ref<typename Spent::Grid> grid;
  Ref<ItemGridScrollView> itemGrid;
  Ref<TabPresenter> tabs;
  Ref<SortFilterButtonsView> sortFilterView, itemFilterView;
  Ref<VelnorButton> removeAllButton, autoSelectButton;
  LAYOUT_FIELDS(Base, grid, itemGrid, tabs, sortFilterView, itemFilterView, removeAllButton, autoSelectButton)

 protected:
  struct Rules {
    AppConst::ItemCategory items;              // category of the items that give experience
    std::vector<Refusal<SpentData>> busy;      // units that are listed last
    std::vector<Refusal<SpentData>> refusals;  // units that can't be used up
    // Text keys:
    const char *levelMax, *levelMaxError;  // once the selection reaches the maximum level: on the cards of units, and when one is tapped
    const char *itemMax, *itemMaxError;    // the same for items
    const char *nothing, *lackGold;        // why the upgrade can't be executed: no material selected; not enough gold
    const char* notChosen;                 // error if the selection is cleared while it is empty
    const char *title, *done;              // notice after the maximum level has been reached
    Task<bool> (*confirm)();               // asks before rare or trained units are used up
  };
  virtual const Rules& GetRules() const = 0;
  // Experience that a material gives, experience missing to the maximum level, and price of the upgrade.
  virtual float ExpOfItem(int itemId) const = 0;
  virtual int ExpOf(const SpentData& material) const = 0;
  virtual int GetNeedExpLevelMax(const Data& one) const = 0;
  virtual int GoldFor(int gained, int needed) const = 0;
  virtual bool KeepsOne() const { return false; }  // automatic selection leaves at least one of the listed units
  virtual std::string PreviousScreenName() const { return ""; }  // inserted into the text `done`

  using Base::model, Base::overview, Base::target, Base::Target, Base::Store;

  void Initialize() override {
    const Rules& rules = GetRules();
    if constexpr (std::is_same_v<Unit, Spent>) units.isListed = [this](auto& one) { return one.Id != target; };
    units.rank = [&rules](auto& one) { return RankMaterial(rules.busy, one); };
    const auto isDone = [this](auto&) { return after.IsMaxLevel(); };
    units.refusals = rules.refusals;
    units.refusals.push_back({isDone, rules.levelMax, rules.levelMaxError, true});
    items.isListed = [&rules](auto& item) { return item.Category == rules.items && item.ItemCount > 0; };
    items.refusals = {{isDone, rules.itemMax, rules.itemMaxError, true}};
    units.SelectableCount = items.SelectableCount = std::numeric_limits<int>::max();

    sortFilterView->Bind(units, Unit::reinforceListName);
    itemFilterView->Bind(items, Unit::itemListName);
    grid->Bind(units);
    itemGrid->decorate = [this](const ItemData& item, ItemIconData& marks) { marks.chosenCount = items.CountOf(item.Id); };
    itemGrid->Bind(items);
    grid->OnClick().Subscribe([this](auto& one) {
      if (const auto* refusal = units.FindRefusal(*one)) model->Explain(*refusal, one->Id);
      else units.ToggleSelect(*one);
    }).AddTo(*this);
    grid->OnLongPress().Subscribe([](auto& one) { Spent::Look(one->Id).Forget(); }).AddTo(*this);
    itemGrid->OnClick().Subscribe([this](auto& item) { SelectItemCount(item).Forget(); }).AddTo(*this);
    itemGrid->OnLongPress().Subscribe([](auto& item) { ItemListDetailWindowPresenter::ShowWindow(item->ItemId).Forget(); }).AddTo(*this);
    tabs->SelectedIndex.Subscribe([this](int tab) { SetShowMaterialType(tab == 0); }).AddTo(*this);
    removeAllButton->OnClick().Subscribe([this] {
      if (HasMaterials()) ClearSelected();
      else OverLayText::Show(Text(GetRules().notChosen));
    }).AddTo(*this);
    autoSelectButton->OnClick().Subscribe([this] {
      if (*tabs->SelectedIndex == 0) AutoSelectMaterialUnit().Forget();
      else AutoSelectMaterialItem();
    }).AddTo(*this);

    SpentStore().All().Subscribe([this](auto& all) { units.SetUnits(all); }).AddTo(*this);
    Model::GetDataStore<Model::Item::ItemDataStore>().Items.Subscribe([this](auto& all) { items.SetUnits(all); }).AddTo(*this);
    units.OnChange().Subscribe([this] { UpdatePreview(); }).AddTo(*this);
    items.OnChange().Subscribe([this] { UpdatePreview(); }).AddTo(*this);
    Base::Initialize();
  }
  void Begin() override {
    ClearSelected();
    grid->Enter();
  }
  DataListSelectableModel<SpentData> units{this, Spent::Kind()};
  Task<bool> Grow() override {
    const Rules& rules = GetRules();
    const bool isPrecious = std::ranges::any_of(units.SelectedList(), [](auto id) {
      return Spent::NeedsConfirmation(*SpentStore().Get(id));
    });
    if (isPrecious && !co_await rules.confirm()) co_return false;
    const int level = Target()->Level;
    isGrowing = true;  // disables UpdatePreview(), so that the old values stay visible beside the new ones during the animation
    Subscription animationEnd([this] { isGrowing = false; });
    if (!co_await model->RequestReinforce(target, units.SelectedList(), items.SelectedList(), gold)) co_return false;
    overview->SetAfterData(*Target());
    ClearSelected();
    co_await overview->PlayStrengthenAnimation(Target()->Level > level);
    animationEnd.Dispose();
    UpdatePreview();
    co_return Target()->IsMaxLevel() && co_await Base::NotifyMaximumReached(rules.title, rules.done, PreviousScreenName());
  }

 private:
  static typename Spent::Store& SpentStore() { return Model::GetDataStore<typename Spent::Store>(); }
  bool HasMaterials() const { return !units.SelectedList().empty() || !items.SelectedList().empty(); }
  void ClearSelected() {
    units.ClearSelected();
    items.ClearSelected();
  }
  void SetShowMaterialType(bool areUnits) {
    grid->object->SetActive(areUnits);
    sortFilterView->object->SetActive(areUnits);
    itemFilterView->object->SetActive(!areUnits && HaveAttributes(GetRules().items));
    itemGrid->object->SetActive(!areUnits);
    autoSelectButton->SetText(Text(areUnits ? "CHARACTER_REINFORCE_BULK_SELECT" : "CHARACTER_REINFORCE_AUTO_SELECT"));
  }

  // Updates price and preview for the selected materials. Once these reach the maximum level, no others can be selected.
  void UpdatePreview() {
    const auto before = Target();
    if (!before || isGrowing) return;
    float sum = 0;
    for (auto& item : items.DataList()) sum += ExpOfItem(item->ItemId.Value) * static_cast<float>(items.CountOf(item->Id));
    for (auto id : units.SelectedList()) sum += static_cast<float>(ExpOf(*SpentStore().Get(id)));
    const int gained = FloorToInt(sum);
    after = *before;
    after.AddExp(gained);
    gold = GoldFor(gained, GetNeedExpLevelMax(*before));

    overview->SetData(*before);
    overview->SetAfterData(after);
    grid->Redraw();
    itemGrid->Redraw();
    const bool isRich = this->SetExecuteGold(gold);
    this->SetRefusal(!HasMaterials() ? GetRules().nothing : !isRich ? GetRules().lackGold : nullptr);
    removeAllButton->SetGrayout(!HasMaterials());
    autoSelectButton->SetGrayout(after.IsMaxLevel());
  }

  // Asks how many of an item to use: at most what is missing to the maximum level, given all other selected materials.
  Task<> SelectItemCount(std::shared_ptr<const ItemData> item) {
    if (const auto* refusal = items.FindRefusal(*item)) {
      OverLayText::Show(Text(refusal->UnselectableMessage));
      co_return;
    }
    const int before = items.CountOf(item->Id);
    const float missing = static_cast<float>(GetNeedExpLevelMax(after)) / ExpOfItem(item->ItemId.Value);
    const int limit = std::clamp(before + ToInt(std::ceil(missing)), 0, item->ItemCount);
    const auto change = [this, id = item->Id](int count) {
      items.SetCount(id, count);
      Facts facts{.Level = Amount{after.Level, MaxLevelOf(after)}};
      if constexpr (requires { after.OffsetExp; })
        facts.OffsetExp = after.IsMaxLevel() ? Amount{1, 1} : Amount{after.OffsetExp, after.OffsetNextExp};
      return facts;
    };
    const auto dialog = co_await CustomDialog<ItemCountDialogView>::Open({*item, before, limit, change});
    if (!co_await Merge(dialog->OnClickDecision().As(true), dialog->OnClickCancel().As(false)).First()) items.SetCount(item->Id, before);
    co_await dialog->Close();
  }

  void AutoSelectMaterialItem() {
    items.ClearSelected();
    std::vector<ExpMaterialData> materials;
    for (auto& item : items.DataList()) materials.push_back({item->Id.Value, ExpOfItem(item->ItemId.Value), item->ItemCount});
    AutoMaterialSelect::CalcSelectCount(materials, static_cast<float>(GetNeedExpLevelMax(after)));
    std::vector<UserItemId> chosen;
    for (auto& one : materials) chosen.insert(chosen.end(), one.SelectCount, UserItemId(one.Id));
    items.Choose(chosen);
  }
  Task<> AutoSelectMaterialUnit() {
    const auto maxRarity = co_await AskForRarity();
    if (!maxRarity) co_return;
    units.ClearSelected();
    std::vector<ExpMaterialData> materials;
    for (auto& one : units.DataList())
      if (RarityOf(*one) <= *maxRarity && !units.FindRefusal(*one)) materials.push_back({one->Id.Value, static_cast<float>(ExpOf(*one))});
    if (KeepsOne() && !materials.empty() && std::ssize(materials) == units.ListedCount()) materials.erase(materials.begin());
    AutoMaterialSelect::CalcSelectCount(materials, static_cast<float>(GetNeedExpLevelMax(after)));
    std::vector<Id> chosen;
    for (auto& one : materials)
      if (one.SelectCount > 0) chosen.emplace_back(one.Id);
    units.Choose(chosen);
    if (chosen.empty()) OverLayText::Show(Text("GROWTH_NOTHING_TO_CHOOSE"));
  }

  ItemIconDataListSelectableModel items{this, ItemKind()};
  Data after;  // the unit with the experience of the selected materials
  int gold = 0;
  bool isGrowing = false;
};

}  // namespace Velnor
