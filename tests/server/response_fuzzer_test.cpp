/*
 * Checks the random but harmless variations that the server can give its responses, such as
 * optional parts left out or lists in another order. Both tests go through 16 seeds and collect
 * the distinct outcomes in a set, to show that every combination occurs and that no content is
 * lost.
 */
#include "common/constants.h"
#include "net/endpoints/quest.h"
#include <gmock/gmock.h>

#include "server/game_server_test.h"

namespace {

TEST_F(GameServerTest, VariesItsResponsesOnCommand) {
  const auto player = SignUp("ルカ");
  const auto own = Owned(player);
  // Replaces the server's handler, so that each request changes exactly one item and the gold.
  server->On(Quest::QuestSaveScenarioQuestPost, [](Player& player, const auto&) {
    player.Grant(AppConst::Category::Currency, AppConst::CurrencyId::Gold, 1);
    player.Grant(AppConst::Category::Item, 101001, 1);
    return SaveScenarioQuestResponse();
  });
  // Variants of the response: with or without the account; an empty list or null.
  std::set<std::pair<bool, bool>> variants;
  for (int seed = 0; seed < 16; ++seed) {
    Switch("fuzz/" + std::to_string(seed));
    const auto reply = *Await(Quest::QuestSaveScenarioQuestPost()).Data, next = *Await(Quest::QuestSaveScenarioQuestPost()).Data;
    EXPECT_EQ(reply.UserItems.size(), 1) << "changed records are never left out";
    // Two replies under the same seed must agree on whether the account is included.
    EXPECT_EQ(bool(reply.User), bool(next.User));
    variants.emplace(bool(reply.User), reply.UserStills.IsNull());
  }
  // Two independent choices with two outcomes each: 2 * 2 = 4.
  EXPECT_EQ(variants.size(), 4);

  const auto ids = [](const auto& list) {
    std::vector<int64_t> ids;
    for (auto& one : list) ids.push_back(one.Id);
    return ids;
  };
  const auto now = Owned(player);
  EXPECT_NE(ids(now.UserInteriors), ids(own.UserInteriors));
  // The same records, only in another order.
  EXPECT_THAT(ids(now.UserInteriors), testing::UnorderedElementsAreArray(ids(own.UserInteriors)));
}

struct Noted {
  String Name;
  std::optional<int32_t> Count, Limit;
  Orsik::Network::List<String> Words;
  WIRE(Name, Count, Limit, Words)
};

TEST(ResponseFuzzer, LeavesOutOnlyWhatIsNull) {
  // Two strings contain text that looks like a null field, which must stay untouched.
  const std::string text = R"({"name":",\"count\":null","count":null,"limit":null,"words":["a","b\":null"]})";
  std::set<std::string> told;
  for (int seed = 0; seed < 16; ++seed) {
    ResponseFuzzer responseFuzzer(seed);
    Noted reply;
    responseFuzzer.Change("", reply, nullptr);
    const std::string left = responseFuzzer.LeaveOut(text);
    // A field left out is read as empty and written as null again, which restores the full text.
    EXPECT_EQ(Orsik::Network::ToJson(*Orsik::Network::FromJson<Noted>(left)), text);
    told.insert(left);
  }
  EXPECT_EQ(told.size(), 4);
}

}  // namespace
