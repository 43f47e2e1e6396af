/*
 * Checks how facts about a character become label texts. A sender on the view passes its facts to
 * the FactText receivers below it, and each receiver picks one fact, formats it and writes it to
 * the label on its own object. The first test hands over the facts directly, while the others let
 * a sender work them out from character or still data. The formats draw on the text rows loaded by
 * the fixture.
 */
#include "ui/facts.h"

#include "common/text_manager.h"
#include "datastore/character_test.h"
#include "masterdata/tables/texts.h"

using namespace Velnor;

// Sends facts to a view, and returns what its labels show.
class FactsTest : public CharacterTables {
 protected:
  FactsTest() {
    // The expected strings below follow from these templates: {0:N0} groups thousands, so 1500
    // becomes "1,500".
    LoadRows<Texts>({{.Id = 1, .Name = "COMMON_SET_COMMA", .Ja = "{0:N0}"},
                     {.Id = 2, .Name = "COMMON_SET_COMMA_FRACTION", .Ja = "{0:N0}/{1:N0}"},
                     {.Id = 3, .Name = "COMMON_PLUS_PARENTHESIS_SET_COMMA", .Ja = "(+{0:N0})"},
                     {.Id = 4, .Name = "COMMON_LEVEL_VALUE_FRACTION", .Ja = "Lv.{0}/{1}"},
                     {.Id = 5, .Name = "COMMON_PERCENT", .Ja = "{0}%"},
                     {.Id = 6, .Name = "COMMON_PARENTHESIS_SET_COMMA", .Ja = "({0:N0})"}});
    TextManager::LoadRemote();
  }
  ~FactsTest() override { view.Destroy(); }

  std::string Shown(Fact fact, FactFormat format, const Facts& facts, int index = 0) {
    Object& object = Object::Create("fact", &view);
    // A receiver whose fact isn't given must leave this text alone, which is how the Power case is
    // recognised.
    object.Add<Label>().text = "as it was";
    auto& receiver = object.Add<FactText>();
    receiver.fact = fact;
    receiver.format = format;
    receiver.index = index;
    sender.Show(facts);
    return object.Get<Label>()->text;
  }
  Object& view = Object::CreateRoot("view");
  CharacterDataSender& sender = view.Add<CharacterDataSender>();
};

TEST_F(FactsTest, ShowsGivenFactsAndKeepsOtherLabels) {
  // Persons is read by index: 2 has a name, while 999 has none and shows as "-". Power is left out
  // on purpose.
  const Facts facts{.Rank = 0, .Level = Amount{3, 10}, .Exp = Amount{1200, 1000}, .OffsetExp = Amount{2, 3},
                    .Hp = Stat{1500, 1300, 200}, .Attack = Stat{95, 100, -5},
                    .Persons = std::vector{2, 0, 999}};
  // Percentages are rounded down: 2 of 3 is 66.7 and shows as 66%.
  const struct {
    Fact fact;
    FactFormat format;
    const char* text;
    int index = 0;
  } cases[] = {{Fact::Level, FactFormat::LevelFraction, "Lv.3/10"},
               {Fact::Exp, FactFormat::Fraction, "1,000/1,000"},  // limited to what the next level needs
               {Fact::OffsetExp, FactFormat::Percent, "66%"},
               {Fact::Hp, FactFormat::Value, "1,500"},
               {Fact::Hp, FactFormat::Base, "1,300"},
               {Fact::Hp, FactFormat::Correction, "(+200)"},
               {Fact::Hp, FactFormat::Bonus, "(+200)"},
               {Fact::Attack, FactFormat::Bonus, "<color=#FF8080FF>(-5)</color>"},  // negative
               {Fact::Rank, FactFormat::PlusOrNothing, ""},
               {Fact::Person, FactFormat::Value, "セナ", 0},
               {Fact::Person, FactFormat::Value, "-", 2},
               {Fact::Power, FactFormat::Value, "as it was"}};
  for (auto& one : cases) EXPECT_EQ(Shown(one.fact, one.format, facts, one.index), one.text) << NameOf(one.fact);
}

TEST_F(FactsTest, ShowsACharacterThatIsNotOwned) {
  Object& object = Object::Create("hp", &view);
  object.Add<Label>();
  object.Add<FactText>().fact = Fact::Hp;
  sender.SetData(11, 3, 1, 0, 3, 0);
  EXPECT_EQ(object.Get<Label>()->text, "1,000");
}

// Experience is counted over all levels; the gauge starts at 0 on each level, and is full on the last one.
TEST_F(FactsTest, MeasureAStillWithinItsLevel) {
  Object& object = Object::Create("experience", &view);
  object.Add<Label>();
  auto& receiver = object.Add<FactText>();
  receiver.fact = Fact::Exp;
  receiver.format = FactFormat::Fraction;
  auto& still = view.Add<StillDataSender>();
  still.SetExp(4, 10, 1, 3, 4);
  EXPECT_EQ(object.Get<Label>()->text, "4/10");
  // Level 2 runs from 10 to 30 in total experience, so 25 shows as 25 - 10 = 15 of 30 - 10 = 20.
  still.SetExp(25, 30, 2, 3, 4);
  EXPECT_EQ(object.Get<Label>()->text, "15/20");
  // On the last level the gauge keeps the size of the level before it, 20, and shows it as full
  // instead of starting again at 0.
  still.SetExp(30, 60, 3, 3, 4);
  EXPECT_EQ(object.Get<Label>()->text, "20/20");
}
