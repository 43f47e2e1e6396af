#pragma once
#include "dialog/dialog.h"
#include "engine/ui/text_field.h"
#include "ui/velnor_button.h"

// Dialogs of the startup screens. They only report which button was clicked; the caller reacts to it.
namespace Velnor {

struct MaintenanceDialogParameter {
  std::string Description, Message;
};
class MaintenanceDialogView : public ClosableDialogViewBase<MaintenanceDialogParameter> {
 public:
  Stream<> OnClickNotice() const { return noticeButton->OnClick(); }
  LAYOUT_OF(ClosableDialogViewBase, MaintenanceDialogView, description, message, noticeButton);

 protected:
  void SetParameters(const MaintenanceDialogParameter& parameter) override;

 private:
  Ref<Label> description, message;
  Ref<VelnorButton> noticeButton;
};

struct StoreUpdateDialogParameter {
  std::string Message;
};
// Its button opens the store. It is then disabled until the player returns.
class StoreUpdateDialogView : public VelnorDialogViewBase<StoreUpdateDialogParameter> {
 public:
  Stream<> OnClickOk() const { return okButton->OnClick(); }
  Stream<> OnClickClose() const { return OnClickModal(); }
  LAYOUT_OF(CustomDialogViewBase, StoreUpdateDialogView, message, okButton);
  void OnStart() override;

 protected:
  void SetParameters(const StoreUpdateDialogParameter& parameter) override { message->text = parameter.Message; }

 private:
  void SetOkEnabled(bool value);
  Ref<Label> message;
  Ref<VelnorButton> okButton;
};

struct PrivacyPolicyDialogParameter {};
class PrivacyPolicyDialogView : public VelnorDialogViewBase<PrivacyPolicyDialogParameter> {
 public:
  Stream<> OnClickService() const { return serviceButton->OnClick(); }
  Stream<> OnClickPrivacy() const { return privacyButton->OnClick(); }
  Stream<> OnClickDisagree() const { return Merge(disagreeButton->OnClick(), OnClickModal()); }
  Stream<> OnClickAgree() const { return agreeButton->OnClick(); }
  LAYOUT_OF(CustomDialogViewBase, PrivacyPolicyDialogView, serviceButton, privacyButton, disagreeButton, agreeButton);

 protected:
  void SetParameters(const PrivacyPolicyDialogParameter&) override {}

 private:
  Ref<VelnorButton> serviceButton, privacyButton, disagreeButton, agreeButton;
};

struct AccountStopDialogParameter {};
class AccountStopDialogView : public VelnorDialogViewBase<AccountStopDialogParameter> {
 public:
  Stream<> OnClickInquiryButton() const { return inquiryButton->OnClick(); }
  LAYOUT_OF(CustomDialogViewBase, AccountStopDialogView, inquiryButton);

 protected:
  void SetParameters(const AccountStopDialogParameter&) override {}

 private:
  Ref<VelnorButton> inquiryButton;
};

// Asks a new player whether to play the battle tutorial.
struct TutorialQuestionDialogParameter {};
class TutorialQuestionDialogView : public VelnorDialogViewBase<TutorialQuestionDialogParameter> {
 public:
  Task<bool> Answer() const { return Merge(positiveButton->OnClick().As(true), negativeButton->OnClick().As(false)).First(); }
  LAYOUT_OF(CustomDialogViewBase, TutorialQuestionDialogView, positiveButton, negativeButton);

 protected:
  void SetParameters(const TutorialQuestionDialogParameter&) override {}

 private:
  Ref<VelnorButton> positiveButton, negativeButton;
};

struct InputNameDialogParameter {
  std::string Title, Message, AlertMessage;  // AlertMessage: may be empty
  int InputCharacterLimit = 0;
  std::string EnteredText{}, PlaceHolderMesaage{}, OkButtonText{};  // OkButtonText: DIALOG_INPUT_NAME_OK if empty
  bool Cancelable = false;
  bool UseMoral = false;      // a tap beside the dialog and the back key cancel too
  bool IsSceneChange = true;  // OK opens another screen; only affects the click sounds of the buttons
};
class InputNameDialogView : public VelnorDialogViewBase<InputNameDialogParameter> {
 public:
  Stream<> OnClickOkButton() const { return okButton->OnClick(); }
  Stream<> OnClickCancelButton() const {
    return useMoral ? Merge(cancelButton->OnClick(), OnClickModal()) : cancelButton->OnClick();
  }
  const std::string& InputNameText() const { return *inputName->Text(); }
  LAYOUT_OF(CustomDialogViewBase, InputNameDialogView, title, message, restrictionMessage, alertMessage, alert, inputName,
            placeHolderLabel, okButton, cancelButton, editButton);
  void OnStart() override;

  // Input filter that rejects blanks, invisible characters and emoji.
  static std::optional<char32_t> ValidateInput(std::u32string_view text, int place, char32_t character);

 protected:
  void SetParameters(const InputNameDialogParameter& parameter) override;

 private:
  Ref<Label> title, message, restrictionMessage, alertMessage, placeHolderLabel;
  Ref<Object> alert;
  Ref<TextField> inputName;
  Ref<VelnorButton> okButton, cancelButton;
  Ref<Button> editButton;
  bool useMoral = false;
};

}  // namespace Velnor
