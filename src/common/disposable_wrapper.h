#pragma once
#include "engine/core/living.h"

namespace Velnor {

// Something that is lent: a loaded asset, a window. It is given back once, on Dispose() or when its holder goes, and read as empty then.
template <class T>
class DisposableWrapper {
 public:
  DisposableWrapper() = default;
  DisposableWrapper(T value, Engine::Subscription use) : value(std::move(value)), use(std::move(use)) {}

  const T& operator*() const { return value; }
  const T& operator->() const { return value; }
  void Dispose() {
    use.Dispose();
    value = {};
  }

 private:
  T value{};
  Engine::Subscription use;
};

}  // namespace Velnor
