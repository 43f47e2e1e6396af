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
  EnterCards({card});
  card->transform.position.x += 300;  // the list moves its cards once its width is known
  card->transform.position.y += 200;
  Play(0.5f);
  EXPECT_FLOAT_EQ(card->transform.position.x, 300);
  EXPECT_FLOAT_EQ(card->transform.position.y, 200);
  EXPECT_EQ(card->Frame().Bounds().Center(), place);
}

}  // namespace
