#pragma once
#include <typeinfo>
#include <vector>

#include "engine/core/object.h"

namespace Orsik {

using Engine::Component;
using Engine::Ref;

// Program-wide event bus: a list of components that are called by class or interface.
class Events {
 public:
  static void AddHandler(Component& handler);
  static bool RemoveHandler(Component& handler);  // only its first entry, if it was added twice; returns whether there was one
  static int RemoveDisableHandlers();             // removes destroyed components and returns their number

  // Calls `action` for each registered component that is a T, including those added during the call.
  template <class T>
  static void Execute(const auto& action) {
    bool hasDead = false;
    for (std::size_t i = 0; i < handlers.size(); ++i) {
      if (!handlers[i].component) {
        ReportDead(handlers[i]);
        hasDead = true;
      } else if (T* receiver = As<T>(i)) {
        action(*receiver);
      }
    }
    if (hasDead) RemoveDisableHandlers();
  }

  // Returns the first registered component that is a T; empty if there is none. The result is cached until that component is destroyed.
  template <class T>
  static Ref<T> GetReference() {
    static auto& cache = *new Ref<T>;
    if (cache) return cache;
    for (std::size_t i = 0; i < handlers.size(); ++i)
      if (handlers[i].component && As<T>(i)) return cache = As<T>(i);
    return {};
  }

 private:
  struct Handler {
    Ref<Component> component;
    const std::type_info* type;
  };
  static void ReportDead(const Handler& handler);

  // Returns the component at this index as a T, or null. Broadcasts are frequent, so the casts are cached until a handler is removed.
  template <class T>
  static T* As(std::size_t place) {
    static auto& casts = *new std::vector<T*>;
    static int lastRemovals = -1;
    if (std::exchange(lastRemovals, removals) != removals) casts.clear();
    while (casts.size() <= place) {
      Component* component = handlers[casts.size()].component.Get();
      casts.push_back(component ? dynamic_cast<T*>(component) : nullptr);
    }
    return casts[place];
  }

  static inline auto& handlers = *new std::vector<Handler>;
  static inline int removals = 0;  // number so far; only they change the index of a handler
};

}  // namespace Orsik
