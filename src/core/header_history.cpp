/*
 * Removes entries from the back stack and counts the handlers that block the back buttons.
 */
#include "core/header_history.h"

#include <algorithm>

namespace Velnor {

HeaderHistory::Action HeaderHistory::TakeNewest() {
  if (list.empty()) return {};
  // Moved out first, because pop_back() destroys the entry.
  const Action method = std::move(list.back().returnMethod);
  list.pop_back();
  return method;
}

bool HeaderHistory::DeleteScene(SceneName sceneName) {
  const auto found = std::ranges::find(list, sceneName, &Item::sceneName);
  if (found == list.end()) return false;
  // The screen's own entry stays, so its way back still works.
  list.erase(std::next(found), list.end());
  return true;
}

Engine::Subscription HeaderHistory::GetBlockHandler() {
  ++*blocks;
  return Engine::Subscription([blocks = blocks] { --*blocks; });
}

}  // namespace Velnor
