/*
 * Loads the images of four characters, shows the cut-in and checks that the faces stand from left
 * to right, each more than 300 units from its neighbour.
 */
#include "battle/hud/moments.h"

#include "datastore/game_tables.h"

namespace Velnor::Battle::UI {
namespace {

class MomentsTest : public GameTables {};

// Four of them, side by side. What animates them starts from there.
TEST_F(MomentsTest, EveryFaceOfATeamFinisherIsSeen) {
  auto& view = *Make<BattleUITribeFinishView>();
  const auto play = [](float seconds) {
    for (float passed = 0; passed < seconds; passed += 0.05f) {
      // Waiting before each step makes the result independent of how fast the worker threads are.
      Workers::AwaitAll();
      Run(0.05f);
    }
  };
  view.LoadImageAsync({MasterCharacterId(101), MasterCharacterId(201), MasterCharacterId(301), MasterCharacterId(401)}).Forget();
  play(0.5f);
  view.ShowCutinAsync().Forget();
  play(0.6f);
  const auto faces = view.object->AllBelow<CharacterCutinView>();
  ASSERT_EQ(faces.size(), 4);
  for (std::size_t i = 1; i < faces.size(); ++i)
    EXPECT_GT(faces[i]->object->WorldPosition().x - faces[i - 1]->object->WorldPosition().x, 300) << i;
}

}  // namespace
}  // namespace Velnor::Battle::UI
