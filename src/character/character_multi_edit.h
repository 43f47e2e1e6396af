#pragma once
#include "character/character_kind.h"
#include "character/character_network_model.h"
#include "ui/velnor_button.h"

namespace Velnor {

struct CharacterMarks;
NAMED_ENUM(MultiEdit, None, Lock, Favorite, Sell)

// The buttons that turn the locks or the hearts of many characters at once, beside any grid of them. Each begins its edit and ends it;
// what is chosen meanwhile has been turned, and is saved in one call. Saying goodbye is up to the screen.
class CharacterMultiEditView : public ViewBase {
 public:
  Ref<CharacterNetworkModel> model;
  Ref<VelnorButton> lockMultiButton, favoriteMultiButton, sellMultiButton;
  LAYOUT_OF(ViewBase, CharacterMultiEditView, model, lockMultiButton, favoriteMultiButton, sellMultiButton);

  Observable<MultiEdit> Mode{this, MultiEdit::None};

  void Bind(CharacterList& characters);  // before the list hears of the player's characters
  void Mark(const CharacterData& character, CharacterMarks& marks) const;
  void Set(MultiEdit next);  // nobody is chosen then
  Task<> Finish();           // saves first

 private:
  void Toggle(MultiEdit next);

  CharacterList* list = nullptr;
  bool isSaving = false;
};

}  // namespace Velnor
