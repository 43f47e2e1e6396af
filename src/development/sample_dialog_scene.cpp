/*
 * Stacks up to three dialogs from one button. A single coroutine opens them, waits for each
 * reaction and closes them again, so the order of its lines is the order on the screen.
 */
#include "common/text_manager.h"
#include "core/velnor_scene_base.h"
#include "dialog/common_dialog.h"
#include "engine/scene/scenes.h"

namespace Velnor {

// Demo of nested dialogs: --scene DialogSample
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
  // Opens a question, a long text on top of it, and a small question on top of both.
  Task<> Ask() {
    const auto confirm =
        co_await CommonDialog::OpenConfirmDialog(Text("DOWNLOAD_TITLE_CONFIRM_TITLE"), Text("DIALOG_CACHE_CLEAR_MESSAGE"),
                                                 {.AlertMessage = Text("DOWNLOAD_TITLE_CONFIRM_ALERT")});
    // With another answer the two upper dialogs are skipped and only the question is closed.
    if (co_await confirm->Answer() == Answer::Decision) {
      std::string longText;
      for (int i = 0; i < 8; ++i) longText += Text("DIALOG_MAINTENANCE_DESCRIPTION") + "\n\n";
      const auto notice = co_await CommonDialog::OpenNoticeDialog(Text("WEBVIEW_TITLE_NOTICE"), longText, {}, Size::LargeNarrow);
      // Waits for the click but doesn't close the notice yet, so the next question opens on top of
      // it.
      co_await notice->OnClickClose().First();
      const auto last = co_await CommonDialog::OpenConfirmDialog(
          Text("DIALOG_CACHE_CLEAR_TITLE"), Text("DIALOG_CACHE_CLEAR_MESSAGE"),
          {.AlertMessage = Text("DOWNLOAD_TITLE_CONFIRM_ALERT"), .DialogSize = Size::Small});
      // Only the wait matters here; the answer itself changes nothing.
      co_await last->Answer();
      // Closes from top to bottom: the last question, the notice, then the first question.
      co_await last->Close();
      co_await notice->Close();
    }
    co_await confirm->Close();
  }
};

}  // namespace Velnor
