#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"

namespace Velnor {

// Fills a label with the text of a key, as soon as the texts are there. "COMMON_PLUS:10" fills that text's {0} with 10.
class TextSetter : public VorbexBase {
 public:
  void OnCreate() override;
  LAYOUT_OF(VorbexBase, TextSetter, textLabel, key);

 private:
  Ref<Label> textLabel;  // that of its own object, unless the layout names another
  std::string key;
};

}  // namespace Velnor
