#include "media/media_resource_manager.h"
#include "media/sound_manager.h"
#include "startup/account_models.h"
#include "startup/account_screen.h"

namespace Velnor {

// Leads from the tutorial battle to the tutorial gacha. It has no visible content: the screen stays covered until the next one is loaded.
class BattleTutorialAdvPresenter : public AccountPresenter {
 public:
  LAYOUT_OF(AccountPresenter, BattleTutorialAdvPresenter, model);

 protected:
  Task<bool> EnterInternal() override {
    SoundManager::Instance()->BGM->Play(BGMType::InternalBgmTitle);
    co_await MediaResourceManager::PrepareForDownload();
    co_return co_await model->OpenTutorialGacha();
  }

 private:
  Ref<UserLoginModel> model;
};

}  // namespace Velnor
