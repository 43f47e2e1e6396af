/*
 * Lets the player set volumes and switches for this device. ConfigPresenter loads the stored
 * values into the controls, whose streams then pass changes on to the sound players, the screen
 * and push messaging. The controls themselves hold the state: Save reads them once, when the
 * presenter is destroyed.
 */
#include "common/outside_services.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "core/presented_scene.h"
#include "engine/core/frame.h"
#include "framework/files/save_utility.h"
#include "media/sound_manager.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Volume setting: a slider, with buttons for mute and maximum.
class SoundConfigView : public ViewBase {
 public:
  LAYOUT_OF(ViewBase, SoundConfigView, slider, muteButton, maxButton, numberText);
  float Volume() const { return *slider->Value(); }

  void Bind(float volume, std::function<void(float)> change) {
    // Set before the value is subscribed to, so change doesn't first get the slider's old
    // position.
    slider->Set(volume);
    muteButton->OnClick().Subscribe([this] { slider->Set(0); }).AddTo(*this);
    maxButton->OnClick().Subscribe([this] { slider->Set(1); }).AddTo(*this);
    slider->OnRelease().Subscribe([] { PlaySE(SEType::SeDialogOpen); }).AddTo(*this);
    slider->Value().Subscribe([this, change](float now) {
      muteButton->SetGrayout(now <= 0);
      maxButton->SetGrayout(now >= 1);
      // Rounds to whole percent: 0.256 becomes 26.1 after adding the half, and shows 26.
      numberText->text = std::to_string(FloorToInt(now * 100 + 0.5f));
      change(now);
    }).AddTo(*this);
  }

 private:
  Ref<Slider> slider;
  Ref<VelnorButton> muteButton, maxButton;
  Ref<Label> numberText;
};

// Settings of this device. Changes take effect immediately and are saved when the player leaves the screen.
class ConfigPresenter : public ScreenPresenter {
 public:
  LAYOUT_OF(ScreenPresenter, ConfigPresenter, bgmView, seView, voiceView, battleEffectView, lowPowerView, adminNotificationView);

  void OnDestroy() override {
    // Before Initialize the controls don't hold the stored settings, and saving would overwrite
    // those.
    if (isInitialized) Save();
    ScreenPresenter::OnDestroy();
  }

 protected:
  void Initialize() override {
    const auto sound = SoundManager::Instance();
    const auto volumes = sound->LoadVolumeScale();
    bgmView->Bind(volumes.VolumeScaleBGM, [=](float volume) { sound->BGM->ChangeVolume(volume); });
    seView->Bind(volumes.VolumeScaleSE, [=](float volume) { sound->SE->ChangeVolume(volume); });
    voiceView->Bind(volumes.VolumeScaleVoice, [=](float volume) { sound->Voice->ChangeVolume(volume); });
    // A switch that was never saved starts on. The subscriptions come after this, so they begin
    // with the stored state.
    for (auto& [key, button] : Switches()) button->Set(VelnorSaveUtility::LoadOrDefault(key, true));
    lowPowerView->IsOn().Subscribe([](bool isOn) { keepsScreenOn = !isOn; }).AddTo(*this);
    adminNotificationView->IsOn().Subscribe([](bool isOn) {
      isOn ? PushMessagingManager::Subscribe() : PushMessagingManager::Unsubscribe();
    }).AddTo(*this);
  }

 private:
  // Loading and saving share these pairs, so a key can't be read into one button and written from
  // another.
  std::vector<std::pair<const char*, Ref<VelnorRadioButton>>> Switches() const {
    return {{StorageKey::BattleEffectSettingKey, battleEffectView},
            {StorageKey::LowPowerModeSettingKey, lowPowerView},
            {StorageKey::AdminNotificationSettingKey, adminNotificationView}};
  }
  void Save() {
    // Filled by position, so the three must keep the order of the struct's fields.
    SoundManager::Instance()->SaveVolumeScale({bgmView->Volume(), seView->Volume(), voiceView->Volume()});
    for (auto& [key, button] : Switches()) VelnorSaveUtility::Save(key, *button->IsOn());
  }

  Ref<SoundConfigView> bgmView, seView, voiceView;
  Ref<VelnorRadioButton> battleEffectView, lowPowerView, adminNotificationView;
};

class ConfigScene : public PresentedScene {
 public:
  LAYOUT_OF(PresentedScene, ConfigScene);
};

}  // namespace Velnor
