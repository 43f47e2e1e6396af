/*
 * Gives the player two dialogs, one for a line of text and one for a profile icon. Each gets its
 * parameter struct through SetParameters and reports the answer through two click streams. The OK
 * stream lets a tap through only while the button isn't gray, and the cancel stream joins the
 * cancel button with OnClickModal. The caller then reads the answer from InputText or
 * SelectedUserProfileIcon. Nickname and introduction share one class, so whatever differs between
 * them has to come in through the parameter.
 */
#pragma once
#include "dialog/dialog.h"
#include "engine/ui/text_field.h"
#include "framework/infinite_scroll_view.h"
#include "net/records.h"
#include "ui/velnor_button.h"

// Dialogs for editing the player's profile.
namespace Velnor {

using Server::Models::UserProfileIcon;

// Text input for the nickname or the introduction. While the text is invalid, the OK button is gray and explains why.
struct ProfileTextDialogParameter {
  std::string Title, Message, Note, Placeholder;
  std::string ErrorKeys;  // key prefix of the error texts: "PROFILE_ERROR_NICKNAME"
  std::string Current;
  int MaxLength = 0;
};
class ProfileTextDialogView : public VelnorDialogViewBase<ProfileTextDialogParameter> {
 public:
  // The gray state is tested at each tap, not when the stream is made, so a stream taken early
  // still follows later changes of the text.
  Stream<> OnClickOkButton() const {
    return okButton->OnClick().Where([self = Ref(this)](auto&) { return !self->okButton->IsGrayout(); });
  }
  Stream<> OnClickCancelButton() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  // Refers to the live text of the input field, so copy it if it must stay as it was at the moment
  // of the tap.
  const std::string& InputText() const { return *input->Text(); }
  LAYOUT_OF(CustomDialogViewBase, ProfileTextDialogView, title, message, note, placeholder, input, okButton, cancelButton);
  void OnStart() override;

 protected:
  void SetParameters(const ProfileTextDialogParameter& parameter) override;

 private:
  std::string FindError(const std::string& text) const;  // error text; empty: valid
  Ref<Label> title, message, note, placeholder;
  Ref<TextField> input;
  Ref<VelnorButton> okButton, cancelButton;
  ProfileTextDialogParameter shown;
};
using ProfileNicknameChangeDialogView = ProfileTextDialogView;
using ProfileIntroductionChangeDialogView = ProfileTextDialogView;

struct ProfileIconChangeDialogParameters {
  int CurrentUserProfileIconId = 0;
  std::vector<UserProfileIcon> UserProfileIconList;
};
class ProfileIconChangeDialogView : public VelnorDialogViewBase<ProfileIconChangeDialogParameters> {
 public:
  UserProfileIcon SelectedUserProfileIcon;
  Stream<> OnClickOkButton() const {
    return okButton->OnClick().Where([self = Ref(this)](auto&) { return !self->okButton->IsGrayout(); });
  }
  Stream<> OnClickCancelButton() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  LAYOUT_OF(CustomDialogViewBase, ProfileIconChangeDialogView, scrollView, okButton, cancelButton);
  void OnStart() override;
  void Select(const UserProfileIcon& icon);

 protected:
  void SetParameters(const ProfileIconChangeDialogParameters& parameter) override;

 private:
  void ShowChoice();
  Ref<InfiniteScrollView> scrollView;
  Ref<VelnorButton> okButton, cancelButton;
  ProfileIconChangeDialogParameters shown;
};

}  // namespace Velnor
