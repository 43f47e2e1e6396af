/*
 * Tests what a player does from the home screen: login bonuses, presents, wallpapers, the profile,
 * purchases, items, selling, decks and skills. The fixture signs up one player and logs in on a
 * fixed clock, so days pass when a test sends a clock command. Most checks compare an action's
 * reply with a later login through Owned, which shows what was really stored. Refusals are tested
 * next to the accepted call, to show that they have changed nothing.
 */
#include "server/game_server_test.h"

#include "common/constants.h"
#include "net/endpoints/character.h"
#include "net/endpoints/item.h"
#include "net/endpoints/shop.h"
#include "net/endpoints/still.h"
#include "net/trial_receipt.h"

namespace {

// Requests of the home screen and of its menus.
class HomeTest : public GameServerTest {
 protected:
  HomeTest() : player(SignUp("ルカ")) {
    Engine::utcClock = [] { return Engine::DateTime(2026, 4, 6, 3, 0, 0); };
    Enter(player);
  }
  ~HomeTest() override { Engine::utcClock = clock; }
  // Takes the original clock before the constructor's body replaces it. The destructor restores
  // it, or later tests would run on the fixed date.
  const std::function<Engine::DateTime()> clock = Engine::utcClock;
  const SignUpResponse player;
};

TEST_F(HomeTest, GivesABonusEachDay) {
  const auto bonus = [] { return Await(Home::HomeGetLoginBonusPost()); };
  const auto first = bonus();
  // One bonus repeats every week, the other is for beginners. Both send a present, which makes the
  // two that are counted below.
  ASSERT_EQ(first.Data->UserLoginBonuses.size(), 2);
  EXPECT_EQ(first.Data->LoginBonuses.size(), 2);
  EXPECT_EQ(bonus().ResultCode, AppResultCode::LoginBonusAlreadyReceived);
  EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).Data->DeliveryItemCount, 2);
  for (int day = 2; day <= 15; ++day) {
    Switch("clock/86400");
    const auto next = bonus();
    EXPECT_EQ(next.Data->User->ContinuousLoginDays, day);
    // On day 8 the count is (8 - 1) % 7 + 1 = 1, on day 14 it is 7.
    EXPECT_EQ(next.Data->UserLoginBonuses[0].LoginCount, (day - 1) % 7 + 1) << "starts again every seven days";
    EXPECT_EQ(next.Data->UserLoginBonuses.size(), day == 15 ? 1 : 2) << "the beginners' bonus ends after 14 days";
  }
  auto& user = server->Players()[0].User();
  // One more day would overflow both counters, so the server has to stop at the largest value.
  user.LoginDays = user.ContinuousLoginDays = INT_MAX;
  Switch("clock/86400");
  EXPECT_EQ(bonus().Data->User->ContinuousLoginDays, INT_MAX) << "implausible numbers saturate";
  Switch("clock/2592000");
  EXPECT_EQ(Await(Home::HomeGetHomeInfoPost()).Data->DeliveryItemCount, 0) << "all presents have expired";
}

// Two presents a day. Each is granted once, whatever the filter, and however often it is requested.
TEST_F(HomeTest, GivesEachPresentOnce) {
  const auto list = [](GetDeliveryItemsRequest request) {
    // Pages start at 1, so a request that leaves the page out asks for the first one.
    request.Page = std::max(1, request.Page);
    return *Await(Item::ItemGetDeliveryItemsPost(request)).Data;
  };
  const auto take = [](std::vector<int64_t> ids) { return Await(Item::ItemReceiveDeliveryItemsPost({ids})); };
  for (int day = 0; day < 13; ++day) {
    Await(Home::HomeGetLoginBonusPost());
    Switch("clock/86400");
  }
  // 13 days with two presents make 26. A page holds 20, so the second has 6.
  const auto all = list({});
  EXPECT_EQ(all.MaxCount, 26);
  EXPECT_EQ(all.MaxPage, 2);
  EXPECT_EQ(all.UserDeliveryItems.size(), 20);
  EXPECT_GT(all.UserDeliveryItems[0].Id, all.UserDeliveryItems[1].Id) << "newest first";
  // The opposite order puts the oldest first, so the newest present becomes the last one on the
  // last page.
  EXPECT_EQ(list({.Page = 2, .Order = 1}).UserDeliveryItems.back().Id, all.UserDeliveryItems[0].Id);
  EXPECT_EQ(list({.Expire = 2}).MaxCount, 0) << "no presents without an expiry date";
  const auto gold = list({.Categories = std::vector<std::optional<int>>{AppConst::Category::Currency}, .Order = 1}).UserDeliveryItems;
  ASSERT_EQ(gold[0].ReferenceId, AppConst::CurrencyId::Gold);

  const int before = Owned(player).User->Gold;
  // The first attempt grants the gold without a reply, and the second returns that result. The
  // third is a new request and finds the present already processed.
  Switch("lost_replies/1");
  EXPECT_NE(take({gold[0].Id}).ResultCode, 0);
  EXPECT_EQ(take({gold[0].Id}).Data->User->Gold, before + gold[0].ItemCount) << "the retry grants it once";
  EXPECT_EQ(take({gold[0].Id}).ResultCode, AppResultCode::UserDeliveryItemAlreadyProcessed);
  // An id that is named twice refuses the whole request, so the present is still there to be taken
  // further below.
  EXPECT_EQ(take({gold[1].Id, gold[1].Id}).ResultCode, AppResultCode::UserDeliveryItemAlreadyProcessed);
  EXPECT_EQ(take({987654}).ResultCode, AppResultCode::UserDeliveryItemNotFound);
  EXPECT_EQ(Owned(player).User->Gold, before + gold[0].ItemCount);
  EXPECT_EQ(Await(Item::ItemGetDeliveryItemLogsPost({1})).Data->UserDeliveryItems[0].Id, gold[0].Id);

  // Brings the gold near its limit, so a present may no longer fit. Each of the two then has to be
  // in one of two lists, granted or held back, and none may vanish.
  Switch("give/1/1/999999999");
  const auto full = take({gold[1].Id, all.UserDeliveryItems[0].Id});
  EXPECT_EQ(full.Data->UserDeliveryItems.size() + full.Data->MaxUserDeliveryItems.size(), 2);
  Switch("clock/2592000");
  // An expired present is no error for the whole request. It is reported in a list of its own.
  EXPECT_EQ(take({all.UserDeliveryItems[1].Id}).Data->ExpiredUserDeliveryItems.size(), 1);
}

TEST_F(HomeTest, DeletesPresentsThatNoListShows) {
  // Direct access to the stored list, to add presents of an age and number that would take too
  // many calls to reach.
  auto& presents = server->Players()[0].Presents;
  const auto now = Engine::DateTime::Now();
  presents.push_back({.Id = 900, .Expire = now.AddDays(1)});
  presents.push_back({.Id = 901, .Expire = now.AddDays(-400)});
  for (int i = 0; i < 150; ++i) presents.push_back({.Id = 1000 + i, .State = 1, .StateChangedAt = now});
  // The login does the cleaning. Of the 150 received presents 100 stay, and with the unexpired one
  // that makes 101. The one that expired 400 days ago is gone.
  Owned(player);
  EXPECT_EQ(presents.size(), 101);
  EXPECT_EQ(presents[0].Id, 900);
  // Ids run from 1000 to 1149, so the log starts with the newest, and the cleaning has removed the
  // older ones.
  EXPECT_EQ(Await(Item::ItemGetDeliveryItemLogsPost({1})).Data->UserDeliveryItems[0].Id, 1149);
}

TEST_F(HomeTest, SetsWallpapersInTheChosenOrder) {
  for (int i = 0; i < 3; ++i) Switch("give/4/" + std::to_string(102 + i) + "/1");
  const auto stills = Await(Gallery::GalleryGetUserGalleriesPost()).Data->UserStillGalleries;
  ASSERT_GE(stills.size(), 4);
  const auto set = [&](int position, int still) {
    return Await(Still::StillSetWallpaperPost({.Position = position, .UserStillGalleryId = stills[still].Id})).ResultCode;
  };
  const auto hung = [] {
    // Position 0 means that a still isn't hung, and all such stills write to that place. It is cut
    // off, which leaves the positions 1 to 5.
    std::vector<int64_t> places(6);
    const auto galleries = Await(Gallery::GalleryGetUserGalleriesPost());
    for (auto& one : galleries.Data->UserStillGalleries) places[one.WallpaperPosition] = one.Id;
    return std::vector(places.begin() + 1, places.end());
  };
  const auto expected = [&](std::vector<int> order) {
    std::vector<int64_t> places(5);
    for (std::size_t i = 0; i < order.size(); ++i) places[i] = stills[order[i]].Id;
    return places;
  };
  // Position 0 takes a wallpaper down. The first still hangs from the start, and as the last one
  // it has to stay.
  EXPECT_EQ(set(0, 0), AppResultCode::CannotRemoveAllWallpapers);
  EXPECT_EQ(set(6, 0), AppResultCode::InvalidWallpaperPosition);
  EXPECT_EQ(set(2, 1), 0);
  EXPECT_EQ(set(3, 2), 0);
  EXPECT_EQ(hung(), expected({0, 1, 2}));

  // Removes the first of three wallpapers as the client does: moves the others up, then removes the duplicate at the end.
  EXPECT_EQ(set(1, 1), 0);
  EXPECT_EQ(set(2, 2), 0);
  EXPECT_EQ(set(0, 2), 0);
  EXPECT_EQ(hung(), expected({1, 2}));
}

TEST_F(HomeTest, ReturnsAPlayersProfile) {
  const auto profile = [&] { return *Await(Server::User::UserGetUserProfilePost({.SelectUserId = player.User->UserId})).Data; };
  const auto before = profile();
  // The icon that a new player wears has to be among those that he can choose.
  EXPECT_TRUE(std::ranges::count(before.UserProfileIcons, before.UserProfileIconId, &UserProfileIcon::Id));
  EXPECT_EQ(Await(Server::User::UserSaveNicknamePost({.Nickname = "ミナト"})).Data->User->Nickname, "ミナト");
  EXPECT_EQ(Await(Server::User::UserSaveNicknamePost({.Nickname = "ハヤト"})).ResultCode, AppResultCode::UserNextNicknameChangedDate);
  EXPECT_EQ(Await(Server::User::UserSaveProfileTextPost({.ProfileText = "よろしく おねがいします"})).ResultCode, 0);
  EXPECT_EQ(Await(Server::User::UserSaveProfileIconPost({.UserProfileIconId = 999})).ResultCode, AppResultCode::UserProfileIconNotFound);
  EXPECT_EQ(Await(Server::User::UserSaveProfileIconPost({.UserProfileIconId = 201})).ResultCode, 0);
  // Reads the profile again, as the replies above don't prove that the text was stored.
  EXPECT_EQ(profile().ProfileText, "よろしく おねがいします");
  EXPECT_EQ(Await(Server::User::UserGetUserProfilePost({.SelectUserId = 77})).ResultCode, AppResultCode::UserNotFound);
}

TEST_F(HomeTest, CreditsAnOrderOnce) {
  using namespace Server::Shop;
  // The product inside the signed receipt and the one named in the request are separate, so that a
  // test can let them differ.
  const auto buy = [](const std::string& order, const std::string& product, const std::string& named, bool isForged = false) {
    const std::string receipt = Orsik::Network::ToJson(TrialReceipt{order, product});
    const std::string signature = isForged ? "forged" : TrialReceipt::Sign(receipt);
    return Await(ShopPurchaseCrystalPost({.Receipt = receipt, .ProductId = named, .OrderId = order, .Signature = signature}));
  };
  EXPECT_EQ(buy("a", "crystal_250", "crystal_250").ResultCode, 11021) << "how old?";
  EXPECT_FALSE(Await(ShopGetUserShopsPost()).Data->MonthlyPaymentLimit);
  // In turn: empty, a month that doesn't exist, a date in the future of the fixed clock, a month
  // with one digit, and a full date where year and month are expected.
  for (const char* birthday : {"", "2026-13", "2030-01", "1999-1", "1999-01-01"})
    EXPECT_EQ(Await(ShopSetBirthdayPost({.Birthday = birthday})).ResultCode, AppResultCode::ShopInvalidBirthdayFormat);
  // In April 2026 this player is 15, and a monthly limit applies.
  EXPECT_EQ(Await(ShopSetBirthdayPost({.Birthday = "2010-05"})).Data->MonthlyPaymentLimit, 5000);

  // The refused attempts use the same order as the purchase that follows, so they also show that a
  // refusal doesn't use up the order.
  EXPECT_EQ(buy("a", "crystal_250", "crystal_250", true).ResultCode, AppResultCode::SignatureVerificationFailed);
  EXPECT_EQ(buy("a", "crystal_60", "crystal_250").ResultCode, AppResultCode::GooglePlayIncorrectProductId);
  EXPECT_EQ(buy("a", "gold", "gold").ResultCode, AppResultCode::PremiumItemNotFound);
  const auto bought = buy("a", "crystal_250", "crystal_250");
  EXPECT_EQ(bought.Data->User->Crystal, 250);
  EXPECT_EQ(bought.Data->CurrentMonthPayment, 490);
  EXPECT_EQ(std::pair(bought.Data->VipLevelBefore, bought.Data->VipLevelAfter), std::pair(0, 1));
  EXPECT_GT(Await(Home::HomeGetHomeInfoPost()).Data->DeliveryItemCount, 0) << "the rewards of the new VIP level";
  Enter(player);
  // The order is sent again in a new session, as after a crash before the client could finish it.
  // It is answered as a success, but the balance stays at 250.
  EXPECT_EQ(buy("a", "crystal_250", "crystal_250").Data->User->Crystal, 250);
  EXPECT_EQ(buy("b", "crystal_60", "crystal_60").Data->User->Crystal, 310);

  Enter(SignUp("ハヤト"));
  Await(ShopSetBirthdayPost({.Birthday = "1999-05"}));
  EXPECT_EQ(buy("b", "crystal_60", "crystal_60").ResultCode, AppResultCode::GooglePlayDuplicatedOrderId) << "another player's order";
}

TEST_F(HomeTest, DrinksAndBoxesAreUsedUp) {
  Switch("give/1401001/2");
  Switch("give/1102001/3");
  Switch("stamina/3");
  const auto owned = Owned(player);
  // Requests name the player's own record and not the kind of item, so its id is looked up in the
  // list from the login.
  const auto use = [&](int item, int count) {
    const auto own = std::ranges::find(owned.UserItems, item, &UserItem::ItemId);
    return Await(Item::ItemUseItemsPost({.UserItemId = own->Id, .UseCount = count}));
  };
  EXPECT_EQ(use(1401001, 99).ResultCode, AppResultCode::UserItemCountShorten);
  // The drink adds 30 to the 3 points set above. The refused request for 99 has used up none of
  // the two.
  EXPECT_EQ(use(1401001, 1).Data->User->ActionPoint, 33);
  int drawn = 0;
  const auto opened = use(1102001, 3);
  for (auto& item : opened.Data->GetItems) drawn += item.ItemCount;
  // The content is random, but each of the three boxes gives at least one item.
  EXPECT_GE(drawn, 3);
  EXPECT_EQ(use(101001, 1).ResultCode, AppResultCode::ItemNotUse);
}

TEST_F(HomeTest, CharactersInUseCannotBeSold) {
  using namespace Server::Character;
  Switch("give/102/1");
  Switch("give/102/1");
  const auto owned = Owned(player);
  const auto& all = owned.UserCharacters;
  // The first four characters come with the account, so the two added copies are at 4 and 5.
  const int64_t deckMember = all[0].Id, one = all[4].Id, other = all[5].Id;
  const auto sell = [](std::vector<int64_t> ids, int gold) {
    return Await(CharacterSellCharacterPost({.UserCharacterIds = ids, .Gold = gold}));
  };
  const auto lock = [](int64_t id) { return Await(CharacterSaveLockedStatePost({.UserCharacterIds = std::vector{id}})); };
  constexpr int price = 6000;
  EXPECT_EQ(lock(one).Data->UserCharacters[0].IsLocked, 1);
  // Each case breaks one rule and is correct otherwise, down to the price. The client sends the
  // sum that it has shown, and the server refuses to sell for a different one.
  const struct {
    std::vector<int64_t> ids;
    int gold, code;
  } cases[] = {{{}, 0, AppResultCode::UserCharacterSellSelect},
               {{other, other}, 2 * price, AppResultCode::UserCharacterSellSelect},
               {{77}, price, AppResultCode::UserCharacterNotFound},
               {{one}, price, AppResultCode::UserCharacterLock},
               {{deckMember}, price, AppResultCode::UserCharacterIsOrganized},
               {{other}, price + 1, AppResultCode::UserCharacterSellGoldError}};
  for (auto& refused : cases) EXPECT_EQ(sell(refused.ids, refused.gold).ResultCode, refused.code);
  EXPECT_EQ(Owned(player).UserCharacters.size(), 6);
  // The same call locks and unlocks, so a second one releases the character for the sale.
  EXPECT_EQ(lock(one).Data->UserCharacters[0].IsLocked, 0);
  EXPECT_EQ(sell({one, other}, 2 * price).Data->User->Gold, owned.User->Gold + 2 * price);
  EXPECT_EQ(Owned(player).UserCharacters.size(), 4);
}

TEST_F(HomeTest, RejectsInvalidDecksAndSkills) {
  Switch("give/102/1");
  const auto owned = Owned(player);
  const auto& all = owned.UserCharacters;
  const auto save = [](std::vector<int64_t> ids) {
    return Await(Deck::DeckSaveUserDeckPost({.UserDeckId = 1, .UserCharacterIds = ids}));
  };
  // A deck has four places, and a list of three is refused even though its character exists. Empty
  // places are sent as 0.
  EXPECT_EQ(save({all[0].Id, 0, 0}).ResultCode, AppResultCode::UserCharacterNotFound);
  EXPECT_EQ(save({all[0].Id, all[0].Id, 0, 0}).ResultCode, AppResultCode::SameUserCharacter);
  // These are two different characters, but both depict the same person, who can't be in a deck
  // twice.
  EXPECT_EQ(save({all[0].Id, all[4].Id, 0, 0}).ResultCode, AppResultCode::SamePerson);
  EXPECT_EQ(save({0, 0, 0, 0}).ResultCode, AppResultCode::UserDeckNotFound) << "a deck needs at least one character";
  EXPECT_EQ(save({0, all[4].Id, 0, 0}).Data->UserDecks[0].UserCharacterId2, all[4].Id);

  const auto change = [&](int slot, int64_t skill) {
    return Await(Skill::SkillChangeSkillPost({.UserCharacterId = all[0].Id, .SlotNumber = slot, .UserSkillId = skill})).ResultCode;
  };
  EXPECT_EQ(change(3, all[0].CommonUserSkillId1), AppResultCode::SkillSlotNotUnlock);
  EXPECT_EQ(change(1, 77), AppResultCode::UserSkillNotFound);
  // The skill belongs to the character of another person.
  EXPECT_EQ(change(1, all[1].CommonUserSkillId1), AppResultCode::SkillCannotEquipmentPerson);
  EXPECT_EQ(change(1, all[0].CommonUserSkillId1), AppResultCode::SkillAlreadyEquipped);
  // Here the person is the same, so the skill would suit him, but the other character has it
  // equipped.
  EXPECT_EQ(change(0, all[4].CommonUserSkillId1), AppResultCode::SkillAlreadyEquipped);
}

}  // namespace
