/*
 * Fills and wires three dialogs: the details of a skill, an enlarged image, and the choice of a
 * rarity. Each opening runs through CustomDialog, which has SetParameters() called before the view
 * is shown; the click handlers from OnStart() later read the fields that were set. The two free
 * functions hide this from callers and complete when the dialog has closed.
 */
#include "dialog/character_dialogs.h"

#include "common/text_manager.h"
#include "datastore/battle_skill_data.h"
#include "ui/overlay_text.h"

namespace Velnor {

void BattleSkillInfoDialogView::OnStart() {
  CustomDialogViewBase::OnStart();
  reinforceButton->OnClick()
      .Subscribe([this] {
        // A grayed button still sends clicks. Here they only bring up an explanation, while
        // OnClickReinforceButton() drops them and passes the others on.
        if (!reinforceButton->IsGrayout()) return;
        OverLayText::Show(Text(haveNotAnyMaterialReinforce ? "BATTLE_SKILL_REINFORCE_UNSELECTABLE_MESSAGE"
                                                           : "BATTLE_SKILL_REINFORCE_ERROR_EXP_MAX"));
      })
      .AddTo(*this);
}

void BattleSkillInfoDialogView::SetParameters(const BattleSkillInfoDialogParameter& parameter) {
  const auto& skill = parameter.Skill;
  haveNotAnyMaterialReinforce = parameter.HaveNotAnyMaterialReinforce;
  title->text =
      Text(skill.IsBattleSpSkill ? "CHARACTER_DETAIL_SUPER_SKILL_DIALOG_TITLE" : "CHARACTER_DETAIL_SKILL_DIALOG_TITLE");
  icon->SetEnabled(!skill.IsLocked);
  lockedIcon->SetActive(skill.IsLocked);
  if (!skill.IsLocked) icon->SetIcon(skill.IconName);

  // A locked skill counts as able to grow, so that its button stays visible and offers the
  // evolution. With a maximum of 10, level 9 shows the level and the button; level 10 shows the
  // maximum text and the warning, and hides the button.
  const bool canGrow = skill.IsLocked || skill.Level < BattleSkillLevelsExtensions::GetMaxLevel(skill.BattleSkillId);
  level->text = skill.IsLocked ? ""
                : canGrow      ? TextManager::Format("COMMON_LEVEL_VALUE", skill.Level)
                               : Text("SKILL_LEVEL_MAX");
  skillName->text = skill.Name;
  description->text = skill.IsLocked ? Text("CHARACTER_DETAIL_BATTLE_SKILL_LOCKED_DESCRIPTION") : skill.Description;
  warning->text = canGrow ? "" : "※" + Text("BATTLE_SKILL_REINFORCE_ERROR_EXP_MAX");
  reinforceButton->SetText(Text(skill.IsLocked ? "CHARACTER_DETAIL_BATTLE_SKILL_EVOLUTION_BUTTON"
                                               : "CHARACTER_DETAIL_BATTLE_SKILL_REINFORCE_BUTTON"));
  reinforceButton->object->SetActive(canGrow);
  reinforceButton->SetGrayout(!skill.IsLocked && haveNotAnyMaterialReinforce);
}

Task<> ImageZoomDialog::Show(ImageKind kind, std::string image) {
  // The loader runs later, in SetParameters(), so it holds its own copies of kind and image.
  return CustomDialog<ImageZoomDialogView>::Show(
      {[=](Image& target) { return IconLoader::Load(kind, image, target); }});
}

void ConditionMatchSelectDialogView::OnStart() {
  CustomDialogViewBase::OnStart();
  for (int i = 0; i < std::ssize(tabs); ++i) tabs[i]->OnClick().Subscribe([=, this] { Select(i); }).AddTo(*this);
}

void ConditionMatchSelectDialogView::Select(int tab) {
  selected = tab;
  for (int i = 0; i < std::ssize(tabs); ++i) tabs[i]->SetOn(i <= tab);  // that rarity and all below it
}

Task<std::optional<int>> AskForRarity() {
  return CustomDialog<ConditionMatchSelectDialogView>::Ask({}, [](auto& view) {
    // The rarity is read at the click on OK, not when the streams are merged.
    return Merge(view.OnClickOk().Select([&view](auto&) { return std::optional(view.SelectedRarity()); }),
                 view.OnClickCancel().As(std::optional<int>()));
  });
}

}  // namespace Velnor
