#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/error.h"
#include "engine/base/log.h"

namespace Engine {

struct Unit {  // what an event carries that carries nothing
  bool operator==(const Unit&) const = default;
};
template <class T = void>
class [[nodiscard]] Task;

// Runs a step of the frame: its failure is logged and stops nobody else.
void Guarded(const auto& action) noexcept {
  try {
    action();
  } catch (...) {
    LogException(std::current_exception());
  }
}

// Lasts as long as it is held. Whatever must be let go once (an event, an overlay, a block) can be held this way.
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::function<void()> end);
  Subscription(Subscription&&) = default;
  Subscription& operator=(Subscription&&) = default;
  explicit operator bool() const { return held.use_count() > 0; }
  void Dispose() { auto last = std::move(held); }
  void AddTo(auto& owner) && { owner.Keep(std::move(*this)); }

 private:
  std::shared_ptr<void> held;
};

// Several that end together, in the order in which they came.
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

// What can be referred to and destroyed: objects and components.
class Living {
 public:
  Living() = default;
  Living(const Living&) = delete;
  virtual ~Living() = default;

  // Marks it. It goes at the end of the frame, when none of its handlers runs any more.
  void Destroy();
  static void DestroyMarked();

  // Lets go of it when this one goes; at once, when it has gone already.
  void Keep(Subscription subscription);

 protected:
  virtual void OnDestroy() {}

  // Its own timers, in scaled seconds: they end with it, and so does a flow that waits for them.
  Task<> Delay(float seconds) const;
  Task<> NextFrame() const;
  Task<> WaitUntil(std::function<bool()> condition) const;  // tested at once, then in every frame

 private:
  template <class>
  friend class Ref;
  friend struct Flow;
  friend class Object;
  friend class Component;
  virtual void End() { OnDestroy(); }  // all that goes in this frame is still there
  virtual void Leave() {}              // it is dead, but others have not been told

  std::shared_ptr<Unit> life = std::make_shared<Unit>();  // references watch it
  std::vector<Subscription> subscriptions;
  mutable int flows = 0;  // coroutines that run inside it and need its memory
  bool isMarked = false;
};

// Names an object, a component, or an interface that one implements; reads as empty once that is destroyed.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : object(object) {
    if (object) life = dynamic_cast<const Living&>(*object).life;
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
