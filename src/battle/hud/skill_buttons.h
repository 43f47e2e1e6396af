#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "ui/gauge_bar.h"
#include "ui/num_image.h"
#include "ui/velnor_button.h"

namespace Velnor::Battle::UI {

// One button for each of the steered member's skills; the first is the special one, which also needs a stock. A button is ready, or it
// says why not: seconds that run out, an empty stock, a lock.
class SkillButtonView : public ViewBase {
 public:
  std::vector<Ref<VelnorButton>> battleSkillButtons;
  std::vector<Ref<Image>> battleSkillIcons, coolTimeImages;  // the second lie over a button, as high as the time that is left
  std::vector<Ref<Object>> lockObjects;
  std::vector<Ref<NumImage>> coolTimeCountNumImages;
  Ref<NumImage> spSkillRemainNumImage, spSkillMaxNumImage;
  Ref<Object> stocked;  // what is there while the special one can be paid for
  LAYOUT_OF(ViewBase, SkillButtonView, battleSkillButtons, battleSkillIcons, coolTimeImages, lockObjects, coolTimeCountNumImages,
            spSkillRemainNumImage, spSkillMaxNumImage, stocked);

  void Initialize();
  Stream<int> OnClick() const { return clickSubject; }
  Stream<int> OnButtonDown() const { return buttonDownSubject; }
  Stream<int> OnButtonUp() const { return buttonUpSubject; }
  Stream<int> OnCoolEnd() const { return coolEndSubject; }  // somebody has seen it run out

  void SetIcon(int index, const std::string& iconName);
  void Lock(int index, bool isLock);
  void SetStock(int stockCount, int maxCount);
  void UpdateCoolTime(int index, float coolEndTime, float coolTime);
  void ForgetCoolEnd(int index) { Draw(index); }  // another member has come: nothing has just become ready
  void Nod(int index);                             // the answer to a press that starts nothing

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
  bool Draw(int index);  // whether it has just become ready

  IBattleDataProvider* provider = nullptr;
  std::vector<Slot> slots;
  bool hasStock = false;
  int pressed = -1;
  Subject<int> clickSubject{this}, buttonDownSubject{this}, buttonUpSubject{this}, coolEndSubject{this};
};

// Stands on each of the buttons: a skill hears the finger itself, without the rest between two taps that other buttons keep.
class SkillButtonTouch : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
 public:
  Ref<SkillButtonView> view;
  int index = 0;
  LAYOUT(SkillButtonTouch, view, index);
  void OnPointerDown(const Pointer&) override { view->OnPointerDown(index); }
  void OnPointerUp(const Pointer&) override { view->OnPointerUp(index); }
  void OnPointerClick(const Pointer&) override { view->OnPointerClick(index); }
};

// The team's finisher: a gauge, and once that is full a button.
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
