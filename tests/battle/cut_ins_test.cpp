/*
 * Plays two cut-in animations frame by frame and checks the objects they leave in the scene: the
 * places of four faces, and the removal of a finished warning.
 */
#include "battle/hud/cut_ins.h"

#include "datastore/game_tables.h"

namespace Velnor::Battle::UI {
namespace {

class CutInsTest : public GameTables {
 protected:
  // Waits for background work before each frame, so that loading takes the same number of frames
  // on a slow machine.
  void Play(float seconds, float frame = 0.05f) {
    for (float passed = 0; passed < seconds; passed += frame) {
      ThreadPool::AwaitAll();
      Run(frame);
    }
  }
};

// Four faces, side by side. Their animation starts from these positions.
TEST_F(CutInsTest, FacesOfATeamFinisherDoNotOverlap) {
  auto& view = *Make<BattleUITribeFinishView>();
  view.LoadImageAsync({MasterCharacterId(101), MasterCharacterId(201), MasterCharacterId(301), MasterCharacterId(401)}).Forget();
  Play(0.5f);
  view.ShowCutinAsync().Forget();
  Play(0.6f);
  const auto faces = view.object->AllInChildren<CharacterCutinView>();
  ASSERT_EQ(faces.size(), 4);
  for (std::size_t i = 1; i < faces.size(); ++i)
    EXPECT_GT(faces[i]->object->WorldPosition().x - faces[i - 1]->object->WorldPosition().x, 300) << i;
}

TEST_F(CutInsTest, BossWarningIsRemovedAfterASlowLastFrame) {
  auto& view = *Make<WarningView>();
  view.PlayBossWarning(105, [] {}).Forget();
  while (view.object->Children().empty()) Play(0.02f, 0.02f);
  // 448 frames of 0.02 s make 8.96 s, just before the end. The frame of 0.1 s then jumps past it,
  // and one more frame is left for the removal.
  for (int frame = 0; frame < 448; ++frame) Run(0.02f);  // the warning takes 9 s
  EXPECT_FALSE(view.object->Children().empty());
  Run(0.1f);
  Run(0.02f);
  EXPECT_TRUE(view.object->Children().empty());
}

}  // namespace
}  // namespace Velnor::Battle::UI
