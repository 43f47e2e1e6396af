#pragma once
#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/task.h"

namespace Engine {

// Runs jobs on threads of its own. They come back to the frame loop, which alone touches components and tasks.
class Workers {
 public:
  explicit Workers(int threads, int latency = 0);  // in frames: so much later a driven game gets what is finished, as a player would
  // `job` runs on a worker; `finish` in the frame loop afterwards.
  void Start(std::function<void()> job, std::function<void()> finish);

  static void DeliverFinished();                 // in the frame: those of all workers
  static void AwaitAll();                        // until nothing runs any more; the driver never runs ahead of a worker
 private:
  struct Queue;
  const std::shared_ptr<Queue> queue;
};
inline Workers& fileWorkers = *new Workers(4);     // files, archives, ciphers
inline Workers& requestWorkers = *new Workers(8, 3);  // what waits for the network, but not for long
inline Workers& downloadWorkers = *new Workers(4, 3);

// Runs a function without arguments on a worker and yields what it returns, or its failure. It must hold only values.
template <class Job, class Result = std::invoke_result_t<Job&>>
Task<Result> OnWorker(Job job, std::reference_wrapper<Workers> workers = fileWorkers) {
  struct State {
    Job job;
    std::optional<Value<Result>> value;
    std::exception_ptr failure;
  };
  auto state = std::make_shared<State>(State{std::move(job), {}, {}});
  Promised<Result> result;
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
