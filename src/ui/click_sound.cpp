#include "ui/click_sound.h"

#include "engine/core/clock.h"
#include "media/sound_manager.h"
#include "ui/velnor_button.h"

namespace Velnor {

// Plays the sound at the end of the frame: if the tap skips an animation, the skip stops all sounds that are playing by then.
static Task<> PlayLast(SEType effect) {
  co_await EveryLateFrame().First();
  PlaySE(effect);
}

void SelectableClickSound::OnPointerClick(const Pointer&) {
  const auto control = object->Get<Control>();
  if (control && (!control->IsInteractable() || !control->IsRunning())) return;
  const auto button = object->Get<VelnorButton>();
  if (seType != SEType::None) PlayLast(button && button->IsGrayout() ? SEType::SeNg : seType).Forget();
  else if (bgmType != BGMType::None) SoundManager::Instance()->BGM->Play(bgmType);
}

}  // namespace Velnor
