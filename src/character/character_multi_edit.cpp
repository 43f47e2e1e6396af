/*
 * Lets the player choose many characters in a grid and then lock, favorite or sell them. Toggle
 * starts or ends a mode, Mark previews the outcome on the cards, and Finish saves locks and
 * favorites in one request. The choice lives in the list given to Bind, which must come before the
 * other calls and whose list must outlive this view.
 */
#include "character/character_multi_edit.h"

#include "character/character_grid.h"
#include "common/text_manager.h"
#include "datastore/character_data_store.h"
#include "ui/overlay_text.h"

namespace Velnor {

void CharacterMultiEditView::Bind(CharacterList& characters) {
  list = &characters;
  list->SelectableCount = std::numeric_limits<int>::max();
  lockMultiButton->OnClick().Subscribe([this] { Toggle(MultiEdit::Lock); }).AddTo(*this);
  favoriteMultiButton->OnClick().Subscribe([this] { Toggle(MultiEdit::Favorite); }).AddTo(*this);
  sellMultiButton->OnClick().Subscribe([this] { Toggle(MultiEdit::Sell); }).AddTo(*this);
  // Mark would flip the freshly saved state back if the choice were still there when the new
  // characters arrive.
  Model::GetDataStore<Model::Character::CharacterDataStore>().Characters
      .Subscribe([this] { if (isSaving) list->Choose({}); })  // what was chosen is true now
      .AddTo(*this);
}

void CharacterMultiEditView::Mark(const CharacterData& character, CharacterMarks& marks) const {
  const bool isChosen = list->IsSelected(character.Id);
  // A chosen card shows the opposite of its stored state: locked and chosen appears unlocked.
  // `marks` must therefore hold the stored state beforehand.
  if (*Mode == MultiEdit::Lock) marks.isLocked ^= isChosen;
  if (*Mode == MultiEdit::Favorite) marks.isFavorite ^= isChosen;
  // Outside Sell, the flipped lock or heart is the sign of a choice, so the usual selection mark
  // is removed.
  if (*Mode != MultiEdit::Sell) marks.state = SelectableState::NotSelected;
}

void CharacterMultiEditView::Toggle(MultiEdit next) {
  if (*Mode == next) return Finish().Forget();
  // Lock and Favorite must be ended with their own button, but Sell gives way to another mode at
  // once, and Set drops its choice.
  if (*Mode == MultiEdit::Lock) return OverLayText::Show(Text("CHARACTER_SELECT_LIST_MULTI_LOCK_ERROR"));
  if (*Mode == MultiEdit::Favorite) return OverLayText::Show(Text("CHARACTER_SELECT_LIST_MULTI_FAVORITE_ERROR"));
  Set(next);
}

void CharacterMultiEditView::Set(MultiEdit next) {
  Mode.Set(next);
  list->Choose({});
  for (auto& [button, its] : {std::pair(lockMultiButton, MultiEdit::Lock), {favoriteMultiButton, MultiEdit::Favorite},
                              {sellMultiButton, MultiEdit::Sell}}) {
    const bool isOff = next != MultiEdit::None && next != its;
    button->SetGrayout(isOff);
    button->object->Find("icon")->Get<Image>()->tint = isOff ? Color(0.4f, 0.4f, 0.45f) : Color();
    button->object->Find("lit")->SetActive(next == its);
  }
}

Task<> CharacterMultiEditView::Finish() {
  // A copy, because the subscription in Bind may empty the list while the request is under way.
  const auto ids = list->SelectedList();
  isSaving = true;
  if (*Mode == MultiEdit::Lock) co_await model->RequestToggleLocked(ids);
  if (*Mode == MultiEdit::Favorite) co_await model->RequestToggleFavorite(ids);
  isSaving = false;
  // Sell comes here without a request, so ending it this way sells nothing.
  Set(MultiEdit::None);
}

}  // namespace Velnor
