#pragma once
#include <functional>

#include "common/velnor.h"

namespace Velnor {

// Turns the device's back key into a step back: the newest registered action, or else the way back through the screens.
class AndroidBackKeyManager : public VorbexBase {
 public:
  // What the screens say to it.
  struct Screens {
    std::function<bool()> isCovered, isServed, mayLeave;  // isServed: the player knows the game
    std::function<void()> leave;
  };
  static void Initialize(Screens screens);
  static bool IsInitialized() { return bool(instance); }

  static bool DefaultValidate();  // nothing covers the screen
  // Serves the key for as long as the result is held, and while nobody registers later. Refused by its condition, the key does nothing.
  static Subscription AddAction(std::function<void()> action, std::function<bool()> validate = DefaultValidate);

  void OnFrame() override;

 private:
  struct BackAction {
    std::function<void()> action;
    std::function<bool()> validate;
  };
  static inline auto& backActions = *new std::vector<std::shared_ptr<BackAction>>;
  static inline auto& screens = *new Screens;
  static inline auto& instance = *new Ref<AndroidBackKeyManager>;
};

}  // namespace Velnor
