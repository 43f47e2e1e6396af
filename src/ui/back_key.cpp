/*
 * Keeps one persistent object that checks the back key each frame and passes it to the newest
 * registered action or, if there is none, to the leave callback.
 */
#include "ui/back_key.h"

#include "engine/input/input.h"
#include "engine/scene/scenes.h"

namespace Velnor {

void AndroidBackKeyManager::Initialize(Screens given) {
  if (IsInitialized()) throw InvalidOperation("初期化済みです。");
  screens = std::move(given);
  instance = &Object::Create("AndroidBackKeyManager", &Scenes::Persistent()).Add<AndroidBackKeyManager>();
}

bool AndroidBackKeyManager::DefaultValidate() { return !screens.isCovered(); }

Subscription AndroidBackKeyManager::AddAction(std::function<void()> action, std::function<bool()> validate) {
  auto added = std::make_shared<BackAction>(std::move(action), std::move(validate));
  backActions.push_back(added);
  // Erases this very entry instead of the last one, so subscriptions may end in any order.
  return Subscription([added] { std::erase(backActions, added); });
}

void AndroidBackKeyManager::OnFrame() {
  VorbexBase::OnFrame();
  if (!Input::WasKeyPressed(Key::Back) || !screens.isServed()) return;
  if (!backActions.empty()) {
    // The copied pointer keeps the entry alive if its action ends its own subscription.
    const auto newest = backActions.back();
    if (newest->validate()) newest->action();
  } else if (screens.mayLeave() && DefaultValidate()) {
    screens.leave();
  }
}

}  // namespace Velnor
