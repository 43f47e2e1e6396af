#pragma once
#include <functional>
#include <list>

#include "common/scene_name.h"
#include "framework/singleton.h"

namespace Velnor {

// Back stack. Each entry holds a screen that was entered, and the function that returns from it.
class HeaderHistory : public Orsik::Singleton<HeaderHistory> {
 public:
  using Action = std::function<void()>;

  void StockMethod(SceneName sceneName, Action method) { list.push_back({sceneName, std::move(method)}); }
  Action ReturnMethod() { return isReturnBlock() ? Action() : TakeNewest(); }  // for back buttons; empty while blocked
  Action TakeNewest();                                                         // removes and returns the last entry; empty if there is none
  void DeleteAll() { list.clear(); }
  bool DeleteScene(SceneName sceneName);  // removes all entries after this screen's; returns false if it has none

  // Blocks the back buttons as long as the result exists.
  Engine::Subscription GetBlockHandler();
  void ResetBlockHandler() { blocks = std::make_shared<int>(0); }
  bool isReturnBlock() const { return *blocks > 0; }

 private:
  struct Item {
    SceneName sceneName;
    Action returnMethod;
  };
  std::list<Item> list;
  std::shared_ptr<int> blocks = std::make_shared<int>(0);  // a reset creates a new counter, so that older handlers don't count any more
};

}  // namespace Velnor
