#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "ui/gauge_bar.h"
#include "ui/num_image.h"
#include "ui/velnor_button.h"

namespace Velnor::Battle::UI {

// Skill buttons of the player's character. The first one is the special skill, which also needs stock. A disabled button shows why:
// cooldown, empty stock, or lock.
class SkillButtonView : public ViewBase {
 public:
  std::vector<Ref<VelnorButton>> battleSkillButtons;
  std::vector<Ref<Image>> battleSkillIcons, coolTimeImages;  // coolTimeImages: overlays whose height shows the cooldown
  std::vector<Ref<Object>> lockObjects;
  std::vector<Ref<NumImage>> coolTimeCountNumImages;
  Ref<NumImage> spSkillRemainNumImage, spSkillMaxNumImage;
  Ref<Object> stocked;  // visible while the special skill has stock
  LAYOUT_OF(ViewBase, SkillButtonView, battleSkillButtons, battleSkillIcons, coolTimeImages, lockObjects, coolTimeCountNumImages,
            spSkillRemainNumImage, spSkillMaxNumImage, stocked);

  void Initialize();
  Stream<int> OnClick() const { return clickSubject; }
  Stream<int> OnButtonDown() const { return buttonDownSubject; }
  Stream<int> OnButtonUp() const { return buttonUpSubject; }
  Stream<int> OnCoolEnd() const { return coolEndSubject; }  // a skill has become ready while visible

  void SetIcon(int index, const std::string& iconName);
  void Lock(int index, bool isLock);
  void SetStock(int stockCount, int maxCount);
  void UpdateCoolTime(int index, float coolEndTime, float coolTime);
  void SkipCoolEnd(int index) { Draw(index); }  // after a substitution: suppresses OnCoolEnd()
  void PlayRefusal(int index);                   // feedback for a press that has no effect

  void OnPointerClick(int index);
  void OnPointerDown(int index);
  void OnPointerUp(int index);

  void OnFrame() override;
  void OnDisable() override;

 private:
  struct Slot {
    float coolEndTime = 0, coolTime = 0;
    bool isLocked = true, isReady = false;
    Subscription icon;
  };
  bool IsLocked(int index) const { return slots.empty() || slots[static_cast<std::size_t>(index)].isLocked; }
  bool Draw(int index);  // true: has just become ready

  IBattleDataProvider* provider = nullptr;
  std::vector<Slot> slots;
  bool hasStock = false;
  int pressed = -1;
  Subject<int> clickSubject{this}, buttonDownSubject{this}, buttonUpSubject{this}, coolEndSubject{this};
};

// Component of each skill button. Forwards touches directly, without the delay between two taps that other buttons have.
class SkillButtonTouch : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
 public:
  Ref<SkillButtonView> view;
  int index = 0;
  LAYOUT(SkillButtonTouch, view, index);
  void OnPointerDown(const Pointer&) override { view->OnPointerDown(index); }
  void OnPointerUp(const Pointer&) override { view->OnPointerUp(index); }
  void OnPointerClick(const Pointer&) override { view->OnPointerClick(index); }
};

// Team finisher: a gauge, and a button once it is full.
class TribeFinishButtonView : public ViewBase {
 public:
  Ref<Object> parent, gaugeParent;
  Ref<VelnorButton> button;
  Ref<GaugeBar> gaugeImage;
  LAYOUT_OF(ViewBase, TribeFinishButtonView, parent, gaugeParent, button, gaugeImage);

  void ShowGauge() { Show(false); }
  void ShowButton() { Show(true); }
  void SetGauge(int now, int max) { gaugeImage->amount = max > 0 ? static_cast<float>(now) / static_cast<float>(max) : 0; }
  Stream<> OnClicked() const { return button->OnClick(); }
  const Observable<bool>& OnCharged() const { return onCharged; }

 private:
  void Show(bool isCharged);
  Observable<bool> onCharged{this};
};

}  // namespace Velnor::Battle::UI
