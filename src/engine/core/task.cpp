#include "engine/core/task.h"

#include <deque>

namespace Engine {

// Ended tasks whose awaiting coroutines haven't been resumed yet.
static auto& ready = *new std::deque<std::shared_ptr<TaskState>>;

std::exception_ptr CoroutineState::Failure() const {
  try {
    throw;
  } catch (const Cancelled&) {
    return nullptr;
  } catch (const Destroyed&) {
    return owner && !owner->life ? nullptr : std::current_exception();
  } catch (...) {
    return std::current_exception();
  }
}

void TaskState::End(std::exception_ptr reason) {
  if (std::exchange(hasEnded, true)) return LogException(reason);
  if (reason) failure = reason;
  // If a coroutine has produced the result, its caller resumes before all others, as after an ordinary call.
  const bool isCall = std::exchange(coroutine, nullptr);
  if (!awaiter) return;
  if (isCall) ready.push_front(shared_from_this());
  else ready.push_back(shared_from_this());
}

void TaskState::Resume() {
  if (awaiter) std::exchange(awaiter, {}).resume();
}

void TaskState::Cancel() {
  if (coroutine) coroutine->isCancelled = true;
  if (coroutine && coroutine->waitsFor) coroutine->waitsFor->Cancel();
  if (!coroutine) Resume();
}

void TaskState::ResumeReady() {
  while (!ready.empty()) {
    const auto next = std::move(ready.front());
    ready.pop_front();
    next->Resume();
  }
}

// Awaits one of the tasks of AllOf(). `left`: number of tasks that are still running.
static Task<> AwaitOne(Task<> task, Promise<> all, std::shared_ptr<std::size_t> left) {
  try {
    co_await std::move(task);
    if (--*left == 0) all.Deliver();
  } catch (const Cancelled&) {
    all.Fail(nullptr);
  } catch (...) {
    all.Fail(std::current_exception());
  }
}
Task<> AllOf(std::vector<Task<>> tasks) {
  if (tasks.empty()) co_return;
  Promise<> all;
  Task<> end = all.Get();
  const auto left = std::make_shared<std::size_t>(tasks.size());
  for (auto& task : tasks) task = AwaitOne(std::move(task), all, left);
  co_await std::move(end);
}

}  // namespace Engine
