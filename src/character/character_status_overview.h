#pragma once
#include "datastore/character_data.h"
#include "ui/facts.h"

namespace Velnor {

// Who grows, and what will have become of him: on the left of every screen of growth.
class CharacterStatusOverviewView : public ViewBase {
 public:
  Ref<CharacterDataSender> target, afterSender;
  Ref<Object> person, shine;
  Ref<Label> levelUpText;
  std::vector<Ref<Label>> afterTexts;  // gold while something changes
  LAYOUT_OF(ViewBase, CharacterStatusOverviewView, target, afterSender, person, shine, levelUpText, afterTexts);

  void SetData(const Model::Character::CharacterData& data);
  void SetAfterData(const Model::Character::CharacterData& data);
  Task<> PlayCharacterStrengthenAnimation(bool isLevelUp);

 private:
  int power = 0, exp = 0;
};

}  // namespace Velnor
