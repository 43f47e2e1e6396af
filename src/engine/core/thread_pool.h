#pragma once
#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/task.h"

namespace Engine {

// Thread pool. Its completion callbacks run on the main thread, which alone may use components and tasks.
class ThreadPool {
 public:
  explicit ThreadPool(int threads, int latency = 0);  // latency: frames by which scripted runs delay the callbacks, as a network would
  // Runs `job` on a worker thread, then `finish` on the main thread.
  void Start(std::function<void()> job, std::function<void()> finish);

  static void DeliverFinished();  // step of the frame: runs the pending callbacks of all pools
  static void AwaitAll();         // blocks until no job is left; scripted runs do so in every frame, to be reproducible

 private:
  struct Queue;
  const std::shared_ptr<Queue> queue;
};
inline ThreadPool& fileWorkers = *new ThreadPool(4);  // files, archives, ciphers
inline ThreadPool& requestWorkers = *new ThreadPool(8, 3);  // short network requests
inline ThreadPool& downloadWorkers = *new ThreadPool(4, 3);

// Runs `job` on a worker thread; co_await returns its result or throws its exception. Capture only by value.
template <class Job, class Result = std::invoke_result_t<Job&>>
Task<Result> OnWorker(Job job, std::reference_wrapper<ThreadPool> workers = fileWorkers) {
  struct State {
    Job job;
    std::optional<Value<Result>> value;
    std::exception_ptr failure;
  };
  auto state = std::make_shared<State>(State{std::move(job), {}, {}});
  Promise<Result> result;
  Task<Result> task = result.Get();
  workers.get().Start(
      [state] {
        try {
          if constexpr (std::is_void_v<Result>) {
            state->job();
            state->value.emplace();
          } else {
            state->value.emplace(state->job());
          }
        } catch (...) {
          state->failure = std::current_exception();
        }
      },
      [state, result = std::move(result)] {
        if (state->failure) result.Fail(std::exchange(state->failure, nullptr));
        else result.Deliver(std::move(*state->value));
      });
  return task;
}

}  // namespace Engine
