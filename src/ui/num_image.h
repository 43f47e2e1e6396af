#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"

namespace Velnor {

// A number on its label. One that is too large for its place shows the largest that fits.
class NumImage : public VorbexBase {
 public:
  int maximumNumber = 0;  // 0: any
  bool hasCommas = false;
  LAYOUT_OF(VorbexBase, NumImage, maximumNumber, hasCommas);
  void SetNum(int num);
};

// One that fills all its places, as a clock does.
class BattleNumImage : public VorbexBase {
 public:
  int places = 2;
  LAYOUT_OF(VorbexBase, BattleNumImage, places);
  void SetNumFill(int num);
  void SetEmpty();
};

// A short word on its label, as a title.
class TextImage : public VorbexBase {
 public:
  LAYOUT_OF(VorbexBase, TextImage);
  void SetText(const std::string& text) { object->Get<Label>()->text = text; }
};

}  // namespace Velnor
