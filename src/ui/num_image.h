#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"

namespace Velnor {

// Number on its object's label, capped at `maximumNumber`.
class NumImage : public VorbexBase {
 public:
  int maximumNumber = 0;  // 0: no cap
  bool hasCommas = false;
  LAYOUT_OF(VorbexBase, NumImage, maximumNumber, hasCommas);
  void SetNum(int num);
};

// Number with a fixed count of digits: padded with zeros; all nines if it is too large.
class BattleNumImage : public VorbexBase {
 public:
  int places = 2;
  LAYOUT_OF(VorbexBase, BattleNumImage, places);
  void SetNumFill(int num);
  void SetEmpty();
};

// Short text on its object's label, e.g. a title.
class TextImage : public VorbexBase {
 public:
  LAYOUT_OF(VorbexBase, TextImage);
  void SetText(const std::string& text) { object->Get<Label>()->text = text; }
};

}  // namespace Velnor
