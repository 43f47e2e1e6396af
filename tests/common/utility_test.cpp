/*
 * Tests small helpers: tables filled from sparse rows, random draws and the opening of web pages.
 */
#include "common/utility.h"

#include <gtest/gtest.h>

#include "engine/base/browser.h"
#include "framework/network/api.h"

using namespace Velnor;
using std::vector;

struct Step {
  int index, value;
};

TEST(Utility, FillsTablesBetweenTheirRows) {
  const vector<Step> rows{{4, 40}, {2, 20}};
  // Rows are sorted by index and each gap repeats the value before it. Entries ahead of the first
  // row take its value, or the start value if one is given, as below.
  EXPECT_EQ(Utility::CreateTable(rows, &Step::index, &Step::value), (vector{20, 20, 20, 20, 40}));
  EXPECT_EQ(Utility::CreateTable(0, rows, &Step::index, &Step::value), (vector{0, 0, 20, 20, 40}));
  const auto add = [](const Step& step, int sum) { return sum + step.value; };
  EXPECT_EQ(Utility::CreateTable(0, vector<Step>{{1, 5}, {3, 7}}, &Step::index, add), (vector{0, 5, 5, 12}));
  // A negative or repeated index still adds one entry.
  EXPECT_EQ(Utility::CreateTable(vector<Step>{{-1, 1}, {0, 2}, {0, 3}}, &Step::index, &Step::value), (vector{1, 2, 3}));
  EXPECT_EQ(Utility::CreateTable(vector<Step>(), &Step::index, &Step::value), vector<int>());
  // A huge index must not lead to a table of that size.
  EXPECT_LT(Utility::CreateTable(vector<Step>{{INT_MAX, 1}}, &Step::index, &Step::value).size(), 100'000u);
}

TEST(Utility, DrawsByPercent) {
  int drawn = 0;
  for (int i = 0; i < 2000; ++i) {
    EXPECT_FALSE(Utility::Draw(0));
    EXPECT_TRUE(Utility::Draw(100));
    drawn += Utility::Draw(30);
  }
  // 30 percent of 2,000 is 600, and a deviation of 120 is nearly six standard deviations, so
  // chance hardly ever fails this.
  EXPECT_NEAR(drawn, 600, 120);
}

TEST(Utility, OpensOnlyWebAddresses) {
  vector<std::string> opened;
  const auto before = std::exchange(Engine::openInBrowser, [&](const std::string& url) { opened.push_back(url); });
  for (auto url : {"https://example.com/?a=1", "file:///etc/passwd", "-h", "javascript:x", "tel:110"}) Utility::OpenURL(url);
  Orsik::Network::Api::Profile().BaseUri = "https://game/";
  // A path without a host is joined to the base address of the server.
  Utility::OpenURL("/files/page.html");
  EXPECT_EQ(opened, (vector<std::string>{"https://example.com/?a=1", "https://game/files/page.html"}));
  Engine::openInBrowser = before;

  EXPECT_EQ(UrlUtility::Combine("//host/a//", "/b"), "host/a//b");
  EXPECT_EQ(UrlUtility::Combine("/", "b"), "/b");
}
