#pragma once
#include "engine/text/label.h"
#include "framework/vorbex_base.h"
#include "ui/facts.h"

namespace Velnor {

using namespace Orsik;

Color ColorOfChange(int change);  // of a number that has risen or fallen by so much

// The left side of every growth screen: who or what grows, and what will have become of it.
class StatusOverviewBase : public ViewBase {
 public:
  Ref<Object> shine, levelUp;
  std::vector<Ref<Label>> afterTexts;  // in the colour of what rises or falls
  LAYOUT_FIELDS(ViewBase, shine, levelUp, afterTexts)

  Task<> PlayStrengthenAnimation(bool isLevelUp);  // nobody can press anything meanwhile

 protected:
  void SetChanges(std::vector<int> changes);  // of each of these texts: how much more it says

 private:
  std::vector<int> changes;
};

template <class Sender, class Data>
class StatusOverview : public StatusOverviewBase {
 public:
  Ref<Sender> target, afterSender;
  Ref<FactButton> lockButton, favoriteButton;
  Ref<VelnorButton> lookButton;  // held, it shows all that there is to know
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
