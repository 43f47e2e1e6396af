#include "battle/battle_run.h"

namespace {

// Some minutes long: game_tests --gtest_also_run_disabled_tests --gtest_filter=*TwoHundredBattles*
using LongTest = BattleRun;

TEST_F(LongTest, DISABLED_TwoHundredBattlesEnd) {
  Engine::logHandler = [tell = Engine::logHandler](Engine::LogType type, const std::string& text) {
    if (type != Engine::LogType::Info) tell(type, text);  // what is picked up
  };
  const char* stages[] = {"alley", "harbor", "neon", "crossing", "alley_boss", "harbor_boss", "neon_boss", "crossing_boss"};
  for (int seed = 0; seed < 200; ++seed) {
    Engine::Random::Seed(seed);
    const std::string stage = stages[seed % std::size(stages)];
    auto& battle = Begin(Against(Velnor::Battle::ReadStage(stage), 10 + seed % 50, 10 + seed % 37, 180));
    battle.Control->ChangeSpeed();
    const float seconds = PlayOn(400);
    const std::string end = Told();
    EXPECT_TRUE(end == "won" || end == "lost") << stage << " with seed " << seed << " after " << seconds << " s: " << end;
    End();
  }
}

}  // namespace
