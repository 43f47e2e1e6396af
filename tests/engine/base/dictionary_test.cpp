/*
 * Checks that a dictionary iterates in insertion order and keeps its values in place while other
 * entries come and go.
 */
#include "engine/base/dictionary.h"

#include <gtest/gtest.h>

#include <string>

using namespace Engine;

TEST(Dictionary, KeepsInsertionOrder) {
  Dictionary<int, std::string> names;
  names[7] = "ルカ";
  names[3] = "ミナ";
  names[5] = "レン";
  const std::string* held = names.Find(3);
  // Overwriting keeps the place of a key, so 7 stays first; 5 is erased and added again below, so
  // it moves to the end.
  names[7] = "ナギ";
  for (int i = 100; i < 200; ++i) names[i];
  for (int i = 100; i < 200; ++i) names.erase(i);
  EXPECT_EQ(names.Find(3), held) << "pointers to values stay valid";

  EXPECT_TRUE(names.erase(5));
  EXPECT_FALSE(names.erase(5));
  names[5] = "ソラ";
  const Dictionary<int, std::string> moved = std::move(names);
  std::string all;
  for (auto& [id, name] : moved) all += std::to_string(id) + name;
  EXPECT_EQ(all, "7ナギ3ミナ5ソラ");
  EXPECT_FALSE(moved.Find(8));
  EXPECT_THROW(moved.at(8), KeyNotFound);
}
