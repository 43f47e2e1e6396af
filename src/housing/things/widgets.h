#pragma once
#include "ui/grid/unit_grid.h"
#include "ui/tabs.h"

// What the windows of the house share.
namespace Velnor::Vuvo2 {

// How many: one or ten more or less, and on for as long as a button is held. What goes no further says so with its sound.
class AmountChanger : public ViewBase {
 public:
  Observable<int> Amount{this, 1};
  void Begin(int most);  // at one, which is there even when no more can be had
  LAYOUT_OF(ViewBase, AmountChanger, addButton, add10Button, reduceButton, reduce10Button, amountText);
  void OnStart() override;

 private:
  void Set(int next);
  void Show();
  Ref<VelnorButton> addButton, add10Button, reduceButton, reduce10Button;
  Ref<Label> amountText;
  int most = 1;
};

// The window waits behind the next one. Its dark ground stays, so that the room doesn't flash up between them.
template <class T>
Task<T> WaitBehind(Ref<Object> window, Task<T> next) {
  const Ref<Object> panel = window->Find("panel");
  panel->SetActive(false);
  const Subscription back([panel] {
    if (panel) panel->SetActive(true);
  });
  co_return co_await std::move(next);
}

// A number that stands for what is needed, or for what one has of it.
void ShowNumber(Label& label, int number, bool isEnough);

// Stands on the button that decides. While something is in the way the button is grey, and a tap says what it is.
class DecideButton : public ViewBase {
 public:
  void SetRefusal(const std::string& reason);  // none: it may be pressed
  Stream<> OnDecide() const { return decide; }
  LAYOUT_OF(ViewBase, DecideButton, seType);
  void OnStart() override;

 private:
  SEType seType = SEType::SeOk;
  std::string refusal;
  Subject<> decide{this};
};

// A number as it is and as it will be: what rises stands out.
class BeforeAfterView : public ViewBase {
 public:
  void SetTitle(const std::string& text) { title->text = text; }
  void Show(int beforeValue, int afterValue, int limit = 0);  // with a limit, both are parts of it
  LAYOUT_OF(ViewBase, BeforeAfterView, title, before, after);

 private:
  Ref<Label> title, before, after;
};

// What a card says, of a thing, somebody or a present.
struct HouseCardData {
  int Id = 0;  // names the card, for scripts
  PictureKind Kind = PictureKind::InteriorIcon;
  std::string Image, Name, Status, Note;  // Note: small, on the right
  std::string Effect;                     // of furniture, on a ground of its colour
  Color EffectGround;
  std::string Tag;                        // over its picture
  bool IsTagDark = false;                 // it speaks of what can't be done
  UnitMarks Marks;
};
class HouseCard : public UnitIconView {
 public:
  LAYOUT_OF(UnitIconView, HouseCard, picture, tile, name, note, effect, effectText, tag, tagText);
  void Show(int place, const HouseCardData& data);
  void OnStart() override;

 private:
  Ref<Image> picture, effect, tag;
  Ref<Object> tile;  // behind people, who end at its edges
  Ref<Label> name, note, effectText, tagText;
  int place = 0;
};

// Stands on a grid of such cards, perhaps with tabs above it.
//   cards->list = [this](int tab) { return ...; };
//   cards->Open();
class HouseCardList : public ViewBase {
 public:
  std::function<std::vector<HouseCardData>(int tab)> list;
  Subject<int> OnClick{this};  // which card of the list

  void Open();    // at the first tab, from its beginning
  void Redraw();  // what has changed since, wherever one is
  LAYOUT_OF(ViewBase, HouseCardList, tabs);
  void OnStart() override;

 private:
  void Choose(int next);
  Ref<TabButtonGroup> tabs;
  int tab = 0;
};

}  // namespace Velnor::Vuvo2
