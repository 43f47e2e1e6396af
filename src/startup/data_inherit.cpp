/*
 * Supports moving an account to another device: it describes three dialogs, lays out the one view
 * that serves them all, checks what the player has typed and asks the server for a code. The type
 * in the parameter decides which fields and buttons the view shows. The validation and the request
 * open no dialog themselves; they hand back a text or an optional, and the caller decides what to
 * show.
 */
#include "startup/data_inherit.h"

#include "common/text_manager.h"
#include "datastore/local_user_data_store.h"
#include "engine/base/format.h"
#include "engine/base/utf8.h"
#include "net/endpoints/account.h"
#include "net/result_codes.h"
#include "startup/device_id.h"

namespace Velnor {

using DataInheritConst::DialogType;

// ---------------------------------------------------------------- dialog

DataInheritDialogParameter DataInheritDialogParameter::CreateIssueParameter() {
  // The values fill the struct by position: type, title, description, validation message, alert. A
  // member added between those in the struct would shift them in all three methods.
  return {DialogType::IssueInheritCode, Text("DIALOG_DATA_INHERITANCE_ISSUE_TITLE"),
          Text("DIALOG_DATA_INHERITANCE_ISSUE_DESCRIPTION"), Text("LOCAL_DATA_INHERIT_VALIDATION"),
          Text("DIALOG_DATA_INHERITANCE_ALERT_FORMAT")};
}
DataInheritDialogParameter DataInheritDialogParameter::CreateInputParameter() {
  return {DialogType::Inheritance, Text("LOCAL_DATA_INHERIT_INPUT_TITLE"), Text("LOCAL_DATA_INHERIT_INPUT_DESCRIPTION"), "",
          Text("LOCAL_DATA_INHERIT_ALERT_FORMAT")};
}
DataInheritDialogParameter DataInheritDialogParameter::CreateConfirmParameter(std::string inheritCode, std::string password) {
  return {DialogType::ConfirmInheritCode,
          Text("DIALOG_DATA_INHERITANCE_ISSUE_TITLE"),
          Text("DIALOG_DATA_INHERITANCE_CONFIRM_DESCRIPTION"),
          "",
          Text("DIALOG_DATA_INHERITANCE_CONFIRM_ALERT"),
          std::move(inheritCode),
          std::move(password)};
}

void DataInheritDialogInput::OnStart() {
  ViewBase::OnStart();
  // A character for which the filter returns nullopt is dropped: U+3042 is kept, U+1F600 is not.
  inputField->filter = [](auto, int, char32_t character) {
    return character < 0x10000 ? std::optional(character) : std::nullopt;  // no emoji
  };
  // The toggle's active state also marks the field as a password, so a plain field is never masked
  // here, whatever the toggle's value.
  pwShowButton->IsOn()
      .Subscribe([this](bool isShown) { inputField->SetPassword(pwShowButton->object->IsActive() && !isShown); })
      .AddTo(*this);
}

void DataInheritDialogInput::Setup(bool isPassword, const std::string& labelText) {
  object->SetActive(true);
  label->text = labelText;
  // Must come before the toggle is reset, because the subscription in OnStart() reads this state.
  // The mask is then set directly as well, so it doesn't depend on the reset causing a
  // notification.
  pwShowButton->object->SetActive(isPassword);
  pwShowButton->Set(false);
  inputField->SetPassword(isPassword);
  inputField->SetText("");
}

void DataInheritDialogView::SetParameters(const DataInheritDialogParameter& parameter) {
  titleText->text = parameter.Title;
  descriptionText->text = parameter.Description;
  validationMsgText->text = parameter.ValidationMessage;
  alertMsgText->text = parameter.AlertMessage;
  alert->SetActive(!parameter.AlertMessage.empty());

  const DialogType type = parameter.DialogType;
  const bool asks = type != DialogType::ConfirmInheritCode;
  dialogRect->SetSize(DialogConst::SizeDelta(asks ? Size::MediumWide : Size::SmallWide));
  person->SetActive(asks);
  // Hides both fields first, so that none is left over from an earlier type; Setup() shows again
  // those that are needed: two to enter a code, one to issue it, none to confirm it.
  input1->object->SetActive(false);
  input2->object->SetActive(false);
  if (type == DialogType::Inheritance) {
    input1->Setup(false, Text("LOCAL_DATA_INHERIT_INPUT_CODE"));
    input2->Setup(true, Text("LOCAL_DATA_INHERIT_INPUT_PASSWORD"));
  } else if (type == DialogType::IssueInheritCode) {
    // The password is in the first field here, but in the second one when a code is entered, so
    // callers must read the field that fits the type.
    input1->Setup(true, Text("DIALOG_DATA_INHERITANCE_ISSUE_PASSWORD"));
  }
  confirm->SetActive(!asks);
  inheritCodeText->text = parameter.InheritCode;
  passwordText->text = parameter.Password;
  decisionButton->object->SetActive(asks);
  cancelButton->SetText(Text(asks ? "DIALOG_COMMON_CANCEL" : "DIALOG_COMMON_CLOSE"));
}

// ---------------------------------------------------------------- validation, request

namespace DataInheritUtility {

// Returns true if the text contains a space, or consists only of other white space.
static bool HasSpace(const std::string& text) {
  // An empty text would also give true, since nothing outside the set is found; both callers
  // therefore test for it first.
  return text.find(' ') != text.npos || ToCharacters(text).find_first_not_of(U"\t\n\v\f\r\u3000") == text.npos;
}

// Reports only the first fault in the order of the tests: "ab 1" counts as containing white space,
// although it is also too short. Length is counted in characters, not bytes, so six hiragana (18
// bytes in UTF-8) pass the length tests and fail as characters that can't be used. From 6 to 12
// ASCII letters and digits are valid.
std::string ValidatePassword(const std::string& password) {
  const auto length = ToCharacters(password).size();
  const bool isPlain = std::ranges::all_of(password, [](unsigned char one) { return one < 0x80 && std::isalnum(one); });
  const char* fault = password.empty()     ? "IS_EMPTY"
                      : HasSpace(password) ? "CONTAINS_WHITESPACE"
                      : length < 6         ? "TOO_SHORT"
                      : length > 12        ? "TOO_LONG"
                      : !isPlain           ? "CONTAINS_CANT_USED_CHARACTER"
                                           : nullptr;
  return fault ? Text(std::string("LOCAL_DATA_INHERIT_PASSWORD_") + fault) : "";
}

std::string ValidateInheritCode(const std::string& inheritCode) {
  if (inheritCode.empty()) return Text("LOCAL_DATA_INHERIT_CODE_IS_EMPTY");
  return HasSpace(inheritCode) ? Text("LOCAL_DATA_INHERIT_CODE_HAS_SPACE") : "";
}

// Returns the error in a response, for the log; empty: success.
static std::string CheckResponse(const Server::ApiResponse<>& response) {
  if (!response.Error) return "";
  switch (response.ResultCode) {
    // An error together with the success code contradicts itself, so it is thrown instead of being
    // logged as a failed request.
    case 0: throw InvalidOperation("エラー情報があるのにResultCode.Successが返ってきています。");
    case Server::AppResultCode::SessionError: return "セッションの有効期限が切れています";
    case Server::AppResultCode::InheritCodeNotFound: return "引継ぎコードが見つかりませんでした";
    case Server::AppResultCode::WrongInheritPassword: return "パスワードに誤りがあります";
    case Server::AppResultCode::SameDevice: return "同一の端末では引継ぎを行うことはできません";
    default: return Format("{0} : 定義されていないリザルトコード", response.ResultCode);
  }
}

// Only logs errors; the caller shows its own message.
Task<std::optional<std::string>> RequestGetInheritCode(std::string password) {
  // Needs a saved account, otherwise value() throws. The account is copied, so it stays valid
  // during the request even if the store changes.
  const auto user = Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData->value();
  const auto reply = co_await Server::Inherit::InheritGetInheritCodePost({.BrimwoldUuid = Brimwold::Owner::GetGuid(),
                                                                          .BrimwoldGuid = user.BrimwoldGuid,
                                                                          .BrimwoldPassword = password,
                                                                          .Uuid = user.UUID});
  const std::string fault = CheckResponse(reply);
  if (fault.empty()) co_return reply.Data->BrimwoldInheritCode;
  LogError(Format("{0} : {1}", reply.ResultCode, fault));
  co_return std::nullopt;
}

}  // namespace DataInheritUtility
}  // namespace Velnor
