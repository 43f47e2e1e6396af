/*
 * Checks that settings are read from key=value lines, that a default replaces only a missing key,
 * and that a bad or absent file throws.
 */
#include "engine/base/settings.h"

#include <gmock/gmock.h>

#include <fstream>

#include "engine/base/date_time.h"
#include "engine/base/error.h"

using namespace Engine;

TEST(Settings, ReadsValuesAndNamesWhatIsMissing) {
  auto file = std::filesystem::temp_directory_path() / ("settings_test." + std::to_string(getpid()));
  // Only the first "=" separates key and value.
  std::ofstream(file) << "server_common_key=a=b c\ntime_zone=-03:30\nempty=\n";
  Settings::Load(file);
  EXPECT_EQ(Settings::Get("server_common_key"), "a=b c");
  EXPECT_EQ(Settings::Get("empty", "x"), "");
  EXPECT_EQ(Settings::Get("other", "x"), "x");
  // Loading also sets the global zone.
  EXPECT_EQ(deviceZone, TimeSpan::FromHours(-3.5));
  EXPECT_THAT([] { Settings::Get("other"); }, testing::ThrowsMessage<KeyNotFound>(testing::HasSubstr("other")));

  std::ofstream(file) << "time_zone=JST\n";
  EXPECT_THROW(Settings::Load(file), ContentError);
  std::filesystem::remove(file);
  EXPECT_THROW(Settings::Load(file), ContentError);
  // Loads the regular settings again, since the values are shared with other tests.
  Settings::Load("settings.local");
}
