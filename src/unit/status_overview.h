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
  std::vector<Ref<Label>> afterTexts;  // gold while something changes
  LAYOUT_FIELDS(ViewBase, person, shine, levelUpText, afterTexts)

  Task<> PlayStrengthenAnimation(bool isLevelUp);

 protected:
  void SetChanged(bool hasChanged);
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
    bool hasChanged = data.Exp != before.Exp;
    if constexpr (requires { data.BattlePower(); }) hasChanged |= data.BattlePower() != before.BattlePower();
    SetChanged(hasChanged);
  }

 private:
  Data before;
};

}  // namespace Velnor
