/*
 * Tests which characters a player's name may contain, and how the button of the store dialog
 * behaves while the player is away.
 */
#include "startup/start_up_dialogs.h"

#include "core/game_test.h"
#include "engine/base/utf8.h"

TEST(InputNameDialogView, AcceptsOnlyVisibleCharacters) {
  const std::pair<const char*, const char*> cases[] = {
      {"ハヤト", "ハヤト"}, {"Ren・雨宮★", "Ren・雨宮★"}, {" は　や\tと\n", "はやと"}, {"\\x\x01\x7F", "x"}, {"花😀🎮", "花"}, {"❤\uFE0F\u200D無\u202E", "❤無"},
      {"\u3164\uFFA0\u00AD\xFF", ""}};
  for (auto& [typed, expected] : cases) {
    // Characters are offered one by one, as when typing, along with the text accepted so far.
    // Refused ones are skipped, so a name can end up shorter or even empty.
    std::u32string taken;
    for (const char32_t character : ToCharacters(typed))
      if (const auto accepted = InputNameDialogView::ValidateInput(taken, 0, character)) taken += *accepted;
    EXPECT_EQ(ToUtf8(taken), expected);
  }
}

using StartUpDialogs = GameTest;

TEST_F(StartUpDialogs, StoreButtonIsDisabledUntilThePlayerReturns) {
  Write("scenes/Home", "StoreUpdateDialog dialog");
  Scenes::LoadOnly("Home");
  Play(0.3f);
  const auto dialog = CustomDialog<StoreUpdateDialogView>::Open({"message"});
  Play(1);
  const auto ok = Events::GetReference<CustomDialogPresenterBase>()->view->object->Find("ok")->Get<VelnorButton>();
  EXPECT_FALSE(ok->IsGrayout());
  ok->OnPointerClick({});
  EXPECT_TRUE(ok->IsGrayout());
  EXPECT_FALSE(ok->IsEnabled());
  // Losing the focus means that the store has opened. The button must stay disabled until the
  // focus returns.
  Input::hasWindowFocus.Set(false);
  EXPECT_TRUE(ok->IsGrayout());
  Input::hasWindowFocus.Set(true);
  EXPECT_FALSE(ok->IsGrayout());
  EXPECT_TRUE(ok->IsEnabled());
}
