#include <gtest/gtest.h>

#include <cstring>
#include <string>

// All tests of the game in one program. `game_tests core` runs those below tests/core/, in a process of their own.
int main(int count, char** words) {
  testing::InitGoogleTest(&count, words);
  if (count > 1) {
    std::string filter;
    const std::string folder = std::string("tests/") + words[1] + "/";
    const auto& all = *testing::UnitTest::GetInstance();
    for (int i = 0; i < all.total_test_suite_count(); ++i) {
      const auto& suite = *all.GetTestSuite(i);  // a suite can have tests in several folders
      for (int j = 0; j < suite.total_test_count(); ++j)
        if (const auto& test = *suite.GetTestInfo(j); strstr(test.file(), folder.c_str()))
          filter += std::string(suite.name()) + "." + test.name() + ":";
    }
    if (filter.empty()) return 1;
    GTEST_FLAG_SET(filter, filter);
  }
  return RUN_ALL_TESTS();
}
