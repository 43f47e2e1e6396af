#include "common/outside_services.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "core/loading_manager.h"
#include "core/presented_scene.h"
#include "dialog/questions.h"
#include "dialog/web_view_dialog.h"
#include "engine/motion/animator.h"
#include "media/sound_manager.h"
#include "net/result_codes.h"
#include "startup/account_models.h"
#include "startup/data_inherit.h"
#include "startup/device_id.h"
#include "startup/start_up_dialogs.h"

namespace Velnor {

using namespace Server::Const;
using Server::AppResultCode;

class TitleModel : public AccountModel {
 public:
  LAYOUT_OF(AccountModel, TitleModel);

  const auto& LocalUserData() const { return Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData; }
  Task<ServerInfo> RequestGetServerInfo() {
    const auto user = LocalUserData()->value_or(StorageData::LocalUserData());
    return NetworkModelBase::RequestGetServerInfo(user.UUID, user.UserID);
  }
  Task<bool> SetupRemoteData() {
    const auto user = LocalUserData()->value_or(StorageData::LocalUserData());
    return NetworkModelBase::SetupRemoteData(user.UUID, user.UserID);
  }
  Task<int> RequestDataInherit(std::string inheritCode, std::string password);  // 0 or the result code
  Task<> InhertLocalUserData(StorageData::LocalUserData account);               // replaces the account on this device

 protected:
  // The title screen has its own maintenance dialog.
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override {
    if (response.ResultCode == AppResultCode::MaintenanceAll) co_return Checked(ReactionType::None, false);
    co_return co_await NetworkModelBase::CheckResponse(std::move(response));
  }
};

Task<int> TitleModel::RequestDataInherit(std::string inheritCode, std::string password) {
  const auto overlay = LoadingManager::CreateConnectingTypeView();
  if (!co_await EnsureDiskSpace()) co_return noDiskSpace;
  if (const int failure = co_await RequestMakeSession()) co_return failure;
  const auto reply = co_await CallApi(Models::InheritRequest{.PlatformId = Utility::GetPlatformId(),
                                                             .BrimwoldUuid = Brimwold::Owner::GetGuid(),
                                                             .BrimwoldInheritCode = inheritCode,
                                                             .BrimwoldPassword = password,
                                                             .DeviceToken = PushMessagingManager::DeviceToken()},
                                      Server::Inherit::InheritInheritPost);
  if (!reply) co_return reply.ResultCode;
  co_await InhertLocalUserData({reply->User->UserId, reply->Uuid, reply->User->PublicUserId, reply->BrimwoldGuid});
  co_return 0;
}

// Saves the new account before it deletes anything of the old one.
Task<> TitleModel::InhertLocalUserData(StorageData::LocalUserData account) {
  co_await KeepAccount(std::move(account));
  Model::dataManager->DeleteAllDataStore(&Model::GetDataStore<Model::LocalData::LocalUserDataStore>());
  LogExceptions(Brimwold::Owner::ResetGuid);
}

class TitleView : public ViewBase, public IClipEvents {
 public:
  Ref<VelnorButton> goNextButton, skipEnterButton, inquiryButton, cacheClearButton, dataInheritButton;
  LAYOUT_OF(ViewBase, TitleView, goNextButton, skipEnterButton, inquiryButton, cacheClearButton, dataInheritButton,
            titleDisplayAnimator, publlicUserIDText, clientVersionText);

  void SetPublicUserID(const std::string& publicUserId) {
    publlicUserIDText->text = TextManager::Format("TITLE_ACCOOUNT_ID_FORMAT", publicUserId.empty() ? "-" : publicUserId);
  }
  void SetClientVersion(const std::string& version) {
    clientVersionText->text = TextManager::Format("TITLE_VERSION_FORMAT", version);
  }

  void Prepare() {
    skipEnterButton->object->SetActive(true);
    titleDisplayAnimator->Play("Title_Anim_Appear");
    titleDisplayAnimator->speed = 0;
  }
  Task<> Play() {
    titleDisplayAnimator->speed = 1;
    const bool isSkipped = co_await FirstOf(titleDisplayAnimator->WaitForState(), skipEnterButton->OnClick().First());
    if (isSkipped) titleDisplayAnimator->Play("Title_Anim_Appear", 0, 1);  // jumps to the end, after which the loop plays
    SoundManager::Instance()->BGM->Play(BGMType::InternalBgmTitle);
    skipEnterButton->object->SetActive(false);
  }

  void OnClipEvent(const std::string&, int) override { PlaySE(SEType::SeTitleLogo); }

 private:
  Ref<Animator> titleDisplayAnimator;
  Ref<Label> publlicUserIDText, clientVersionText;
};

class TitlePresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, TitlePresenter, view, model);
  bool IsInitialized() const override { return isBound; }
  Task<> Enter() override {
    SoundManager::Instance()->BGM->Stop();
    if (!PushMessagingManager::IsInitialized()) PushMessagingManager::InitPushMessaging();
    AttributionManager::start();
    co_return;
  }
  Task<> Reveal() override {
    view->Prepare();
    co_return;
  }
  Task<> OnEntered() override { return view->Play(); }
  Task<> Exit(SceneName) override {
    HeaderHistory::Instance()->DeleteAll();
    co_return;
  }

 protected:
  void Initialize() override {
    GameManager::IsLoaded().Subscribe([this] { Bind(); }).AddTo(*this);
  }

 private:
  void Bind();
  Task<> OnClickNext();
  Task<> ShowCacheClearDialog();
  Task<> ShowDataInheritanceDialog();

  Task<bool> GetServerInfo();
  Task<bool> CheckResultCode(int resultCode);
  Task<> ShowStoreUpdateDialog();
  Task<> ShowMaintenanceDialog();

  Ref<TitleView> view;
  Ref<TitleModel> model;
  bool isBound = false;
};

void TitlePresenter::Bind() {
  VelnorButton::SetMultiTapActive(false);
  view->SetClientVersion(Utility::applicationVersion);
  model->LocalUserData().Subscribe([this](auto& user) { view->SetPublicUserID(user ? user->PublicUserId : ""); }).AddTo(*this);
  view->goNextButton->OnClick().Subscribe([this] { OnClickNext().Forget(); }).AddTo(*this);
  view->inquiryButton->OnClick().Subscribe(InquiryHelper::OpenInquiry).AddTo(*this);
  view->cacheClearButton->OnClick().Subscribe([this] { ShowCacheClearDialog().Forget(); }).AddTo(*this);
  view->dataInheritButton->OnClick().Subscribe([this] { ShowDataInheritanceDialog().Forget(); }).AddTo(*this);
  isBound = true;
}

// ---------------------------------------------------------------- buttons

Task<> TitlePresenter::OnClickNext() {
  PlaySE(SEType::SeTapLogin);
  if (!co_await GetServerInfo()) co_return;
  GameManager::ChangeScene(model->LocalUserData()->has_value() ? SceneName::UserLogin : SceneName::UserRegister);
}

Task<> TitlePresenter::ShowCacheClearDialog() {
  if (!co_await CommonDialog::ShowConfirmDialog(Text("DIALOG_CACHE_CLEAR_TITLE"), Text("DIALOG_CACHE_CLEAR_MESSAGE"))) co_return;
  {
    const auto overlay = LoadingManager::CreateConnectingTypeView();
    co_await GameManager::Instance()->DeleteLocalMasterBinary();
  }
  co_await CommonDialog::ShowNoticeDialog(Text("DIALOG_CACHE_CLEAR_TITLE"), Text("DIALOG_CACHE_CLEAR_OK_MESSAGE"), "", Size::Small);
}

Task<> TitlePresenter::ShowDataInheritanceDialog() {
  if (!co_await GetServerInfo() || !co_await model->SetupRemoteData()) co_return;
  const auto dialog = co_await CustomDialog<DataInheritDialogView>::Open(DataInheritDialogParameter::CreateInputParameter());
  while (co_await FirstOf(dialog->OnClickDecision().First(), dialog->OnClickCancel().First()) == 0) {
    const std::string inheritCode = dialog->InputField1Text(), password = dialog->InputField2Text();
    std::string fault = DataInheritUtility::ValidatePassword(password);
    if (fault.empty()) fault = DataInheritUtility::ValidateInheritCode(inheritCode);
    if (!fault.empty()) {
      co_await CommonDialog::ShowErrorDialog(Text("LOCAL_DATA_COMMON_BUTTON_CONFIRM"), fault);
    } else if (co_await CheckResultCode(co_await model->RequestDataInherit(inheritCode, password))) {
      co_await CommonDialog::ShowNoticeDialog(Text("LOCAL_DATA_INHERIT_SUCCESS_TITLE"),
                                              Text("LOCAL_DATA_INHERIT_SUCCESS_MESSAGE"), "", Size::Small);
      break;
    }
  }
  co_await dialog->Close();
}

// ---------------------------------------------------------------- client version, maintenance

Task<bool> TitlePresenter::GetServerInfo() {
  const auto info = co_await model->RequestGetServerInfo();
  const bool isOutdated = info.UpdateType == MasterConst::ClientUpdateType::Require;
  if (isOutdated) co_await ShowStoreUpdateDialog();
  co_return !isOutdated && co_await CheckResultCode(info.ResultCode);
}

Task<bool> TitlePresenter::CheckResultCode(int resultCode) {
  if (resultCode == AppResultCode::MaintenanceAll) co_await ShowMaintenanceDialog();
  co_return resultCode == 0;
}

Task<> TitlePresenter::ShowMaintenanceDialog() {
  const auto dialog = co_await CustomDialog<MaintenanceDialogView>::Open(
      {Text("DIALOG_MAINTENANCE_DESCRIPTION"), Text("DIALOG_MAINTENANCE_MESSAGE")});
  const bool isClosed = co_await FirstOf(dialog->OnClickNotice().First(), dialog->OnClickClose().First());
  if (!isClosed) WebViewDialog::ShowFullUrl(Text("WEBVIEW_TITLE_NOTICE"), WebViewDetailConst::MaintenanceInfo()).Forget();
  co_await dialog->Close();
}

Task<> TitlePresenter::ShowStoreUpdateDialog() {
  const auto dialog = co_await CustomDialog<StoreUpdateDialogView>::Open(
      {TextManager::Format("DIALOG_STOREUPDATE_DESCRIPTION", Text("STORE_ANDROID"))});
  while (co_await FirstOf(dialog->OnClickOk().First(), dialog->OnClickClose().First()) == 0)
    Utility::OpenURL(Text("STORE_ANDROID_URL"));
  GameManager::ChangeScene(SceneName::Title);
  co_await dialog->Close();
}

// ---------------------------------------------------------------- scene

class TitleScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, TitleScene);
};

}  // namespace Velnor
