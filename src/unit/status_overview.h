#pragma once
#include "engine/text/label.h"
#include "framework/vorbex_base.h"
#include "ui/facts.h"

namespace Velnor {

using namespace Orsik;

Color ColorOfChange(int change);  // color of a number that has risen (change > 0) or fallen

// Left side of the upgrade screens: current values, and a preview of the values after the upgrade.
class StatusOverviewBase : public ViewBase {
 public:
  Ref<Object> shine, levelUp;
  std::vector<Ref<Label>> afterTexts;  // colored if their value rises or falls
  LAYOUT_FIELDS(ViewBase, shine, levelUp, afterTexts)

  Task<> PlayStrengthenAnimation(bool isLevelUp);  // blocks input until it has ended

 protected:
  void SetChanges(std::vector<int> changes);  // difference for each of afterTexts

 private:
  std::vector<int> changes;
};

template <class Sender, class Data>
class StatusOverview : public StatusOverviewBase {
 public:
  Ref<Sender> target, afterSender;  // current values and preview
  Ref<FactButton> lockButton, favoriteButton;
  Ref<VelnorButton> lookButton;  // a long press opens the details
  LAYOUT_FIELDS(StatusOverviewBase, target, afterSender, lockButton, favoriteButton, lookButton)

  void SetData(const Data& data) {
    target->SetData(data);
    before = data;
  }
  void SetAfterData(const Data& data) {
    afterSender->SetData(data);
    if constexpr (requires { data.StillConditionEffectId; })
      afterSender->Show({.ConditionEffect = Data::GetStillConditionEffectText(data.StillConditionEffectId, data.Level, before.Level)});
    std::vector<int> changes = ValuesOf(data);
    std::ranges::transform(changes, ValuesOf(before), changes.begin(), std::minus());
    SetChanges(std::move(changes));
  }

 private:
  static std::vector<int> ValuesOf(const Data& data) {
    if constexpr (requires { data.BattlePower(); })
      return {data.Level, data.MaxLevel(), data.BattlePower(), data.Hp(), data.Attack(), data.Defense()};
    else return {data.Level, data.StillEffectValues[0], data.StillEffectValues[1]};
  }
  Data before;
};

}  // namespace Velnor
