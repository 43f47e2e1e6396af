/*
 * Explains a screen in a paged dialog and records that the player has seen it. ShowFirstTutorial()
 * asks the presenter whether anything is left to show; Show() then takes the pages from the master
 * data and keeps the dialog open until the model has saved the tutorial. The model also adds it to
 * the local data store, which IsFinished() reads the next time.
 */
#include "core/first_tutorial.h"

#include <map>

#include "common/outside_services.h"
#include "datastore/user_first_tutorial_data_store.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/tutorials.h"
#include "media/sound_manager.h"
#include "net/endpoints/account.h"
#include "net/result_codes.h"
#include "ui/icon_loader.h"

namespace Velnor {

Task<> ShowFirstTutorial(MasterConst::SceneNumber screen) {
  const auto presenter = Events::GetReference<FirstTutorialWindowPresenter>();
  if (presenter && !FirstTutorialWindowPresenter::IsFinished(screen)) co_await presenter->Show(screen);
}

// ---------------------------------------------------------------- dialog

class FirstTutorialPage : public TypedViewBase<std::string> {
 public:
  LAYOUT_OF(ViewBase, FirstTutorialPage, image);
  void Refresh(const std::string& name) override { imageLoad = FirstTutorialLoader::LoadFirstTutorialImage(name, *image); }

 private:
  Ref<Image> image;
  Subscription imageLoad;
};

void FirstTutorialWindowView::OnStart() {
  VelnorDialogViewBase::OnStart();
  nextButton->OnClick().Subscribe([this] { pageScroll->MoveNext(); }).AddTo(*this);
  prevButton->OnClick().Subscribe([this] { pageScroll->MovePrev(); }).AddTo(*this);
  // Skip(1) ignores the first value, so it plays no sound; SetParameters() sets up the first page
  // itself.
  pageScroll->Index().Skip(1).Subscribe([this](int page) {
    PlaySE(SEType::SeDialogOpen);
    UpdateControls(page);
  }).AddTo(*this);
}

void FirstTutorialWindowView::SetParameters(const std::vector<std::string>& images) {
  // Set first, because UpdateControls() compares with it. The list must not be empty: with a count
  // of 0 no page is the last one, and the close button stays hidden.
  count = static_cast<int>(images.size());
  pages->InfiniteScrollView::Refresh(images);
  pageScroll->MoveAt(0, true);
  dotListView->object->SetActive(count > 1);
  dotListView->SetNum(count);
  UpdateControls(0);
}

void FirstTutorialWindowView::UpdateControls(int page) {
  dotListView->SetOnIndex(page);
  // With 3 pages, page 0 shows next, page 1 previous and next, page 2 previous and close. A single
  // page shows only close.
  const bool isLast = page == count - 1;
  prevButton->object->SetActive(page > 0);
  nextButton->object->SetActive(!isLast);
  closeButton->object->SetActive(isLast);
}

// ---------------------------------------------------------------- seen tutorials

void FirstTutorialWindowModel::OnCreate() {
  NetworkModelBase::OnCreate();
  ignoreResultCodes = {Server::AppResultCode::UserFirstTutorialAlreadyExists};  // already saved: no error
}

Task<NetworkModelBase::Checked> FirstTutorialWindowModel::CheckResponse(Server::ApiResponse<> response) {
  if (std::ranges::count(ignoreResultCodes, response.ResultCode)) co_return Checked(ReactionType::None, false);
  co_return co_await NetworkModelBase::CheckResponse(std::move(response));
}

// If the server refuses to save it, the tutorial still counts as seen until the next login.
Task<bool> FirstTutorialWindowModel::RequestShowFirstTutorial(int sceneNumber) {
  const auto reply =
      co_await CallApi(Models::SaveFirstTutorialRequest{.SceneNumber = sceneNumber}, Server::Tutorial::TutorialSaveFirstTutorialPost);
  // A negative code leaves the store unchanged, so Show() waits for another click on close and
  // tries again.
  if (reply.ResultCode < 0) co_return false;
  Model::GetDataStore<Model::UserFirstTutorialDataStore>().Add({{.SceneNumber = sceneNumber}});
  co_return true;
}

static std::vector<std::string> PagesOf(int sceneNumber) {
  // Sorts by page number, whatever the order of the rows, and keeps duplicates in table order:
  // pages 2, 1, 2 become 1, 2, 2.
  std::multimap<int, std::string> pages;
  for (auto& row : MasterDataManager::Get<MasterData::FirstTutorials>())
    if (row.SceneNumber == sceneNumber) pages.emplace(row.Page, row.Image);
  std::vector<std::string> images;
  for (auto& [page, image] : pages) images.push_back(image);
  return images;
}

bool FirstTutorialWindowPresenter::IsFinished(int sceneNumber) {
  // A screen without pages counts as finished, which keeps ShowFirstTutorial() from opening an
  // empty dialog.
  return Model::GetDataStore<Model::UserFirstTutorialDataStore>().IsFirstTutorialFinished(sceneNumber) || PagesOf(sceneNumber).empty();
}

Task<> FirstTutorialWindowPresenter::Show(int sceneNumber) {
  const auto window = co_await CustomDialog<FirstTutorialWindowView>::Open(PagesOf(sceneNumber));
  // IsFinished() is tested before the request, so a tutorial that is already saved closes without
  // calling the server.
  do co_await window->OnClickClose().First();
  while (!IsFinished(sceneNumber) && !co_await model->RequestShowFirstTutorial(sceneNumber));
  if (sceneNumber == MasterConst::SceneNumber::Home) AttributionManager::trackEvent({"home explained"});
  co_await window->Close();
}

}  // namespace Velnor
