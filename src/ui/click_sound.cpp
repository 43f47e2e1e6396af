#include "ui/click_sound.h"

#include "engine/ui/button.h"
#include "media/sound_manager.h"

namespace Velnor {

void SelectableClickSound::OnPointerClick(const Pointer&) {
  const auto control = object->Get<Control>();
  if (control && (!control->IsInteractable() || !control->IsRunning())) return;
  if (seType != SEType::None) PlaySE(seType);
  else if (bgmType != BGMType::None) SoundManager::Instance()->BGM->Play(bgmType);
}

}  // namespace Velnor
