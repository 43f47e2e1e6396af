/*
 * Puts the character detail view into a dialog: the id passed to ShowWindow becomes the dialog's
 * parameter and is shown by the embedded view.
 */
#include "character/character_detail_window.h"

#include "character/character_detail_view.h"
#include "dialog/dialog.h"
#include "media/sound_manager.h"

namespace Velnor {

class CharacterDetailWindowView : public VelnorDialogViewBase<UserCharacterId> {
 public:
  Ref<CharacterDetailView> detail;
  Ref<VelnorButton> closeButton;
  LAYOUT_OF(CustomDialogViewBase, CharacterDetailWindowView, detail, closeButton);
  // Merged so that the button and OnClickModal() both count as closing.
  Stream<> OnClickClose() const { return Merge(closeButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const UserCharacterId& id) override { detail->Show(id); }
};

Task<> CharacterDetailWindowPresenter::ShowWindow(UserCharacterId id) {
  PlaySE(SEType::SeDialogOpen);
  co_await CustomDialog<CharacterDetailWindowView>::Show(id);
}

}  // namespace Velnor
