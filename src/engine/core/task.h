#pragma once
#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/core/lifetime.h"

namespace Engine {

// State of an unfinished coroutine: the base of every task's promise type.
struct CoroutineState {
  const Destroyable* owner = nullptr;  // object whose member function this is; its memory is kept until the coroutine ends
  struct TaskState* waitsFor = nullptr;
  bool isCancelled = false;

  CoroutineState() = default;
  template <class First, class... Rest>
  explicit CoroutineState(const First& first, const Rest&...) {
    if constexpr (std::derived_from<First, Destroyable>) {
      owner = &first;
      ++owner->coroutines;
    }
  }
  CoroutineState(const CoroutineState&) = delete;
  ~CoroutineState() {
    if (owner) --owner->coroutines;
  }

  // Call in a catch block: returns the exception for the awaiter, or null if the coroutine was canceled. A Destroyed exception counts as
  // canceled if the coroutine's own component has been destroyed.
  std::exception_ptr Failure() const;
};

// Shared state between the producer of a result and the coroutine that awaits it.
struct TaskState : std::enable_shared_from_this<TaskState> {
  CoroutineState* coroutine = nullptr;  // the coroutine that produces the result; null if none does, or it has ended
  std::coroutine_handle<> awaiter;      // the coroutine to resume at the end
  std::exception_ptr failure;
  bool hasEnded = false;

  ~TaskState() { LogException(failure); }  // a failure that no coroutine has received
  void End(std::exception_ptr reason = nullptr);
  void Cancel();  // unwinds the suspended coroutines, innermost first; one that is executing right now unwinds at its next co_await

  static void ResumeReady();  // resumes all coroutines whose wait has ended; called after every event handler and frame step

 private:
  void Resume();
};

template <class T>
using Value = std::conditional_t<std::is_void_v<T>, Unit, T>;
template <class T>
struct TaskResult : TaskState {
  std::optional<Value<T>> value;  // canceled tasks end without a value and without a failure
};

// Owning handle of a started coroutine. Either co_await it, or Forget() it to let it run on its own. Destroying the handle cancels the
// coroutine, whose local variables are released before the destructor returns.
template <class T>
class [[nodiscard]] Task {
 public:
  Task() = default;
  explicit Task(std::shared_ptr<TaskResult<T>> result) : result(std::move(result)) {}
  Task(Task&&) = default;
  Task& operator=(Task other) {
    std::swap(result, other.result);
    return *this;
  }
  ~Task() {
    if (auto last = std::move(result)) last->Cancel();
  }
  void Forget() && { result.reset(); }
  bool IsRunning() const { return result && !result->hasEnded; }

  // Awaiter interface. co_await takes ownership, so a task can neither be awaited twice nor be destroyed while it is awaited.
  Task operator co_await() && {
    if (result) return std::move(*this);
    throw InvalidOperation("there is no task to await");
  }
  void operator co_await() & = delete;
  bool await_ready() const { return result->hasEnded; }
  template <std::derived_from<CoroutineState> PromiseType>
  bool await_suspend(std::coroutine_handle<PromiseType> coroutine) {
    awaiter = &coroutine.promise();
    if (awaiter->isCancelled) return false;
    if (result->awaiter) {
      result.reset();
      throw InvalidOperation("another coroutine awaits this already");
    }
    awaiter->waitsFor = result.get();
    result->awaiter = coroutine;
    return true;
  }
  T await_resume() {
    if (awaiter) awaiter->waitsFor = nullptr;
    if (awaiter && awaiter->isCancelled) throw Cancelled();
    if (result->failure) std::rethrow_exception(std::exchange(result->failure, nullptr));
    if (!result->value) throw Cancelled();
    if constexpr (!std::is_void_v<T>) return std::move(*result->value);
  }

 private:
  std::shared_ptr<TaskResult<T>> result;
  CoroutineState* awaiter = nullptr;
};

// Producer side of a task, like std::promise. If the last copy is destroyed without a result, the awaiting coroutine is canceled.
template <class T = void>
class Promise {
 public:
  Task<T> Get() const { return Task<T>(result); }
  void Deliver(Value<T> value = {}) const {
    if (!result->hasEnded) result->value = std::move(value);
    result->End();
  }
  void Fail(std::exception_ptr failure) const { result->End(failure); }

 private:
  std::shared_ptr<TaskResult<T>> result = std::make_shared<TaskResult<T>>();
  std::shared_ptr<void> lastCopy{nullptr, [result = result](auto) { result->End(); }};
};

template <class T>
struct Result {
  std::shared_ptr<TaskResult<T>> result = std::make_shared<TaskResult<T>>();
};
template <class T>
struct Returning : Result<T> {
  void return_value(T value) { this->result->value = std::move(value); }
};
template <>
struct Returning<void> : Result<void> {
  void return_void() { result->value.emplace(); }
};

// Parameter types that a coroutine may have: values and Refs. References, pointers and lambda captures could dangle, since a coroutine
// outlives its call. `this` of a component is allowed: its memory is kept until the coroutine ends.
template <class T>
concept Lasting = !std::is_reference_v<T> && !std::is_pointer_v<T>;
template <class First = Unit, class... Rest>
inline constexpr bool canBeTask =
    (Lasting<Rest> && ...) &&
    (Lasting<First> || std::derived_from<std::remove_cvref_t<First>, Destroyable> || std::is_empty_v<std::remove_cvref_t<First>>);

}  // namespace Engine

// Promise type of coroutines that return a Task.
template <class T, class... Arguments>
struct std::coroutine_traits<Engine::Task<T>, Arguments...> {
  struct promise_type : Engine::CoroutineState, Engine::Returning<T> {
    using CoroutineState::CoroutineState;
    ~promise_type() {
      static_assert(Engine::canBeTask<Arguments...>, "a task takes values and Refs");  // checked here, where a lambda's type is complete
      this->result->End();
    }
    Engine::Task<T> get_return_object() {
      this->result->coroutine = this;
      return Engine::Task<T>(this->result);
    }
    std::suspend_never initial_suspend() noexcept { return {}; }  // runs up to its first suspension inside the call
    std::suspend_never final_suspend() noexcept { return {}; }
    void unhandled_exception() { this->result->failure = Failure(); }
  };
};

namespace Engine {

// Returns the index of the first task to complete, or throws its exception. The other tasks are canceled.
template <class... T>
Task<int> FirstOf(Task<T>... tasks) {
  auto race = []<class Any>(Task<Any> task, Promise<int> first, int place) -> Task<> {
    try {
      co_await std::move(task);
      first.Deliver(place);
    } catch (const Cancelled&) {  // the others may still complete
    } catch (...) {
      first.Fail(std::current_exception());
    }
  };
  Promise<int> first;
  Task<int> winner = first.Get();
  int place = 0;
  Task<> racers[] = {race(std::move(tasks), first, place++)...};
  first = {};
  co_return co_await std::move(winner);
}

// Completes when all tasks have. As soon as one throws or is canceled, it ends the same way, and the others are canceled.
Task<> AllOf(std::vector<Task<>> tasks);
template <class... T>
Task<> AllOf(Task<T>... tasks) {
  auto finish = []<class Any>(Task<Any> task) -> Task<> { co_await std::move(task); };
  std::vector<Task<>> all;
  (all.push_back(finish(std::move(tasks))), ...);
  co_await AllOf(std::move(all));
}

}  // namespace Engine
