#pragma once
#include <any>
#include <functional>
#include <optional>
#include <string>

#include "common/scene_name.h"
#include "common/scene_number.h"
#include "common/velnor.h"
#include "framework/singleton.h"

namespace Velnor {

// Root object of the game. Creates the other managers, loads the data that every screen needs, and changes screens.
class GameManager : public Singleton<GameManager> {
 public:
  static constexpr const char* Prefab = "Singletons/GameManager";

  static bool IsInitialized() { return isInitialized; }
  void Initialize();        // called once, by the first screen
  Task<> LoadAsync();       // loads only once; concurrent callers wait for the same load
  static Stream<> IsLoaded();

  static Task<int> SetupMasterData(std::string masterCryptoKey);  // returns 0 or an error code
  Task<> DeleteLocalMasterBinary();  // deletes downloads, caches and local settings, but not the account and pending purchases
  static void SetFPS(int fps);
  static int AppFPS() { return appFPS; }
  void ShowMonogramBackground(bool isActive = true);
  const std::vector<std::string>& GetRequirePreloadScenes() const { return requirePreloadScenes; }

  // Navigation. The next screen reads `arguments` with GetArguments<T>(). isLoadPrevArgs: going back restores the arguments of the current
  // one.
  static void ChangeScene(SceneName next, std::any arguments = {}, bool isLoadPrevArgs = true);
  static void ChangeScene(Server::Const::MasterConst::SceneNumber next, std::any arguments = {}, bool isLoadPrevArgs = true);
  static SceneName GetCurrentSceneName();   // during a change: already the next screen
  static SceneName GetPreviousSceneName();
  static bool IsChangingScene() { return isChangingScene; }
  static bool IsScreenWaiting() { return Instance()->waiting.has_value(); }  // another change was requested while one is running
  template <class T>
  static std::optional<T> GetArguments() {
    const std::any& held = Instance()->arguments;
    if (const T* typed = std::any_cast<T>(&held)) return *typed;
    if (held.has_value()) ReportWrongArguments(typeid(T), held.type());
    return {};
  }

  // Replaces the arguments that the current screen gets when the player returns to it.
  static void KeepArguments(std::any arguments);

  static bool IsTutorialCompleted();  // false before the login

  void OnDestroy() override { isInitialized = false; }
  LAYOUT(GameManager, monogramBackground, requirePreloadScenes);

 private:
  struct Change {
    SceneName next;
    std::any arguments;
    std::function<void()> stock;  // adds the way back to the history; called when the change begins
  };
  void Request(Change change);
  void Begin(Change change);
  Task<> ChangeSceneAsync(SceneName next, std::any arguments);
  void ReturnTo(SceneName previous, std::any arguments) { Request({previous, std::move(arguments), {}}); }
  void StockReturn(SceneName next, bool isLoadPrevArgs);  // updates the back stack for a change to `next`
  Task<> Load();
  static void ReportWrongArguments(const std::type_info& wanted, const std::type_info& held);

  static inline bool isInitialized = false, isChangingScene = false;
  static inline int appFPS = 0;

  Ref<Object> monogramBackground;
  std::vector<std::string> requirePreloadScenes;
  SceneName currentSceneName = SceneName::TitleSplash, previousSceneName = SceneName::TitleSplash;
  std::any arguments;
  std::optional<SceneName> changingTo;  // empty: no change is running
  std::optional<Change> waiting;        // the latest change requested while another one is running

  enum class LoadState { None, Start, End } loadState = LoadState::None;
  std::exception_ptr loadFailure;
};

}  // namespace Velnor
