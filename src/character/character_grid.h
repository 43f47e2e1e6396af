#pragma once
#include "character/character_kind.h"
#include "ui/grid/unit_grid.h"

namespace Velnor {

struct CharacterMarks : UnitMarks {
  bool isInDeck = false, isInDeckOther = false, IsVisibleEquipNum = false;  // other: another card of the same character is
};

// A character on a card of the kit.
class CharacterIconView : public UnitIconViewBase<CharacterData, CharacterMarks> {
 public:
  Ref<Image> back, face, frame;
  Ref<Label> stillCount;
  Ref<Object> tag, otherTag, stills;
  LAYOUT_OF(UnitIconViewBase, CharacterIconView, back, face, frame, stillCount, tag, otherTag, stills);

  void Show(Unit unit, const CharacterMarks& marks);
};

class CharacterGridScrollView : public UnitGridView<CharacterIconView> {
 public:
  LAYOUT_OF(UnitGridView, CharacterGridScrollView);
};

}  // namespace Velnor
