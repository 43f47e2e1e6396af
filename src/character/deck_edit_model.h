#pragma once
#include "calls/network_model_base.h"
#include "character/character_kind.h"

namespace Velnor {

// Hears who stands in the deck that is being put together.
struct INormalEditHandler {
  virtual ~INormalEditHandler() = default;
  virtual void SetDeckMembers(const std::array<std::shared_ptr<const CharacterData>, 4>& members) = 0;
};

// The deck that is being put together. Nobody stands in it twice, as a card or as a person, and the free places come last.
class NormalDeckEditModel : public NetworkModelBase {
 public:
  using Character = std::shared_ptr<const CharacterData>;
  static constexpr int places = 4;
  LAYOUT_OF(NetworkModelBase, NormalDeckEditModel);

  Observable<int> EditDeckIndex{this, -1};  // its place among the player's decks
  Stream<> OnChange() const { return change; }

  std::array<Character, places> EditMembers() const;  // none: a free place
  int LeaderIndex() const;                            // the first who is there, or -1
  int TribeFinishPower() const;
  int CalclateOverallTotalPower() const;

  bool IsEditCharacter(UserCharacterId id) const { return std::ranges::count(members, id); }
  bool IsEditPerson(const CharacterData& character) const;
  bool CheckLastMember() const;  // without one more, the player would have nobody in any deck
  const char* WhyNot(const CharacterData& character) const;  // the key of what the player is told, or none

  void SetFirstViewDeckIndex(int index);
  bool SetMember(const CharacterData& character);
  void RemoveMember(int index);
  void SwapMembers(int fromIndex, int toIndex);
  void SetBestSelectMamber(const std::vector<Character>& candidates);  // the strongest, each person once

  bool IsMemberChanged() const;
  Task<bool> RequestChangeEditDeckIndex(int index);  // saves first; false: it stays at this one
  Task<bool> RequestSaveDeck();                      // when there is something to save

  static void SaveLastEditDeckIndex(int index);
  static int LoadLastEditDeckIndex();

 private:
  void Publish(std::vector<UserCharacterId> next);
  std::vector<UserCharacterId> Filled() const;
  std::array<UserCharacterId, places> Stored() const;

  std::array<UserCharacterId, places> members{};
  Subject<> change{this};
};

}  // namespace Velnor
