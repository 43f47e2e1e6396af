#pragma once
#include "engine/draw/canvas.h"
#include "engine/scene/template.h"
#include "engine/text/label.h"
#include "framework/infinite_scroll_view.h"
#include "ui/grid/data_list.h"
#include "ui/icon_loader.h"
#include "ui/velnor_button.h"

namespace Velnor {

using namespace Orsik;

// State and decorations of a unit's card.
struct UnitMarks {
  SelectableState state = SelectableState::NotSelected;
  const char* UnselectableText = nullptr;  // text key, shown if the unit can't be selected
  int order = 0;                           // index of the sort order, whose value the card shows
  bool isLocked = false, isFavorite = false, IsNew = false;
  SEType sound = SEType::SeOk;  // played on a tap
};

// Common part of all cards. Cards are reused while scrolling, so Show() must set everything that is visible.
class UnitIconView : public ViewBase {
 public:
  Ref<Label> status, reason;
  Ref<Object> lock, heart, veil, chosen, badge;  // veil: dims unselectable units; chosen: selection frame; lock and heart: null on items
  LAYOUT_FIELDS(ViewBase, status, reason, lock, heart, veil, chosen, badge)

  Ref<VelnorButton> Button() const { return object->Get<VelnorButton>(); }
  Stream<> OnClick() const { return Button()->OnShortClick(); }
  Stream<> OnLongPress() const { return Button()->OnLongPress(); }

 protected:
  void ShowMarks(const UnitMarks& marks);
  void ShowImage(ImageKind kind, const std::string& image, const Ref<Image>& place);  // loaded only if `image` has changed

 private:
  std::string shownImage;
  Subscription imageLoad;
};

// Card for one kind of units, with the unit that it shows.
template <class Kind, class MarksOfKind = UnitMarks>
class UnitIconViewBase : public UnitIconView {
 public:
  using Data = Kind;
  using Unit = std::shared_ptr<const Kind>;
  using Marks = MarksOfKind;
  const Unit& Shown() const { return unit; }

 protected:
  Unit unit;
};

// Fades in the first cards, one after another.
void EnterCards(const std::vector<Ref<Object>>& cards);
void FadeAway(const std::vector<Ref<Object>>& cards, float seconds);  // destroys them at the end

// Placeholder for an empty list. If a filter is active, its button resets it.
class EmptyListView : public ViewBase {
 public:
  Ref<Object> noContents;
  Ref<VelnorButton> resetButton;
  LAYOUT_OF(ViewBase, EmptyListView, noContents, resetButton);
  void Show(bool isEmpty, bool isFiltered);
};

// Grid of the units in a DataListSelectableModel. `Icon` is the view of a card, and defines the types of units and marks.
template <class Icon>
class GridScrollViewBase : public ViewBase {
 public:
  using Unit = typename Icon::Unit;
  using Data = typename Icon::Data;
  using Marks = typename Icon::Marks;
  using List = DataListSelectableModel<Data>;

  // Lets the screen change the marks of a card. The selection state and the reason for a refusal are already set.
  std::function<void(const Data&, Marks&)> decorate;
  Stream<Unit> OnClick() const { return click; }
  Stream<Unit> OnLongPress() const { return longPress; }

  // Sets the list to show. The grid redraws whenever it changes.
  void Bind(List& units) {
    list = &units;
    cards = object->Get<InfiniteScrollView>();
    cards->OnInstantiateItem
        .Subscribe([this](const Ref<Object>& card) {
          const auto view = card->Get<Icon>();
          view->OnClick().Subscribe([=, this] { click.Send(view->Shown()); }).AddTo(*view);
          view->OnLongPress().Subscribe([=, this] { longPress.Send(view->Shown()); }).AddTo(*view);
        })
        .AddTo(*this);
    empty = object->Get<EmptyListView>();
    empty->resetButton->OnClick().Subscribe([this] { list->listAll(); }).AddTo(*this);
    list->OnChange().Subscribe([this] { Redraw(); }).AddTo(*this);
    Redraw();
  }

  void Redraw() {
    empty->Show(list->DataList().empty(), list->settings.filter != 0);
    cards->Show(ToInt(list->DataList().size()), [this](int place, ViewBase& card) {
      const Unit& unit = list->DataList()[place];
      dynamic_cast<Icon&>(card).Show(unit, MarksOf(*unit));
    });
    // A new order or filter starts at the top; all other changes keep the position.
    if (std::exchange(shown, list->settings) != shown) cards->ScrollTo(0);
  }

  void ScrollTo(typename List::Id id) {
    const auto& units = list->DataList();
    const auto found = std::ranges::find(units, id, [](auto& unit) { return IdOf(*unit); });
    if (found != units.end()) cards->ScrollTo(ToInt(found - units.begin()));
  }
  void Enter() { EnterCards(cards->Items()); }

  // Copies the visible cards of these units on top of them, so that the copies can fade out while the list closes the gaps.
  std::vector<Ref<Object>> CopyCards(const std::vector<typename List::Id>& ids) {
    std::vector<Ref<Object>> copies;
    for (auto& card : cards->Items()) {
      const Unit unit = card->IsActive() ? card->Get<Icon>()->Shown() : nullptr;
      if (!unit || !std::ranges::count(ids, IdOf(*unit))) continue;
      Object& copy = Copy(*card, card->Parent());
      copy.transform = card->transform;
      copy.SetActive(true);
      copy.Get<Icon>()->Show(unit, MarksOf(*unit));
      copies.push_back(&copy);
    }
    return copies;
  }

 private:
  Marks MarksOf(const Data& unit) const {
    Marks marks;
    marks.state = list->StateOf(unit);
    marks.order = list->settings.order;
    if (const auto* refusal = list->FindRefusal(unit)) marks.UnselectableText = refusal->UnselectableIconText;
    if constexpr (requires { unit.IsLocked; }) marks.isLocked = unit.IsLocked, marks.isFavorite = unit.IsFavorite;
    if (decorate) decorate(unit, marks);
    return marks;
  }

  Ref<InfiniteScrollView> cards;
  Ref<EmptyListView> empty;
  List* list = nullptr;
  ListSettings shown;
  Subject<Unit> click{this}, longPress{this};
};

}  // namespace Velnor
