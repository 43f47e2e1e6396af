#pragma once
#include "engine/text/label.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Who or what grows, and what will have become of it: on the left of every screen of growth.
class StatusOverviewBase : public ViewBase {
 public:
  Ref<Object> person, shine;
  Ref<Label> levelUpText;
  std::vector<Ref<Label>> afterTexts;  // in the colour of what rises or falls
  LAYOUT_FIELDS(ViewBase, person, shine, levelUpText, afterTexts)

  Task<> PlayStrengthenAnimation(bool isLevelUp);

 protected:
  void SetChanges(const std::vector<int>& changes);  // of each of these texts: how much more it says
};

template <class Sender, class Data>
class StatusOverview : public StatusOverviewBase {
 public:
  Ref<Sender> target, afterSender;
  LAYOUT_FIELDS(StatusOverviewBase, target, afterSender)

  void SetData(const Data& data) {
    target->SetData(data);
    before = data;
  }
  void SetAfterData(const Data& data) {
    afterSender->SetData(data);
    std::vector<int> changes = ValuesOf(data);
    std::ranges::transform(changes, ValuesOf(before), changes.begin(), std::minus());
    SetChanges(changes);
  }

 private:
  static std::vector<int> ValuesOf(const Data& data) {
    if constexpr (requires { data.BattlePower(); })
      return {data.Level + data.MaxLevel(), data.BattlePower(), data.Hp(), data.Attack(), data.Defense()};  // the level stands with its limit
    else return {data.Level, data.StillEffectValues[0], data.StillEffectValues[1]};
  }
  Data before;
};

}  // namespace Velnor
