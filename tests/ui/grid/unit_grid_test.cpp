/*
 * Checks two layout rules for cards: the entrance animation must not undo positions set by the
 * list, and a portrait beside the list gives way when the cards need its room. Both build a small
 * scene and compare positions after frames have run.
 */
#include "ui/grid/unit_grid.h"

#include "core/game_test.h"

namespace {

using Cards = GameTest;

TEST_F(Cards, EntranceKeepsPositionsSetByTheList) {
  Write("scenes/Home", "Camera camera\nCanvas canvas camera=camera\n  CanvasGroup card anchor=TopLeft size=100,200\n");
  Scenes::LoadOnly("Home");
  Play(0.1f);
  const Ref<Object> card = Scenes::Find("Home")->Find("card");
  const Vec2 place = card->Frame().Bounds().Center();
  // The entrance is still running when the list moves the card, so it must not end by restoring
  // the old position.
  EnterCards({card});
  card->transform.position.x += 300;  // the list moves its cards once its width is known
  card->transform.position.y += 200;
  Play(0.5f);
  EXPECT_FLOAT_EQ(card->transform.position.x, 300);
  EXPECT_FLOAT_EQ(card->transform.position.y, 200);
  EXPECT_EQ(card->Frame().Bounds().Center(), place);
}

TEST_F(Cards, PortraitTakesTheRightSideUnlessCardsNeedIt) {
  Write("scenes/Home", "Camera camera\nCanvas canvas camera=camera\n"
                       "  Image leader size=500,500\n"
                       "  ScrollArea cards content=content anchor=TopLeft size=1000,450\n"
                       "    + InfiniteScrollView isGrid=true space=20\n"
                       "    Object content anchor=FillTop\n      Object card size=200,200\n        + ExclamationBadgeView\n");
  Scenes::LoadOnly("Home");
  Play(0.5f);
  const auto list = Scenes::Find("Home")->Find("cards")->Get<InfiniteScrollView>();
  const auto leader = Scenes::Find("Home")->Find("leader");
  list->Show(5, [](int, ViewBase&) {});
  list->SetPortrait(leader);
  EXPECT_FALSE(leader->IsActive()) << "the list was filled before";
  // Rows of 200 with a space of 20 take 420 of the height of 450, so a third row doesn't fit.
  // Beside the 500 wide portrait there is room for two columns, and so for four cards.
  const struct {
    int count;
    bool isShown;
  } cases[] = {{0, true}, {4, true}, {5, false}, {1, true}};  // two lines of two cards fit beside it
  for (auto [count, isShown] : cases) {
    list->Show(count, [](int, ViewBase&) {});
    EXPECT_EQ(leader->IsActive(), isShown) << count;
    float right = 0;
    for (auto& card : list->Items())
      if (card->IsActive()) right = std::max(right, card->transform.position.x + 200);
    EXPECT_EQ(right > 500, !isShown) << count;
  }
}

}  // namespace
