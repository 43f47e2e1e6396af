#pragma once
#include <array>

#include "datastore/still_data_store.h"
#include "engine/text/label.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Which place of whose board a still is picked for.
struct StillEquipEditArguments {
  UserCharacterId id;
  int slot = 0;
};

// What a character wears, place by place; nullptr is an empty one.
using StillBoard = std::array<std::shared_ptr<const Model::Still::StillData>, 5>;
StillBoard FindStillBoard(UserCharacterId character);
int CheckSetEffectType(const StillBoard& board);  // the set effect that they form, or 0

// What the stills of a board form together: its name, what it gives, and as many cards as it takes.
class StillEquipSetEffectUtil : public ViewBase {
 public:
  Ref<Label> nameText, rateText;
  std::vector<Ref<Object>> cards;
  Ref<Object> plus;  // parts the two cards of one kind from the others
  Ref<Object> hint;  // how to form one
  LAYOUT_OF(ViewBase, StillEquipSetEffectUtil, nameText, rateText, cards, plus, hint);
  void ShowSetEffect(int setEffectId);  // 0: they form nothing
};

}  // namespace Velnor
