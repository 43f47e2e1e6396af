#pragma once
#include "housing/info.h"
#include "net/endpoints/vuvo.h"

// Mock data for player housing, for trying it without an account.
namespace Velnor::Vuvo2 {

// Adds simple furniture of all categories and several sizes to the master tables, and lowers the requirements of all levels, so that each
// can be tried. Lasts until the tables are loaded again.
void LoadMastersMockup();

// Player data that housing uses.
struct VuvoArgumentsMockup {
  Models::GetUserAgitsResponse House;
  std::vector<Models::UserCharacter> Characters;
  std::vector<Models::UserItem> Items;
  int Currency = 120000;

  static VuvoArgumentsMockup CreateForScene();  // five furnished layouts; the third is the current one
};

}  // namespace Velnor::Vuvo2
