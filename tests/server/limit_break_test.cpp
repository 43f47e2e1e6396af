/*
 * Raises one character to limit break 5 through the endpoint and follows material, rate and result
 * of each attempt.
 */
#include "engine/base/random.h"
#include "net/endpoints/character.h"
#include "server/game_server_test.h"

namespace {

// The first two steps always succeed, the others can fail. Materials are used up either way.
TEST_F(GameServerTest, LimitBreaksFailAtTheShownRate) {
  const auto player = SignUp("ルカ");
  Enter(player);
  for (const char* gift : {"give/302/1", "give/401004/60", "give/1/9000000"}) Switch(gift);
  server->Players()[0].Holdings->UserCharacters.back().Rarity = 6;
  UserCharacter one = Owned(player).UserCharacters.back();

  // A fixed seed makes the failures repeatable.
  Engine::Random::Seed(5489);
  int left = 60, failures = 0;
  while (one.LimitBreak < 5) {
    const int step = one.LimitBreak + 1;
    ASSERT_EQ(one.LimitBreakSuccessRate, step <= 2 ? 100 : 75);
    const auto reply = Await(LimitBreak::LimitBreakLimitBreakPost({one.Id, 0, 401004}));
    ASSERT_EQ(reply.ResultCode, 0);
    // Step n costs n pieces. Five successes take 15 of the 60, which leaves 45 for failures at 3
    // to 5 each.
    left -= step;
    EXPECT_EQ(reply.Data->UserItem->ItemCount, left);
    one = *reply.Data->UserCharacter;
    // A failed attempt also returns code 0; only the unchanged LimitBreak shows it.
    failures += one.LimitBreak < step;
  }
  EXPECT_GT(failures, 0);
  EXPECT_EQ(one.LimitBreakSuccessRate, 0);
}

}  // namespace
