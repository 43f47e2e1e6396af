#pragma once
#include "engine/text/label.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Shows who is playing: rank, name, and how far the next rank is. What its layout doesn't name isn't shown.
class PlayerPlate : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, PlayerPlate, userLvText, userNameText, userExpImg, userExpText, userExpFraction, vipText);
  void OnStart() override;
  void ShowTotal(int exp);  // with the rank that it means

 private:
  void ShowExp(int exp, int now, int next);
  Ref<Label> userLvText, userNameText, userExpText, userExpFraction, vipText;
  Ref<Object> userExpImg;
};

}  // namespace Velnor
