/*
 * Checks small building blocks of the game: the conversion of interface colors, the stack of ways
 * back between screens, and a map with two keys. The screen history comes from Instance(), so its
 * test drains it to the end and releases its block handlers.
 */
#include <gtest/gtest.h>

#include "common/color_type.h"
#include "common/multi_key_dictionary.h"
#include "common/scene_name.h"
#include "core/header_history.h"

using namespace Velnor;

TEST(ColorType, NamesTheColorsOfTheInterface) {
  EXPECT_EQ(AddColorTag("abc", ColorType::Negative), "<color=#FF3333FF>abc</color>");
  EXPECT_EQ(GetColor(ColorType::PvpBoostStillEffectNone), (Engine::Color{0x5C / 255.0f, 0x5C / 255.0f, 0x5C / 255.0f, 1}));
  EXPECT_EQ(static_cast<int>(ColorType::DailyQuestRed), 1039);
  EXPECT_EQ(GetColor(ColorType::Non), (Engine::Color{0, 0, 0, 1}));
}

TEST(HeaderHistory, ReturnsThroughTheScreensUnlessBlocked) {
  HeaderHistory& history = *HeaderHistory::Instance();
  std::string way;
  const auto stock = [&](SceneName entered, const char* back) { history.StockMethod(entered, [&way, back] { way += back; }); };
  stock(SceneName::Shop, "home ");
  stock(SceneName::CharacterTop, "shop ");
  stock(SceneName::StillTop, "characters ");
  // Deleting CharacterTop drops the step that leads back to it ("characters "), so StillTop then
  // returns straight to Shop. StillTop is the newest screen and can't be deleted.
  EXPECT_TRUE(history.DeleteScene(SceneName::CharacterTop));
  EXPECT_FALSE(history.DeleteScene(SceneName::StillTop));

  auto first = history.GetBlockHandler(), second = history.GetBlockHandler();
  first.Dispose();
  first.Dispose();
  // The second handler still blocks, because disposing the first one twice counts once.
  EXPECT_FALSE(history.ReturnMethod());
  history.ResetBlockHandler();
  second.Dispose();
  EXPECT_FALSE(history.isReturnBlock());
  while (const auto back = history.ReturnMethod()) back();
  EXPECT_EQ(way, "shop home ");
}

TEST(MultiKeyDictionary, FindsValuesByTwoKeys) {
  MultiKeyDictionary<int, std::string, int> ranks;
  ranks[3]["asahi"] = 1;
  EXPECT_TRUE(ranks.ContainsKey(3, "asahi"));
  EXPECT_FALSE(ranks.ContainsKey(3, "kaoru") || ranks.ContainsKey(4, "asahi"));
}
