#include "engine/core/living.h"

#include "engine/core/clock.h"

namespace Engine {

static auto& marked = *new std::vector<Living*>;  // never freed, like all such lists: destructors of static objects use it

Subscription::Subscription(std::function<void()> end)
    : held(nullptr, [end = std::move(end)](auto) {
        Guarded([&] {
          try {
            end();
          } catch (const Destroyed&) {  // the object to clean up is already destroyed
          }
        });
      }) {}

void Living::Destroy() {
  if (!std::exchange(isMarked, true)) marked.push_back(this);
}

void Living::Keep(Subscription subscription) {
  if (life) subscriptions.push_back(std::move(subscription));
}

void Living::DestroyMarked() {
  if (marked.empty()) return;
  for (std::size_t i = 0; i < marked.size(); ++i) {  // by index: OnDestroy() may mark more
    if (marked[i]->life) Guarded([one = marked[i]] { one->End(); });
  }
  const auto gone = std::exchange(marked, {});
  bool mayWait = false;
  for (Living* one : gone) {
    if (!one->life) continue;  // destroyed earlier; only its memory was kept for coroutines
    one->Leave();
    one->life.reset();
    mayWait |= one->flows > 0;
  }
  if (mayWait) scaledClock.CancelWaits(true);
  for (Living* one : gone) std::exchange(one->subscriptions, {}).clear();  // objects marked here follow in the next frame
  for (Living* one : gone) {
    if (one->flows) marked.push_back(one);  // coroutines still use its memory: try again next frame
    else delete one;
  }
}

}  // namespace Engine
