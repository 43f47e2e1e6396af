#pragma once
#include "dialog/dialog.h"
#include "engine/ui/text_field.h"
#include "ui/velnor_button.h"

// Transfer of an account: the old device issues a code for a password that the player chooses, and the new device asks for both.
namespace Velnor {

namespace DataInheritConst {
NAMED_ENUM(DialogType, Inheritance, IssueInheritCode, ConfirmInheritCode)
}

struct DataInheritDialogParameter {
  DataInheritConst::DialogType DialogType{};
  std::string Title, Description, ValidationMessage, AlertMessage;  // the last two may be empty
  std::string InheritCode{}, Password{};                            // only for ConfirmInheritCode

  static DataInheritDialogParameter CreateIssueParameter();
  static DataInheritDialogParameter CreateInputParameter();
  static DataInheritDialogParameter CreateConfirmParameter(std::string inheritCode, std::string password);
};

// Text field with a label. A password is masked unless the player chooses to see it.
class DataInheritDialogInput : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, DataInheritDialogInput, label, inputField, pwShowButton);
  void OnStart() override;
  void Setup(bool isPassword, const std::string& labelText);
  const std::string& GetInputText() const { return *inputField->Text(); }

 private:
  Ref<Label> label;
  Ref<TextField> inputField;
  Ref<Toggle> pwShowButton;
};

class DataInheritDialogView : public VelnorDialogViewBase<DataInheritDialogParameter> {
 public:
  LAYOUT_OF(CustomDialogViewBase, DataInheritDialogView, dialogRect, person, titleText, descriptionText, validationMsgText, alertMsgText,
            alert, input1, input2, confirm, inheritCodeText, passwordText, decisionButton, cancelButton);

  const std::string& InputField1Text() const { return input1->GetInputText(); }
  const std::string& InputField2Text() const { return input2->GetInputText(); }
  Stream<> OnClickDecision() const { return decisionButton->OnClick(); }
  Stream<> OnClickCancel() const { return Merge(cancelButton->OnClick(), OnClickModal()); }

 protected:
  void SetParameters(const DataInheritDialogParameter& parameter) override;

 private:
  Ref<Object> dialogRect, person, alert, confirm;
  Ref<Label> titleText, descriptionText, validationMsgText, alertMsgText, inheritCodeText, passwordText;
  Ref<DataInheritDialogInput> input1, input2;
  Ref<VelnorButton> decisionButton, cancelButton;
};

namespace DataInheritUtility {

// Return the error text for the player; empty: valid.
std::string ValidatePassword(const std::string& password);
std::string ValidateInheritCode(const std::string& inheritCode);

Task<std::optional<std::string>> RequestGetInheritCode(std::string password);  // empty: failed; the caller notifies the player

}  // namespace DataInheritUtility
}  // namespace Velnor
