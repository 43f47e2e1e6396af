#pragma once
#include "ui/grid/unit_grid.h"
#include "ui/tabs.h"

// Widgets shared by the housing dialogs.
namespace Velnor::Vuvo2 {

// Quantity selector: buttons for 1 and 10 more or less, which repeat while held. At the limits they play another sound.
class AmountChanger : public ViewBase {
 public:
  Observable<int> Amount{this, 1};
  void Begin(int most);  // resets to 1, which is selectable even if `most` is 0
  LAYOUT_OF(ViewBase, AmountChanger, addButton, add10Button, reduceButton, reduce10Button, amountText);
  void OnStart() override;

 private:
  void Set(int next);
  void Show();
  Ref<VelnorButton> addButton, add10Button, reduceButton, reduce10Button;
  Ref<Label> amountText;
  int most = 1;
};

// Hides the window's panel until `next` is finished. The dark background stays, so that the room doesn't flash between the two windows.
template <class T>
Task<T> WaitBehind(Ref<Object> window, Task<T> next) {
  const Ref<Object> panel = window->Find("panel");
  panel->SetActive(false);
  const Subscription back([panel] {
    if (panel) panel->SetActive(true);
  });
  co_return co_await std::move(next);
}

// Shows a required or an owned amount, in a warning color if it isn't enough.
void ShowNumber(Label& label, int number, bool isEnough);

// Component of a confirm button. While the action isn't possible, the button is grayed out and a tap shows the reason.
class DecideButton : public ViewBase {
 public:
  void SetRefusal(const std::string& reason);  // reason why the action isn't possible; empty: it is
  Stream<> OnDecide() const { return decide; }
  LAYOUT_OF(ViewBase, DecideButton, seType);
  void OnStart() override;

 private:
  SEType seType = SEType::SeOk;
  std::string refusal;
  Subject<> decide{this};
};

// Value before and after a change; an increase is highlighted.
class BeforeAfterView : public ViewBase {
 public:
  void SetTitle(const std::string& text) { title->text = text; }
  void Show(int beforeValue, int afterValue, int limit = 0);  // with a limit, both are shown as fractions of it
  LAYOUT_OF(ViewBase, BeforeAfterView, title, before, after);

 private:
  Ref<Label> title, before, after;
};

// Content of a card for furniture, a character or a gift.
struct HouseCardData {
  int Id = 0;  // also the object's name, for test scripts
  ImageKind Kind = ImageKind::InteriorIcon;
  std::string Image, Name, Status, Note;  // Note: small text on the right
  std::string Effect;                     // stat bonus of furniture, on a background of EffectGround
  Color EffectGround;
  std::string Tag;         // label over the image
  bool IsTagDark = false;  // for labels that state a restriction
  UnitMarks Marks;
};
class HouseCard : public UnitIconView {
 public:
  LAYOUT_OF(UnitIconView, HouseCard, image, tile, name, note, effect, effectText, tag, tagText);
  void Show(int place, const HouseCardData& data);
  void OnStart() override;

 private:
  Ref<Image> image, effect, tag;
  Ref<Object> tile;  // background of characters, whose images are cropped at its edges
  Ref<Label> name, note, effectText, tagText;
  int place = 0;
};

// Grid of HouseCards, with optional tabs above it:
//   cards->list = [this](int tab) { return ...; };
//   cards->Open();
class HouseCardList : public ViewBase {
 public:
  std::function<std::vector<HouseCardData>(int tab)> list;
  Subject<int> OnClick{this};  // index of the card

  void Open();    // shows the first tab, scrolled to the top
  void Redraw();  // updates the cards; tab and scroll position stay
  LAYOUT_OF(ViewBase, HouseCardList, tabs);
  void OnStart() override;

 private:
  void Choose(int next);
  Ref<TabButtonGroup> tabs;
  int tab = 0;
};

}  // namespace Velnor::Vuvo2
