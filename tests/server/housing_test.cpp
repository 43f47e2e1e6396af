#include "net/endpoints/vuvo.h"

#include "server/game_server_test.h"

namespace {

class HousingTest : public GameServerTest {
 protected:
  HousingTest() : player(SignUp("ルカ")) { Enter(player); }

  static GetUserAgitsResponse House() { return *Await(Vuvo::VuvoGetUserAgitsPost()).Data; }
  const SignUpResponse player;
};

TEST_F(HousingTest, BeginsFurnished) {
  const auto house = House();
  ASSERT_EQ(house.UserVuvoLayouts.size(), 3);
  for (auto& layout : house.UserVuvoLayouts) EXPECT_FALSE(layout.Name.empty());
  std::vector<int> things;
  for (auto& setting : house.UserInteriorSettings) things.push_back(setting.InteriorId);
  EXPECT_EQ(things, std::vector({1101, 101, 201, 301}));
}

}  // namespace
