/*
 * Checks which strings can be read as ids. Space around the number and one sign are accepted,
 * other characters are not.
 */
#include "common/typed_id.h"

#include <gtest/gtest.h>

namespace Velnor {
namespace {

TEST(TypedId, ReadsWholeNumbersOfItsWidth) {
  EXPECT_EQ(MasterItemId::Parse(" 007\n"), MasterItemId(7));
  EXPECT_EQ(MasterItemId::Parse("+7"), MasterItemId(7));
  EXPECT_EQ(MasterItemId::Parse("-2147483648").ToString(), "-2147483648");
  // One above the 32-bit maximum fits a user item id, but overflows a master item id.
  EXPECT_EQ(UserItemId::Parse("2147483648"), UserItemId(2147483648));
  EXPECT_THROW(MasterItemId::Parse("2147483648"), Engine::OverflowError);
  for (const char* text : {"", " ", "1.5", "7x", "1,000", "0x1", "+-7", "--7"}) {
    EXPECT_THROW(MasterItemId::Parse(text), Engine::FormatError) << text;
    EXPECT_FALSE(MasterItemId::TryParse(text)) << text;
  }
}

}  // namespace
}  // namespace Velnor
