#pragma once
#include <array>
#include <string>
#include <vector>

#include "common/constants.h"
#include "net/records.h"

namespace Velnor {

// A row of the street where the quests of a chapter or a schedule stand.
struct EpisodeRow {
  int Id = 0;
  std::string Name, Number;
  Server::Const::AppConst::EpisodeState State{};
  bool IsMasked = false;
  int Power = 0, Stamina = 0;  // a scenario has no power
  std::array<bool, 3> Stars{};
  std::vector<Server::Models::CommonItem> Drops;
  std::string Note;  // the price or condition, on masked rows
};

}  // namespace Velnor
