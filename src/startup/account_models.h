#pragma once
#include "calls/network_model_base.h"
#include "datastore/local_user_data_store.h"
#include "net/endpoints/account.h"
#include "net/endpoints/vuvo.h"

// Who plays on this device, as the server knows him.
namespace Velnor {

class AccountModel : public NetworkModelBase {
 public:
  std::function<Task<>()> showScreen;  // before the player is told of an error

 protected:
  using NetworkModelBase::ShowApiErrorDialog;
  Task<ReactionType> ShowApiErrorDialog(ApiErrorNotice message) override;
  Task<int> RequestMakeSession();  // 0, or the result code

  // An account that the server has given or moved is gone when this device can't keep it. So there has to be room before it is asked
  // for, or the player gives up; and afterwards he is asked to make some until the account is written.
  static constexpr int noRoom = -1;  // in place of a result code
  Task<bool> MakeRoom();
  Task<> KeepAccount(StorageData::LocalUserData account);
};

class UserRegisterModel : public AccountModel {
 public:
  LAYOUT_OF(AccountModel, UserRegisterModel);
  Task<int> RequestSignUp(std::string nickName);  // 0, or the result code
  static bool IsOverrideResultCode(int resultCode);        // which the player can choose anew

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;
};

class UserLoginModel : public AccountModel {
 public:
  LAYOUT_OF(AccountModel, UserLoginModel);

  // Who signed up on this device.
  static const std::optional<StorageData::LocalUserData>& LocalUserData() {
    return *Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData;
  }
  Task<int> RequestLogin();
  static Task<bool> LeadToFirstDraw();  // after the first fight

 private:
  void FillStores(const Models::LoginResponse& login, const Models::GetUserAgitsResponse& room);
};

}  // namespace Velnor
