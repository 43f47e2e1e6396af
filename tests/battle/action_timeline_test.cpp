/*
 * Checks how the text of an action timeline is parsed. Faulty lines must raise a ContentError, and
 * a valid timeline must yield the right length, combo start, effects and reach.
 */
#include "battle/timeline/action_timeline.h"

#include <gmock/gmock.h>

#include "engine/base/error.h"

using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::ThrowsMessage;
using namespace Velnor::Battle;

// The misspelled names in the cases are intended. Each line is parsed alone, and its message must
// contain both the name of the source, "the test", and the problem.
TEST(ActionTimeline, ReportsInvalidLines) {
  const struct {
    const char *line, *problem;
  } cases[] = {
      {"Hit 6 type=Upper", "a hit needs a box with a size"},
      {"Hit 6 size=1,1,1 type=Uper", "type: \"Uper\" does not fit"},
      {"Hit 6 size=1,1,1 strength=3", "there is no field \"strength\""},
      {"Hit 6-6 size=1,1,1", "the range is empty"},
      {"Mark 1 Cancel", "Cancel can't be in the first two ticks"},
      {"Animation 0 fist_9", "there is no motion fist_9"},
      {"Sound 4 SeBattleSwign", "expected a sound, such as SeBattleSwing, found \"SeBattleSwign\""},
      {"Fail\n  Mark 9 End", "branches need a Switch"},
      {"Mark 9 Switch", "branches need a Switch"},
      {"Jump 3", "unknown entry Jump"},
  };
  for (auto& [line, problem] : cases)
    EXPECT_THAT([&] { ActionTimeline::Parse(line, "the test"); },
                ThrowsMessage<Engine::ContentError>(AllOf(HasSubstr("the test"), HasSubstr(problem))));
}

TEST(ActionTimeline, LengthIncludesMotionsAndReachIncludesMoves) {
  const auto action = ActionTimeline::Parse(R"(
Animation 0    fist_1
Mark      2    Start
Move      0-4  Front distance=2
Hit       6    box=1,1,0 size=1,1,1 homing=5
)", "the test");
  // No line goes beyond frame 6, so the 20 comes from the motion.
  EXPECT_EQ(action->Length, 20);  // frames; a third of a second
  EXPECT_EQ(action->ComboStart, 2);
  EXPECT_THAT(action->GetEffectNames(), ElementsAre("hit_large_single_01", "hit_middle_single_01", "hit_small_single_01"));
  const auto reach = action->Analyze(false);
  EXPECT_EQ(reach->HomingRange, 5);
  // The box is 1 wide around x = 1 and ends at 1.5. The move by 2 takes that edge to 3.5, where
  // the narrow target stands, so it would be missed without the move.
  EXPECT_TRUE(reach->Intersects({}, false, {{3.5f, 1, 0}, {0.1f, 1, 1}}));
  EXPECT_FALSE(reach->Intersects({}, true, {{3.5f, 1, 0}, {0.1f, 1, 1}}));
}
