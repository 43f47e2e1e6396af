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

// What a list says of any unit on its card.
struct UnitMarks {
  SelectableState state = SelectableState::NotSelected;
  const char* UnselectableText = nullptr;  // the key of the word on one that can't be chosen
  int order = 0;                           // what the list is ordered by stands on the card
  bool isLocked = false, isFavorite = false, IsNew = false;
  SEType sound = SEType::SeOk;  // of a tap
};

// What is alike on all cards. They are used again and again, so each Show sets all that there is to see.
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
  void ShowPicture(PictureKind kind, const std::string& image, const Ref<Image>& place);  // loaded when it is another one

 private:
  std::string shownImage;
  Subscription picture;
};

// The card of one kind of units. It knows which one it shows.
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

// The first cards come one after another.
void EnterCards(const std::vector<Ref<Object>>& cards);
void FadeAway(const std::vector<Ref<Object>>& cards, float seconds);  // for good

// Stands where nothing is listed. When that is the filter's doing, it offers to list all again.
class EmptyListView : public ViewBase {
 public:
  Ref<Object> noContents;
  Ref<VelnorButton> resetButton;
  LAYOUT_OF(ViewBase, EmptyListView, noContents, resetButton);
  void Show(bool isEmpty, bool isFiltered);
};

// The units of a list on their cards, as many as fit. The icon knows what it shows, and with which marks.
template <class Icon>
class GridScrollViewBase : public ViewBase {
 public:
  using Unit = typename Icon::Unit;
  using Data = typename Icon::Data;
  using Marks = typename Icon::Marks;
  using List = DataListSelectableModel<Data>;

  // What the screen has to say of each. The list itself says what is chosen and what can't be.
  std::function<void(const Data&, Marks&)> decorate;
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
    // A new order begins at its beginning; everything else leaves the cards where they are.
    if (std::exchange(shown, list->settings) != shown) cards->ScrollTo(0);
  }

  void ScrollTo(typename List::Id id) {
    const auto& units = list->DataList();
    const auto found = std::ranges::find(units, id, [](auto& unit) { return IdOf(*unit); });
    if (found != units.end()) cards->ScrollTo(ToInt(found - units.begin()));
  }
  void Enter() { EnterCards(cards->Items()); }

  // Copies of those in sight, over the cards themselves: there they can fade while the list closes up.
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
    if (const auto* refusal = list->WhyNot(unit)) marks.UnselectableText = refusal->UnselectableIconText;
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
