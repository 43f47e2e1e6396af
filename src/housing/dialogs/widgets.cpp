/*
 * Implements the widgets shared by the housing dialogs: a quantity selector, a button that can
 * explain its refusal, a display of two values, and a list of cards with optional tabs. The list
 * does not store its data: each redraw calls the function that the dialog has assigned to list,
 * with the current tab number. That function must therefore be set before Open. Cards report
 * clicks back to the list by their position.
 */
#include "housing/dialogs/widgets.h"

#include "common/color_type.h"
#include "common/text_manager.h"
#include "engine/base/color.h"
#include "media/sound_manager.h"
#include "ui/overlay_text.h"
#include "ui/repeat_button.h"

namespace Velnor::Vuvo2 {

void AmountChanger::OnStart() {
  ViewBase::OnStart();
  // Only the first pair spells out its type, from which the compiler deduces that of the others.
  for (const auto& [button, step] : {std::pair(addButton, 1), {add10Button, 10}, {reduceButton, -1}, {reduce10Button, -10}})
    CreateRepeatButtonObservable(button).Subscribe([this, step] { Set(*Amount + step); }).AddTo(*this);
  Amount.Subscribe([this] { Show(); }).AddTo(*this);
}

void AmountChanger::Begin(int limit) {
  // At least 1, so that the range for clamping is valid even for a limit of 0 or less.
  most = std::max(limit, 1);
  Amount.Set(1);
  // The limit may have changed while the amount stayed at 1, so the buttons are updated in any
  // case.
  Show();
}

void AmountChanger::Set(int next) {
  // A step past the end stops at the end: with a maximum of 37, 30 + 10 gives 37.
  next = std::clamp(next, 1, most);
  // Has to come before the new amount is set, since the sound depends on whether the step changes
  // anything.
  PlaySE(next == *Amount ? SEType::SeDialogClose : SEType::SeDialogOpen);
  Amount.Set(next);
}

void AmountChanger::Show() {
  amountText->text = TextManager::Format("COMMON_SET_COMMA", *Amount);
  for (auto& button : {addButton, add10Button}) button->SetGrayout(*Amount >= most);
  for (auto& button : {reduceButton, reduce10Button}) button->SetGrayout(*Amount <= 1);
}

void ShowNumber(Label& label, int number, bool isEnough) {
  label.text = TextManager::Format("COMMON_SET_COMMA", number);
  label.color = GetColor(isEnough ? ColorType::CommonWhiteText : ColorType::NumNotEnough);
}

void DecideButton::OnStart() {
  ViewBase::OnStart();
  const auto button = object->Get<VelnorButton>();
  button->ClickSound()->seType = seType;
  button->OnClick().Subscribe([this] {
    // With a reason set, a click shows it and decide is not sent, so listeners need no check of
    // their own.
    if (refusal.empty()) decide.Send();
    else OverLayText::Show(refusal);
  }).AddTo(*this);
}

void DecideButton::SetRefusal(const std::string& reason) {
  refusal = reason;
  object->Get<VelnorButton>()->SetGrayout(!reason.empty());
}

void BeforeAfterView::Show(int beforeValue, int afterValue, int limit) {
  const auto text = [limit](int value) {
    // A limit of 0 or less means that there is none, and the value stands alone.
    return limit > 0 ? TextManager::Format("COMMON_SET_COMMA_FRACTION", value, limit) : TextManager::Format("COMMON_SET_COMMA", value);
  };
  before->text = text(beforeValue);
  after->text = text(afterValue);
  after->color = GetColor(beforeValue < afterValue ? ColorType::Increase : ColorType::CommonWhiteText);
}

void HouseCard::OnStart() {
  UnitIconView::OnStart();
  const auto list = object->GetInParents<HouseCardList>();
  Button()->SetInteractable(bool(list));  // outside of a list it is only a display
  // The place is read on the click, so the card reports the position given by its latest Show.
  if (list) OnClick().Subscribe([this, list] { list->OnClick.Send(place); }).AddTo(*this);
}

void HouseCard::Show(int newPlace, const HouseCardData& data) {
  // Static, so the color texts are parsed only once.
  static const Color teal = *ReadColor("#2EC4B6"), ink = *ReadColor("#08201F"), dark = *ReadColor("#454A68"), pale = *ReadColor("#C9CCD6");
  place = newPlace;
  ShowImage(data.Kind, data.Image, image);
  if (tile) tile->SetActive(data.Kind == ImageKind::CharacterIcon);
  name->text = data.Name;
  note->text = data.Note;
  if (effect) {
    effect->object->SetActive(!data.Effect.empty());
    effect->color = data.EffectGround;
    effectText->text = data.Effect;
  }
  // Hidden without a text; the colors are set on each call, so none remain from the card's
  // previous data.
  tag->object->SetActive(!data.Tag.empty());
  tag->color = data.IsTagDark ? dark : teal;
  tagText->text = data.Tag;
  tagText->color = data.IsTagDark ? pale : ink;
  ShowMarks(data.Marks);
  status->text = data.Status;
  object->name = std::to_string(data.Id);
}

void HouseCardList::OnStart() {
  ViewBase::OnStart();
  if (tabs) tabs->OnClickTab().Subscribe([this](int index) { Choose(index); }).AddTo(*this);
}

void HouseCardList::Open() { Choose(0); }

// Starts the chosen tab at the top. Redraw alone does not ask for scrolling, so a dialog can use
// it to update marks after a tap.
void HouseCardList::Choose(int next) {
  tab = next;
  if (tabs) tabs->Select(tab);
  Redraw();
  object->Get<InfiniteScrollView>()->ScrollTo(0);
}

void HouseCardList::Redraw() {
  auto cards = list(tab);
  object->Get<EmptyListView>()->Show(cards.empty(), false);
  // Counted beforehand, because the call below moves the cards into the function that fills them
  // in. That function owns them, so it can still fill cards after Redraw has returned.
  const int count = ToInt(cards.size());
  object->Get<InfiniteScrollView>()->Show(
      count, [cards = std::move(cards)](int index, ViewBase& card) { dynamic_cast<HouseCard&>(card).Show(index, cards[index]); });
}

}  // namespace Velnor::Vuvo2
