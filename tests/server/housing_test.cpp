/*
 * Plays through the client's housing model against the local server and checks both sides after a
 * step: the model through House() and PlacedUnit(), the server through StoredPlacements(), which
 * calls the endpoint itself. Give changes only the server's data, so a test calls Enter before the
 * model can use what was given. A request that the model sends and the server refuses comes back
 * false or empty, and on the way passes the ask callback, which counts it in refused. The
 * constructor replaces process-wide callbacks and some tests move the clock; the destructor puts
 * both back.
 */
#include "housing/user_data.h"

#include "common/constants.h"
#include "datastore/character_data_store.h"
#include "datastore/interior_data_store.h"
#include "datastore/user_data_store.h"
#include "masterdata/rows.h"
#include "masterdata/tables/api_error_messages.h"
#include "net/endpoints/account.h"
#include "net/endpoints/item.h"
#include "server/game_server_test.h"

namespace {

using namespace Velnor::Vuvo2;
using Velnor::Model::GetDataStore;

// The client's housing model, with the player's data stores and the local server.
class HousingTest : public GameServerTest {
 protected:
  HousingTest() : player(SignUp("ルカ")) {
    Orsik::MasterDataManager::Release();
    // The old tables are released before the file is replaced and loaded. The client reads the
    // tables from the server's build output, so ids, prices and room sizes agree on both sides.
    Engine::WriteFile(Orsik::MasterDataManager::FilePath(), Engine::ReadFile("build/content/server/master_data"));
    Await(Orsik::MasterDataManager::LoadAsync(Engine::ReadFile("build/content/server/master_data.key")));
    LoadRows<MasterData::LocalApiErrorMessages>({{.Id = 20000, .DialogSize = "Small", .ActionType = "RetryConnect"}});
    Velnor::Model::DataStoreManager::Create(&root);
    Velnor::apiCallbacks.cover = [](bool) { return Engine::Subscription(); };
    // Answers each error dialog with "no" and counts it. The count rises when the callback is
    // called, not when its task is awaited. The inner coroutine captures nothing, because its
    // lambda is a temporary that is gone before the task may be resumed.
    Velnor::apiCallbacks.ask = [this](Velnor::ApiErrorNotice) -> Engine::Task<bool> {
      ++refused;
      return [] () -> Engine::Task<bool> { co_return false; }();
    };
    model = Make<VuvoModel>();
    Give(gold, 100000);
    Enter();
  }
  // Both values are globals that outlive the fixture. Without this, the next test would start with
  // a moved clock and with an ask callback that still holds a pointer to this object.
  ~HousingTest() override {
    Velnor::apiCallbacks = callbacksBefore;
    Engine::utcClock = clock;
  }

  // Reloads everything, also what was changed on the server without the model.
  void Enter() {
    // The holdings are handed over before Start loads the house. A failed ASSERT_TRUE leaves only
    // this method, so the calling test still runs on.
    model->UpdateHoldings(Owned(player));
    ASSERT_TRUE(Await(model->Start()));
  }
  void Give(int item, int count) {
    // Qualified because Enter of this class, which takes no player, hides the inherited one.
    GameServerTest::Enter(player);
    Switch("give/" + std::to_string(item) + "/" + std::to_string(count));
  }
  static int Gold() { return *GetDataStore<Velnor::Model::UserDataStore>().Gold; }

  VuvoUserData& House() { return model->UserData; }
  // Returns a copy, since the list is local. The item has to be in the list, as the result is
  // dereferenced without a check. An item whose pieces are all placed is still listed, which the
  // test of invalid placements relies on.
  PlaceInterior Find(int interior) {
    const auto list = House().CreatePlaceList();
    return *std::ranges::find(list, interior, [](auto& each) { return each.ID.MasterId; });
  }
  std::vector<PlaceInterior> People() {
    auto list = House().CreatePlaceList();
    std::erase_if(list, [](auto& each) { return !each.ID.IsCharacter(); });
    return list;
  }
  // Looks only in the room that the model currently shows and returns the first piece of that
  // kind. The kind has to be placed there, as in Find.
  const InteriorUnit& PlacedUnit(int interior) {
    return *std::ranges::find(House().Current().GetInteriors(), interior, [](auto& unit) { return unit.ID.MasterId; });
  }
  // Returns all furniture and residents that are stored on the server, in one line.
  std::string StoredPlacements() {
    std::string all;
    // The reply covers the current room. Furniture comes first, then residents, and each entry
    // ends with a space, so crate 202 with set number 1 on cell 10,0,11 becomes "202#1@10,0,11 ".
    const auto house = *Await(::Server::Vuvo::VuvoGetUserAgitsPost()).Data;
    for (auto& each : house.UserInteriorSettings)
      all += std::to_string(each.InteriorId) + "#" + std::to_string(each.SetNumber) + "@" + each.Position + " ";
    for (auto& each : house.UserCharacterVuvoSettings) all += "person " + std::to_string(each.PersonId) + "@" + each.Position + " ";
    return all;
  }

  // These ids are for items, which Give can hand out. Those on the next line are for interiors.
  static constexpr int gold = AppConst::CurrencyId::Gold, wood = 801001, coffee = 901001;
  static constexpr int rug = 101, table = 201, crate = 202, grill = 803, look = 1101, boards = 902;
  const SignUpResponse player;
  VuvoModel* model = nullptr;
  int refused = 0;
  // Member initializers run before the constructor's body, so this copy and the next one hold the
  // values from before the body replaces the callbacks.
  const std::function<Engine::DateTime()> clock = Engine::utcClock;
  const Velnor::ApiCallbacks callbacksBefore = Velnor::apiCallbacks;
};

TEST_F(HousingTest, FurnitureIsBuiltAndPlaced) {
  EXPECT_EQ(StoredPlacements(), "1101#1@0,0,0 101#1@4,0,4 201#1@5,0,5 301#1@9,0,1 ");
  EXPECT_EQ(House().Catalog().InfoList.size(), 3);
  EXPECT_FALSE(House().Catalog().CurrentName().empty());

  Give(wood, 40);
  Enter();
  const int before = Gold();
  ASSERT_TRUE(Await(model->CreateInterior(crate, 3)));
  // Three crates at 150 each.
  EXPECT_EQ(Gold(), before - 450);
  EXPECT_EQ(House().Agits().Exp, 70) << "20 for each crate, and 50 % more for the first";
  EXPECT_EQ(GetDataStore<Velnor::Model::Vuvo::InteriorDataStore>().Dict[crate].ItemCount, 3) << "stored immediately";
  EXPECT_EQ(House().CreateEffects(InteriorEffectCategory::Defense), 2) << "one step of the effect for two pieces";
  ASSERT_TRUE(Await(model->CreateInterior(table, 4)));
  EXPECT_EQ(House().Agits().Level, 2);

  const auto missions = Await(::Server::Mission::MissionGetUserMissionListsPost()).Data->UserMissionLists;
  const auto built = std::ranges::find(missions, 413, &UserMissionList::MissionListId);
  ASSERT_NE(built, missions.end());
  // Three crates and four tables: the mission counts pieces, not calls.
  EXPECT_EQ(built->Count, 7);

  // Two pieces of one kind, one of which is moved.
  const PlaceID piece = Find(crate).ID;
  // Both calls pass the same ID, which names the kind in storage. Each returns the ID of the piece
  // it has placed, and later calls need that one to move or store exactly this piece. The amount
  // goes from 3 to 1, stays there when the first piece moves, and is 2 after the second is stored.
  const auto first = Await(model->Place({piece, {10, 0, 10}})), second = Await(model->Place({piece, {12, 0, 12}}));
  ASSERT_TRUE(first && second);
  EXPECT_EQ(Find(crate).Amount, 1);
  ASSERT_TRUE(Await(model->Place({*first, {10, 0, 11}, Direction::LeftDown})));
  ASSERT_TRUE(Await(model->StoreInterior(*second)));
  EXPECT_EQ(Find(crate).Amount, 2);
  EXPECT_EQ(PlacedUnit(crate).Coordinate.Cell, (CellAddress{10, 0, 11}));
  const std::string furnished = StoredPlacements();
  EXPECT_NE(furnished.find("202#1@10,0,11"), furnished.npos) << furnished;

  // Each room has its own furniture; the first one is unchanged.
  ASSERT_TRUE(Await(model->Rename("うみのいえ")));
  ASSERT_TRUE(Await(model->ChangeLayout(2)));
  model->ReDraw();
  // The theme does not count as a piece here; it appears only as ThemePrefabName.
  EXPECT_EQ(House().Current().GetInteriors().size(), 0);
  EXPECT_EQ(House().Current().ThemePrefabName, "1101");
  // Amounts are counted per room: the crate that stands in room 1 does not reduce what room 2 can
  // use.
  EXPECT_EQ(Find(crate).Amount, 3);
  ASSERT_TRUE(Await(model->ChangeLayout(1)));
  EXPECT_EQ(StoredPlacements(), furnished);
  EXPECT_EQ(House().Catalog().CurrentName(), "うみのいえ");

  ASSERT_TRUE(Await(model->StoreAll({SubCategory::Floor, SubCategory::Theme})));
  // The theme is among the categories to be stored, yet its entry stays while all the others
  // disappear.
  EXPECT_EQ(StoredPlacements(), "1101#1@0,0,0 ") << "a room always has a theme";
}

TEST_F(HousingTest, ThemeAndSizeCanBeChanged) {
  Give(wood, 200);
  Enter();
  ASSERT_TRUE(Await(model->CreateInterior(boards, 1)));
  // A theme fills the whole room, so it is placed with an empty cell.
  ASSERT_TRUE(Await(model->Place({Find(boards).ID, {}})));
  EXPECT_EQ(House().Current().ThemePrefabName, "902");
  EXPECT_EQ(Find(look).Amount, 1) << "the old theme is in storage";
  EXPECT_EQ(StoredPlacements().find("1101"), std::string::npos);

  // When the house is extended, outdoor furniture moves with the wall, in every room.
  Switch("give/5/" + std::to_string(grill) + "/1");
  Enter();
  // One grill is enough for both rooms because amounts are per room. The loop ends with room 1, so
  // the steps below start there. The grill stands on 13,0,4 in room 2 and on 13,0,2 in room 1.
  for (const int room : {2, 1}) {
    ASSERT_TRUE(Await(model->ChangeLayout(room)));
    model->ReDraw();
    ASSERT_TRUE(Await(model->Place({Find(grill).ID, {13, 0, 2 * room}})));
  }
  EXPECT_FALSE(House().CreateNextExtend().Enable());
  EXPECT_FALSE(Await(model->Extend())) << "the house's level is too low";
  // Sets the level directly in the server's data. The model learns of it only through the Enter
  // that follows.
  server->Players()[0].House->UserVuvo->Level = 5;
  Enter();
  EXPECT_TRUE(House().CreateNextExtend().Enable());
  const int before = Gold();
  ASSERT_TRUE(Await(model->Extend()));
  model->ReDraw();
  EXPECT_EQ(Gold(), before - 20000);
  EXPECT_EQ(House().Current().RoomSize, 16);
  // The wall moves by 4 cells, so x goes from 13 to 17 and z stays. The check after the change to
  // room 2 shows that a room which was not open during the extension was adjusted too.
  EXPECT_EQ(PlacedUnit(grill).Coordinate.Cell, (CellAddress{17, 0, 2}));
  ASSERT_TRUE(Await(model->ChangeLayout(2)));
  EXPECT_NE(StoredPlacements().find("803#1@17,0,4"), std::string::npos);
}

TEST_F(HousingTest, RejectsInvalidPlacements) {
  Give(wood, 20);
  Enter();
  const std::string before = StoredPlacements();
  const int purse = Gold();
  // standing names the table in the room, while owned and newRug name the entries in storage,
  // where no piece is left. The first moves a piece, the others ask for a new one.
  const PlaceID standing = PlacedUnit(table).ID, owned = Find(table).ID, newRug = Find(rug).ID;
  const auto set = [&](MoveToResult moveTo) { return Await(model->Place(moveTo)).has_value(); };
  EXPECT_FALSE(set({owned, {1, 0, 9}})) << "the only piece is already placed";
  EXPECT_FALSE(set({newRug, {1, 0, 9}}));
  EXPECT_FALSE(set({standing, {9, 0, 1}})) << "the cell is occupied";
  EXPECT_FALSE(set({standing, {13, 0, 1}})) << "outdoors";
  // Close to the limit of a 32-bit int, so even small calculations with the coordinate could
  // overflow.
  EXPECT_FALSE(set({standing, {2000000000, 0, 1}}));
  EXPECT_FALSE(Await(model->CreateInterior(table, 5)));  // there is wood for four
  EXPECT_FALSE(Await(model->CreateInterior(table, 99)));
  EXPECT_FALSE(Await(model->CreateInterior(406, 1))) << "this item can't be built";
  EXPECT_FALSE(Await(model->ChangeLayout(4)));
  // Twelve characters; the five of the first test are accepted.
  EXPECT_FALSE(Await(model->Rename("とてもとてもながいなまえ")));
  EXPECT_FALSE(Await(model->PlaceCharacter({{People()[0].ID, {5, 0, 5}}})).size()) << "the cell is occupied by a table";
  // Calls the endpoint without the model, so that positions can be sent as raw text. "1,0,9" and
  // "01,0,9" differ as strings but name one cell, so the server has to compare the numbers. The
  // setting ids are 0 because neither resident has moved in.
  const auto two = [&](const char* first, const char* second) {
    return Await(::Server::Vuvo::VuvoSetCharacterPost({.UserCharacterIds = std::vector{People()[0].ID.characterId->Value,
                                                                                       People()[1].ID.characterId->Value},
                                                       .UserCharacterVuvoSettingIds = std::vector<int64_t>{0, 0},
                                                       .SetPositions = std::vector<Orsik::Network::String>{first, second}})).ResultCode;
  };
  EXPECT_EQ(two("1,0,9", "01,0,9"), AppResultCode::VuvoCharacterSetPosition) << "two residents on the same cell";
  // Five placements, three builds, the change of rooms, the name and the resident make 11. The
  // direct call above does not pass through the model and adds none.
  EXPECT_EQ(refused, 11);
  EXPECT_EQ(StoredPlacements(), before);
  EXPECT_EQ(Gold(), purse);
  EXPECT_EQ(PlacedUnit(table).Coordinate.Cell, (CellAddress{5, 0, 5}));
  EXPECT_TRUE(set({standing, {5, 0, 6}})) << "a valid request still succeeds";
}

TEST_F(HousingTest, ResidentsGiveRewardsAndBecomeFriends) {
  auto people = People();
  const auto movedIn = Await(model->PlaceCharacter({{people[0].ID, {1, 0, 11}}, {people[1].ID, {2, 0, 11}}}));
  ASSERT_EQ(movedIn.size(), 2);
  EXPECT_EQ(House().PlacedCount(), 2);
  EXPECT_TRUE(House().IsPlacedPerson(people[0]));
  EXPECT_EQ(GetDataStore<Velnor::Model::Character::CharacterDataStore>().UserCharacterVuvoSetting->size(), 2);

  // Placing a table on the cell of a resident moves him to another one.
  ASSERT_TRUE(Await(model->Place({PlacedUnit(table).ID, {1, 0, 10}}, {{movedIn[0].ID, {12, 0, 12}}})));
  EXPECT_EQ(House().PlacedCount(), 2);

  // A resident gives gold once an hour, and has the next conversation within three hours.
  const PlaceID host = movedIn[0].ID;
  const int before = Gold();
  EXPECT_FALSE(Await(model->GainReward(host)));
  EXPECT_FALSE(Await(::Server::Home::HomeGetHomeInfoPost()).Data->IsReceiveVuvoReward);
  Switch("clock/3600");
  EXPECT_TRUE(Await(::Server::Home::HomeGetHomeInfoPost()).Data->IsReceiveVuvoReward);
  // The reply to the next request gets lost, so the claim reaches the server a second time.
  Switch("lost_replies/1");
  const auto reward = Await(model->GainReward(host));
  ASSERT_TRUE(reward);
  EXPECT_EQ(reward->Currency, 500);
  EXPECT_EQ(Gold(), before + 500) << "claimed twice, granted once";
  EXPECT_FALSE(Await(model->GainReward(host)));
  for (auto& resident : House().Characters()) {
    EXPECT_FALSE(resident.EventText.empty());
    const double hours = (resident.EventAt - Engine::DateTime::Now()).TotalSeconds() / 3600;
    // The margin of 0.1 hours on both sides allows for the time that passes during the test.
    EXPECT_TRUE(hours > -0.1 && hours < 3.1) << hours;
  }
  const auto event = Await(model->GainEvent(host));
  ASSERT_TRUE(event);
  EXPECT_EQ(event->Items.size(), 1);
  EXPECT_FALSE(Await(model->GainEvent(host)));

  // Four gifts raise the friendship level.
  Give(coffee, 5);
  Enter();
  const auto friends = House().Persons();
  const GiftItem gift = House().Gifts(friends[0])[0];
  const auto thanks = Await(model->Gift(friends[0].ID, gift.ID, 4));
  ASSERT_TRUE(thanks);
  ASSERT_EQ(thanks->Items.size(), 1);
  EXPECT_EQ(thanks->Items[0].ItemCount, 20) << "the reward for level 2";
  const PersonLevel level = House().Persons()[0].Level;
  EXPECT_EQ(level.Level, 2);
  EXPECT_FLOAT_EQ(level.ExpRate(), 0.1f);
  // Four of the five coffees are used up, so one is left.
  EXPECT_FALSE(Await(model->Gift(friends[0].ID, gift.ID, 3))) << "more than the player has left";

  // On a change of rooms, a resident whose cell has a table in the new room moves to another one.
  ASSERT_TRUE(Await(model->ChangeLayout(2)));
  // Goes straight to the endpoint while room 2 is open. There the cell is free, but in room 1 the
  // table stands on it.
  const SetCharacterRequest toTheWall{std::vector{host.characterId->Value}, std::vector{host.SettingId},
                                      std::vector<Orsik::Network::String>{"1,0,10"}};
  ASSERT_EQ(Await(::Server::Vuvo::VuvoSetCharacterPost(toTheWall)).ResultCode, 0);
  ASSERT_TRUE(Await(model->ChangeLayout(1)));
  // The table's own entry contains this cell as well, so the pattern includes the start of a
  // following resident's entry.
  EXPECT_EQ(StoredPlacements().find("@1,0,10 person"), std::string::npos) << StoredPlacements();

  // Unclaimed rewards of residents who move out go to the present box.
  Switch("clock/86400");
  const auto waiting = [] { return Await(::Server::Item::ItemGetDeliveryItemsPost({.Page = 1})).Data->MaxCount; };
  const int presents = waiting();
  ASSERT_TRUE(Await(model->StoreCharacter({movedIn[1].ID})));
  EXPECT_EQ(waiting(), presents + 2) << "unclaimed gold, and the reward of his event";
  ASSERT_TRUE(Await(model->StoreAll({SubCategory::Character})));
  // Two more for the host. He had claimed both rewards earlier, but a day is long enough for new
  // ones.
  EXPECT_EQ(waiting(), presents + 4);
  EXPECT_EQ(House().PlacedCount(), 0);
  EXPECT_TRUE(GetDataStore<Velnor::Model::Character::CharacterDataStore>().UserCharacterVuvoSetting->empty());
  EXPECT_EQ(StoredPlacements().find("person"), std::string::npos);
}

// A response may lack values that equal the default, and exceed the levels of the tables.
TEST_F(HousingTest, HandlesIncompleteAndUnknownServerValues) {
  const auto end = Engine::DateTime::Now().AddHours(100);
  GetUserAgitsResponse reply{.UserCharacterVuvoSettings = {{.Id = 1, .UserCharacterId = 1, .Position = "1,0,1",
                                                            .VuvoEventCheckEndAt = end}}};
  // Built from a reply alone, without the model. UserVuvo is absent, so the extension falls back
  // to 1.
  const VuvoUserData small(reply);
  EXPECT_EQ(small.Agits().Extension, 1);
  EXPECT_EQ(small.Characters()[0].EventAt, end);
  reply.UserVuvo = UserVuvo{.LayoutNumber = 2, .Extension = 9};
  VuvoUserData large(reply);
  // An extension of 9 gets a room size of 20 and offers no further step.
  EXPECT_EQ(large.Current().RoomSize, 20);
  EXPECT_FALSE(large.CreateNextExtend().HasNext);
}

}  // namespace
