#pragma once
#include "character/character_kind.h"
#include "ui/grid/unit_grid.h"

namespace Velnor {

struct CharacterIconData : UnitMarks {
  bool isInDeck = false;
  bool isInDeckOther = false;      // the deck contains a copy of the same character
  bool IsVisibleEquipNum = false;  // shows the number of equipped stills
};

// Card of a character in a list.
class CharacterIconView : public UnitIconViewBase<CharacterData, CharacterIconData> {
 public:
  Ref<Image> back, face, frame;
  Ref<Label> stillCount;
  Ref<Object> tag, otherTag, stills;  // tags for isInDeck and isInDeckOther
  LAYOUT_OF(UnitIconViewBase, CharacterIconView, back, face, frame, stillCount, tag, otherTag, stills);

  void Show(Unit unit, const CharacterIconData& marks);
};

class CharacterGridScrollView : public GridScrollViewBase<CharacterIconView> {
 public:
  LAYOUT_OF(GridScrollViewBase, CharacterGridScrollView);
};

}  // namespace Velnor
