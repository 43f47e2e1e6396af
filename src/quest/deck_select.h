#pragma once
#include "datastore/character_data.h"
#include "ui/member.h"
#include "ui/tabs.h"

namespace Velnor {

// The player's decks. The selected one is saved on this device.
class StoryDeckSelectModel : public ModelBase {
 public:
  LAYOUT_OF(ModelBase, StoryDeckSelectModel);
  int UseDeckIndex = 0;
  std::array<Member::Character, 4> Members;
  int TriveFinishPower = 100;
  Subject<> OnChange{this};  // another deck is selected, or characters have changed

  void Initialize() override;
  void Choose(int index);
  int TotalPower() const;
  int LeaderIndex() const;  // position of the first member; -1: the deck is empty
  bool IsEmpty() const { return LeaderIndex() < 0; }
  void SaveLastSelectDeckIndex() const;

 private:
  void SetDeckData();
};

class StoryDeckSelectView : public ViewBase {
 public:
  Ref<TabButtonGroup> tabButtonGroup;
  std::vector<Ref<Member>> memberViews;
  Ref<Label> teamTotalPower, triveFinishPower;
  Color enoughColor, lackingColor;  // text colors of the total power, if it reaches the quest's recommended power or not
  LAYOUT_OF(ViewBase, StoryDeckSelectView, tabButtonGroup, memberViews, teamTotalPower, triveFinishPower, enoughColor, lackingColor);

  void Show(const StoryDeckSelectModel& deck);
  void SetRecommendedPower(int power);

 private:
  int totalPower = 0, recommendedPower = 0;
};

class StoryDeckSelectPresenter : public PresenterBase {
 public:
  Ref<StoryDeckSelectModel> model;
  Ref<StoryDeckSelectView> view;
  LAYOUT_OF(PresenterBase, StoryDeckSelectPresenter, model, view);

 protected:
  void Initialize() override;
};

}  // namespace Velnor
