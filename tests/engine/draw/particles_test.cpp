/*
 * Steps a particle system by hand and checks how many particles live and where they are. The
 * fixture pauses the system, so that time passes in Advance() alone, and Places() collects the
 * current positions. A test sets the properties first and then calls Restart() to begin a run with
 * them.
 */
#include "engine/draw/particles.h"

#include "engine/core/event_log_test.h"

using namespace Engine;

namespace {

struct ParticlesTest : EventLogTest {
  ParticlesTest() {
    particles->life = {1, 1};
    particles->isPaused = true;  // only Advance moves them
  }
  std::vector<Vec3> Places() {
    std::vector<Vec3> places;
    particles->Each([&](auto& one) { places.push_back(one.position); });
    return places;
  }
  Particles* particles = Make<Particles>();
};

TEST_F(ParticlesTest, AreEmittedTogetherOrOneByOneAndExpire) {
  // Each particle lives for 1 s. A rate of 0 emits all at once; 4 per second emits at 0, 0.25, 0.5
  // and 0.75 s. So in the second case three are left at 1 s, as the first has just expired, and
  // one at 1.5 s. A count of 0 goes on without end.
  const struct {
    int count;
    float rate, after;
    std::vector<std::size_t> alive;  // at 0, 0.5, 1 and 1.5 s
    bool isEndless;
  } cases[] = {
      {5, 0, 0, {5, 5, 0, 0}, false},
      {4, 4, 0, {1, 3, 3, 1}, false},
      {5, 0, 0.4f, {0, 5, 5, 0}, false},
      {0, 4, 0, {1, 3, 4, 4}, true},
  };
  for (auto& [count, rate, after, alive, isEndless] : cases) {
    particles->count = count;
    particles->rate = rate;
    particles->after = after;
    particles->Restart();
    for (std::size_t i = 0; i < alive.size(); ++i) {
      EXPECT_EQ(Places().size(), alive[i]) << count << " " << rate << " " << after << ", step " << i;
      particles->Advance(0.5f);
    }
    particles->Advance(5);
    particles->Advance(1);
    EXPECT_EQ(particles->IsAlive(), isEndless);
  }
}

TEST_F(ParticlesTest, StopAtTheFloorAndDoNotFollowTheObject) {
  particles->count = 1;
  particles->life = {9, 9};
  particles->gravity = 10;
  particles->floor = -2;
  particles->Restart();
  // Two seconds at gravity 10 would be a fall of about 20, far below the floor.
  for (int i = 0; i < 60; ++i) particles->Advance(1 / 30.0f);
  EXPECT_EQ(Places(), std::vector{Vec3(0, -2)});
  // Positions are relative to the object, so when it moves by 3 the resting particle must appear
  // at -3.
  particles->object->transform.position = {3, 0};
  particles->Advance(0.1f);
  EXPECT_EQ(Places(), std::vector{Vec3(-3, -2)}) << "keeps its position in the world";
}

}  // namespace
