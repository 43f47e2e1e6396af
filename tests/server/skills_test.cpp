/*
 * Trains a skill of a character with scrolls and spare cards, and checks experience, price and
 * what is used up. The fixture records the ids and the gold before training, and the tests compare
 * the server's later state with these values.
 */
#include "server/game_server_test.h"

#include "net/endpoints/account.h"
#include "net/endpoints/character.h"

namespace {

// A new player with three more copies of Asahi, and skill scrolls.
class SkillsTest : public GameServerTest {
 protected:
  SkillsTest() : player(SignUp("ルカ")) {
    Enter(player);
    for (const char* gift : {"give/101/3", "give/1001001/4", "give/1/100000"}) Switch(gift);
    const auto owned = Owned(player);
    // The first card is the one in the deck, whose skill is trained. The last is a spare that may
    // be used up.
    for (auto& one : owned.UserCharacters)
      if (one.CharacterId == 101) cards.push_back(one.Id);
    const auto& holder = *std::ranges::find(owned.UserCharacters, cards[0], &UserCharacter::Id);
    skill = *std::ranges::find(owned.UserSkills, holder.CommonUserSkillId1, &UserSkill::Id);
    scroll = std::ranges::find(owned.UserItems, 1001001, &UserItem::ItemId)->Id;
    gold = owned.User->Gold;
  }
  auto Train(std::vector<int64_t> characters, std::vector<int64_t> items) const {
    // An id that is listed twice uses up two pieces of that item.
    return Await(Skill::SkillReinforceSkillPost({skill.Id, characters, items}));
  }

  const SignUpResponse player;
  std::vector<int64_t> cards;
  UserSkill skill;
  int64_t scroll = 0;
  int gold = 0;
};

TEST_F(SkillsTest, LearnFromScrollsAndFurtherCards) {
  const int64_t spare = cards.back();
  const auto trained = Train({spare}, {scroll, scroll});
  ASSERT_EQ(trained.ResultCode, 0);
  // Each scroll gives 50 points, so two scrolls and the card make 2 x 50 + 1 = 101, at 20 gold a
  // point.
  EXPECT_EQ(trained.Data->AddedExp, 101) << "a copy of the character gives 1 point";
  EXPECT_EQ(trained.Data->UserSkill->Exp, skill.Exp + 101);
  EXPECT_EQ(trained.Data->User->Gold, gold - 101 * 20);
  const auto owned = Owned(player);
  EXPECT_EQ(std::ranges::count(owned.UserCharacters, spare, &UserCharacter::Id), 0);
  EXPECT_EQ(std::ranges::find(owned.UserItems, 1001001, &UserItem::ItemId)->ItemCount, 2);
}

TEST_F(SkillsTest, RejectInvalidMaterials) {
  EXPECT_EQ(Train({}, {}).ResultCode, AppResultCode::ReinforceNoMaterialsSelect);
  EXPECT_EQ(Train({cards[0]}, {}).ResultCode, AppResultCode::UserCharacterIsOrganized) << "in a deck";
  // The player has four scrolls, so a fifth is one too many.
  EXPECT_EQ(Train({}, std::vector<int64_t>(5, scroll)).ResultCode, AppResultCode::UserItemCountShorten);
  EXPECT_EQ(Owned(player).User->Gold, gold);
}

}  // namespace
