#pragma once
#include "engine/motion/tween.h"
#include "engine/text/label.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// A number that counts to its new value, on its object's label.
class CountingLabel : public VorbexBase {
 public:
  Tween Set(int number);  // the first number is there at once
  LAYOUT_OF(VorbexBase, CountingLabel, format, seconds);

 private:
  void Write(int number);
  std::string format = "COMMON_SET_COMMA";
  float seconds = 0.4f;
  std::optional<int> shown;
  Tween counting;
};

}  // namespace Velnor
