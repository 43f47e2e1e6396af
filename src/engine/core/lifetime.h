#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/error.h"
#include "engine/base/log.h"

namespace Engine {

struct Unit {  // value type of events without a value
  bool operator==(const Unit&) const = default;
};
template <class T = void>
class [[nodiscard]] Task;

// Calls `action` and logs any exception instead of propagating it.
void LogExceptions(const auto& action) noexcept {
  try {
    action();
  } catch (...) {
    LogException(std::current_exception());
  }
}

// Move-only handle that runs a cleanup function once, when disposed or destroyed, e.g. to unsubscribe a handler or remove an overlay.
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::function<void()> end);
  Subscription(Subscription&&) = default;
  Subscription& operator=(Subscription&&) = default;
  explicit operator bool() const { return cleanup.use_count() > 0; }
  void Dispose() { auto last = std::move(cleanup); }
  void AddTo(auto& owner) && { owner.Keep(std::move(*this)); }

 private:
  std::shared_ptr<void> cleanup;  // its deleter calls the function
};

// Subscriptions that are disposed together, in the order in which they were added.
class Subscriptions {
 public:
  Subscriptions() = default;
  Subscriptions(Subscriptions&&) = default;
  ~Subscriptions() { Dispose(); }
  void Keep(Subscription one) { all.push_back(std::move(one)); }
  void Dispose() {
    for (auto& one : std::exchange(all, {})) one.Dispose();
  }

 private:
  std::vector<Subscription> all;
};

// Base class of objects and components: deferred destruction, and lifetime tracking for Ref.
class Destroyable {
 public:
  Destroyable() = default;
  Destroyable(const Destroyable&) = delete;
  virtual ~Destroyable() = default;

  // Marks it for destruction at the end of the frame, so that a handler can safely destroy its own sender.
  void Destroy();
  static void DestroyMarked();

  // Ties the subscription to this object's lifetime. If the object is already destroyed, the subscription ends immediately.
  void Keep(Subscription subscription);

 protected:
  virtual void OnDestroy() {}

  // Timers, in game time. If this object is destroyed, they and the coroutines awaiting them are canceled.
  Task<> Delay(float seconds) const;
  Task<> NextFrame() const;
  Task<> WaitUntil(std::function<bool()> condition) const;  // checked immediately, then once per frame

 private:
  template <class>
  friend class Ref;
  friend struct CoroutineState;
  friend class Object;
  friend class Component;
  // The two phases of destruction. In the first, all objects that are destroyed in this frame can still be accessed.
  virtual void End() { OnDestroy(); }
  virtual void Unlink() {}  // removes it from its parent and from the lists of per-frame steps

  std::shared_ptr<Unit> life = std::make_shared<Unit>();  // observed by Ref; null once destroyed
  std::vector<Subscription> subscriptions;
  mutable int coroutines = 0;  // unfinished coroutines of its member functions, which still need its memory
  bool isMarked = false;
};

// Weak reference to an object, a component, or an interface of one. Empty once the target is destroyed; dereferencing it then throws.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : object(object) {
    if (object) life = dynamic_cast<const Destroyable&>(*object).life;
  }
  template <std::derived_from<T> Derived>
    requires(!std::same_as<Derived, T>)
  Ref(const Ref<Derived>& other) : life(other.life), object(other.object) {}

  explicit operator bool() const { return !life.expired(); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!object) throw InvalidOperation("the reference has never been set");
    if (life.expired()) throw Destroyed("the object has been destroyed");
    return *object;
  }
  T* Get() const { return *this ? object : nullptr; }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }

 private:
  template <class>
  friend class Ref;
  std::weak_ptr<Unit> life;
  T* object = nullptr;
};

}  // namespace Engine
