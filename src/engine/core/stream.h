#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <tuple>
#include <vector>

#include "engine/core/task.h"

namespace Engine {

// Sequence of events that can be filtered, mapped and combined. Cold: each subscription has its own operator state.
template <class T = Unit>
class Stream {
 public:
  using Handler = std::function<void(const T&)>;
  using Start = std::function<Subscription(Handler)>;
  Stream(Start start) : start(std::move(start)) {}

  Subscription Subscribe(auto action) const {
    auto handler = std::make_shared<decltype(action)>(std::move(action));  // shared, so that copies of the std::function keep one state
    if constexpr (std::invocable<decltype(action)&>) return start([handler](const T&) { (*handler)(); });
    else return start([handler](const T& value) { (*handler)(value); });
  }

  Stream Where(auto test) const {
    return Start([=, *this](auto next) {
      return Subscribe([=](const T& value) mutable {
        if (test(value)) next(value);
      });
    });
  }
  template <class Map, class Result = std::decay_t<std::invoke_result_t<Map&, const T&>>>
  Stream<Result> Select(Map map) const {
    return Stream<Result>([=, *this](auto next) { return Subscribe([=](const T& value) mutable { next(map(value)); }); });
  }
  auto As(auto result) const {
    return Select([result](const T&) { return result; });
  }
  Stream<> WithoutValue() const { return As(Unit()); }

  Stream Skip(int count) const {
    return Where([count](const T&) mutable { return count-- <= 0; });
  }
  Stream Take(int count) const {
    return Start([=, *this](auto next) {
      auto subscription = std::make_shared<Subscription>();
      auto left = std::make_shared<int>(count);
      *subscription = Subscribe([=, weak = std::weak_ptr(subscription)](const T& value) {
        if (*left <= 0) return;
        const bool isLast = --*left == 0;
        next(value);
        if (auto taken = weak.lock(); taken && isLast) taken->Dispose();
      });
      if (*left <= 0) subscription->Dispose();  // all values arrived during Subscribe()
      return Subscription([subscription] { subscription->Dispose(); });
    });
  }
  // Ends when the other stream emits its first value.
  template <class Other>
  Stream TakeUntil(Stream<Other> end) const {
    return Start([=, *this](auto next) {
      auto subscriptions = std::make_shared<Subscriptions>();
      auto hasEnded = std::make_shared<bool>(false);  // a stream may emit inside Subscribe(), before `subscriptions` is complete
      subscriptions->Keep(end.Subscribe([=, weak = std::weak_ptr(subscriptions)] {
        *hasEnded = true;
        if (auto all = weak.lock()) all->Dispose();
      }));
      if (!*hasEnded) subscriptions->Keep(Subscribe(next));
      if (*hasEnded) subscriptions->Dispose();
      return Subscription([subscriptions] { subscriptions->Dispose(); });
    });
  }
  Stream DistinctUntilChanged() const {
    return Where([last = std::optional<T>()](const T& value) mutable {
      if (last && *last == value) return false;
      last = value;
      return true;
    });
  }
  Stream<std::pair<T, T>> Pairwise() const {
    return Stream<std::pair<T, T>>([*this](auto next) {
      return Subscribe([=, last = std::optional<T>()](const T& value) mutable {
        const auto before = std::exchange(last, value);
        if (before) next({*before, value});
      });
    });
  }

  Task<T> First() const {
    return [](Stream stream) -> Task<T> {
      Promise<T> first;
      Task<T> value = first.Get();
      Subscription subscription = stream.Subscribe([first = std::move(first)](const T& event) { first.Deliver(event); });
      co_return co_await std::move(value);
    }(*this);
  }

 protected:
  Stream() = default;
  Start start;
};

template <class T, class... More>
Stream<T> Merge(Stream<T> first, More... more) {
  return Stream<T>([sources = std::vector<Stream<T>>{first, more...}](auto next) {
    auto all = std::make_shared<Subscriptions>();
    for (auto& source : sources) all->Keep(source.Subscribe(next));
    return Subscription([all] { all->Dispose(); });
  });
}

// Emits the latest values of all sources: first when each has emitted one, then on every new value.
template <class... T>
Stream<std::tuple<T...>> CombineLatest(Stream<T>... sources) {
  return Stream<std::tuple<T...>>([=](auto next) {
    struct State {
      std::tuple<std::optional<T>...> latest;
      Subscriptions all;
    };
    auto state = std::make_shared<State>();
    auto send = [=](State& now) {
      std::apply([&](auto&... value) { if ((value && ...)) next(std::tuple<T...>(*value...)); }, now.latest);
    };
    [&]<std::size_t... place>(std::index_sequence<place...>) {
      (state->all.Keep(sources.Subscribe([=, weak = std::weak_ptr(state)](const T& value) {
        const auto now = weak.lock();
        if (!now) return;
        std::get<place>(now->latest) = value;
        send(*now);
      })), ...);
    }(std::index_sequence_for<T...>());
    return Subscription([state] { state->all.Dispose(); });
  });
}

// Subscriber list of a Subject, in order of subscription. Type-erased: only Subject knows the type of the handlers.
class Handlers {
 public:
  static Subscription Add(const std::weak_ptr<Handlers>& all, std::shared_ptr<void> handler);
  static void EndWith(Destroyable& owner, std::weak_ptr<Handlers> all);
  void Send(const void* value, void (*call)(void* handler, const void* value));

 private:
  struct Entry {
    long id;  // ascending
    std::shared_ptr<void> handler;  // null: unsubscribed during Send(), which then removes the entry
  };
  void Remove(long id);
  void End();

  std::vector<Entry> inOrder;
  long lastId = 0;
  int sending = 0;  // number of Send() calls in progress: a handler may send again
  bool hasEnded = false;
};

// Event source. Its subscriptions end when `owner` is destroyed; nullptr: no owner.
template <class T = Unit>
class Subject : public Stream<T> {
 public:
  explicit Subject(Destroyable* owner) {
    this->start = [all = std::weak_ptr(handlers)](Handler handler) {
      return Handlers::Add(all, std::make_shared<Handler>(std::move(handler)));
    };
    if (owner) Handlers::EndWith(*owner, handlers);
  }

  // Calls all handlers that are subscribed at the start. If one throws, the others still run before the exception propagates.
  void Send(const T& value = {}) const {
    const auto all = handlers;  // a handler may destroy the subject
    all->Send(&value, [](void* handler, const void* sent) { (*static_cast<Handler*>(handler))(*static_cast<const T*>(sent)); });
  }

 private:
  using Handler = typename Stream<T>::Handler;
  std::shared_ptr<Handlers> handlers = std::make_shared<Handlers>();
};

struct Unset {};  // for an Observable without an initial value: it reads as T(), and emits nothing before the first Set()

// Value with change notification: a subscriber gets the current value immediately, then each new one.
template <class T>
class Observable : public Subject<T> {
 public:
  explicit Observable(Destroyable* owner, T first = {}) : Observable(owner, std::move(first), true) {}
  Observable(Destroyable* owner, Unset) : Observable(owner, T(), false) {}

  const T& operator*() const { return state->value; }
  const T* operator->() const { return &state->value; }
  void Set(T next) {
    if (state->isSet && next == state->value) return;
    state->value = std::move(next);
    Notify();
  }
  void Notify() const {
    state->isSet = true;
    this->Send(T(state->value));
  }

 private:
  struct State {
    T value;
    bool isSet;
  };
  Observable(Destroyable* owner, T first, bool isSet)
      : Subject<T>(owner), state(std::make_shared<State>(State{std::move(first), isSet})) {
    this->start = [changes = Stream<T>(*this), state = state](auto next) {
      auto subscription = changes.Subscribe([=](const T& sent) {
        if (sent == state->value) next(sent);  // skips a value that an earlier handler has already replaced
      });
      if (state->isSet) next(T(state->value));
      return subscription;
    };
  }
  using Subject<T>::Send;
  std::shared_ptr<State> state;
};

// One-time event. Late subscribers are notified immediately.
template <class T = Unit>
class Once : public Stream<T> {
 public:
  explicit Once(Destroyable* owner) : value(owner) {
    this->start = [all = Stream<std::optional<T>>(value)](auto next) {
      return all.Where([](auto& sent) { return sent.has_value(); }).Take(1).Subscribe([=](auto& sent) { next(*sent); });
    };
  }
  bool HasHappened() const { return value->has_value(); }
  void Send(T sent = {}) { if (!HasHappened()) value.Set(std::move(sent)); }

 private:
  Observable<std::optional<T>> value;
};

// List with change notification by index.
template <class T>
class ObservableList {
 public:
  struct Change {
    int index;
    T value;
  };
  explicit ObservableList(Destroyable* owner) : onAdd(owner), onReplace(owner), onRemove(owner) {}

  const std::vector<T>& operator*() const { return items; }
  const std::vector<T>* operator->() const { return &items; }
  Stream<Change> OnAdd() const { return onAdd; }
  Stream<Change> OnReplace() const { return onReplace; }  // with the new value
  Stream<Change> OnRemove() const { return onRemove; }

  void Add(T value) {
    items.push_back(value);
    onAdd.Send({static_cast<int>(items.size()) - 1, std::move(value)});
  }
  void Replace(int index, T value) {
    items.at(index) = value;
    onReplace.Send({index, std::move(value)});
  }
  void RemoveAt(int index) {
    const T value = items.at(index);
    items.erase(items.begin() + index);
    onRemove.Send({index, value});
  }
  void RemoveAll(auto condition) {  // from the end, with one notification per item
    for (int i = static_cast<int>(items.size()) - 1; i >= 0; --i)
      if (i < static_cast<int>(items.size()) && condition(items[i])) RemoveAt(i);
  }
  void Clear() {
    while (!items.empty()) RemoveAt(static_cast<int>(items.size()) - 1);
  }

 private:
  std::vector<T> items;
  Subject<Change> onAdd, onReplace, onRemove;
};

}  // namespace Engine
