#include "character/skill_change_dialog.h"

#include "common/text_manager.h"
#include "ui/overlay_text.h"

namespace Velnor {

static std::string LevelText(const BattleSkillData& skill) {
  return skill.IsMaxLevel() ? Text("SKILL_LEVEL_MAX") : TextManager::Format("COMMON_LEVEL_VALUE", skill.Level);
}

void SkillChangeScrollItemView::SetData(std::shared_ptr<BattleSkillData> skill, bool isSelected, bool isEquipped) {
  data = std::move(skill);
  skillNameText->text = object->name = data->Name;  // the object's name is for test scripts
  levelText->text = LevelText(*data);
  selectedImage->SetActive(isSelected);
  Button()->SetGrayout(isEquipped && !isSelected);
}

// Must run before the list is filled for the first time, since that creates its rows.
void SkillChangeDialogView::BindRows() {
  scrollView->OnInstantiateItem
      .Subscribe([this](auto& item) {
        const auto row = item->template Get<SkillChangeScrollItemView>();
        row->Button()
            ->OnClick()
            .Subscribe([=, this] {
              if (row->Button()->IsGrayout()) return OverLayText::Show(Text("CHARACTER_DETAIL_SKILL_CHANGE_EQUIPPED_ERROR"));
              selected = row->LocalData()->Id;
              Draw();
            })
            .AddTo(*row);
      })
      .AddTo(*this);
}

void SkillChangeDialogView::SetParameters(const SkillChangeDialogParameters& parameters) {
  if (scrollView->Items().empty()) BindRows();
  shown = parameters;
  selected = shown.CharaSkillData[shown.Slot].Id;
  // The current skill of the slot comes first.
  std::ranges::sort(shown.Items, {}, [this](auto& skill) { return std::pair(skill->Id != selected, skill->BattleSkillId); });
  Draw();
  scrollView->object->Get<ScrollArea>()->SetPosition({0, 1});
}

bool SkillChangeDialogView::IsEquipped(const BattleSkillData& skill) const {
  return std::ranges::count(shown.CharaSkillData, skill.BattleSkillId, &Model::Character::CharacterSkillData::BattleSkillId);
}

void SkillChangeDialogView::Draw() {
  scrollView->Show(ToInt(shown.Items.size()), [this](int index, ViewBase& view) {
    const auto& skill = shown.Items[index];
    // The current skill of the slot can be selected again.
    const bool isInSlot = skill->Id == shown.CharaSkillData[shown.Slot].Id;
    dynamic_cast<SkillChangeScrollItemView&>(view).SetData(skill, skill->Id == selected, IsEquipped(*skill) && !isInSlot);
  });
  const auto found = std::ranges::find(shown.Items, selected, [](auto& skill) { return skill->Id; });
  const bool isLearned = found != shown.Items.end();  // false: the slot has no skill yet, and none is selected
  for (auto& detail : {selectedSkillName->object, selectedSkillLevel->object, selectedSkillDescription->object, icon->object})
    detail->SetActive(isLearned);
  if (!isLearned) return;
  const BattleSkillData& skill = **found;
  selectedSkillName->text = skill.Name;
  selectedSkillLevel->text = LevelText(skill);
  selectedSkillDescription->text = skill.GetValueDescription();
  icon->SetIcon(skill.IconName);
}

}  // namespace Velnor
