#pragma once
#include "calls/network_model_base.h"
#include "datastore/local_user_data_store.h"
#include "net/endpoints/account.h"
#include "net/endpoints/vuvo.h"

// Sign-up and login, and the account that is saved on this device.
namespace Velnor {

class AccountModel : public NetworkModelBase {
 public:
  std::function<Task<>()> showScreen;  // called before an error dialog, since the screen may still be covered

 protected:
  using NetworkModelBase::ShowApiErrorDialog;
  Task<ReactionType> ShowApiErrorDialog(ApiErrorNotice message) override;
  Task<int> RequestMakeSession();  // 0 or the result code

  // An account that the server has created or transferred is lost if it can't be saved here. EnsureDiskSpace() therefore checks the disk
  // space before the request, and returns false if the player gives up. KeepAccount() asks the player to free space until the account is
  // saved.
  static constexpr int noDiskSpace = -1;  // returned instead of a result code if EnsureDiskSpace() fails
  Task<bool> EnsureDiskSpace();
  Task<> KeepAccount(StorageData::LocalUserData account);
};

class UserRegisterModel : public AccountModel {
 public:
  LAYOUT_OF(AccountModel, UserRegisterModel);
  Task<int> RequestSignUp(std::string nickName);     // 0 or the result code
  static bool IsOverrideResultCode(int resultCode);  // the name was rejected: the player can enter another one

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;
};

class UserLoginModel : public AccountModel {
 public:
  LAYOUT_OF(AccountModel, UserLoginModel);

  // Account on this device; empty if there is none.
  static const std::optional<StorageData::LocalUserData>& LocalUserData() {
    return *Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData;
  }
  Task<int> RequestLogin();
  static Task<bool> OpenTutorialGacha();  // opens the tutorial gacha; returns false if the player declines its download

 private:
  void FillStores(const Models::LoginResponse& login, const Models::GetUserAgitsResponse& house);
};

}  // namespace Velnor
