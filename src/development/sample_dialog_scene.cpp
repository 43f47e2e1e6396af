#include "core/text_manager.h"
#include "core/velnor_scene_base.h"
#include "dialog/common_dialog.h"
#include "engine/scene/scenes.h"

namespace Velnor {

// For trying dialogs, one over another.
class SampleDialogScene : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, SampleDialogScene);

 protected:
  Task<> OnStartAsync() override {
    const auto button = object->Root().Find("askButton")->Get<VelnorButton>();
    button->OnClick().Subscribe([this] { Ask().Forget(); }).AddTo(*this);
    co_return;
  }

 private:
  Task<> Ask() {
    const auto confirm = co_await CommonDialog::OpenConfirmDialog(Text("DIALOG_CACHE_CLEAR_TITLE"), Text("DIALOG_CACHE_CLEAR_MESSAGE"),
                                                                  {.AlertMessage = Text("DIALOG_COMMON_CANCEL")});
    if (co_await confirm->Answer() == Answer::Decision) {
      const auto notice = co_await CommonDialog::OpenNoticeDialog(Text("DIALOG_CACHE_CLEAR_TITLE"), Text("DIALOG_CACHE_CLEAR_OK_MESSAGE"), {}, Size::MediumNarrow);
      co_await notice->OnClickClose().First();
      co_await CommonDialog::ShowErrorDialog(Text("DIALOG_CACHE_CLEAR_TITLE"), Text("DIALOG_CACHE_CLEAR_OK_MESSAGE"));
      co_await notice->Close();
    }
    co_await confirm->Close();
  }
};

}  // namespace Velnor
