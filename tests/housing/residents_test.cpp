/*
 * Plays a home scene with residents in it and checks where they walk, what survives a change of
 * the room, and when their messages end. The fixture loads the real master data, then connects a
 * model, a room view and a CharacterRoot. Furnish puts seats into the model and hands the
 * residents to the root; Places reads back the cell of each one. Time passes only in Play, whose
 * result is the text of the events logged meanwhile, so an empty string means an undisturbed run.
 */
#include "await.h"
#include "core/game_test.h"
#include "datastore/data_store.h"
#include "engine/base/files.h"
#include "engine/scene/template.h"
#include "housing/residents/character_root.h"
#include "housing/room/housing_view.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Vuvo2 {
namespace {

class ResidentsTest : public GameTest {
 protected:
  ResidentsTest() {
    Write("scenes/Home", "Object all\n");
    Scenes::LoadOnly("Home");
    Play(0.1f);
    // Tables that are already loaded would otherwise stay in use, whatever the new file contains.
    MasterDataManager::Release();
    WriteFile(MasterDataManager::FilePath(), ReadFile("build/content/server/master_data"));
    Await(MasterDataManager::LoadAsync(ReadFile("build/content/server/master_data.key")));
    Object& scene = *Scenes::Find("Home");
    Model::DataStoreManager::Create(&scene);
    model = &scene.Add<VuvoModel>();
    const Ref<VuvoView> view = Instantiate("Prefabs/Vuvo/VuvoHousingView", &scene)->Get<VuvoView>();
    root = &Object::Create("residents", &scene).Add<CharacterRoot>();
    root->Initialize(model, view);
    // Drops the messages of the setup, so that the tests can compare the result of Play with an
    // empty string.
    TakeEvents();
  }
  // Shows a room with a seat on each of these cells, and this number of residents, side by side.
  static void Furnish(const std::vector<CellAddress>& seats, int residents) {
    Server::Models::GetUserAgitsResponse house;
    house.UserVuvo = Server::Models::UserVuvo{.Level = 1, .LayoutNumber = 1, .Extension = 1};
    // The first seat gets id 101, for both Id and UserInteriorId, since the initializers run in
    // order.
    for (int64_t id = 100; const CellAddress& at : seats)
      house.UserInteriorSettings.push_back(
          {.Id = ++id, .UserInteriorId = id, .InteriorId = 202, .LayoutNumber = 1, .SetNumber = 1, .Position = at.ToText()});
    // The seats have to be in the model before ReDraw, so that residents can give way to them.
    model->UserData = VuvoUserData(house);
    std::vector<OrnamentArgument> all;
    // Resident 3, for example, is offered cell {3, 0, 1}. Residents who are already in the room
    // keep their own cell instead, if it is still free.
    for (int id = 1; id <= residents; ++id)
      all.push_back({.ID = {.characterId = UserCharacterId(id), .SettingId = id, .IsPlaced = true},
                     .Category = InteriorCategory::Character,
                     .PrefabName = "asahi",
                     .Coordinate = {{id, 0, 1}}});
    root->ReDraw(all);
  }
  static std::vector<std::string> Places() {
    std::vector<std::string> places;
    for (auto& one : root->CharacterViewList()) places.push_back(one->CreateMoveToResult().Cell.ToText());
    return places;
  }
  // These are static because Furnish and Places are. They are never deleted, so no destructor runs
  // at the end of the program, and each fixture assigns them anew.
  static inline Ref<VuvoModel>& model = *new Ref<VuvoModel>;
  static inline Ref<CharacterRoot>& root = *new Ref<CharacterRoot>;
};

TEST_F(ResidentsTest, WalkOnlyOnFreeCells) {
  std::vector<CellAddress> fence;
  // The seats reach from wall to wall at z 3, so nobody can get past them.
  for (int x = 1; x <= 12; ++x) fence.push_back({x, 0, 3});
  Furnish(fence, 6);  // leaves them two rows of cells
  const auto first = Places();
  // 30 seconds of play, checked every 0.1 s, so that a cell shared for a short time is noticed
  // too.
  for (int i = 0; i < 300; ++i) {
    EXPECT_EQ(Play(0.1f), "");
    const auto places = Places();
    EXPECT_EQ(std::set(places.begin(), places.end()).size(), 6u) << "each resident has a cell of his own";
    for (auto& place : places) EXPECT_LT(CellAddress::Parse(place).z, 3) << place;
    // Stops at the first bad round instead of reporting the same failure up to 300 times.
    if (HasFailure()) return;
  }
  // Residents who never moved would pass all the checks above.
  EXPECT_NE(Places(), first);
  root->Pause();
  const auto paused = Places();
  EXPECT_EQ(Play(20), "");
  EXPECT_EQ(Places(), paused);
}

TEST_F(ResidentsTest, KeepTheirPositionWhenTheRoomChanges) {
  Furnish({}, 3);
  Play(30);
  root->Pause();  // completes each resident's current step
  const auto before = root->CharacterViewList();
  const auto places = Places();
  const CellAddress taken = before[1]->CreateMoveToResult().Cell;
  Furnish({taken}, 2);
  // Compares the views themselves: the two who stay must not be created again.
  EXPECT_EQ(root->CharacterViewList(), std::vector(before.begin(), before.begin() + 2));
  EXPECT_EQ(Places()[0], places[0]);
  EXPECT_NE(Places()[1], places[1]) << "moved away, since a seat occupies the cell";
  // The third view is checked only after this frame, in which its removal can finish.
  EXPECT_EQ(Play(0.1f), "");
  EXPECT_FALSE(before[2]) << "the third resident has moved out";
}

static int finishedMessages = 0;
// Takes the Ref by value, since the coroutine goes on after its caller has forgotten it. The
// counter rises only when both waits are over.
static Task<> Speak(Ref<EventIconHolder> resident) {
  co_await resident->Say("今夜は鍋だ！");
  co_await resident->WaitUntilVisible();
  ++finishedMessages;
}

// Neither menus nor the editing of furniture interrupt a resident's message or reward.
TEST_F(ResidentsTest, KeepSpeakingDuringMenusAndEditing) {
  Furnish({}, 1);
  const auto one = root->CharacterViewList()[0];
  Speak(one->IconHolder).Forget();
  root->SetIconViewMode(false);  // a menu opens
  EXPECT_TRUE(one->IconHolder->message->IsActive());
  one->object->SetActive(false);  // furniture is being edited
  Play(10);
  one->object->SetActive(true);
  EXPECT_TRUE(one->IconHolder->message->IsActive());
  // In this mode the message is inactive and Speak can't finish; switching back to false lets it
  // run to its end.
  root->SetIconViewMode(true);
  EXPECT_FALSE(one->IconHolder->message->IsActive());
  Play(1);
  EXPECT_EQ(finishedMessages, 0) << "a reward waits until its icon is visible";
  root->SetIconViewMode(false);
  Play(0.1f);
  EXPECT_EQ(finishedMessages, 1);
}

}  // namespace
}  // namespace Velnor::Vuvo2
