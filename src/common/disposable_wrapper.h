#pragma once
#include "engine/core/lifetime.h"

namespace Velnor {

// A value and its cleanup, e.g. an open dialog and the function that closes it. Dispose() or the destructor runs the cleanup.
template <class T>
class DisposableWrapper {
 public:
  DisposableWrapper() = default;
  DisposableWrapper(T value, Engine::Subscription cleanup) : value(std::move(value)), cleanup(std::move(cleanup)) {}

  const T& operator*() const { return value; }
  const T& operator->() const { return value; }
  void Dispose() {
    cleanup.Dispose();
    value = {};
  }

 private:
  T value{};
  Engine::Subscription cleanup;
};

}  // namespace Velnor
