/*
 * Checks that an enumeration class lists its values in the order of their definition but compares
 * them by number.
 */
#include "common/enumeration.h"

#include <gtest/gtest.h>

namespace Velnor {
namespace {

class Direction : public Enumeration<Direction> {
 public:
  static const Direction Right, Left;

 private:
  using Enumeration::Enumeration;
};
// Right comes first although its number is higher, so that the two orders differ.
const Direction Direction::Right{4, "Right"}, Direction::Left{2, "Left"};

TEST(Enumeration, ListsItsValuesAsDefinedAndComparesThemByNumber) {
  std::string names;
  for (const Direction* one : Direction::GetAll()) names += one->Name + " ";
  EXPECT_EQ(names, "Right Left ");
  EXPECT_LT(Direction::Left, Direction::Right);
  EXPECT_EQ(Direction::Left, *Direction::GetAll()[1]);
}

}  // namespace
}  // namespace Velnor
