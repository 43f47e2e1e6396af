#include "answers.h"
#include "common/constants.h"
#include "common/game_constants.h"
#include "housing/model/housing.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/housing.h"
#include "masterdata/tables/items.h"

using namespace MasterData;
using namespace Server::Models;
using namespace Velnor::Vuvo2;
using Engine::DateTime;
using Orsik::MasterDataManager::Get;
using Orsik::Network::List;
using Server::AppResultCode;
using Server::Const::AppConst;
using Velnor::Constants::GetInt;
using Category = AppConst::Category;
using Setting = Server::Models::UserInteriorSetting;

namespace {

SubCategory SurfaceOf(int interiorId) {
  return SubCategoryOf(Velnor::Vuvo2::InteriorCategory(Get<Interiors>().ListByKey(interiorId)->Category));
}

// Numbers count the pieces of one kind in a room, from 1 on.
Setting& Put(Player& player, const UserInterior& own, int room, CellAddress at, int direction) {
  auto& settings = player.House->UserInteriorSettings;
  int number = 1;
  const auto isTaken = [&](auto& each) {
    return each.UserInteriorId == own.Id && each.LayoutNumber == room && each.SetNumber == number;
  };
  while (std::ranges::any_of(settings, isTaken)) ++number;
  settings.push_back({++player.LastId, player.User().UserId, own.Id, own.InteriorId, room, number, at.ToText(), direction});
  return settings.back();
}

}  // namespace

// Three rooms, each with a look and a name. In a new house the first things stand already.
void Player::FurnishHouse() {
  constexpr int rooms = 3;
  const int userId = User().UserId;
  if (!House->UserVuvo) House->UserVuvo = UserVuvo{.Id = 1, .UserId = userId, .Level = 1, .LayoutNumber = 1, .Extension = 1};
  const auto own = [this](int interiorId) { return std::ranges::find(Holdings->UserInteriors, interiorId, &UserInterior::InteriorId); };
  int look = 0;
  for (auto& item : Get<InitialItems>()) {
    if (item.CategoryId != Category::Interior) continue;
    if (own(item.ReferenceId) == Holdings->UserInteriors.end()) Grant(item.CategoryId, item.ReferenceId, item.ItemCount);
    if (SurfaceOf(item.ReferenceId) == SubCategory::Theme) look = item.ReferenceId;
  }

  auto& layouts = House->UserVuvoLayouts;
  const bool isNew = House->UserInteriorSettings.empty();
  for (int room = 1; room <= rooms; ++room) {
    auto layout = std::ranges::find(layouts, room, &UserVuvoLayout::LayoutNumber);
    if (layout == layouts.end()) layout = layouts.insert(layout, {.Id = room, .UserId = userId, .LayoutNumber = room});
    if (layout->Name.empty()) layout->Name = Velnor::Constants::GetString("VUVO_DEFAULT_NAME") + (room > 1 ? std::to_string(room) : "");
    const auto isLook = [&](auto& each) { return each.LayoutNumber == room && SurfaceOf(each.InteriorId) == SubCategory::Theme; };
    if (look && std::ranges::none_of(House->UserInteriorSettings, isLook)) Put(*this, *own(look), room, {}, 1);
  }
  constexpr std::pair<int, CellAddress> first[] = {{101, {4, 0, 4}}, {201, {5, 0, 5}}, {301, {9, 0, 1}}};
  for (auto& [interiorId, at] : first)
    if (isNew && own(interiorId) != Holdings->UserInteriors.end()) Put(*this, *own(interiorId), 1, at, 1);
}

void AnswerHousing(GameServer& server) {
  server.On(Server::Vuvo::VuvoGetUserAgitsPost, [](Player& player) {
    GetUserAgitsResponse house = *player.House;
    std::erase_if(house.UserInteriorSettings, [&](auto& each) { return each.LayoutNumber != house.UserVuvo->LayoutNumber; });
    house.UserInteriors = player.Holdings->UserInteriors;
    house.UserPersons = player.Holdings->UserPersons;
    return house;
  });
}
