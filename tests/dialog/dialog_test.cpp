/*
 * Drives dialogs through a small scene with simulated time, taps and keys. Opening a dialog lends
 * a view from a presenter to the calling coroutine, and the handle gives it back when it is
 * disposed or the coroutine ends; returned views are used again. The coroutines log their
 * progress, and Play advances the game and returns what was logged meanwhile. Several tests
 * therefore check that a reused view carries over nothing from its previous use.
 */
#include "common/constants/tutorial.h"
#include "core/fade_manager.h"
#include "core/game_test.h"
#include "datastore/data_store.h"
#include "datastore/user_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/list_bar.h"
#include "engine/ui/scroll_area.h"
#include "framework/files/save_utility.h"
#include "masterdata/rows.h"
#include "masterdata/tables/game_constants.h"

class Dialogs : public GameTest {
 protected:
  Dialogs() {
    Write("scenes/Shop",
          "SampleDialogScene root\nCamera camera layer=Scene-middle\n  + CameraSetter\nCanvas canvas camera=camera layer=Scene-middle\n"
          "  PrimaryButton askButton\nCommonDialog commonDialog\n");
    // The tests need the scene running, because they look up its presenter or open dialogs at
    // once.
    Scenes::LoadOnly("Shop");
    Play(3);
  }
  static CommonDialogParameter Notice(const std::string& text) {
    CommonDialogParameter parameter{.Title = text, .Message = text};
    parameter.SetNeutralButton("OK", SEType::None);
    return parameter;
  }
};

TEST_F(Dialogs, AreStackedInOpeningOrderAndReused) {
  // The coroutine outlives this temporary lambda, so the lambda must not capture anything.
  []() -> Task<> {
    auto first = co_await CustomDialog<CommonDialogView>::Open(Notice("1"));
    auto second = co_await CustomDialog<CommonDialogView>::Open(Notice("2"));
    auto third = co_await CustomDialog<CommonDialogView>::Open(Notice("3"));
    const auto depth = [](auto& dialog) { return std::to_string(dialog->camera->GetDepthOffset()); };
    LogEvent(depth(first) + depth(second) + depth(third));
    // Remembers the address only, to find out later whether the returned view is lent again.
    const CommonDialogView* lent = &*second.operator->();
    second.Dispose();
    // The view is reused, but not its place in the stack: it gets depth 4, above the dialog that
    // is still open at 3.
    auto again = co_await CustomDialog<CommonDialogView>::Open(Notice("4"));
    LogEvent(depth(again) + (&*again.operator->() == lent ? "same" : "other"));
    try {
      // Open is only valid in the state Close, and Close only in the state Open. A wrong call
      // throws, and the message names the current state.
      co_await again->Open(Notice("5"));
    } catch (const InvalidOperation& failure) {
      LogEvent(failure.what());
    }
    co_await again->Close();
    try {
      co_await again->Close();
    } catch (const InvalidOperation& failure) {
      LogEvent(failure.what());
    }
  }().Forget();
  EXPECT_EQ(Play(3), "123 4same Close以外のStateでメソッドが呼び出されました。 state = Open Open以外のStateでメソッドが呼び出されました。 state = Close");
}

TEST_F(Dialogs, OpenScrolledToTheTop) {
  const auto read = []() -> Task<> {
    std::string text;
    // The text has to be longer than the visible area, otherwise there would be nothing to scroll.
    for (int i = 0; i < 60; ++i) text += "line\n";
    const auto dialog = co_await CustomDialog<CommonDialogView>::Open(Notice(text));
    const auto body = dialog->object->GetInChildren<ScrollArea>();
    LogEvent(std::to_string(ToInt(body->Position().y)));
    // Scrolls to the other end before the view is returned. The second run then shows whether
    // opening resets the position to 1, the top.
    body->SetPosition({0, 0});
  };
  read().Forget();
  EXPECT_EQ(Play(1), "1");
  read().Forget();
  EXPECT_EQ(Play(1), "1");
}

TEST_F(Dialogs, AreReleasedWhenTheirTaskFailsOrEnds) {
  const auto view = Events::GetReference<CustomDialogPresenterBase>()->view;
  const auto open = [](std::string text) -> Task<> {
    const auto dialog = co_await CustomDialog<CommonDialogView>::Open(Notice(text));
    LogEvent(text);
    // Nobody taps in this test, so the coroutine stays suspended here and keeps its dialog until
    // the task is destroyed.
    co_await dialog->OnClickModal().First();
  };
  CommonDialogParameter wrong = Notice("wrong");
  wrong.DialogSize = static_cast<Size>(8);
  // The parameter is passed by value instead of captured, because the coroutine can still need it
  // after the temporary lambda is gone.
  [](CommonDialogParameter parameter) -> Task<> { co_await CustomDialog<CommonDialogView>::Open(parameter); }(wrong).Forget();
  EXPECT_EQ(Play(0.1f), "[there is no dialog size 8]");
  {
    // The block ends the life of this task while its dialog is still opening. That alone must
    // return the view and bring it to the state Close.
    const auto dropped = open("dropped");
    Play(0.1f);
    EXPECT_EQ(view->State(), DialogState::OpenAnimation) << "the failed task has released the view";
  }
  EXPECT_EQ(view->State(), DialogState::Close);

  // A dialog that is returned while it closes can be reused immediately. The coroutine that closes it must not hide it then.
  []() -> Task<> {
    auto first = co_await CustomDialog<CommonDialogView>::Open(Notice("1"));
    first->Close().Forget();
    // Returns the view before its closing animation has finished, so the next Open gets it in the
    // middle of closing.
    first.Dispose();
    const auto second = co_await CustomDialog<CommonDialogView>::Open(Notice("2"));
    LogEvent(NameOf(second->State()));
    co_await second->OnClickModal().First();
  }().Forget();
  EXPECT_EQ(Play(2), "Open");
  EXPECT_TRUE(view->object->IsActiveInTree());
}

TEST_F(Dialogs, ReturnThePlayersChoice) {
  const auto ask = [](bool isModalClickable) -> Task<> {
    const auto confirm = co_await CommonDialog::OpenConfirmDialog("title", "message", {.IsModalClickable = isModalClickable});
    LogEvent("open");
    LogEvent(co_await confirm->Answer() == Answer::Decision ? "yes" : "no");
    co_await confirm->Close();
    LogEvent("closed");
  };
  const auto view = Events::GetReference<CustomDialogPresenterBase>()->view;
  // Presses the centre of a named button, converted from its own coordinates to the screen. The
  // name must exist in the view.
  const auto tap = [&](const char* name) {
    const Object& button = *view->object->Find(name);
    const Vec2 middle = button.GetInParents<Canvas>()->view.WorldToScreen(button.ToWorld().Point(button.Frame().Bounds().Center())).XY();
    Input::Press(0, middle);
    Input::Release(0);
  };
  ask(false).Forget();
  // Taps before any time has passed, so the dialog hasn't finished opening.
  tap("positive");
  EXPECT_EQ(Play(1), "open") << "no input while the dialog opens";
  // A point near the corner of the screen, outside the dialog. What happens there depends on
  // IsModalClickable.
  Input::Press(0, {5, 5});
  Input::Release(0);
  EXPECT_EQ(Play(1), "") << "a tap outside doesn't close this dialog";
  tap("positive");
  EXPECT_EQ(Play(1), "yes closed");

  ask(true).Forget();
  Play(1);
  Input::Press(0, {5, 5});
  Input::Release(0);
  // With a clickable background the same tap counts as an answer, but not as Decision.
  EXPECT_EQ(Play(1), "no closed");
  EXPECT_FALSE(view->object->IsActiveInTree());
}

TEST_F(Dialogs, BackKeyClosesTheTopDialogAndOnlySystemDialogsDuringAFade) {
  LoadRows<MasterData::GameConstants>({{.Id = 1, .TextKey = "ACTION_POINT_RECOVERY_TIME", .Value = "180"},
                                       {.Id = 2, .TextKey = "MAX_ACTION_POINT", .Value = "999"}});
  Model::GetDataStore<Model::UserDataStore>().TutorialState.Set(Server::Const::AppConst::TutorialState::Completed);
  // Takes the task by value, so the coroutine owns it for as long as it waits for the dialog to
  // close.
  const auto show = [](Task<> notice, std::string name) -> Task<> {
    co_await std::move(notice);
    LogEvent(name);
  };
  const auto press = [] {
    Input::PressKey(Key::Back);
    return Play(1);
  };
  show(CommonDialog::ShowNoticeDialog("title", "message"), "notice").Forget();
  EXPECT_EQ(press(), "") << "the back key has no effect while the dialog opens";
  // Opened second, so the error dialog lies above the notice and is the first to receive the back
  // key.
  show(CommonDialog::ShowErrorDialog("title", "message"), "error").Forget();
  Play(1);
  FadeManager::Instance()->FadeOut(0);
  Play(0.1f);
  EXPECT_EQ(press(), "error");
  // The notice is on top now, but it isn't a system dialog, so the key has no effect until the
  // fade has ended.
  EXPECT_EQ(press(), "");
  FadeManager::Instance()->FadeIn(0);
  Play(0.1f);
  EXPECT_EQ(press(), "notice");
}

TEST_F(Dialogs, ListsRestoreTheirSavedSettings) {
  struct Thing {
    int Id = 0, Rarity = 0;
    bool IsFavorite = false;
  };
  static constexpr auto value = [](const Thing& one) -> int64_t { return one.Id; };
  // Two orders are needed, since the saved settings below choose index 1.
  const UnitKind<Thing> kind{{.orders = {{"DIALOG_COMMON_OK", "kit/icon_star", value}, {"DIALOG_COMMON_CLOSE", "kit/icon_up", value}}}, {}};
  DataListSelectableModel<Thing> list{nullptr, kind};
  Write("scenes/Home", "Camera camera\nCanvas canvas camera=camera\n  SortBar sort\n");
  Scenes::LoadOnly("Home");
  Play(0.5f);  // its images may need some frames to load
  const auto bar = Scenes::Find("Home")->Find("sort")->Get<SortFilterButtonsView>();
  // The storage keys don't follow one pattern, so the pairs are spelled out. A changed key would
  // lose the settings players have saved.
  const std::pair<const char*, const char*> files[] = {
      {"CharacterList", "CharacterListOrderData"}, {"StillList", "StillListOrderDataKey"}, {"StillSell", "StillSellOrderData"}};
  for (auto [name, file] : files) {
    // The pair holds the index of the order and whether it is ascending.
    VelnorSaveUtility::Save(file, std::pair(1, true));
    bar->Bind(list, name);
    EXPECT_EQ(list.settings, (ListSettings{.order = 1, .isAscending = true})) << name;
    // Binding to an unknown name resets the list, so the next round can't pass with settings left
    // over from this one.
    bar->Bind(list, "Other");
    EXPECT_EQ(list.settings, ListSettings()) << "a list without saved settings";
  }
}
