#include <gtest/gtest.h>

#include "home/wallpapers.h"

using namespace Velnor;

// Each letter stands for a still. Returns the positions that differ, with their new stills.
static std::string Changes(const std::string& before, const std::string& after) {
  const auto toIds = [](const std::string& letters) {
    std::vector<MasterStillId> ids;
    for (const char letter : letters) ids.push_back(MasterStillId(letter));
    return ids;
  };
  std::string changes;
  for (auto& [position, still] : WallpaperChanges(toIds(before), toIds(after)))
    changes += std::to_string(position) + static_cast<char>(still.Value) + " ";
  return changes;
}

TEST(Wallpapers, SendsOnlyChanges) {
  EXPECT_EQ(Changes("ABC", "AC"), "2C 0C ");
  EXPECT_EQ(Changes("AB", "BAD"), "1B 2A 3D ");
  EXPECT_EQ(Changes("AB", "AB"), "");
}
