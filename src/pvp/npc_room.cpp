/*
 * Furnishes the opponent's room for matches against NPCs from a constant table. The team of the
 * opponent's first known character selects the furniture, which is then converted into the two
 * lists of the response: the interiors owned and their placements in the room. Both lists are
 * built aside and moved into the response at the end, so a team without an entry leaves the
 * response as it was.
 */
#include "pvp/npc_room.h"

#include <map>

#include "masterdata/master_data_manager.h"
#include "masterdata/tables/characters.h"

namespace Velnor {

using namespace Server::Models;

namespace {
struct NpcInteriorData {
  int userInteriorId;  // InteriorId of the master table
  const char* position;  // cell: x,y,z
  int direction = 1;     // value of Vuvo2::Direction
};
}  // namespace

// Furniture of the NPCs' rooms, by team id.
static const std::map<int, std::vector<NpcInteriorData>> ConstNPCVuvoDatas{
    {101, {{101002, "0,0,0"}, {101025, "7,3,0"}, {101016, "1,0,1"}, {101007, "5,0,4"}, {101007, "6,0,4"}, {101012, "2,0,6"},
           {101042, "9,0,1"}}},
    {102, {{102003, "0,0,0"}, {102001, "3,1,0"}, {102009, "1,0,1"}, {102027, "0,1,3", 2}, {102018, "3,0,3", 2}, {102023, "4,0,3"},
           {102018, "6,0,3", 2}, {102038, "1,0,9"}, {102041, "9,0,1"}}},
    {103, {{103002, "0,0,0"}, {103006, "1,0,3"}, {103028, "4,1,0"}, {103009, "6,0,3"}, {103008, "7,0,4"}, {103013, "6,0,7"},
           {103042, "2,0,9"}, {103043, "5,0,9"}}},
    {104, {{104002, "0,0,0"}, {104001, "4,1,0"}, {104013, "8,0,3"}, {104011, "1,0,5", 2}, {104013, "1,0,1"}, {104015, "5,0,3"},
           {104022, "5,0,6"}, {104003, "4,5,8"}, {104004, "5,5,2"}, {104034, "1,0,10"}, {104024, "1,0,2"}}},
    {105, {{105002, "0,0,0"}, {105003, "1,1,0"}, {105001, "0,1,2", 2}, {105014, "3,0,10"}, {105014, "10,0,3"}, {105006, "2,0,4", 2},
           {105009, "1,0,1", 2}, {105009, "1,0,6", 2}, {105007, "7,0,2"}, {105007, "7,0,7"}}}};

// The first character with a master row decides the team, and ids without a row are skipped. 0
// means that none was found; the table has no entry for it.
static int FindTeam(const List<int32_t>& characterIds) {
  for (const int id : characterIds)
    if (const auto row = Orsik::MasterDataManager::Get<MasterData::Characters>().ListByKey(id)) return row->TeamId;
  return 0;
}

void SetNPCVuvoData(SavePvpResponse& match) {
  const auto room = ConstNPCVuvoDatas.find(FindTeam(match.OpponentPvpBattleObject->CharacterIds));
  if (room == ConstNPCVuvoDatas.end()) return;
  std::vector<UserInterior> owned;
  std::vector<UserInteriorSetting> placed;
  for (auto& thing : room->second) {
    // Owned interiors are counted per kind, while placements are listed singly. In team 101 the
    // two pieces of 101007 share the owned Id 3, get SetNumber 1 and 2 and leave its ItemCount at
    // 2. The next piece, 101012, then has the owned Id 4 but the placement Id 5.
    auto kind = std::ranges::find(owned, thing.userInteriorId, &UserInterior::InteriorId);
    if (kind == owned.end()) kind = owned.insert(kind, {.Id = std::ssize(owned), .InteriorId = thing.userInteriorId});
    placed.push_back({.Id = std::ssize(placed),
                      .UserInteriorId = kind->Id,
                      .InteriorId = kind->InteriorId,
                      .LayoutNumber = 1,
                      .SetNumber = ++kind->ItemCount,
                      .Position = std::string(thing.position),
                      .Direction = thing.direction});
  }
  match.OpponentUserInteriors = std::move(owned);
  match.OpponentUserInteriorSettings = std::move(placed);
}

}  // namespace Velnor
