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

// A coroutine that runs or waits.
struct Flow {
  const Living* home = nullptr;  // it runs inside this component and keeps its memory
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

  // What whoever awaits it hears of the exception that ends it: nothing, when it outlived its component and needs something gone.
  std::exception_ptr Failure() const;
};

// What one side promises and the other waits for.
struct Wait : std::enable_shared_from_this<Wait> {
  Flow* flow = nullptr;             // the coroutine that has promised it, if one has
  std::coroutine_handle<> awaiter;  // the coroutine that goes on then
  std::exception_ptr failure;
  bool hasEnded = false;

  ~Wait() { LogException(failure); }  // nobody has taken it
  void End(std::exception_ptr reason = nullptr);
  void Cancel();  // flows end where they wait, from the innermost outwards; one that runs at the moment, at its next wait

  static void ResumeReady();  // after every event and step, whoever waited for what ended in it goes on

 private:
  void Resume();
};

template <class T>
using Value = std::conditional_t<std::is_void_v<T>, Unit, T>;
template <class T>
struct Outcome : Wait {
  std::optional<Value<T>> value;  // ended with neither value nor failure: cancelled
};

// A flow that has been started. Await it or let it go on alone; dropped, it ends where it waits and lets go before the next line.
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

  // What co_await asks. It takes the task, so that nobody awaits one twice or drops it meanwhile.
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

// What somebody will deliver to one flow; every wait is built on it. When its last copy goes, whoever still waits is cancelled.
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

// A task outlives its call: it keeps values, Refs and its own component. A reference, a pointer or a capture could dangle.
template <class T>
concept Lasting = !std::is_reference_v<T> && !std::is_pointer_v<T>;
template <class First = Unit, class... Rest>
inline constexpr bool canBeTask =
    (Lasting<Rest> && ...) &&
    (Lasting<First> || std::derived_from<std::remove_cvref_t<First>, Living> || std::is_empty_v<std::remove_cvref_t<First>>);

}  // namespace Engine

// What the compiler asks of a coroutine that returns a Task.
template <class T, class... Arguments>
struct std::coroutine_traits<Engine::Task<T>, Arguments...> {
  struct promise_type : Engine::Flow, Engine::Returning<T> {
    using Flow::Flow;
    ~promise_type() {
      static_assert(Engine::canBeTask<Arguments...>, "a task takes values and Refs");  // here, where a lambda's type is complete
      this->outcome->End();
    }
    Engine::Task<T> get_return_object() {
      this->outcome->flow = this;
      return Engine::Task<T>(this->outcome);
    }
    std::suspend_never initial_suspend() noexcept { return {}; }  // it runs up to its first wait inside the call
    std::suspend_never final_suspend() noexcept { return {}; }
    void unhandled_exception() { this->outcome->failure = Failure(); }
  };
};

namespace Engine {

// Yields the place of the first to end, or its failure; the others are dropped.
template <class... T>
Task<int> FirstOf(Task<T>... tasks) {
  auto race = []<class Any>(Task<Any> task, Promised<int> first, int place) -> Task<> {
    try {
      co_await std::move(task);
      first.Deliver(place);
    } catch (const Cancelled&) {  // it can't win any more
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

// Ends when all have. A failure ends it at once, and drops the rest.
Task<> AllOf(std::vector<Task<>> tasks);
template <class... T>
Task<> AllOf(Task<T>... tasks) {
  auto finish = []<class Any>(Task<Any> task) -> Task<> { co_await std::move(task); };
  std::vector<Task<>> all;
  (all.push_back(finish(std::move(tasks))), ...);
  co_await AllOf(std::move(all));
}

}  // namespace Engine
