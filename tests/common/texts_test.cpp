/*
 * Covers texts found by key and the date helpers that build on them. Shipped texts are available
 * after LoadLocal(), and LoadRemote() lets the downloaded ones take precedence. The fixture fills
 * both tables but calls LoadLocal() alone, so a test that needs downloaded texts or formats has to
 * call LoadRemote() first.
 */
#include <gtest/gtest.h>

#include "common/constants.h"
#include "common/date_time_utility.h"
#include "common/text_manager.h"
#include "masterdata/rows.h"
#include "masterdata/tables/texts.h"

using namespace Velnor;
using Engine::DateTime;
using Engine::TimeSpan;

struct Texts : testing::Test {
  Texts() {
    Orsik::MasterDataManager::Release();
    LoadRows<MasterData::LocalTexts>({{.Name = "COMMON_COLOR_TEXT", .Ja = "<color=#{0}>{1}</color>"},
                                      {.Name = "LINES", .Ja = R"(1\c000\n\dqA\dq\*)"},
                                      {.Name = "BOTH", .Ja = "shipped"}});
    LoadRows<MasterData::Texts>({{.Name = "BOTH", .Ja = "downloaded"},
                                 {.Name = "DATE_LIMIT_NOTHING", .Ja = "無期限"},
                                 {.Name = "DATE_REMAIN_TIME_FORMAT_DAYS", .Ja = "{0:d}日"},
                                 {.Name = "DATE_REMAIN_TIME_FORMAT_HOURS", .Ja = "{0:h}時間"},
                                 {.Name = "DATE_REMAIN_TIME_FORMAT_MINUTES", .Ja = "{0:m}分"},
                                 {.Name = "COMMON_DATETIME_YMD_JP", .Ja = "yyyy年M月d日"}});
    TextManager::LoadLocal();
  }
};

TEST_F(Texts, AreFoundByKey) {
  EXPECT_EQ(Text("LINES"), "1,000\n\"A\"*");
  EXPECT_EQ(Text("BOTH"), "shipped");
  TextManager::LoadRemote();
  EXPECT_EQ(Text("BOTH"), "downloaded");
  EXPECT_EQ(Text("FOO"), "KeyNotFound[FOO]");
  // A missing key comes back as a visible marker, without formatting or color tags around it.
  EXPECT_EQ(TextManager::Format("FOO", 1), "KeyNotFound[FOO]");
  // Color parts are scaled to two hex digits, 0.5 becoming 80, and alpha is left out.
  EXPECT_EQ(TextManager::GetColorString({1, 0.5f, 0, 1}, "BOTH"), "<color=#FF8000>downloaded</color>");
  EXPECT_EQ(TextManager::GetColorString({}, "FOO"), "KeyNotFound[FOO]");
}

TEST_F(Texts, FormatTimes) {
  TextManager::LoadRemote();
  const DateTime now(2024, 3, 5, 12);
  const struct {
    DateTimeUtility::Moment end;
    // The largest unit that fits is shown and the rest is cut off: 27 hours are 1 day, 59.9
    // minutes are 59. An end in the past counts as 0 minutes, and no end at all as unlimited.
    std::string text;
  } cases[] = {{{}, "無期限"},
               {now.AddHours(27), "1日"},
               {now.AddMinutes(190), "3時間"},
               {now.AddMinutes(59.9), "59分"},
               {now, "0分"},
               {now.AddDays(-2), "0分"}};
  for (auto& [end, text] : cases) EXPECT_EQ(DateTimeUtility::ConvertTextLimitTime(end, now), text);
  EXPECT_EQ(DateTimeUtility::ToYMD_JP(now), "2024年3月5日");
}

TEST(DateTimeUtility, KnowsPeriods) {
  using DateTimeUtility::WithinPeriod;
  const DateTime before(2024, 1, 1), now(2024, 1, 2), after(2024, 1, 3);
  EXPECT_TRUE(WithinPeriod({}, now, {}));
  // The start belongs to the period. The end belongs to it when no start is given, as here, but
  // not when both are given, as in the case with before below.
  EXPECT_TRUE(WithinPeriod({}, now, now));
  EXPECT_TRUE(WithinPeriod(now, now, {}));
  EXPECT_TRUE(WithinPeriod(now, now, after));
  EXPECT_FALSE(WithinPeriod(before, now, now));
  EXPECT_FALSE(WithinPeriod({}, now, before));
  EXPECT_FALSE(WithinPeriod(after, now, {}));
}

TEST(DateTimeUtility, CountsWeekdaysFromMonday) {
  using namespace Server::Const;
  EXPECT_EQ(DateTimeUtility::GetDayOfWeek({2024, 3, 4}), AppConst::DayOfWeek::Monday);
  EXPECT_EQ(DateTimeUtility::GetDayOfWeek({2024, 3, 9}), AppConst::DayOfWeek::Saturday);
  EXPECT_EQ(DateTimeUtility::GetDayOfWeek({2024, 3, 10}), AppConst::DayOfWeek::Sunday);
}

TEST(DateTimeUtility, ReadsBirthMonths) {
  const DateTime now(2024, 3, 31);
  // Six digits give year and month, and the result is the first day of that month. Full-width
  // digits count as well.
  EXPECT_EQ(DateTimeUtility::TryParseBirthday("190001", now), DateTime(1900, 1, 1));
  EXPECT_EQ(DateTimeUtility::TryParseBirthday("202402", now), DateTime(2024, 2, 1));
  EXPECT_EQ(DateTimeUtility::TryParseBirthday("１９９８０４", now), DateTime(1998, 4, 1));
  // The year must be 1900 or later, and the current month is already too late: 202403 fails on 31
  // March 2024, while 202402 passes.
  for (auto text : {"", "19980", "1998041", "189912", "199800", "199813", "202403", "-19980", "1998 4", "19980四"})
    EXPECT_FALSE(DateTimeUtility::TryParseBirthday(text, now)) << text;
}
