#pragma once
#include <array>

#include "datastore/still_data_store.h"
#include "engine/text/label.h"
#include "framework/vorbex_base.h"

namespace Velnor {

using namespace Orsik;

// Arguments of the screen that selects a still for a slot of a character's board.
struct StillEquipEditArguments {
  UserCharacterId id;
  int slot = 0;
};

// Stills that a character has equipped, by slot; null: empty slot.
using StillBoard = std::array<std::shared_ptr<const Model::Still::StillData>, 5>;
StillBoard FindStillBoard(UserCharacterId character);
int CheckSetEffectType(const StillBoard& board);  // id of the set effect, or 0

// Set effect of a board: its name, its bonus, and the number of stills that form it. Set effects are named after poker hands, such as a
// pair; their stills have a person, a team or the rarity in common.
class StillEquipSetEffectUtil : public ViewBase {
 public:
  Ref<Label> nameText, rateText;
  std::vector<Ref<Object>> cards;
  Ref<Object> plus;  // between the two groups of stills of a "two pair" or "full house"
  Ref<Object> hint;  // explains how to form a set effect
  LAYOUT_OF(ViewBase, StillEquipSetEffectUtil, nameText, rateText, cards, plus, hint);
  void ShowSetEffect(int setEffectId);  // 0: none
};

}  // namespace Velnor
