/*
 * Checks that the device id is created once, kept between calls, and replaced on a reset or when
 * its stored form can't be read.
 */
#include "startup/device_id.h"

#include <gtest/gtest.h>

#include "engine/base/preferences.h"
#include "engine/base/settings.h"
#include "own_data_folder.h"

using namespace Brimwold;

TEST(DeviceId, StaysUntilItIsReset) {
  const OwnDataFolder own;
  Engine::Settings::Load("settings.local");
  const std::string first = Owner::GetGuid();
  EXPECT_EQ(first.size(), 36u);
  EXPECT_EQ(first.find_first_not_of("0123456789ABCDEF-"), first.npos);
  EXPECT_EQ(Owner::GetGuid(), first);
  const std::string second = Owner::ResetGuid();
  EXPECT_NE(second, first);
  EXPECT_EQ(Owner::GetGuid(), second);

  // Each unusable value must lead to a new id that is stored at once, otherwise the second call
  // would return a different one.
  for (const char* damaged : {"", "?", "AAAA", "AAAAAAAAAAAAAAAAAAAAAA=="}) {
    Engine::Preferences::Set("BrUVhGMVlYSnBkWA", damaged);
    const std::string next = Owner::GetGuid();
    EXPECT_EQ(next.size(), 36u);
    EXPECT_EQ(Owner::GetGuid(), next);
  }
}
