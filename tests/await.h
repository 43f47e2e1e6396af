#pragma once
#include <memory>
#include <optional>

#include "engine/core/frame.h"
#include "engine/core/workers.h"

// Runs frames until the task has ended, and yields what it yields.
template <class T>
T Await(Engine::Task<T> task) {
  const auto result = std::make_shared<std::optional<T>>();
  const auto waiter = [](Engine::Task<T> task, std::shared_ptr<std::optional<T>> result) -> Engine::Task<> {
    *result = co_await std::move(task);
  }(std::move(task), result);
  while (waiter.IsRunning()) {
    Engine::Workers::AwaitAll();
    Engine::RunFrame(0.01f);
  }
  return std::move(result->value());
}
