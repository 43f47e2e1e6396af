#pragma once
#include "engine/text/label.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Shows the player's level, name, experience and VIP level, as far as its layout has labels for them.
class PlayerPlate : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, PlayerPlate, userLvText, userNameText, userExpImg, userExpText, userExpFraction, vipText);
  void OnStart() override;
  void ShowTotal(int exp);  // shows this total experience and the level that it reaches

 private:
  void ShowExp(int exp, int now, int next);  // total experience: of the player, for the current level, for the next one
  Ref<Label> userLvText, userNameText, userExpText, userExpFraction, vipText;
  Ref<Object> userExpImg;
};

}  // namespace Velnor
