/*
 * Handles the back key once per frame. Windows and screens register actions with AddAction, and
 * the newest one gets the key; only if there are none does it trigger the header's way back. The
 * current screen and the tutorial are checked before either, so on an excluded screen even a
 * registered action doesn't run.
 */
#include "core/back_key.h"

#include <algorithm>

#include "core/fade_manager.h"
#include "core/game_manager.h"
#include "core/header_history.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"

namespace Velnor {

void AndroidBackKeyManager::Initialize() {
  if (IsInitialized()) throw InvalidOperation("初期化済みです。");
  instance = &Object::Create("AndroidBackKeyManager", &Scenes::Surviving()).Add<AndroidBackKeyManager>();
}

// Applies to the header's way back only, which is refused while the black cover is at all visible.
bool AndroidBackKeyManager::DefaultValidate() { return FadeManager::Instance()->Alpha() <= 0; }

Subscription AndroidBackKeyManager::AddAction(std::function<void()> action, std::function<bool()> validate) {
  auto added = std::make_shared<BackAction>(std::move(action), std::move(validate));
  backActions.push_back(added);
  // Removes exactly this entry, wherever it is in the list, so registrations may end in any order.
  return Subscription([added] { std::erase(backActions, added); });
}

static bool IsAllowed(SceneName screen) {
  static constexpr SceneName excluded[] = {SceneName::TitleSplash,     SceneName::Title,     SceneName::Home,
                                           SceneName::Battle,          SceneName::BattleWinResult, SceneName::PvpBattle,
                                           SceneName::PvpResult,       SceneName::Download,  SceneName::BattleTutorialAdv};
  return !std::ranges::count(excluded, screen) && GameManager::IsTutorialCompleted();
}

void AndroidBackKeyManager::OnFrame() {
  VorbexBase::OnFrame();
  if (!Input::HasStruck(Key::Back) || !IsAllowed(GameManager::GetCurrentSceneName())) return;
  if (!backActions.empty()) {
    // The copied pointer keeps the entry alive if its action ends its own registration. If the
    // entry refuses the key, older ones aren't asked.
    const auto newest = backActions.back();
    if (newest->validate()) newest->action();
  } else if (DefaultValidate()) {
    if (const auto back = HeaderHistory::Instance()->ReturnMethod()) back();
  }
}

}  // namespace Velnor
