#pragma once
#include "engine/motion/tween.h"
#include "engine/text/label.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Number on its object's label that counts up or down to a new value.
class CountingLabel : public VorbexBase {
 public:
  Tween Set(int number);  // the first number appears without counting
  LAYOUT_OF(VorbexBase, CountingLabel, format, seconds);

 private:
  void Write(int number);
  std::string format = "COMMON_SET_COMMA";
  float seconds = 0.4f;
  std::optional<int> shown;  // null before the first number
  Tween counting;
};

}  // namespace Velnor
