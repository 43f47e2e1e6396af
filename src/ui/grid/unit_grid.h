#pragma once
#include "engine/draw/canvas.h"
#include "engine/text/label.h"
#include "framework/infinite_scroll_view.h"
#include "ui/grid/data_list.h"
#include "ui/velnor_button.h"

namespace Velnor {

using namespace Orsik;

// What a list says of any unit on its card.
struct UnitMarks {
  SelectableState state = SelectableState::NotSelected;
  const char* refusal = nullptr;  // the key of the word on one that can't be chosen
  int order = 0;                  // what the list is ordered by stands on the card
  bool isLocked = false, isFavorite = false, isNew = false;
};

// What is alike on the cards of characters, stills and items. They are used again and again, so each Show sets all that there is to see.
class UnitIconView : public ViewBase {
 public:
  Ref<Label> status, reason;
  Ref<Object> lock, heart, veil, chosen, badge;  // an item has neither lock nor heart
  LAYOUT_FIELDS(ViewBase, status, reason, lock, heart, veil, chosen, badge)

  Ref<VelnorButton> Button() const { return object->Get<VelnorButton>(); }
  Stream<> OnClick() const { return Button()->OnShortClick(); }
  Stream<> OnLongPress() const { return Button()->OnLongPress(); }

 protected:
  void ShowMarks(const UnitMarks& marks);
};

// The first cards come one after another.
void EnterCards(const std::vector<Ref<Object>>& cards);

// The units of a list on their cards, as many as fit. The icon knows what it shows, and with which marks.
template <class Icon>
class UnitGridView : public ViewBase {
 public:
  using Unit = typename Icon::Unit;
  using Data = typename Icon::Data;
  using List = DataListSelectableModel<Data>;
  Ref<Object> noContents;  // stands there when nothing is listed
  LAYOUT_FIELDS(ViewBase, noContents)

  // What the screen has to say of each. The list itself says what is chosen and what can't be.
  std::function<void(const Data&, typename Icon::Marks&)> decorate;
  Stream<Unit> OnClick() const { return click; }
  Stream<Unit> OnLongPress() const { return longPress; }

  void Bind(List& units) {  // and shows whatever happens to it
    list = &units;
    cards = object->Get<InfiniteScrollView>();
    cards->OnInstantiateItem
        .Subscribe([this](const Ref<Object>& card) {
          const auto view = card->Get<Icon>();
          view->OnClick().Subscribe([=, this] { click.Send(view->Shown()); }).AddTo(*view);
          view->OnLongPress().Subscribe([=, this] { longPress.Send(view->Shown()); }).AddTo(*view);
        })
        .AddTo(*this);
    list->OnChange().Subscribe([this] { Redraw(); }).AddTo(*this);
    Redraw();
  }

  void Redraw() {
    if (noContents) noContents->SetActive(list->DataList().empty());
    cards->Show(ToInt(list->DataList().size()), [this](int place, ViewBase& card) {
      const Unit& unit = list->DataList()[place];
      typename Icon::Marks marks;
      marks.state = list->StateOf(*unit);
      marks.order = list->settings.order;
      if (const auto* refusal = list->WhyNot(*unit)) marks.refusal = refusal->label;
      if constexpr (requires { unit->IsLocked; }) marks.isLocked = unit->IsLocked, marks.isFavorite = unit->IsFavorite;
      if (decorate) decorate(*unit, marks);
      dynamic_cast<Icon&>(card).Show(unit, marks);
    });
    // A new order begins at its beginning; everything else leaves the cards where they are.
    if (std::exchange(shown, list->settings) != shown) cards->ScrollTo(0);
  }

  void ScrollTo(decltype(Data::Id) id) {
    const auto& units = list->DataList();
    const auto found = std::ranges::find(units, id, [](auto& unit) { return unit->Id; });
    if (found != units.end()) cards->ScrollTo(ToInt(found - units.begin()));
  }
  void Enter() { EnterCards(cards->Items()); }

 private:
  Ref<InfiniteScrollView> cards;
  List* list = nullptr;
  ListSettings shown;
  Subject<Unit> click{this}, longPress{this};
};

}  // namespace Velnor
