#pragma once
#include "datastore/character_data.h"
#include "ui/member.h"
#include "ui/tabs.h"

namespace Velnor {

// The player's decks: one of them is chosen, and this device remembers which.
class StoryDeckSelectView : public ViewBase {
 public:
  Ref<TabButtonGroup> tabButtonGroup;
  std::vector<Ref<Member>> memberViews;
  Ref<Label> teamTotalPower, triveFinishPower;
  Color enoughColor, lackingColor;  // of the power, beside what a quest asks for
  LAYOUT_OF(ViewBase, StoryDeckSelectView, tabButtonGroup, memberViews, teamTotalPower, triveFinishPower, enoughColor, lackingColor);

  void Bind();
  void SetWantedPower(int power);
  int UseDeckIndex() const { return *deckIndex; }
  const Observable<int>& OnChange() const { return deckIndex; }
  int TriveFinishPower() const { return finishPower; }
  bool IsEmpty() const;
  void SaveLastSelectDeckIndex() const;

 private:
  void Show();
  std::array<Member::Character, 4> members;
  Observable<int> deckIndex{this};
  int finishPower = 100, totalPower = 0, wantedPower = 0;
};

}  // namespace Velnor
