#pragma once
#include <functional>
#include <list>

#include "common/scene_name.h"
#include "framework/singleton.h"

namespace Velnor {

// The one way back through the screens. Each entry leads back from the screen that was entered when it was made.
class HeaderHistory : public Orsik::Singleton<HeaderHistory> {
 public:
  using Action = std::function<void()>;

  void StockMethod(SceneName sceneName, Action method) { list.push_back({sceneName, std::move(method)}); }
  Action ReturnMethod() { return isReturnBlock() ? Action() : TakeNewest(); }  // for the player, who may be kept from going back
  Action TakeNewest();                                                         // none: nothing lies behind
  void DeleteAll() { list.clear(); }
  bool DeleteScene(SceneName sceneName);  // all that came after this screen, if it is there

  // Nobody goes back while somebody holds one.
  Engine::Subscription GetBlockHandler();
  void ResetBlockHandler() { blocks = std::make_shared<int>(0); }
  bool isReturnBlock() const { return *blocks > 0; }

 private:
  struct Item {
    SceneName sceneName;
    Action returnMethod;
  };
  std::list<Item> list;
  std::shared_ptr<int> blocks = std::make_shared<int>(0);  // a reset begins a new count: who still holds an old block changes nothing
};

}  // namespace Velnor
