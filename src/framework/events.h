#pragma once
#include <typeinfo>
#include <vector>

#include "engine/core/object.h"

namespace Orsik {

using Engine::Component;
using Engine::Ref;

// The event bus: one ordered list of receivers, for the whole program.
class Events {
 public:
  static void AddHandler(Component& handler);
  static bool RemoveHandler(Component& handler);  // the first, when it has been added twice
  static int RemoveDisableHandlers();             // those that are destroyed; returns how many they were

  // Calls every live receiver that is a T, those included that join meanwhile.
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

  // The first live receiver that is a T. It stays the answer until it is destroyed.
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

  // The receiver as a T, or nothing. Broadcasts are frequent, so the answers are kept until the list's order changes.
  template <class T>
  static T* As(std::size_t place) {
    static auto& casts = *new std::vector<T*>;
    static int order = -1;
    if (std::exchange(order, changes) != changes) casts.clear();
    while (casts.size() <= place) {
      Component* component = handlers[casts.size()].component.Get();
      casts.push_back(component ? dynamic_cast<T*>(component) : nullptr);
    }
    return casts[place];
  }

  static inline auto& handlers = *new std::vector<Handler>;
  static inline int changes = 0;  // counts removals: what is added comes last
};

}  // namespace Orsik
