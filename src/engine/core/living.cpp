#include "engine/core/living.h"

namespace Engine {

static auto& marked = *new std::vector<Living*>;  // never freed, like all such lists: static objects use it at exit

void Living::Destroy() {
  if (!std::exchange(isMarked, true)) marked.push_back(this);
}

void Living::Keep(Subscription subscription) {
  if (life) subscriptions.push_back(std::move(subscription));
}

void Living::DestroyMarked() {
  if (marked.empty()) return;
  for (std::size_t i = 0; i < marked.size(); ++i) {  // whoever hears of it may mark more
    if (marked[i]->life) Guarded([one = marked[i]] { one->End(); });
  }
  const auto gone = std::exchange(marked, {});
  for (Living* one : gone) {
    if (!one->life) continue;
    one->Leave();
    one->life.reset();
    std::exchange(one->subscriptions, {}).clear();
  }
  for (Living* one : gone) {
    if (one->flows) marked.push_back(one);  // its memory is still needed
    else delete one;
  }
}

}  // namespace Engine
