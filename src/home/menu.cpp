/*
 * Handles taps on the entries of the header's menu and shows or hides its panel. A tap on an entry
 * closes the panel, then either changes the screen, if its category is in the screens table, or
 * starts an action through ProcessMenu. Dialogs run as detached tasks, so the tap handler doesn't
 * wait for them. The panel's methods share the back key subscription and the fade, and have to
 * leave both in a state from which Open can start again.
 */
#include "home/menu.h"

#include "common/text_manager.h"
#include "common/utility.h"
#include "core/game_manager.h"
#include "core/navigate_on_click.h"
#include "datastore/item_data_store.h"
#include "dialog/questions.h"
#include "dialog/web_view_dialog.h"
#include "home/wallpapers.h"
#include "shop/purchase_history.h"
#include "startup/data_inherit.h"
#include "ui/back_key.h"

namespace Velnor {

// ---------------------------------------------------------------- menu actions

static Task<> ConfirmReturnTitle() {
  if (co_await ReturnTitleConfirmDialog::ShowDialog()) GameManager::ChangeScene(SceneName::Title);
}

// Issues a code for transferring the account to another device, protected by a password that the player chooses.
static Task<> ShowDataInheritDialog() {
  const auto issue = co_await CustomDialog<DataInheritDialogView>::Open(DataInheritDialogParameter::CreateIssueParameter());
  // FirstOf gives the index of the click that came first: 0 is the decision, anything else
  // cancels. After a continue the loop waits for new clicks while the same dialog stays open.
  while (co_await FirstOf(issue->OnClickDecision().First(), issue->OnClickCancel().First()) == 0) {
    const std::string password = issue->InputField1Text();
    // The result is the text of the fault, empty for a usable password. Checking here spares a
    // request for a password that is rejected anyway.
    if (const std::string fault = DataInheritUtility::ValidatePassword(password); !fault.empty()) {
      co_await CommonDialog::ShowErrorDialog(Text("COMMON_BUTTON_CONFIRM"), fault);
      continue;
    }
    const auto code = co_await DataInheritUtility::RequestGetInheritCode(password);
    if (!code) {
      co_await CommonDialog::ShowErrorDialog(Text("DIALOG_DATA_INHERITANCE_CONFIRM_FAILURE_TITLE"),
                                             Text("DIALOG_DATA_INHERITANCE_CONFIRM_FAILURE"));
      continue;
    }
    // Opens on top of the issue dialog with the code and its password. Cancel is the only click
    // awaited here, and it closes both dialogs together.
    const auto confirm =
        co_await CustomDialog<DataInheritDialogView>::Open(DataInheritDialogParameter::CreateConfirmParameter(*code, password));
    co_await confirm->OnClickCancel().First();
    co_await AllOf(confirm->Close(), issue->Close());
    co_return;
  }
  co_await issue->Close();
}

// Categories that only change the screen. One that is neither here nor in ProcessMenu ends in the
// error log there.
static const std::map<MenuDialogCategory, SceneName> screens = {
    {MenuDialogCategory::Item, SceneName::ItemList},
    {MenuDialogCategory::Gallery, SceneName::GalleryTop},
    {MenuDialogCategory::Profile, SceneName::Profile},
    {MenuDialogCategory::Config, SceneName::Config},
};

static void ProcessMenu(MenuDialogCategory category) {
  switch (category) {
    case MenuDialogCategory::Help: return WebViewDialog::Show(Text("WEBVIEW_TITLE_HELP"), WebViewDetailConst::Help(), true).Forget();
    case MenuDialogCategory::TermsOfService:
      return WebViewDialog::Show(Text("WEBVIEW_TITLE_TEARMS"), WebViewDetailConst::TermsPortal(), true).Forget();
    case MenuDialogCategory::Credit: return WebViewDialog::Show(Text("WEBVIEW_TITLE_CREDIT"), WebViewDetailConst::Credit()).Forget();
    case MenuDialogCategory::Wallpaper: return ShowWallpaperSettingDialog().Forget();
    case MenuDialogCategory::PurchaseHistory: return PurchaseHistoryWindowPresenter::ShowWindow().Forget();
    case MenuDialogCategory::HPLink: return Utility::OpenURL(Text("WEB_URL_OFFICIAL"));
    case MenuDialogCategory::DataInherit: return ShowDataInheritDialog().Forget();
    case MenuDialogCategory::Inquiry: return InquiryHelper::OpenInquiry();
    case MenuDialogCategory::ToTitle: return ConfirmReturnTitle().Forget();
    default: LogError(Format("未知のcaseです。 case {0}", static_cast<int>(category)));
  }
}

void MenuButton::OnStart() {
  ViewBase::OnStart();
  const auto button = object->Get<VelnorButton>();
  button->OnClick().Subscribe([this] { object->GetInParents<HeaderMenu>()->Close(); }).AddTo(*this);
  // A category with a screen returns here, so ProcessMenu is subscribed only for the others.
  if (const auto screen = screens.find(category); screen != screens.end()) return NavigateOnClick(*button, screen->second);
  button->OnClick().Subscribe([this] { ProcessMenu(category); }).AddTo(*this);
}

// ---------------------------------------------------------------- menu panel

void HeaderMenu::OnStart() {
  ViewBase::OnStart();
  modalTrigger->OnClick().Subscribe([this] { FadeAway(); }).AddTo(*this);
  Model::GetDataStore<Model::Item::ItemDataStore>().NewItemIds.Subscribe([this](auto& ids) { itemBadge->Show(!ids.empty()); }).AddTo(*this);
}

void HeaderMenu::Open() {
  // A fade still running would call Close when it completes and hide the panel just opened. It may
  // also have left alpha below 1, so alpha is reset as well.
  fading.Kill();
  object->Get<CanvasGroup>()->alpha = 1;
  object->SetActive(true);
  back = AndroidBackKeyManager::AddAction([this] { FadeAway(); });
}

void HeaderMenu::FadeAway() {
  // Gives up the back key at once, not after the 0.12 seconds of the fade. The panel stays active
  // until Close runs at the end.
  back.Dispose();
  fading.Kill();
  fading = Fade(object->Get<CanvasGroup>(), 0, 0.12f).OnComplete([this] { Close(); });
}

void HeaderMenu::Close() {
  back.Dispose();
  object->SetActive(false);
}

}  // namespace Velnor
