/*
 * Asks the player yes-or-no questions and acts on some of the answers. Most questions with fixed
 * texts go through Ask, which turns text keys into a common dialog and returns whether the player
 * agreed. Questions with variable texts convert their own parameters for that same dialog, while
 * the recommended deck and the review have views of their own. The review also stores answers on
 * the device, which decide whether IsReviewShow allows it again.
 */
#include "dialog/questions.h"

#include "common/review_plugin.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "datastore/local_user_data_store.h"
#include "framework/files/save_utility.h"

namespace Velnor {

// Text keys. If `target` is set, the message contains it and the text of the `yes` button.
struct Question {
  const char *title, *message, *yes, *no, *target = nullptr;
};

static Task<bool> Ask(Question question, Size size) {
  const std::string yes = Text(question.yes);
  // The target is the first value of the format and the button text the second. Using the same
  // string for message and button keeps the two in agreement. Without a target the text is used as
  // it is, with no formatting.
  const std::string message = question.target ? TextManager::Format(question.message, Text(question.target), yes) : Text(question.message);
  return CommonDialog::AnswerOf(CommonDialog::OpenConfirmDialog(
      Text(question.title), message, {.PositiveText = yes, .NegativeText = Text(question.no), .DialogSize = size}));
}

// Shared by the questions whose message names what is used up.
static constexpr const char *characters = "DIALOG_CONSUMPTION_TARGET_CHARACTER", *stills = "DIALOG_CONSUMPTION_TARGET_STILL";

Task<bool> ConsumptionConfirmDialog::ShowCharacterConsumptionConfirmDialog() {
  return Ask({"DIALOG_CONSUMPTION_TITLE", "DIALOG_CONSUMPTION_MESSAGE",
              "DIALOG_CONSUMPTION_EXECUTE", "DIALOG_CONSUMPTION_CANCEL", characters}, Size::Medium);
}
Task<bool> ConsumptionConfirmDialog::ShowCharacterSellConfirmDialog() {
  return Ask({"CHARACTER_SELL_CONFIRM_TITLE", "CHARACTER_SELL_CONFIRM_MESSAGE",
              "DIALOG_CONSUMPTION_BREAKUP", "DIALOG_CONSUMPTION_CANCEL", characters}, Size::Medium);
}
// Has no target, so its message must not contain placeholders.
Task<bool> ConsumptionConfirmDialog::ShowCharacterReinforceConsumptionConfirmDialog() {
  return Ask({"CHARACTER_REINFORCE_CONFIRM_TITLE", "CHARACTER_REINFORCE_CONFIRM_MESSAGE",
              "DIALOG_CONSUMPTION_EXECUTE", "DIALOG_CONSUMPTION_CANCEL"}, Size::Medium);
}
Task<bool> ConsumptionConfirmDialog::ShowStillConsumptionConfirmDialog() {
  return Ask({"STILL_REINFORCE_CONFIRM_TITLE", "STILL_REINFORCE_CONFIRM_MESSAGE",
              "DIALOG_CONSUMPTION_EXECUTE", "DIALOG_CONSUMPTION_CANCEL", stills}, Size::Medium);
}
Task<bool> ConsumptionConfirmDialog::ShowStillSellConfirmDialog() {
  return Ask({"STILL_SELL_CONFIRM_TITLE", "STILL_SELL_CONFIRM_MESSAGE",
              "DIALOG_CONSUMPTION_SELL", "DIALOG_CONSUMPTION_CANCEL", stills}, Size::Medium);
}

// The unlock questions also leave out the target, and they use the small size.
Task<bool> UnlockCharacterDialog::ShowDialog() {
  return Ask({"CHARACTER_UNLOCK_CONFIRM_TITLE", "CHARACTER_UNLOCK_CONFIRM_MESSAGE",
              "CHARACTER_UNLOCK_BUTTON_TEXT", "CHARACTER_SELL_CANCEL_BUTTON_TEXT"}, Size::Small);
}
Task<bool> UnlockStillDialog::ShowDialog() {
  return Ask({"STILL_UNLOCK_CONFIRM_DIALOG_TITLE", "STILL_UNLOCK_CONFIRM_MESSAGE",
              "STILL_UNLOCK_BUTTON_TEXT", "STILL_SELL_CANCEL_BUTTON_TEXT"}, Size::Small);
}
Task<bool> ReturnTitleConfirmDialog::ShowDialog() {
  return Ask({"HEADER_DIALOG_MESSAGE_RETURN_TITLE", "HEADER_DIALOG_MESSAGE_RETURN_MESSAGE",
              "HEADER_DIALOG_MESSAGE_BUTTON_YES", "HEADER_DIALOG_MESSAGE_BUTTON_NO"}, Size::Small);
}

void InquiryHelper::OpenInquiry() {
  // The user may be missing, for example before there is an account. The id is then empty, and the
  // address ends in "0".
  const auto& user = *Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData;
  const std::string id = user ? user->PublicUserId : "";
  // The id becomes part of the address, so it is escaped; characters with a meaning in URLs would
  // otherwise change it.
  Utility::OpenURL(Text("WEB_URL_FAQ") + (id.empty() ? "0" : UrlUtility::Escape(id)));
}

Task<> InquiryHelper::ConfirmOpenFAQ() {
  const Question question{"OPEN_FAQ_DIALOG_HEADER", "OPEN_FAQ_DIALOG_BODY", "DIALOG_COMMON_OK", "DIALOG_COMMON_CANCEL"};
  // Declining just closes the question, and no page is opened.
  if (co_await Ask(question, Size::Small)) OpenInquiry();
}

// ---------------------------------------------------------------- questions with variable texts

AdvPlotDialogParameter::operator CommonDialogParameter() const {
  // Plot texts contain line breaks written out as a backslash and an n, or as a slash and an n.
  // Both become real line breaks: "a\nb/nc" is shown on three lines.
  return {.DialogSize = Size::MediumWide,
          .Title = Title,
          .Message = ReplaceAll(ReplaceAll(PlotText, "\\n", "\n"), "/n", "\n"),
          .NegativeButtonText = CloseButtonText,
          .PositiveButtonText = SkipButtonText};
}
// Skipping is the positive answer, so true means that the player wants to skip.
Task<bool> ShowAdvPlot(std::string title, std::string plot) {
  return CommonDialog::AnswerOf(CommonDialog::OpenConfirmDialog(AdvPlotDialogParameter{title, plot, Text("ADV_SKIP"), Text("ADV_CANCEL")}));
}

// DownloadSize is in bytes. It is converted to float before scaling, so the message can show
// fractions of a megabyte.
BulkDownloadConfirmDialogParameter::operator CommonDialogParameter() const {
  return {.DialogSize = Size::Medium,
          .Title = Text("DOWNLOAD_TITLE_CONFIRM_TITLE"),
          .Message = TextManager::Format("CONFIG_BULK_DOWNLOAD_MESSAGE", static_cast<float>(DownloadSize) * Utility::ByteToMB),
          .NegativeButtonText = Text("DIALOG_COMMON_CLOSE"),
          .PositiveButtonText = Text("DIALOG_COMMON_OK")};
}
Task<bool> ConfirmBulkDownload(int64_t size) {
  return CommonDialog::AnswerOf(CommonDialog::OpenConfirmDialog(BulkDownloadConfirmDialogParameter{size}));
}

// ---------------------------------------------------------------- recommended deck

void DeckEditReccomendConfirmDialogView::SetParameters(const DeckEditReccomendConfirmDialogParameter& parameter) {
  icon->SetActive(parameter.IsShowIcon);
  cancelButton->SetGrayout(parameter.IsGrayouyCancelButton);
  // Besides looking grey, the button must also stop reacting, as the two states are set
  // separately.
  cancelButton->SetInteractable(!parameter.IsGrayouyCancelButton);
}

Task<bool> ConfirmRecommendedDeck(bool isTutorial) {
  return CustomDialog<DeckEditReccomendConfirmDialogView>::Ask({isTutorial, isTutorial}, [=](auto& view) {
    // In the tutorial, the cancel button and taps beside the dialog are both filtered out, so the
    // question can end only with the decision button. Greying out the button alone would leave the
    // tap beside the dialog as a way to answer false.
    const auto cancel = Merge(view.OnClickCancelButton(), view.OnClickModal()).Where([=](auto&) { return !isTutorial; });
    return Merge(view.OnClickDecisionButton().As(true), cancel.As(false));
  });
}

// ---------------------------------------------------------------- review

void ReviewDialogView::OnCreate() {
  VelnorDialogViewBase::OnCreate();
  okButton->OnClick().Subscribe([] {
    // Stored before the store page opens, so that leaving the app can't come first. From then on
    // IsReviewShow returns false.
    VelnorSaveUtility::Save(StorageKey::ReviewEndKey, true);
    Utility::OpenURL(Text("REVIEW_STORE_URL_ANDROID"));
  }).AddTo(*this);
}

// Either key is enough to stop the question: one is set by going to the store, the other by the
// choice not to be asked again. With nothing saved, both count as false and the question may
// appear.
bool ReviewDialog::IsReviewShow() {
  return !VelnorSaveUtility::LoadOrDefault(StorageKey::ReviewEndKey, false) &&
         !VelnorSaveUtility::LoadOrDefault(StorageKey::ReviewNotShowKey, false);
}

Task<> ReviewDialog::Show() {
  // Where the platform offers a review inside the app, it replaces the dialog. This path sets
  // neither of the two keys itself.
  if (ReviewPlugin::CanReviewInApp()) {
    ReviewPlugin::RequestReview();
    co_return;
  }
  const auto dialog = co_await CustomDialog<ReviewDialogView>::Open({});
  co_await dialog->OnClickClose().First();
  // Read after the player closes the dialog, so the final state of the choice counts, and before
  // Close, while the view still exists.
  if (dialog->IsNotShow()) VelnorSaveUtility::Save(StorageKey::ReviewNotShowKey, true);
  co_await dialog->Close();
}

}  // namespace Velnor
