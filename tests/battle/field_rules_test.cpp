/*
 * Checks two rules of the battlefield without a scene: where and when an attack reaches, and how
 * walking agents move and keep their distance. The hit ranges are probed with a thin wall at many
 * places, the agents are stepped at 60 frames per second.
 */
#include <gtest/gtest.h>

#include "battle/rules/hit_range.h"
#include "battle/rules/nav_agent.h"

namespace Velnor::Battle {
namespace {

using Move = BattleHitRangeData::MoveData;
using Hit = BattleHitRangeData::HitData;

// The box covers x from 0 to 2, edges included, and the moves shift it. A front move of 2 within 1
// s has covered 1 at 0.5 s, so the box then reaches from 1 to 3. A missile sweeps its whole way: 0
// to 2 at first and 4 to 6 at the end give 0 to 6.
TEST(HitRangeTest, FollowsTheMovesAndDirectionOfTheAttacker) {
  BattleHitRange box, fan;
  box.SetBox({1, 1, 0}, {2, 2, 2});
  fan.SetFan({0, 1, 0}, 2, 1, FanAngle::Angle90);
  const Move front{0, 1, MoveType::Front, 2, {}}, homing{0, 1, MoveType::Homing, 3, {}};
  struct Case {
    const char* what;
    std::vector<Move> moves;
    Hit hit;
    bool isSkill, isFlip;
    float from, to;  // x range in which a thin wall is hit
  };
  const std::vector<Case> cases{
      {"without a move", {}, {0.5, 0.6, box}, false, false, 0, 2},
      {"facing left", {}, {0.5, 0.6, box}, false, true, -2, 0},
      {"during a move", {front}, {0.5, 0.6, box}, false, false, 1, 3},
      {"after a move", {front}, {1.5, 1.6, box}, false, false, 2, 4},
      {"homing, normal attack", {homing}, {1, 1.1, box}, false, false, 0, 2},
      {"homing, skill", {homing}, {1, 1.1, box}, true, false, 3, 5},
      {"missile", {}, {0, 1, box, 0, true, MoveType::Front, 4}, false, false, 0, 6},
      {"missile that flies backwards", {}, {0, 1, box, 0, true, MoveType::Back, 4}, false, false, -4, 2},
  };
  for (auto& one : cases) {
    const BattleHitRangeData data(one.moves, {one.hit}, one.isSkill);
    // Steps of 0.5 are exact in binary, so the comparisons at the edges are reliable.
    for (float x = -8; x <= 8; x += 0.5f)
      EXPECT_EQ(data.Intersects({}, one.isFlip, {{x, 1, 0}, {0, 1, 1}}), x >= one.from && x <= one.to) << one.what << " at " << x;
  }
  EXPECT_FALSE(BattleHitRangeData({}, {{0, 1, fan}}, false).Intersects({}, false, {{0, 1, 0}, {1, 1, 1}}));

  // The hits are listed out of order on purpose: the next one is chosen by its start time. It must
  // start strictly later than the given time, so 0.1 already skips the box, and 0.5 leaves
  // nothing.
  const BattleHitRangeData two({}, {{0.5, 0.6, fan, 2}, {0.1, 0.2, box, 5}}, false);
  EXPECT_EQ(two.HomingRange, 5);
  EXPECT_TRUE(two.GetNextHitRange(0)->IsBox());
  EXPECT_TRUE(two.GetNextHitRange(0.1)->IsFan());
  EXPECT_EQ(two.GetNextHitRange(0.5), nullptr);
  EXPECT_EQ(two.GetAreaRect(), (Engine::Rect{-2, -2, 4, 4}));
}

TEST(NavAgentTest, ReachesItsDestinationAndAvoidsOthers) {
  NavAgent walker;
  walker.speed = 6;
  walker.isStopped = false;
  walker.SetDestination({3, 0, 0});
  int steps = 0;
  for (; walker.position.x < 3 && steps < 100; ++steps) walker.Step(1 / 60.0f);
  EXPECT_NEAR(steps, 32, 1);  // 0.5 s, plus the acceleration
  EXPECT_EQ(walker.Velocity(), Vec3());

  walker.SetDestination({1, 0, 0});  // knocked back, faster than the walking speed
  walker.SetVelocity({-8, 0, 0});
  for (steps = 0; walker.position.x > 1 && steps < 100; ++steps) walker.Step(1 / 60.0f);
  // 2 units at speed 8 take 0.25 s, or 15 frames. At the walking speed of 6 it would be 20.
  EXPECT_EQ(steps, 15);

  NavAgent controlled, one, other;
  controlled.priority = 0;
  one.position = {0.2f, 0, 0.1f};
  other.position = {0.2f, 0, 0.1f};
  // Two agents start at the very same point, where no direction leads apart. The agent with
  // priority 0 must not be pushed. Enough distance along one axis is sufficient.
  for (int i = 0; i < 120; ++i) NavAgent::Separate({&one, &other, &controlled}, 1 / 60.0f);
  EXPECT_EQ(controlled.position, Vec3());
  for (auto [a, b] : {std::pair(&one, &other), std::pair(&one, &controlled), std::pair(&other, &controlled)})
    EXPECT_TRUE(std::abs(a->position.x - b->position.x) > 0.89f || std::abs(a->position.z - b->position.z) > 0.49f);
}

}  // namespace
}  // namespace Velnor::Battle
