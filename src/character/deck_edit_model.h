#pragma once
#include "calls/network_model_base.h"
#include "character/character_kind.h"

namespace Velnor {

// Handler on the event bus. Receives the members of the edited deck after each change.
struct INormalEditHandler {
  virtual ~INormalEditHandler() = default;
  virtual void SetDeckMembers(const std::array<std::shared_ptr<const CharacterData>, 4>& members) = 0;
};

// The deck that is being edited. It contains each person at most once, and its empty slots are last.
class NormalDeckEditModel : public NetworkModelBase {
 public:
  using Character = std::shared_ptr<const CharacterData>;
  static constexpr int slotCount = 4;
  LAYOUT_OF(NetworkModelBase, NormalDeckEditModel);

  Observable<int> EditDeckIndex{this, -1};  // index in the player's decks
  Stream<> OnChange() const { return change; }

  std::array<Character, slotCount> EditMembers() const;  // null: empty slot
  int LeaderIndex() const;                               // first filled slot, or -1
  int TribeFinishPower() const;
  int CalclateOverallTotalPower() const;

  bool IsEditCharacter(UserCharacterId id) const { return std::ranges::count(members, id); }
  bool IsEditPerson(const CharacterData& character) const;
  bool CheckLastMember() const;  // true: all decks together contain only one character, which can't be removed
  const char* FindRefusal(const CharacterData& character) const;  // text key of the reason; null: can be added

  void SetFirstViewDeckIndex(int index);
  bool SetMember(const CharacterData& character);
  void RemoveMember(int index);
  void SwapMembers(int fromIndex, int toIndex);
  void SetBestSelectMamber(const std::vector<Character>& candidates);  // the strongest ones, each person once

  bool IsMemberChanged() const;
  Task<bool> RequestChangeEditDeckIndex(int index);  // saves first; false: saving failed, the deck stays the same
  Task<bool> RequestSaveDeck();                      // does nothing without changes

  static void SaveLastEditDeckIndex(int index);
  static int LoadLastEditDeckIndex();

 private:
  void Publish(std::vector<UserCharacterId> next);
  std::vector<UserCharacterId> Filled() const;
  std::array<UserCharacterId, slotCount> Stored() const;

  std::array<UserCharacterId, slotCount> members{};
  Subject<> change{this};
};

}  // namespace Velnor
