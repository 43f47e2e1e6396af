/*
 * Offers everything that can be put into the room, one category per tab, and answers with a single
 * PlaceChoice. Each redraw of the card list calls CardsOf, which rebuilds the visible entries and
 * resident lists from the full list and the set of toggled characters. FindRefusal judges an entry
 * by these lists, both for the look of its card and for a tap. Furniture is answered at once by
 * Tap, while characters are collected until the OK button sends them.
 */
#include "common/text_manager.h"
#include "datastore/character_data_store.h"
#include "dialog/dialog.h"
#include "housing/dialogs/dialogs.h"
#include "housing/dialogs/widgets.h"
#include "ui/overlay_text.h"

namespace Velnor::Vuvo2 {

// Dialog to choose an item to place, or the residents. Tapping furniture closes the dialog; characters are selected, then confirmed.
class VuvoPlaceDialogView : public ClosableDialogViewBase<std::vector<PlaceInterior>> {
 public:
  LAYOUT_OF(ClosableDialogViewBase, VuvoPlaceDialogView, cards, okButton, selectCount);
  Stream<PlaceChoice> OnChoose() const { return choose; }
  void OnStart() override;

 protected:
  void SetParameters(const std::vector<PlaceInterior>& list) override;

 private:
  // Returns true if the character will be a resident after confirmation.
  bool IsIn(const PlaceInterior& one) const { return one.ID.IsPlaced != changed.contains(one.ID.characterId->Value); }
  const char* FindRefusal(const PlaceInterior& one) const;  // text key of the reason why it can't be chosen, or null
  std::vector<HouseCardData> CardsOf(int tab);
  HouseCardData CardOf(const PlaceInterior& one) const;
  void Tap(const PlaceInterior& one);

  Ref<HouseCardList> cards;
  Ref<VelnorButton> okButton;
  Ref<Label> selectCount;
  std::vector<PlaceInterior> list, shown;
  int shownTab = 0;
  std::set<int64_t> changed;                 // characters who move in or out; cleared when the tab changes
  std::vector<PersonId> persons, residents;  // before and after the changes; only one variant of each character can move in
  Subject<PlaceChoice> choose{this};
};

// The position in this array is the tab number passed by the card list, so the order must match
// the tab buttons. The dialog opens on tab 0, the floor.
static constexpr SubCategory tabs[] = {SubCategory::Floor,    SubCategory::Wall,  SubCategory::Ceiling,
                                       SubCategory::Outdoors, SubCategory::Theme, SubCategory::Character};

void VuvoPlaceDialogView::OnStart() {
  ClosableDialogViewBase::OnStart();
  // The cards are built from shown in the same order, so a card's place is also the index here.
  cards->OnClick.Subscribe([this](int place) { Tap(shown[place]); }).AddTo(*this);
  okButton->OnClick().Subscribe([this] {
    // IsDecided is set even if no character was toggled, which distinguishes confirming without
    // changes from closing. Each character sent still carries the IsPlaced from before, so the
    // receiver can tell moving in from moving out.
    PlaceChoice choice{.IsDecided = true};
    for (auto& one : shown)
      if (changed.contains(one.ID.characterId->Value)) choice.Characters.push_back(one);
    choose.Send(choice);
  }).AddTo(*this);
}

void VuvoPlaceDialogView::SetParameters(const std::vector<PlaceInterior>& newList) {
  list = newList;
  // No tab has this number, so the first call of CardsOf counts as a tab change and drops toggles
  // left from earlier parameters.
  shownTab = -1;
  cards->list = [this](int tab) { return CardsOf(tab); };
  cards->Open();
}

std::vector<HouseCardData> VuvoPlaceDialogView::CardsOf(int tab) {
  // A redraw of the same tab keeps the toggles; only a real change of tab discards them.
  if (std::exchange(shownTab, tab) != tab) changed.clear();
  const bool isPeople = tabs[tab] == SubCategory::Character;
  okButton->object->SetActive(isPeople);
  selectCount->object->SetActive(isPeople);
  closeButton->object->SetActive(!isPeople);
  shown.clear();
  persons.clear();
  residents.clear();
  for (auto& one : list) {
    if (one.Category != tabs[tab]) continue;
    shown.push_back(one);
    // Collects who lives here now, whereas residents collects who will live here after
    // confirmation. With A and B placed and B toggled off, persons holds A and B, residents only
    // A.
    if (isPeople && one.ID.IsPlaced) persons.push_back(one.ID.PersonId);
    if (isPeople && IsIn(one)) residents.push_back(one.ID.PersonId);
  }
  // Characters keep the order in which the model lists them.
  if (!isPeople) std::ranges::sort(shown, {}, [](auto& one) { return one.ID.MasterId; });
  selectCount->text = TextManager::Format("VUVO_PLACE_RESIDENTS", ToInt(residents.size()), VuvoUserData::MaxCharacters());
  std::vector<HouseCardData> data;
  // Needs its own loop: CardOf asks FindRefusal, which is right only once all residents have been
  // counted.
  for (auto& one : shown) data.push_back(CardOf(one));
  return data;
}

const char* VuvoPlaceDialogView::FindRefusal(const PlaceInterior& one) const {
  if (!one.ID.IsCharacter())
    return one.Amount < 1 ? "VUVO_PLACE_INTERIOR_NO_COUNT" : one.IsInteriorPlaceLimit ? "VUVO_PLACE_INTERIOR_LIMIT" : nullptr;
  // A selected character can be deselected even when the house is full, which is how room is made
  // for another.
  if (IsIn(one)) return nullptr;
  // Checked before the limit, so another variant of a resident gets this reason even in a full
  // house.
  if (std::ranges::count(residents, one.ID.PersonId)) return "VUVO_PLACE_DUPLICATED";
  return ToInt(residents.size()) >= VuvoUserData::MaxCharacters() ? "VUVO_PLACE_LIMIT" : nullptr;
}

HouseCardData VuvoPlaceDialogView::CardOf(const PlaceInterior& one) const {
  HouseCardData card{.Id = one.ID.MasterId, .Image = one.ImageFile, .Name = one.Name};
  // Cannot clash with the Selected state set below, because FindRefusal has no objection to a
  // character who is in.
  if (FindRefusal(one)) card.Marks.state = SelectableState::Unselectable;
  if (!one.ID.IsCharacter()) {
    card.Status = TextManager::Format("COMMON_COUNT", one.Amount);
    if (one.Amount < 1) card.Tag = Text("VUVO_PLACE_ALL_OUT"), card.IsTagDark = true;
    return card;
  }
  card.Id = static_cast<int>(one.ID.characterId->Value);
  card.Kind = ImageKind::CharacterIcon;
  // If the store has no such character, the name from the place list remains.
  if (const auto character = Model::GetDataStore<Model::Character::CharacterDataStore>().Get(*one.ID.characterId))
    card.Name = character->Title, card.Status = character->Name;  // both on one line would be too small to read
  if (IsIn(one)) card.Marks.state = SelectableState::Selected;
  // The tag tells the state before the changes, the selection mark the state after them. A
  // resident who is toggled off keeps the tag but loses the mark. The dark tag is for a character
  // of whom another variant lives here now.
  if (one.ID.IsPlaced) card.Tag = Text("VUVO_CHARA_SEETING");
  else if (std::ranges::count(persons, one.ID.PersonId)) card.Tag = Text("VUVO_CHARA_SETED"), card.IsTagDark = true;
  return card;
}

void VuvoPlaceDialogView::Tap(const PlaceInterior& one) {
  if (const char* reason = FindRefusal(one)) return OverLayText::Show(Text(reason));
  if (!one.ID.IsCharacter()) return choose.Send({.Interior = one, .IsDecided = true});
  const int64_t id = one.ID.characterId->Value;
  // A second tap undoes the first, so the set holds only characters whose state really differs
  // from the current one.
  if (!changed.erase(id)) changed.insert(id);
  // Must stay the last step: the redraw clears and refills shown, and the argument refers to an
  // element of it.
  cards->Redraw();
}

Task<PlaceChoice> ShowVuvoPlaceDialog(Ref<VuvoModel> model) {
  co_return co_await CustomDialog<VuvoPlaceDialogView>::Ask(model->UserData.CreatePlaceList(), [](VuvoPlaceDialogView& view) {
    // Closing answers with a default PlaceChoice, whose IsDecided is false.
    return Merge(view.OnChoose(), view.OnClickClose().As(PlaceChoice()));
  });
}

}  // namespace Velnor::Vuvo2
