/*
 * Shows rooms built from the real prefabs and checks which furniture objects exist before, during
 * and after a change. Most tests pass a list of pieces to Show, let time pass with Play, and then
 * count the views below the room or look one up by its id. The last test goes through
 * VuvoViewLoader instead, which builds a whole view from a server reply, so it needs the master
 * data and replaces the fixture's view.
 */
#include "await.h"
#include "core/game_test.h"
#include "engine/base/files.h"
#include "engine/scene/template.h"
#include "housing/pvp_room.h"
#include "housing/room/housing_view.h"
#include "masterdata/master_data_manager.h"

namespace Velnor::Vuvo2 {
namespace {

// Room view with the prefabs of the game.
class RoomTest : public GameTest {
 protected:
  RoomTest() {
    Write("scenes/Home", "Object all\n");
    Scenes::LoadOnly("Home");
    Play(0.1f);
    view = Instantiate("Prefabs/Vuvo/VuvoHousingView", Scenes::Find("Home").Get())->Get<VuvoView>();
  }
  // The setting is what identifies a sofa here; the interior id is the same for all. Some calls
  // pass an empty cell because they need only the ID.
  static OrnamentArgument Sofa(int64_t setting, CellAddress at) {
    return {.ID = {.interiorId = UserInteriorId(1), .SettingId = setting}, .Category = InteriorCategory::FloorA, .PrefabName = "203",
            .Coordinate = {at}, .Size = {4, 2}};
  }
  static VuvoHousingView& Room() { return view->Housing(); }
  static auto Shown() { return Room().object->AllInChildren<IInteriorView>(); }
  // Static, as the helpers and the captureless lambda of the last test use it. That test also
  // points it at other views.
  static inline Ref<VuvoView>& view = *new Ref<VuvoView>;
};

TEST_F(RoomTest, ChangesInOneFrameAndKeepsCommonFurniture) {
  Room().Show({"1101", 12, 1, {Sofa(1, {1, 0, 1}), Sofa(2, {5, 0, 5})}});
  Play(1);
  ASSERT_TRUE(view->IsInitialized());
  const auto first = Room().Find(Sofa(1, {}).ID);
  // Setting 0 stands for a piece without an id of its own. This one gets id 3 below and so belongs
  // to the next room; the other keeps 0 and has to disappear.
  const auto placed = Await(Room().CreatePlaceInterior(Sofa(0, {9, 0, 9})));
  const auto cancelled = Await(Room().CreatePlaceInterior(Sofa(0, {1, 0, 9})));
  placed->SetID(Sofa(3, {}).ID);
  EXPECT_EQ(Shown().size(), 4u);

  // Compared with the first room, sofa 1 has moved, 2 is gone, 3 is the piece just placed and 4 is
  // new.
  Room().Show({"901", 12, 1, {Sofa(1, {2, 0, 1}), Sofa(3, {9, 0, 9}), Sofa(4, {5, 0, 5})}});
  // Sofa 2 marks the moment of the change. While it exists, all four old pieces must, so a room
  // that changes piece by piece fails here.
  while (Room().Find(Sofa(2, {}).ID)) {
    EXPECT_EQ(Shown().size(), 4u) << "the old furniture stays until all images are loaded";
    Play(0.05f);
  }
  EXPECT_EQ(Shown().size(), 3u);
  // The same object as before, moved to its new cell rather than created again.
  EXPECT_EQ(Room().Find(Sofa(1, {}).ID), first);
  EXPECT_EQ(first->GetOrnamentArgument().Coordinate.Cell, (CellAddress{2, 0, 1}));
  EXPECT_EQ(Room().Find(Sofa(3, {}).ID), placed);
  EXPECT_FALSE(cancelled);
  EXPECT_TRUE(Room().Find(Sofa(4, {}).ID));
  EXPECT_EQ(TakeEvents(), "");
}

TEST_F(RoomTest, IsShownWithoutAMissingPrefab) {
  // The good sofa in the same list shows that one missing prefab doesn't stop the others.
  auto unknown = Sofa(1, {1, 0, 1});
  unknown.PrefabName = "nothing";
  Room().Show({"1101", 12, 1, {unknown, Sofa(2, {5, 0, 5})}});
  EXPECT_NE(Play(1).find("nothing"), std::string::npos) << "the missing prefab is logged";
  EXPECT_EQ(Shown().size(), 1u);
}

// The opponent's room can only be viewed: the camera is fixed, and taps do nothing.
TEST_F(RoomTest, ShowsAnOpponentsRoomWithoutControls) {
  MasterDataManager::Release();
  WriteFile(MasterDataManager::FilePath(), ReadFile("build/content/server/master_data"));
  Await(MasterDataManager::LoadAsync(ReadFile("build/content/server/master_data.key")));
  TakeEvents();
  const auto load = [](const Server::Models::SavePvpResponse& reply) {
    // The old view has to leave the scene first, or the search below could find it instead of the
    // new one.
    view->object->DetachAndDestroy();
    VuvoViewLoader::Load(reply, *Scenes::Find("Home"));
    Play(1);
    view = Scenes::Find("Home")->GetInChildren<VuvoView>();
  };
  Server::Models::SavePvpResponse reply;
  reply.OpponentUserVuvo = Server::Models::UserVuvo{.LayoutNumber = 2, .Extension = 2};
  // Just one view is expected: 901 appears as an object of the room itself, and the third entry
  // differs from the second in its layout, 1, while the opponent uses 2.
  reply.OpponentUserInteriorSettings = {
      {.Id = 1, .UserInteriorId = 5, .InteriorId = 901, .LayoutNumber = 2, .SetNumber = 1, .Position = "0,0,0", .Direction = 1},
      {.Id = 2, .UserInteriorId = 6, .InteriorId = 203, .LayoutNumber = 2, .SetNumber = 1, .Position = "3,0,4", .Direction = 2},
      {.Id = 3, .UserInteriorId = 6, .InteriorId = 203, .LayoutNumber = 1, .SetNumber = 1, .Position = "3,0,4", .Direction = 2}};
  load(reply);
  EXPECT_EQ(Shown().size(), 1u);
  EXPECT_TRUE(view->object->Find("901_m"));
  EXPECT_FALSE(view->Camera().IsEnabled());
  EXPECT_TRUE(std::ranges::none_of(Shown()[0]->object->AllInChildren<PolygonArea>(), [](auto& area) { return area->IsRunning(); }))
      << "no taps";

  load({});
  EXPECT_EQ(Shown().size(), 0u);
  EXPECT_TRUE(view->object->Find("1101_s")) << "an opponent without a house has an empty room";
  EXPECT_EQ(TakeEvents(), "");
}

}  // namespace
}  // namespace Velnor::Vuvo2
