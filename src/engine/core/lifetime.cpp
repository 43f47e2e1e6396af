#include "engine/core/lifetime.h"

#include "engine/core/clock.h"

namespace Engine {

static auto& marked = *new std::vector<Destroyable*>;  // never freed, like all such lists: destructors of static objects use it

Subscription::Subscription(std::function<void()> end)
    : cleanup(nullptr, [end = std::move(end)](auto) {
        LogExceptions([&] {
          try {
            end();
          } catch (const Destroyed&) {  // the object to clean up is already destroyed
          }
        });
      }) {}

void Destroyable::Destroy() {
  if (!std::exchange(isMarked, true)) marked.push_back(this);
}

void Destroyable::Keep(Subscription subscription) {
  if (life) subscriptions.push_back(std::move(subscription));
}

void Destroyable::DestroyMarked() {
  if (marked.empty()) return;
  for (std::size_t i = 0; i < marked.size(); ++i) {  // by index: OnDestroy() may mark more
    if (marked[i]->life) LogExceptions([one = marked[i]] { one->End(); });
  }
  const auto ended = std::exchange(marked, {});
  bool hasCoroutines = false;
  for (Destroyable* one : ended) {
    if (!one->life) continue;  // destroyed earlier; only its memory was kept for coroutines
    one->Unlink();
    one->life.reset();
    hasCoroutines |= one->coroutines > 0;
  }
  if (hasCoroutines) scaledClock.CancelWaits(true);
  for (Destroyable* one : ended) std::exchange(one->subscriptions, {}).clear();  // objects that this marks are destroyed in the next frame
  for (Destroyable* one : ended) {
    if (one->coroutines) marked.push_back(one);  // coroutines still use its memory: try again next frame
    else delete one;
  }
}

}  // namespace Engine
