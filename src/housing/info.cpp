/*
 * Converts housing values between the numbers and texts of the server and the types used here. The
 * category lookups index arrays by enum value, so a new category needs an entry at the same
 * position.
 */
#include "housing/info.h"

#include "engine/base/config_node.h"
#include "engine/base/error.h"

namespace Velnor::Vuvo2 {

std::string KeyOf(SubCategory category) {
  static constexpr const char* names[] = {"ALL", "FLOOR", "WALL", "CEILING", "OUTDOORS", "CHARACTER", "OTHER"};
  return std::string("VUVO_PLACE_") + names[static_cast<int>(category)];
}

SubCategory SubCategoryOf(InteriorCategory category) {
  using enum SubCategory;
  static constexpr SubCategory of[] = {All, Floor, Floor, Floor, Floor, Wall, Wall, Ceiling, Outdoors, Theme, Theme, Theme, Character};
  return of[static_cast<int>(category)];
}

Direction DirectionExtensions::FromID(int id) { return Engine::IsDefined(Direction(id)) ? Direction(id) : Default; }
// Directions run from 1 to 4, so the remainder is taken before 1 is added: 3 becomes 4, and 4
// becomes 0 + 1 = 1.
Direction DirectionExtensions::RotateRight(Direction direction) { return Direction(static_cast<int>(direction) % 4 + 1); }

std::string CellAddress::ToText() const { return std::to_string(x) + "," + std::to_string(y) + "," + std::to_string(z); }
CellAddress CellAddress::Parse(const std::string& text) {
  float numbers[3];
  // Three numbers are tried first. The short form has no row: "3,5" becomes the floor cell x 3, y
  // 0, z 5.
  if (Engine::ReadNumbers(text, numbers, 3))
    return {Engine::FloorToInt(numbers[0]), Engine::FloorToInt(numbers[1]), Engine::FloorToInt(numbers[2])};
  if (Engine::ReadNumbers(text, numbers, 2)) return {Engine::FloorToInt(numbers[0]), 0, Engine::FloorToInt(numbers[1])};
  throw Engine::InvalidOperation("A cell address has two or three numbers, not \"" + text + "\"");
}

std::string VuvoHousingCatalog::CurrentName() const {
  const auto found = std::ranges::find(InfoList, CurrentID, &Info::ID);
  return found == InfoList.end() ? "" : found->Name;
}

}  // namespace Velnor::Vuvo2
