#pragma once
#include "housing/info.h"
#include "net/endpoints/vuvo.h"

// A house that no server knows, for trying out what belongs to it.
namespace Velnor::Vuvo2 {

// Adds plain things of every kind and size to the tables, and makes the ladders short, so that every step can be tried. They stay until
// the tables are loaded anew.
void LoadMastersMockup();

// All that a house is put together from.
struct VuvoArgumentsMockup {
  Models::GetUserAgitsResponse House;
  std::vector<Models::UserCharacter> Characters;
  std::vector<Models::UserItem> Items;
  int Currency = 120000;

  static VuvoArgumentsMockup CreateForScene();  // in a furnished room, the third of five
};

}  // namespace Velnor::Vuvo2
