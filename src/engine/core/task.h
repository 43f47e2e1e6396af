#pragma once
#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/core/living.h"

namespace Engine {

// State of an unfinished coroutine: the base of every task's promise type.
struct Flow {
  const Living* home = nullptr;  // object whose member function it is, and whose memory it keeps; or null
  struct Wait* waitsFor = nullptr;
  bool isCancelled = false;

  Flow() = default;
  template <class First, class... Rest>
  explicit Flow(const First& first, const Rest&...) {
    if constexpr (std::derived_from<First, Living>) {
      home = &first;
      ++home->flows;
    }
  }
  Flow(const Flow&) = delete;
  ~Flow() {
    if (home) --home->flows;
  }

  // Returns the current exception as the awaiter will see it. Null means cancelled: also if the coroutine outlived its component and
  // then accessed a destroyed object.
  std::exception_ptr Failure() const;
};

// Shared state between the producer of a result and the coroutine that awaits it.
struct Wait : std::enable_shared_from_this<Wait> {
  Flow* flow = nullptr;             // the coroutine that produces the result; null if none does, or it has ended
  std::coroutine_handle<> awaiter;  // the coroutine to resume at the end
  std::exception_ptr failure;
  bool hasEnded = false;

  ~Wait() { LogException(failure); }  // never awaited
  void End(std::exception_ptr reason = nullptr);
  void Cancel();  // unwinds the suspended coroutines, innermost first; one that is executing right now unwinds at its next co_await

  static void ResumeReady();  // resumes all coroutines whose wait has ended; called after every event handler and frame step

 private:
  void Resume();
};

template <class T>
using Value = std::conditional_t<std::is_void_v<T>, Unit, T>;
template <class T>
struct Outcome : Wait {
  std::optional<Value<T>> value;  // empty at the end, and no failure: cancelled
};

// Owning handle of a started coroutine. Either co_await it, or Forget() it to let it run on its own. Destroying the handle cancels the
// coroutine, whose local variables are released before the destructor returns.
template <class T>
class [[nodiscard]] Task {
 public:
  Task() = default;
  explicit Task(std::shared_ptr<Outcome<T>> outcome) : outcome(std::move(outcome)) {}
  Task(Task&&) = default;
  Task& operator=(Task other) {
    std::swap(outcome, other.outcome);
    return *this;
  }
  ~Task() {
    if (auto last = std::move(outcome)) last->Cancel();
  }
  void Forget() && { outcome.reset(); }
  bool IsRunning() const { return outcome && !outcome->hasEnded; }

  // Awaiter interface. co_await takes ownership, so a task can neither be awaited twice nor be destroyed while it is awaited.
  Task operator co_await() && {
    if (outcome) return std::move(*this);
    throw InvalidOperation("there is no task to await");
  }
  void operator co_await() & = delete;
  bool await_ready() const { return outcome->hasEnded; }
  template <std::derived_from<Flow> Promise>
  bool await_suspend(std::coroutine_handle<Promise> coroutine) {
    awaiter = &coroutine.promise();
    if (awaiter->isCancelled) return false;
    if (outcome->awaiter) {
      outcome.reset();
      throw InvalidOperation("another flow awaits this already");
    }
    awaiter->waitsFor = outcome.get();
    outcome->awaiter = coroutine;
    return true;
  }
  T await_resume() {
    if (awaiter) awaiter->waitsFor = nullptr;
    if (awaiter && awaiter->isCancelled) throw Cancelled();
    if (outcome->failure) std::rethrow_exception(std::exchange(outcome->failure, nullptr));
    if (!outcome->value) throw Cancelled();
    if constexpr (!std::is_void_v<T>) return std::move(*outcome->value);
  }

 private:
  std::shared_ptr<Outcome<T>> outcome;
  Flow* awaiter = nullptr;
};

// Producer side of a task, like std::promise. If the last copy is destroyed without a result, the awaiting coroutine is cancelled.
template <class T = void>
class Promised {
 public:
  Task<T> Get() const { return Task<T>(outcome); }
  void Deliver(Value<T> value = {}) const {
    if (!outcome->hasEnded) outcome->value = std::move(value);
    outcome->End();
  }
  void Fail(std::exception_ptr failure) const { outcome->End(failure); }

 private:
  std::shared_ptr<Outcome<T>> outcome = std::make_shared<Outcome<T>>();
  std::shared_ptr<void> lastCopy{nullptr, [outcome = outcome](auto) { outcome->End(); }};
};

template <class T>
struct Result {
  std::shared_ptr<Outcome<T>> outcome = std::make_shared<Outcome<T>>();
};
template <class T>
struct Returning : Result<T> {
  void return_value(T value) { this->outcome->value = std::move(value); }
};
template <>
struct Returning<void> : Result<void> {
  void return_void() { outcome->value.emplace(); }
};

// Checks the parameters of a coroutine: only values and Refs. References, pointers and lambda captures could dangle, since it outlives the
// call. Its own component is safe: its memory is kept as long as the coroutine runs.
template <class T>
concept Lasting = !std::is_reference_v<T> && !std::is_pointer_v<T>;
template <class First = Unit, class... Rest>
inline constexpr bool canBeTask =
    (Lasting<Rest> && ...) &&
    (Lasting<First> || std::derived_from<std::remove_cvref_t<First>, Living> || std::is_empty_v<std::remove_cvref_t<First>>);

}  // namespace Engine

// Promise type of coroutines that return a Task.
template <class T, class... Arguments>
struct std::coroutine_traits<Engine::Task<T>, Arguments...> {
  struct promise_type : Engine::Flow, Engine::Returning<T> {
    using Flow::Flow;
    ~promise_type() {
      static_assert(Engine::canBeTask<Arguments...>, "a task takes values and Refs");  // checked here, where a lambda's type is complete
      this->outcome->End();
    }
    Engine::Task<T> get_return_object() {
      this->outcome->flow = this;
      return Engine::Task<T>(this->outcome);
    }
    std::suspend_never initial_suspend() noexcept { return {}; }  // runs up to its first suspension inside the call
    std::suspend_never final_suspend() noexcept { return {}; }
    void unhandled_exception() { this->outcome->failure = Failure(); }
  };
};

namespace Engine {

// Returns the index of the first task to complete, or throws its exception. The other tasks are cancelled.
template <class... T>
Task<int> FirstOf(Task<T>... tasks) {
  auto race = []<class Any>(Task<Any> task, Promised<int> first, int place) -> Task<> {
    try {
      co_await std::move(task);
      first.Deliver(place);
    } catch (const Cancelled&) {  // the others may still complete
    } catch (...) {
      first.Fail(std::current_exception());
    }
  };
  Promised<int> first;
  Task<int> winner = first.Get();
  int place = 0;
  Task<> racers[] = {race(std::move(tasks), first, place++)...};
  first = {};
  co_return co_await std::move(winner);
}

// Completes when all tasks have. As soon as one throws or is cancelled, it ends the same way, and the others are cancelled.
Task<> AllOf(std::vector<Task<>> tasks);
template <class... T>
Task<> AllOf(Task<T>... tasks) {
  auto finish = []<class Any>(Task<Any> task) -> Task<> { co_await std::move(task); };
  std::vector<Task<>> all;
  (all.push_back(finish(std::move(tasks))), ...);
  co_await AllOf(std::move(all));
}

}  // namespace Engine
