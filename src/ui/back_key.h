#pragma once
#include <functional>

#include "common/velnor.h"

namespace Velnor {

// Handles the device's back key: runs the newest registered action or, if there is none, returns to the previous screen.
class AndroidBackKeyManager : public VorbexBase {
 public:
  // Callbacks to the screen management, which depends on this module.
  struct Screens {
    std::function<bool()> isCovered;  // by a fade
    std::function<bool()> isServed;   // false during the tutorial: the key does nothing
    std::function<bool()> mayLeave;   // false e.g. on the home screen and in battles
    std::function<void()> leave;      // returns to the previous screen
  };
  static void Initialize(Screens screens);
  static bool IsInitialized() { return bool(instance); }

  static bool DefaultValidate();  // true unless a fade covers the screen
  // Registers an action for the key until the result is disposed. Only the newest one is used; while its `validate` returns false, the key
  // does nothing.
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
