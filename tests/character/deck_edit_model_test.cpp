/*
 * Edits a deck of four slots the way the deck screen would and reads the result as a short string.
 * The fixture loads master data, gives the player six characters and opens the first of two decks.
 * SetFirstViewDeckIndex() is what copies a stored deck into the edited slots, so a test that
 * replaces the stored decks has to call it again.
 */
#include "character/deck_edit_model.h"

#include "datastore/character_test.h"
#include "datastore/user_deck_data_store.h"

namespace {

// Five characters, the first of them in two variants. Battle power rises with the id.
class DeckEdit : public CharacterTest {
 protected:
  DeckEdit() {
    std::vector<PersonT> persons;
    std::vector<CharacterT> cards;
    std::vector<CharacterParameterT> parameters;
    for (int id : {11, 12, 21, 31, 41, 51}) {
      // Cards 11 and 12 share person 1, which must be added just once.
      if (id != 12) persons.push_back({.Id = id / 10});
      cards.push_back({.Id = id, .PersonId = id / 10, .TeamId = 1 + id / 10 % 2, .InitialRarity = 3, .CharacterGrowId = 1});
      parameters.push_back({.Id = id, .CharacterId = id, .Rarity = 3, .Hp = 1000, .Attack = id});
    }
    LoadRows<Persons>(persons);
    LoadRows<Characters>(cards);
    LoadRows<CharacterParameters>(parameters);
    // The second number is the card. User character 5 has card 12 and so is the same person as
    // user character 1, but stronger.
    characters.Set({Record(1, 11, 3, 1), Record(2, 21, 3, 1), Record(3, 31, 3, 1), Record(4, 41, 3, 1), Record(5, 12, 3, 1),
                    Record(6, 51, 3, 1)});
    characters.CalcBattlePowers();
    GetDataStore<UserDeckDataStore>().Set(std::vector<UserDeck>{
        {.Id = 7, .UserCharacterId1 = 1, .UserCharacterId2 = 2, .UserCharacterId3 = 3, .IsMyDeck = 1}, {.Id = 8}});
    model.SetFirstViewDeckIndex(0);
  }
  std::string Members() const {
    std::string ids;
    // Ids have one digit here, so each position in the string is a slot.
    for (auto& member : model.EditMembers()) ids += member ? member->Id.ToString() : "-";
    return ids;
  }
  bool Add(int id) { return model.SetMember(*characters.Get(UserCharacterId(id))); }
  std::string FindRefusal(int id) const {
    const char* key = model.FindRefusal(*characters.Get(UserCharacterId(id)));
    return key ? key : "";
  }

  NormalDeckEditModel& model = root.Add<NormalDeckEditModel>();
};

TEST_F(DeckEdit, EmptySlotsComeLast) {
  // Each drag starts from the result of the one before. Dragging 1 onto the empty last slot of
  // "213-" closes the gap and gives "231-".
  const struct { int from, to; const char* expected; } drags[] = {{0, 1, "213-"}, {1, 3, "231-"}, {2, 0, "132-"}, {0, 0, "132-"}};
  EXPECT_EQ(Members(), "123-");
  for (auto& [from, to, expected] : drags) {
    model.SwapMembers(from, to);
    EXPECT_EQ(Members(), expected);
  }
  model.RemoveMember(0);
  EXPECT_EQ(Members(), "32--");
  EXPECT_TRUE(model.IsMemberChanged());
  model.SetFirstViewDeckIndex(0);
  EXPECT_FALSE(model.IsMemberChanged());
}

TEST_F(DeckEdit, RejectsCharactersThatAreAlreadyInTheDeck) {
  // User character 2 is in the deck itself, while 5 is refused because its person is there as
  // character 1.
  EXPECT_EQ(FindRefusal(2), "CHARACTER_EDIT_ALREADY_EDIT");
  EXPECT_EQ(FindRefusal(5), "CHARACTER_EDIT_ALREADY_EDIT_PERSON");
  EXPECT_FALSE(Add(5));
  EXPECT_TRUE(Add(4));
  EXPECT_EQ(FindRefusal(6), "CHARACTER_EDIT_DECK_SLOT_MAX");
  EXPECT_EQ(Members(), "1234");
}

TEST_F(DeckEdit, UnknownCharacterLeavesAnEmptySlot) {
  GetDataStore<UserDeckDataStore>().Set(std::vector<UserDeck>{
      {.Id = 7, .UserCharacterId1 = 1, .UserCharacterId2 = 99, .UserCharacterId3 = 3, .UserCharacterId4 = 2}});
  model.SetFirstViewDeckIndex(0);
  EXPECT_FALSE(model.IsMemberChanged());
  EXPECT_TRUE(Add(4));
  // The gap left by the unknown id 99 is not closed on loading, so the new member lands in the
  // second slot.
  EXPECT_EQ(Members(), "1432");
}

TEST_F(DeckEdit, DetectsTheLastMemberOfAllDecks) {
  for (int left = 3; left > 1; --left) {
    EXPECT_FALSE(model.CheckLastMember());
    model.RemoveMember(0);
  }
  // The second deck is empty, so the one member left here is the last of both decks.
  EXPECT_TRUE(model.CheckLastMember());
}

TEST_F(DeckEdit, FindsTheStrongestOfEachPerson) {
  std::vector<NormalDeckEditModel::Character> all;
  for (auto& [id, one] : *characters.Characters) all.push_back(one);
  model.SetBestSelectMamber(all);
  // By power the order is 6, 4, 3, 2, 5, 1, and the four best are four different persons.
  EXPECT_EQ(Members(), "6432");
  model.SetBestSelectMamber({all[0], all[4]});
  // Characters 1 and 5 are one person, so the stronger one stays and the other slots are emptied.
  EXPECT_EQ(Members(), "5---");
  model.SetBestSelectMamber({});
  EXPECT_EQ(Members(), "5---") << "no candidates: the deck stays the same";
}

}  // namespace
