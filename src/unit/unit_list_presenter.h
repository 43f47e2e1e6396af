#pragma once
#include "common/scene_name.h"
#include "core/presented_scene.h"
#include "dialog/character_dialogs.h"
#include "dialog/list_bar.h"
#include "dialog/purchase_dialogs.h"
#include "ui/overlay_text.h"
#include "unit/unit_list_view.h"

namespace Velnor {

// Next expansion of an inventory. The price is in rubies or crystals, all other values in slots.
struct Expansion {
  int price, count;
  int added, maxAdded;  // total of all previous expansions, and its maximum
};

// Inventory screen: all units of one kind, several of which can be locked, marked as favorites, or sold together.
//
// `Unit` contains what is specific to the kind: Data, the Store that contains it, its Grid, the Network model for requests, etc. See
// CharacterUnit and StillUnit.
template <class Unit>
class UnitListPresenter : public ScreenPresenter {
 public:
  using Data = typename Unit::Data;
  using Id = decltype(IdOf(std::declval<const Data&>()));

  Ref<typename Unit::Network> model;
  Ref<typename Unit::Grid> grid;
  Ref<SortFilterButtonsView> bar;
  Ref<UnitListView> view;
  bool isSelling = false;  // the screen only serves to sell units
  LAYOUT_FIELDS(ScreenPresenter, model, grid, bar, view, isSelling)

 protected:
  virtual void Look(const Data& unit) { Unit::Look(unit.Id).Forget(); }  // opens the details, on a long press
  virtual void Open(const Data& unit) { Look(unit); }                    // on a tap

  static typename Unit::Store& Store() { return Model::GetDataStore<typename Unit::Store>(); }

  void Initialize() override {
    view->words = &Unit::listWords;
    list.SelectableCount = std::numeric_limits<int>::max();
    if (!isSelling) list.rank = [](auto& unit) { return unit.IsFavorite ? 0 : 1; };
    bar->Bind(list, isSelling ? Unit::saleListName : Unit::listName);
    Store().All().Subscribe([this](auto& all) {
      if (isSaving) list.ClearSelected();  // applied: units that stay selected would be shown with the opposite flag
      list.SetUnits(all);
    }).AddTo(*this);
    grid->decorate = [this](const Data& unit, typename Unit::Grid::Marks& marks) { Mark(unit, marks); };
    grid->Bind(list);
    grid->OnClick().Subscribe([this](auto& unit) { Tap(*unit); }).AddTo(*this);
    grid->OnLongPress().Subscribe([this](auto& unit) { Look(*unit); }).AddTo(*this);
    list.OnChange().Subscribe([this] { if (*view->Mode == MultiEditMode::Sell) ShowChoice(); }).AddTo(*this);

    CombineLatest(Store().All().WithoutValue(), Unit::CountMax())
        .Subscribe([this] { view->SetInventoryNum(ToInt(Store().All()->size()), *Unit::CountMax()); })
        .AddTo(*this);
    view->Mode.Subscribe([this, covered = 0.0f](MultiEditMode mode) mutable {
      // The list ends above the footer for sales.
      const float foot = mode == MultiEditMode::Sell ? view->sellBar->Size().y : 0, change = foot - std::exchange(covered, foot);
      auto& place = grid->object->transform;
      place.size.y -= change;
      place.position.y += change * (1 - place.pivot.y);
      list.refusals = mode == MultiEditMode::Sell ? Unit::Unsellable() : std::vector<Refusal<Data>>();
      list.ClearSelected();
    }).AddTo(*this);
    view->OnFinish().Subscribe([this] { Finish().Forget(); }).AddTo(*this);
    view->inventoryPlusButton->OnClick().Subscribe([this] { ShowInventoryExpansionDialog().Forget(); }).AddTo(*this);
    view->sellSettingButton->OnClick().Subscribe([this] { ShowConditionMatchSelectDialog().Forget(); }).AddTo(*this);
    view->sellExecuteButton->OnClick().Subscribe([this] { Sell().Forget(); }).AddTo(*this);
    if (isSelling) view->usual = MultiEditMode::Sell;
    view->EndEdit();
  }
  Task<> Enter() override {
    grid->Enter();
    co_return;
  }
  Task<> Exit(SceneName) override {
    if (!NetworkModelBase::IsReturningToTitle()) co_await Finish();
    Store().ClearNewIds();  // visible cards keep their badges until they are refreshed
  }

  virtual void Mark(const Data& unit, typename Unit::Grid::Marks& marks) {
    view->Mark(marks, list.IsSelected(unit.Id));
    if (*view->Mode == MultiEditMode::None) marks.IsNew = std::ranges::count(*Store().NewIds(), unit.Id);
  }

  DataListSelectableModel<Data> list{this, Unit::Kind()};

 private:
  void Tap(const Data& unit) {
    if (*view->Mode == MultiEditMode::None) return Open(unit);
    if (const auto* refusal = list.FindRefusal(unit)) model->Explain(*refusal, unit.Id);
    else list.ToggleSelect(unit);
  }
  Task<> Finish() {
    const MultiEditMode mode = *view->Mode;
    isSaving = true;
    const Subscription end([this] { isSaving = false; });
    if (mode == MultiEditMode::Lock) co_await model->RequestToggleLocked(list.SelectedList());
    if (mode == MultiEditMode::Favorite) co_await model->RequestToggleFavorite(list.SelectedList());
    view->EndEdit();
  }

  int Gold() const {
    int sum = 0;
    for (auto id : list.SelectedList())
      if (const auto unit = Store().Get(id)) sum += Unit::SellPrice(*unit);
    return sum;
  }
  void ShowChoice() {
    view->SetSelectedCount(ToInt(list.SelectedList().size()));
    view->SetSellMoney(Gold());
  }

  Task<> ShowInventoryExpansionDialog() {
    const Expansion next = Unit::NextExpansion();
    if (next.added >= next.maxAdded) {
      OverLayText::Show(Text("INVENTORY_EXPANSION_ERROR_COUNT_MAX"));
      co_return;
    }
    if (co_await ConfirmPurchase(InventoryExpansionDialogParameter{next.price, next.count, *Unit::CountMax()}))
      co_await model->RequestInventoryExpansion();
  }
  Task<> ShowConditionMatchSelectDialog() {
    const auto maxRarity = co_await AskForRarity();
    if (!maxRarity) co_return;
    std::vector<Id> ids;
    if (isSelling) ids = list.SelectedList();  // the sale screen adds to the current selection
    for (auto& unit : list.DataList())
      if (RarityOf(*unit) <= *maxRarity && !list.FindRefusal(*unit) && !std::ranges::count(ids, unit->Id)) ids.push_back(unit->Id);
    list.Choose(ids);
  }
  Task<> Sell() {
    const auto ids = list.SelectedList();
    if (ids.empty()) {
      OverLayText::Show(Text(Unit::listWords.noneSelected));
      co_return;
    }
    const bool isPrecious = std::ranges::any_of(ids, [](auto id) { return Unit::NeedsConfirmation(*Store().Get(id)); });
    if (isPrecious && !co_await Unit::ConfirmSale()) co_return;
    const auto cards = grid->CopyCards(ids);
    FadeAway(cards, co_await model->Sell(ids, Gold()) ? 0.2f : 0);
    view->EndEdit();
  }

  bool isSaving = false;
};

}  // namespace Velnor
