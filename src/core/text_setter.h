#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"

namespace Velnor {

// Sets a label to the text with a key, once the texts are loaded. "COMMON_PLUS:10" replaces {0} in that text by 10.
class TextSetter : public VorbexBase {
 public:
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, TextSetter, textLabel, key);

 private:
  Ref<Label> textLabel;  // default: the one on its own object
  std::string key;
};

}  // namespace Velnor
