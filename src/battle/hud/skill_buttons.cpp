/*
 * Shows the skill buttons and passes touches on as streams of button indices. Each button has a
 * slot with its lock and cooldown; Draw() derives the look from the slot, the battle clock and the
 * stock, once per frame and after Lock() or UpdateCoolTime(). Initialize() has to run before these
 * setters, since it creates the slots that they index.
 */
#include "battle/hud/skill_buttons.h"

#include "ui/icon_loader.h"

namespace Velnor::Battle::UI {

void SkillButtonView::Initialize() {
  provider = BattleServiceLocator::GetBattleDataProvider();
  slots.resize(battleSkillButtons.size());
}

void SkillButtonView::SetIcon(int index, const std::string& iconName) {
  Subscription& icon = slots.at(static_cast<std::size_t>(index)).icon;
  // Ends the previous icon's subscription first, also when the name is empty and no new one
  // follows.
  icon.Dispose();
  Image& image = *battleSkillIcons.at(static_cast<std::size_t>(index));
  image.SetEnabled(!iconName.empty());
  if (!iconName.empty()) icon = IconLoader::LoadBattleSkillIcon(iconName, image);
}

void SkillButtonView::Lock(int index, bool isLock) {
  slots.at(static_cast<std::size_t>(index)).isLocked = isLock;
  Draw(index);
}

void SkillButtonView::SetStock(int stockCount, int maxCount) {
  spSkillRemainNumImage->SetNum(stockCount);
  spSkillMaxNumImage->SetNum(maxCount);
  // Only stored here; Draw() applies it to button 0 on its next run.
  hasStock = stockCount > 0;
  stocked->SetActive(hasStock);
}

void SkillButtonView::UpdateCoolTime(int index, float coolEndTime, float coolTime) {
  Slot& slot = slots.at(static_cast<std::size_t>(index));
  slot.coolEndTime = coolEndTime;
  slot.coolTime = coolTime;
  Draw(index);
}

bool SkillButtonView::Draw(int index) {
  const auto place = static_cast<std::size_t>(index);
  Slot& slot = slots[place];
  // With an end time of 12, a cooldown of 8 and a clock at 9.5, 2.5 seconds are left: the overlay
  // covers 2.5 / 8 = 0.31 and the number shows 3.
  const float left = slot.coolEndTime - (provider ? provider->CurrentTime() : 0);
  const bool isCooling = left > 0, isReady = !slot.isLocked && !isCooling && (index > 0 || hasStock);
  // True for a single call per change, since isReady is stored right after. Callers that drop the
  // result therefore swallow the notification, which SkipCoolEnd() relies on.
  const bool hasBecomeReady = isReady && !slot.isReady;
  slot.isReady = isReady;
  battleSkillButtons[place]->SetGrayout(!isReady);
  battleSkillIcons[place]->object->SetActive(index == 0 || !isCooling);
  battleSkillIcons[place]->color.a = slot.isLocked ? 0.5f : 1;  // a skill that isn't unlocked yet is faint behind the lock icon
  lockObjects[place]->SetActive(slot.isLocked);
  coolTimeImages[place]->fill.amount = slot.coolTime > 0 ? Clamp01(left / slot.coolTime) : 0;
  if (place < coolTimeCountNumImages.size()) {
    coolTimeCountNumImages[place]->object->SetActive(isCooling && !slot.isLocked);
    if (isCooling) coolTimeCountNumImages[place]->SetNum(ToInt(std::ceil(left)));
  }
  return hasBecomeReady;
}

void SkillButtonView::OnFrame() {
  ViewBase::OnFrame();
  for (int i = 0; i < static_cast<int>(slots.size()); ++i)
    if (Draw(i)) coolEndSubject.Send(i);
}

void SkillButtonView::PlayRefusal(int index) {
  const auto button = battleSkillButtons.at(static_cast<std::size_t>(index))->object;
  Punch(button, {0, -4}, 0.2f, 2, 0);
}

void SkillButtonView::OnPointerClick(int index) {
  if (!IsLocked(index)) clickSubject.Send(index);
}
void SkillButtonView::OnPointerDown(int index) {
  if (IsLocked(index)) return;
  pressed = index;
  buttonDownSubject.Send(index);
}
void SkillButtonView::OnPointerUp(int index) {
  if (IsLocked(index)) return;
  pressed = -1;
  buttonUpSubject.Send(index);
}

void SkillButtonView::OnDisable() {  // a hidden button isn't notified when the touch ends
  // The exchange clears pressed before subscribers run, so the release is sent once.
  if (pressed >= 0) buttonUpSubject.Send(std::exchange(pressed, -1));
}

void TribeFinishButtonView::Show(bool isCharged) {
  parent->SetActive(isCharged);
  gaugeParent->SetActive(!isCharged);
  onCharged.Set(isCharged);
}

}  // namespace Velnor::Battle::UI
