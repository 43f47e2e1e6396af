/*
 * Checks that SetNPCVuvoData replaces the opponent's room in a match response with a predefined
 * one, chosen by the team of the opponent's characters. If no such room is found, the response
 * keeps what it had.
 */
#include "pvp/npc_room.h"

#include "datastore/data_store_test.h"
#include "masterdata/tables/characters.h"

namespace {

using namespace Server::Models;
using NpcRoomTest = DataStoreTest;

TEST_F(NpcRoomTest, RoomOfAnNpcTeamMatchesItsCharacters) {
  LoadRows<MasterData::Characters>({{.Id = 1, .TeamId = 104}, {.Id = 2, .TeamId = 101}, {.Id = 3, .TeamId = 7}});
  const auto play = [](std::vector<int32_t> characters) {
    SavePvpResponse match{.OpponentPvpBattleObject = PvpBattleObject{.CharacterIds = std::move(characters)},
                          .OpponentUserInteriors = {{.Id = 50}}};
    Velnor::SetNPCVuvoData(match);
    return match;
  };
  const auto match = play({99, 1, 2});  // the first id is unknown
  // There is one more setting than interiors because interior 2 has a count of 2 and is placed
  // twice.
  ASSERT_EQ(match.OpponentUserInteriors.size(), 10);
  ASSERT_EQ(match.OpponentUserInteriorSettings.size(), 11);
  // Character 1 is the first known one, and its team 104 shows in the interior id 104013;
  // character 2 of team 101 has no say.
  EXPECT_EQ(std::pair(match.OpponentUserInteriors[2].InteriorId, match.OpponentUserInteriors[2].ItemCount), std::pair(104013, 2));
  std::string twice;
  for (auto& one : match.OpponentUserInteriorSettings)
    if (one.UserInteriorId == 2) twice += std::to_string(one.Id) + ": " + std::to_string(one.SetNumber) + " at " + one.Position + "; ";
  EXPECT_EQ(twice, "2: 1 at 8,0,3; 4: 2 at 1,0,1; ");
  for (auto& characters : {std::vector{3}, {99}, {}})
    EXPECT_EQ(play(characters).OpponentUserInteriors[0].Id, 50) << "no predefined room: the server's data stays";
}

}  // namespace
