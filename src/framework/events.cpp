/*
 * Keeps the handler list of the event bus. Each operation that can move entries raises removals,
 * which makes As() discard its casts, as these are cached by index.
 */
#include "framework/events.h"

#include <algorithm>

#include "engine/base/type_name.h"

namespace Orsik {

// Records the type now, because ReportDead() needs it when the component is gone.
void Events::AddHandler(Component& handler) { handlers.push_back({&handler, &typeid(handler)}); }

bool Events::RemoveHandler(Component& handler) {
  const auto found = std::ranges::find(handlers, &handler, [](const Handler& one) { return one.component.Get(); });
  if (found == handlers.end()) return false;
  handlers.erase(found);
  ++removals;
  return true;
}

int Events::RemoveDisableHandlers() {
  const auto isLive = [](int place) { return bool(handlers[place].component); };
  const int before = static_cast<int>(handlers.size());
  int last = before - 1;
  while (last >= 0 && !isLive(last)) --last;
  // Fills gaps from the end, so the order can change: A, dead, C, D becomes A, D, C.
  for (int i = 0; i < last; ++i) {
    if (isLive(i)) continue;
    handlers[i] = handlers[last--];  // the last live one takes its place
    while (i < last && !isLive(last)) --last;
  }
  handlers.resize(last + 1);
  ++removals;
  return before - (last + 1);
}

void Events::ReportDead(const Handler& handler) {
  Engine::LogError("無効なHandlerが登録されています、RemoveHandler忘れがないか確認してください。\nType=" + Engine::TypeName(*handler.type));
}

}  // namespace Orsik
