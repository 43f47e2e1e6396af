/*
 * Declares three modal dialogs with their parameters, and functions that open two of them. A
 * parameter struct goes through CustomDialog to SetParameters(), then the view opens, and the
 * click streams report what the player does. Views are reused, so SetParameters() overwrites what
 * the last use left behind.
 */
#pragma once
#include "datastore/character_skill_data.h"
#include "dialog/dialog.h"
#include "ui/option_view.h"
#include "ui/skill_icon_view.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Details of a character's skill, with a button that leads to its upgrade.
struct BattleSkillInfoDialogParameter {
  Model::Character::CharacterSkillData Skill;
  bool HaveNotAnyMaterialReinforce = false;
};
class BattleSkillInfoDialogView : public VelnorDialogViewBase<BattleSkillInfoDialogParameter> {
 public:
  Stream<> OnClickCancelButton() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  // The gray state is checked at the moment of the click, so a subscriber needs no check of its
  // own.
  Stream<> OnClickReinforceButton() const {
    return reinforceButton->OnClick().Where([this](auto&) { return !reinforceButton->IsGrayout(); });
  }
  LAYOUT_OF(CustomDialogViewBase, BattleSkillInfoDialogView, title, skillName, description, warning, level, icon, lockedIcon,
            cancelButton, reinforceButton);
  void OnStart() override;

 protected:
  void SetParameters(const BattleSkillInfoDialogParameter& parameter) override;

 private:
  Ref<Label> title, skillName, description, warning, level;
  Ref<SkillIconView> icon;
  Ref<Object> lockedIcon;
  Ref<VelnorButton> cancelButton, reinforceButton;
  // Copied from the parameter, because the click handler of OnStart() needs it after
  // SetParameters() has returned.
  bool haveNotAnyMaterialReinforce = false;
};

// Enlarged image. A tap outside closes it.
struct ImageZoomDialogParameter {
  std::function<Subscription(Image&)> ImageLoadFunction;
  };
class ImageZoomDialogView : public VelnorDialogViewBase<ImageZoomDialogParameter> {
 public:
  Stream<> OnClickClose() const { return OnClickModal(); }
  LAYOUT_OF(CustomDialogViewBase, ImageZoomDialogView, image);

 protected:
  // Starts the load into this view's image and keeps its subscription, which replaces that of the
  // image shown before.
  void SetParameters(const ImageZoomDialogParameter& parameter) override { imageLoad = parameter.ImageLoadFunction(*image); }

 private:
  Ref<Image> image;
  Subscription imageLoad;
};
using CharacterZoomDialogView = ImageZoomDialogView;
namespace ImageZoomDialog { Task<> Show(ImageKind kind, std::string image); }

// Asks up to which rarity the units of a list are selected automatically.
struct ConditionMatchSelectDialogParameters {};
class ConditionMatchSelectDialogView : public VelnorDialogViewBase<ConditionMatchSelectDialogParameters> {
 public:
  Stream<> OnClickOk() const { return okButton->OnClick(); }
  Stream<> OnClickCancel() const { return Merge(cancelButton->OnClick(), OnClickModal()); }
  // Tabs count from 0 and rarities from 1: the third tab has index 2 and means rarity 3.
  int SelectedRarity() const { return selected + 1; }
  LAYOUT_OF(CustomDialogViewBase, ConditionMatchSelectDialogView, okButton, cancelButton, tabs);
  void OnStart() override;

 protected:
  // Each opening starts again at the first tab, thus at rarity 1.
  void SetParameters(const ConditionMatchSelectDialogParameters&) override { Select(0); }

 private:
  void Select(int tab);
  Ref<VelnorButton> okButton, cancelButton;
  std::vector<Ref<OptionView>> tabs;  // one per rarity
  int selected = 0;
};
Task<std::optional<int>> AskForRarity();  // empty: canceled

}  // namespace Velnor
