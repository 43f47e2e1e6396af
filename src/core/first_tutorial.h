#pragma once
#include "calls/network_model_base.h"
#include "common/scene_number.h"
#include "dialog/dialog.h"
#include "ui/grid/snap_scroll_rect.h"
#include "ui/page_dots.h"
#include "ui/velnor_button.h"

namespace Velnor {

using namespace Server::Const;

// Explains a screen when the player sees it for the first time. Otherwise does nothing.
//   co_await ShowFirstTutorial(MasterConst::SceneNumber::PvpTop);
Task<> ShowFirstTutorial(MasterConst::SceneNumber screen);

class FirstTutorialWindowView : public VelnorDialogViewBase<std::vector<std::string>> {  // names of the page images
 public:
  Stream<> OnClickClose() const { return closeButton->OnClick(); }
  LAYOUT_OF(CustomDialogViewBase, FirstTutorialWindowView, pages, pageScroll, dotListView, prevButton, nextButton, closeButton);
  void OnStart() override;

 protected:
  void SetParameters(const std::vector<std::string>& images) override;

 private:
  void UpdateControls(int page);
  Ref<VelnorScrollView> pages;
  Ref<SnapScrollRect> pageScroll;
  Ref<UIBannerDotListView> dotListView;
  Ref<VelnorButton> prevButton, nextButton, closeButton;
  int count = 0;
};

class FirstTutorialWindowModel : public NetworkModelBase {
 public:
  Task<bool> RequestShowFirstTutorial(int sceneNumber);  // saves that the player has seen it; returns false if the server didn't respond
  LAYOUT_OF(NetworkModelBase, FirstTutorialWindowModel);
  void OnCreate() override;

 protected:
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override;
};

class FirstTutorialWindowPresenter : public CustomDialogPresenterBase {
 public:
  static bool IsFinished(int sceneNumber);
  Task<> Show(int sceneNumber);
  LAYOUT_OF(CustomDialogPresenterBase, FirstTutorialWindowPresenter, model);

 private:
  Ref<FirstTutorialWindowModel> model;
};

}  // namespace Velnor
