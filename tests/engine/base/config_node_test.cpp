/*
 * Parses an indented text format into nested nodes and checks their names, fields, line numbers
 * and error messages. It also checks that the members of a NAMED_ENUM can be looked up by value
 * and by name.
 */
#include "engine/base/config_node.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"
#include "engine/base/named_enum.h"

using namespace Engine;

TEST(ConfigNode, ReadsFieldsAndNestedLines) {
  const auto file = ConfigNode::Parse("# a screen\nPanel menu anchor=Top  # the upper one\n\n"
                                      "  Label title text=\"a \\\"b\\\" #\\n\" bold\n  Label\nPanel\n", "x");
  ASSERT_EQ(file.lines.size(), 2u);
  const auto& menu = file.lines[0];
  EXPECT_EQ(menu.name + menu.Get("anchor"), "menuTop");
  ASSERT_EQ(menu.lines.size(), 2u);
  EXPECT_EQ(menu.lines[0].Get("text"), "a \"b\" #\n");
  EXPECT_EQ(menu.lines[0].Get("bold"), "true");
  EXPECT_EQ(menu.lines[1].Where(), "x:5");
}

TEST(ConfigNode, ReportsFileAndLineOfErrors) {
  const struct { const char *text, *error; } cases[] = {
      {"A\n    B", "x:2: the indentation fits no line above"},
      {"A\n B", "x:2: the indentation fits no line above"},
      {"A b c=\"d", "x:1: a text has no closing quotation mark"},
      {"A b c=1 c=2", "x:1: \"c\" is set twice"},
  };
  for (auto& [text, error] : cases) {
    try {
      ConfigNode::Parse(text, "x");
      // Reached only if Parse accepts the text.
      ADD_FAILURE() << text;
    } catch (const ContentError& failure) {
      EXPECT_STREQ(failure.what(), error);
    }
  }
}

// Plum continues from Pear = 5 and is 6. No member has the value 3, so its name is the number.
NAMED_ENUM(Fruit, Apple, Pear = 5, Plum)
TEST(NamedEnum, KnowsItsMembers) {
  EXPECT_EQ(NameOf(Fruit::Plum), "Plum");
  EXPECT_EQ(NameOf(static_cast<Fruit>(3)), "3");
  EXPECT_EQ(*TableOf(Fruit()).Find("Plum"), 6);
  EXPECT_EQ(TableOf(Fruit()).Find("Fig"), nullptr);
}
