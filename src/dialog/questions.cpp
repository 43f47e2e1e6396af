#include "dialog/questions.h"

#include "common/review_plugin.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "datastore/local_user_data_store.h"
#include "framework/files/save_utility.h"

namespace Velnor {

// The message may name what goes and the button that does it.
struct Question {
  const char *title, *message, *yes, *no, *target = nullptr;
};

static Task<bool> Ask(Question question, Size size) {
  const std::string yes = Text(question.yes);
  const std::string message = question.target ? TextManager::Format(question.message, Text(question.target), yes) : Text(question.message);
  const auto dialog = co_await CommonDialog::OpenConfirmDialog(Text(question.title), message,
                                                               {.PositiveText = yes, .NegativeText = Text(question.no), .DialogSize = size});
  const bool isAgreed = co_await dialog->Answer() == Answer::Decision;
  co_await dialog->Close();
  co_return isAgreed;
}

constexpr const char *character = "DIALOG_CONSUMPTION_TARGET_CHARACTER", *still = "DIALOG_CONSUMPTION_TARGET_STILL";

Task<bool> ConsumptionConfirmDialog::ShowCharacterConsumptionConfirmDialog() {
  return Ask({"DIALOG_CONSUMPTION_TITLE", "DIALOG_CONSUMPTION_MESSAGE", "DIALOG_CONSUMPTION_EXECUTE", "DIALOG_CONSUMPTION_CANCEL", character}, Size::Medium);
}
Task<bool> ConsumptionConfirmDialog::ShowCharacterSellConfirmDialog() {
  return Ask({"CHARACTER_SELL_CONFIRM_TITLE", "CHARACTER_SELL_CONFIRM_MESSAGE", "DIALOG_CONSUMPTION_BREAKUP", "DIALOG_CONSUMPTION_CANCEL", character}, Size::Medium);
}
Task<bool> ConsumptionConfirmDialog::ShowCharacterReinforceConsumptionConfirmDialog() {
  return Ask({"CHARACTER_REINFORCE_CONFIRM_TITLE", "CHARACTER_REINFORCE_CONFIRM_MESSAGE", "DIALOG_CONSUMPTION_EXECUTE", "DIALOG_CONSUMPTION_CANCEL"}, Size::Medium);
}
Task<bool> ConsumptionConfirmDialog::ShowStillConsumptionConfirmDialog() {
  return Ask({"STILL_REINFORCE_CONFIRM_TITLE", "STILL_REINFORCE_CONFIRM_MESSAGE", "DIALOG_CONSUMPTION_EXECUTE", "DIALOG_CONSUMPTION_CANCEL", still}, Size::Medium);
}
Task<bool> ConsumptionConfirmDialog::ShowStillSellConfirmDialog() {
  return Ask({"STILL_SELL_CONFIRM_TITLE", "STILL_SELL_CONFIRM_MESSAGE", "DIALOG_CONSUMPTION_SELL", "DIALOG_CONSUMPTION_CANCEL", still}, Size::Medium);
}
Task<bool> ReturnTitleConfirmDialog::ShowDialog() {
  return Ask({"HEADER_DIALOG_MESSAGE_RETURN_TITLE", "HEADER_DIALOG_MESSAGE_RETURN_MESSAGE", "HEADER_DIALOG_MESSAGE_BUTTON_YES", "HEADER_DIALOG_MESSAGE_BUTTON_NO"}, Size::Small);
}

void InquiryHelper::OpenInquiry() {
  const auto& user = *Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData;
  const std::string id = user ? user->PublicUserId : "";
  Utility::OpenURL(Text("WEB_URL_FAQ") + (id.empty() ? "0" : UrlUtility::Escape(id)));
}

Task<> InquiryHelper::ConfirmOpenFAQ() {
  if (co_await Ask({"OPEN_FAQ_DIALOG_HEADER", "OPEN_FAQ_DIALOG_BODY", "DIALOG_COMMON_OK", "DIALOG_COMMON_CANCEL"}, Size::Small)) OpenInquiry();
}

Task<bool> ShowAdvPlot(std::string title, std::string plot) {
  const auto dialog = co_await CommonDialog::OpenConfirmDialog(std::move(title), Replaced(Replaced(plot, "\\n", "\n"), "/n", "\n"),
                                                               {.PositiveText = Text("ADV_SKIP"), .NegativeText = Text("ADV_CANCEL"), .DialogSize = Size::MediumWide});
  const bool skips = co_await dialog->Answer() == Answer::Decision;
  co_await dialog->Close();
  co_return skips;
}

// ---------------------------------------------------------------- a review

void ReviewDialogView::OnCreate() {
  VelnorDialogViewBase::OnCreate();
  okButton->OnClick().Subscribe([] {
    VelnorSaveUtility::Save(StorageKey::ReviewEndKey, true);
    Utility::OpenURL(Text("REVIEW_STORE_URL_ANDROID"));
  }).AddTo(*this);
}

bool ReviewDialog::IsReviewShow() {
  return !VelnorSaveUtility::LoadOrDefault(StorageKey::ReviewEndKey, false) && !VelnorSaveUtility::LoadOrDefault(StorageKey::ReviewNotShowKey, false);
}

Task<> ReviewDialog::Show() {
  if (ReviewPlugin::CanReviewInApp()) {
    ReviewPlugin::RequestReview();
    co_return;
  }
  const auto dialog = co_await CustomDialog<ReviewDialogView>::Open({});
  co_await dialog->OnClickClose().First();
  if (dialog->IsNotShow()) VelnorSaveUtility::Save(StorageKey::ReviewNotShowKey, true);
  co_await dialog->Close();
}

}  // namespace Velnor
