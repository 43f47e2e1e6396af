/*
 * Keeps an event's handlers in order of subscription and calls them, while handlers may subscribe,
 * unsubscribe or end the list. Changes made during a send don't shift entries: new ones go to the
 * end, removed ones lose only their handler, and the outermost Send() erases them.
 */
#include "engine/core/stream.h"

namespace Engine {

Subscription Handlers::Add(const std::weak_ptr<Handlers>& all, std::shared_ptr<void> handler) {
  const auto now = all.lock();
  if (!now || now->hasEnded) return {};
  now->inOrder.push_back({++now->lastId, std::move(handler)});
  return Subscription([all, id = now->lastId] {
    if (const auto rest = all.lock()) rest->Remove(id);
  });
}

void Handlers::EndWith(Destroyable& owner, std::weak_ptr<Handlers> all) {
  owner.Keep(Subscription([all = std::move(all)] {
    if (const auto rest = all.lock()) rest->End();
  }));
}

void Handlers::Remove(long id) {
  const auto found = std::ranges::lower_bound(inOrder, id, {}, &Entry::id);
  if (found == inOrder.end() || found->id != id) return;
  const auto handler = std::move(found->handler);  // destroyed on return, since it may own the last reference to this list
  if (!sending) inOrder.erase(found);
}

void Handlers::End() {
  hasEnded = true;
  if (sending) for (auto& entry : std::vector(inOrder)) Remove(entry.id);
  else std::exchange(inOrder, {}).clear();
}

void Handlers::Send(const void* value, void (*call)(void* handler, const void* value)) {
  std::exception_ptr failure;
  ++sending;
  const std::size_t count = inOrder.size();
  for (std::size_t i = 0; i < count; ++i) {
    // This copy keeps the handler alive if it unsubscribes itself during the call.
    const auto handler = inOrder[i].handler;
    if (!handler) continue;
    try {
      call(handler.get(), value);
    } catch (...) {
      // If one handler throws A and a later one B, A is logged here and B is rethrown after the
      // loop.
      LogException(std::exchange(failure, std::current_exception()));
    }
  }
  if (--sending == 0) std::erase_if(inOrder, [](const Entry& entry) { return !entry.handler; });
  if (failure) std::rethrow_exception(failure);
}

}  // namespace Engine
