/*
 * Runs the dialogs that edit a profile's texts and icon, up to the player's choice; saving is left
 * to the code that opens them. Both gray out the OK button while there is nothing to save and
 * explain why when it is tapped in that state. The text dialog checks each change of its input,
 * while the icon dialog rebuilds its cells after each choice.
 */
#include "home/profile_dialogs.h"

#include "common/text_manager.h"
#include "startup/start_up_dialogs.h"
#include "ui/icon_loader.h"
#include "ui/overlay_text.h"

namespace Velnor {

// ---------------------------------------------------------------- nickname and introduction

void ProfileTextDialogView::OnStart() {
  VelnorDialogViewBase::OnStart();
  input->filter = InputNameDialogView::ValidateInput;
  // Graying and the message below both come from FindError, so the button's state and the reason
  // given agree.
  input->VisibleText().Subscribe([this](const std::string& text) { okButton->SetGrayout(!FindError(text).empty()); }).AddTo(*this);
  okButton->OnClick().Subscribe([this] {
    if (okButton->IsGrayout()) OverLayText::Show(FindError(InputText()));
  }).AddTo(*this);
}

void ProfileTextDialogView::SetParameters(const ProfileTextDialogParameter& parameter) {
  // Has to come before SetText, because a change of the text may call FindError, which reads
  // shown.
  shown = parameter;
  title->text = parameter.Title;
  message->text = parameter.Message;
  note->text = parameter.Note;
  placeholder->text = parameter.Placeholder;
  input->characterLimit = parameter.MaxLength;
  input->SetText(parameter.Current);
  // The text is still the current one at this point, so there is nothing to save yet.
  okButton->SetGrayout(true);
}

// Returns the message for a text that can't be saved, or an empty string. With "Mika" as the
// current name, "" and "Mika" are errors and "Mika2" is not. Length isn't checked here, as
// characterLimit is set on the input.
std::string ProfileTextDialogView::FindError(const std::string& text) const {
  if (text.empty()) return TextManager::Format(shown.ErrorKeys + "_MIN_LENGTH", shown.MaxLength);
  if (text == shown.Current) return Text(shown.ErrorKeys + "_UNCHANGED");
  return {};
}

// ---------------------------------------------------------------- icon

class ProfileIconItemView : public TypedViewBase<std::pair<UserProfileIcon, std::pair<int, int>>> {  // icon, (current id, selected id)
 public:
  LAYOUT_OF(ViewBase, ProfileIconItemView, image, inUse, chosen);
  void OnStart() override {
    TypedViewBase::OnStart();
    object->Get<VelnorButton>()->OnClick().Subscribe([this] {
      object->GetInParents<ProfileIconChangeDialogView>()->Select(icon);
    }).AddTo(*this);
  }
  void Refresh(const std::pair<UserProfileIcon, std::pair<int, int>>& data) override {
    icon = data.first;
    // Both marks can be on the same cell, as they are right after opening.
    inUse->SetActive(icon.Id == data.second.first);
    chosen->SetActive(icon.Id == data.second.second);
    imageLoad = ProfileIconLoader::LoadProfileIcon(icon.ReferenceId, icon.CategoryId, *image);
  }

 private:
  Ref<Image> image;
  Ref<Object> inUse, chosen;
  UserProfileIcon icon;
  Subscription imageLoad;
};

void ProfileIconChangeDialogView::OnStart() {
  VelnorDialogViewBase::OnStart();
  okButton->OnClick().Subscribe([this] {
    if (okButton->IsGrayout()) OverLayText::Show(Text("PROFILE_ERROR_ICON_UNCHANGED"));
  }).AddTo(*this);
}

void ProfileIconChangeDialogView::SetParameters(const ProfileIconChangeDialogParameters& parameter) {
  shown = parameter;
  // Only the id is known here. Category and reference are filled in once Select passes a complete
  // icon.
  SelectedUserProfileIcon = {.Id = parameter.CurrentUserProfileIconId};
  ShowChoice();
}

void ProfileIconChangeDialogView::Select(const UserProfileIcon& icon) {
  SelectedUserProfileIcon = icon;
  ShowChoice();
}

// Builds all cells again, because a choice changes two of them: the one that loses the mark and
// the one that gets it.
void ProfileIconChangeDialogView::ShowChoice() {
  std::vector<std::pair<UserProfileIcon, std::pair<int, int>>> cells;
  for (auto& icon : shown.UserProfileIconList) cells.push_back({icon, {shown.CurrentUserProfileIconId, SelectedUserProfileIcon.Id}});
  scrollView->Refresh(cells);
  okButton->SetGrayout(SelectedUserProfileIcon.Id == shown.CurrentUserProfileIconId);
}

}  // namespace Velnor
