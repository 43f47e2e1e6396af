/*
 * Lets a test wait for a coroutine without being one itself: a second coroutine stores the result
 * or exception, while Await drives the frames.
 */
#pragma once
#include <memory>
#include <optional>

#include "engine/core/frame.h"
#include "engine/core/thread_pool.h"

// Runs frames until the task has ended. Returns its result, or throws its exception.
template <class T>
T Await(Engine::Task<T> task) {
  struct End {
    std::optional<Engine::Value<T>> value;
    std::exception_ptr failure;
  };
  const auto end = std::make_shared<End>();
  // Task and result are parameters because they live on in the coroutine, whereas captures would
  // vanish with this temporary lambda.
  const auto waiter = [](Engine::Task<T> task, std::shared_ptr<End> end) -> Engine::Task<> {
    try {
      if constexpr (std::is_void_v<T>) co_await std::move(task);
      else end->value = co_await std::move(task);
    } catch (...) {
      end->failure = std::current_exception();
    }
  }(std::move(task), end);
  while (waiter.IsRunning()) {
    Engine::ThreadPool::AwaitAll();
    Engine::RunFrame(0.01f);
  }
  if (end->failure) std::rethrow_exception(end->failure);
  if constexpr (!std::is_void_v<T>) return std::move(*end->value);
}
