/*
 * Lets the player choose one of the available skills for a slot of a character. The parameters
 * bring the character's skills by slot, the slot to change and the choices. The view lists the
 * choices as rows in a scroll view and has labels and an icon for the selected one. Its owner
 * subscribes to the two click streams and reads the choice from SelectedSkill().
 */
#pragma once
#include "datastore/battle_skill_data.h"
#include "datastore/character_skill_data.h"
#include "dialog/dialog.h"
#include "framework/infinite_scroll_view.h"
#include "ui/skill_icon_view.h"
#include "ui/velnor_button.h"

namespace Velnor {

using Model::Skill::BattleSkillData;

struct SkillChangeDialogParameters {
  std::vector<Model::Character::CharacterSkillData> CharaSkillData;  // by slot
  int Slot = 0;                                                      // the slot to change
  std::vector<std::shared_ptr<BattleSkillData>> Items;               // available skills
};

// Row of the dialog that selects a skill for a slot.
class SkillChangeScrollItemView : public ViewBase {
 public:
  Ref<Label> levelText, skillNameText;
  Ref<Object> selectedImage;
  LAYOUT_OF(ViewBase, SkillChangeScrollItemView, levelText, skillNameText, selectedImage);
  void SetData(std::shared_ptr<BattleSkillData> skill, bool isSelected, bool isEquipped);
  // This is a reference to the row's own pointer, which is null until a skill is stored. Copy it
  // to keep the skill independently of the row.
  const std::shared_ptr<BattleSkillData>& LocalData() const { return data; }
  // The button sits on the row's own object, so it is looked up there on each call and isn't part
  // of LAYOUT_OF.
  Ref<VelnorButton> Button() const { return object->Get<VelnorButton>(); }

 private:
  std::shared_ptr<BattleSkillData> data;
};

class SkillChangeDialogView : public VelnorDialogViewBase<SkillChangeDialogParameters> {
 public:
  Stream<> OnClickPositiveButton() const { return positiveButton->OnClick(); }
  // Merged so that a click from OnClickModal() counts as the negative button and subscribers
  // handle both in one place.
  Stream<> OnClickNegativeButton() const { return Merge(negativeButton->OnClick(), OnClickModal()); }
  UserSkillId SelectedSkill() const { return selected; }
  LAYOUT_OF(CustomDialogViewBase, SkillChangeDialogView, scrollView, selectedSkillName, selectedSkillLevel, selectedSkillDescription,
            icon, negativeButton, positiveButton);

 protected:
  void SetParameters(const SkillChangeDialogParameters& parameters) override;

 private:
  void BindRows();
  void Draw();
  bool IsEquipped(const BattleSkillData& skill) const;

  Ref<InfiniteScrollView> scrollView;
  Ref<Label> selectedSkillName, selectedSkillLevel, selectedSkillDescription;
  Ref<SkillIconView> icon;
  Ref<VelnorButton> negativeButton, positiveButton;
  SkillChangeDialogParameters shown;
  UserSkillId selected;
};

}  // namespace Velnor
