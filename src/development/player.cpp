/*
 * Takes the game from loaded to the home screen in a fixed chain of awaited steps: download,
 * sign-up if there is no user id, login, store, tutorial and first-day items. The models live on a
 * temporary object, and a step that fails a Require check ends the chain with an exception that
 * names it.
 */
#include "development/player.h"

#include "common/constants/tutorial.h"
#include "core/game_manager.h"
#include "datastore/news_hide_today_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_first_tutorial_data_store.h"
#include "engine/base/format.h"
#include "engine/scene/scenes.h"
#include "home/offer_wall.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/tutorials.h"
#include "net/result_codes.h"
#include "shop/in_app_purchase_manager.h"
#include "startup/account_models.h"

namespace Velnor {

using namespace Server::Const;

namespace {

void Require(bool isSuccess, const char* step) {
  if (!isSuccess) throw InvalidOperation(Format("can't enter the game: {0} failed", step));
}

// Skips what the home screen shows on the first day: explanations, login bonus, offers and news.
class FirstDayModel : public UserLoginModel {
 public:
  Task<> Finish() {
    auto& explanations = Model::GetDataStore<Model::UserFirstTutorialDataStore>();
    for (auto& page : MasterDataManager::Get<MasterData::FirstTutorials>()) {
      // Finished pages are skipped, so a repeated run only sends what is still open.
      if (explanations.IsFirstTutorialFinished(page.SceneNumber)) continue;
      const auto seen =
          co_await CallApi(Models::SaveFirstTutorialRequest{page.SceneNumber}, Server::Tutorial::TutorialSaveFirstTutorialPost);
      Require(seen.isSuccess, "an explanation");
      explanations.Add({*seen->UserFirstTutorial});
    }
    // Unlike an explanation, a missing bonus doesn't end the chain; the holdings just stay as they
    // are.
    const auto bonus = co_await CallApi(Server::Home::HomeGetLoginBonusPost);
    if (bonus) UpdateHoldings(*bonus.Data);
    if (const auto info = co_await CallApi(Server::Home::HomeGetHomeInfoPost))
      for (auto& offer : info->OfferWalls)
        OfferWallUtility::SaveReadDate(offer.Id, *Model::GetDataStore<Model::UserDataStore>().LoginAt);
    Model::GetDataStore<Model::NewsHideTodayDataStore>().SetIsHideToday(true);
  }

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override {
    // Expected on a repeated run, so it causes no reaction here. Other codes get the usual
    // handling of the base class.
    if (response.ResultCode == Server::AppResultCode::LoginBonusAlreadyReceived) co_return Checked(ReactionType::None, false);
    co_return co_await NetworkModelBase::CheckResponse(std::move(response));
  }
};

}  // namespace

Task<> EnterAsPlayer(bool isNew) {
  co_await GameManager::IsLoaded().First();
  const Ref<Object> caller = &Object::Create("player", &Scenes::Persistent());
  // Also covers the exits by exception from Require. The check allows for an object that is
  // already gone.
  const Subscription end([caller] {
    if (caller) caller->Destroy();
  });
  const Ref<FirstDayModel> model = &caller->Add<FirstDayModel>();
  const auto known = model->LocalUserData().value_or(StorageData::LocalUserData());
  Require(co_await model->SetupRemoteData(known.UUID, known.UserID), "the download");
  // Sign-up and login return 0 on success, hence the negation; the download returns true.
  if (!known.UserID) Require(!co_await caller->Add<UserRegisterModel>().RequestSignUp("ハヤト"), "the registration");
  Require(!co_await model->RequestLogin(), "the login");
  // A store that is already initialized isn't initialized again.
  Require(InAppPurchaseManager::IsInitialized() || co_await InAppPurchaseManager::Initialize(), "the store");
  if (!GameManager::IsTutorialCompleted())
    Require(bool(co_await model->RequestSaveTutorial(MasterConst::TutorialId::FinishDeckEdit)), "the end of the tutorial");
  if (!isNew) co_await model->Finish();
  model->CalcBattlePowers();
  GameManager::ChangeScene(SceneName::Home);
}

}  // namespace Velnor
