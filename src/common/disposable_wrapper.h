#pragma once
#include "engine/core/lifetime.h"

namespace Velnor {

// Owner of something that must be released, e.g. a loaded asset or an open dialog. Dispose() or the destructor releases it; then it is
// empty.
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
