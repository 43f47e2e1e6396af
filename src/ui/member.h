/*
 * Declares the card of one character or empty slot. It keeps the character last passed to Show,
 * which Shown returns and the long press filter reads; clicks are passed on for an empty slot too.
 */
#pragma once
#include "common/velnor.h"
#include "engine/text/label.h"
#include "engine/ui/layout_group.h"
#include "ui/velnor_button.h"

namespace Velnor::Model::Character { struct CharacterData; }

namespace Velnor {

// Card of a deck member: before a battle, in its result, in PvP.
class Member : public ViewBase {
 public:
  using Character = std::shared_ptr<const Model::Character::CharacterData>;

  Ref<Object> content, emptyContent, leader;
  Ref<Image> back, face, frame;
  Ref<Label> level;
  Ref<LayoutGroup> stars;
  std::vector<Ref<Image>> skillImages;  // by slot
  // In the same slot order as skillImages; Show activates one of the two for a slot.
  std::vector<Ref<Object>> lockImages;
  Ref<VelnorButton> button;
  LAYOUT_OF(ViewBase, Member, content, emptyContent, leader, back, face, frame, level, stars, skillImages, lockImages, button);

  void Show(Character next);  // null: an empty slot
  void SetActiveLeaderLabel(bool isActive) { leader->SetActive(isActive); }
  const Character& Shown() const { return character; }
  Stream<> OnClick() const { return button->OnShortClick(); }
  // The filter runs at each press, so it goes by the character shown then, not by that at the time
  // of subscribing.
  Stream<> OnLongPress() const { return button->OnLongPress().Where([this](auto&) { return character != nullptr; }); }

 private:
  Character character;
  std::vector<Subscription> imageLoads;
};

}  // namespace Velnor
