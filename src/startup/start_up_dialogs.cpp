#include "startup/start_up_dialogs.h"

#include "common/text_manager.h"
#include "common/utility.h"

namespace Velnor {

void MaintenanceDialogView::SetParameters(const MaintenanceDialogParameter& parameter) {
  description->text = parameter.Description;
  message->text = parameter.Message;
}

void StoreUpdateDialogView::SetOkEnabled(bool value) {
  okButton->SetEnabled(value);
  okButton->SetGrayout(!value);
}
void StoreUpdateDialogView::OnStart() {
  VelnorDialogViewBase::OnStart();
  Input::hasWindowFocus.Where([](bool has) { return has; }).Subscribe([this] { SetOkEnabled(true); }).AddTo(*this);
  okButton->OnClick().Subscribe([this] { SetOkEnabled(false); }).AddTo(*this);
}

// ---------------------------------------------------------------- name input

std::optional<char32_t> InputNameDialogView::ValidateInput(std::u32string_view, int, char32_t character) {
  if (!Utility::IsWritable(character)) return {};
  return character;
}

void InputNameDialogView::OnStart() {
  VelnorDialogViewBase::OnStart();
  inputName->filter = ValidateInput;
  inputName->VisibleText().Subscribe([this](const std::string& name) { okButton->SetGrayout(name.empty()); }).AddTo(*this);
  editButton->OnClick().Subscribe([this] { inputName->Select(); }).AddTo(*this);
}

void InputNameDialogView::SetParameters(const InputNameDialogParameter& parameter) {
  useMoral = parameter.UseMoral;
  cancelButton->object->SetActive(parameter.Cancelable);
  title->text = parameter.Title;
  message->text = parameter.Message;
  alertMessage->text = parameter.AlertMessage;
  alert->SetActive(!parameter.AlertMessage.empty());
  restrictionMessage->text = TextManager::Format("DIALOG_INPUT_NAME_WARNING_1_PROFILE", parameter.InputCharacterLimit);
  inputName->characterLimit = parameter.InputCharacterLimit;
  placeHolderLabel->text = parameter.PlaceHolderMesaage;
  inputName->SetText(parameter.EnteredText);
  okButton->SetText(parameter.OkButtonText.empty() ? Text("DIALOG_INPUT_NAME_OK") : parameter.OkButtonText);
  okButton->ClickSound()->seType = parameter.IsSceneChange ? SEType::SeOk : SEType::SeDialogOpen;
  cancelButton->ClickSound()->seType = parameter.IsSceneChange ? SEType::SeOk : SEType::SeDialogClose;
}

}  // namespace Velnor
