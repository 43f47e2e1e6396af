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

// The root of the game: it brings up the managers that stay, prepares what every screen waits for, and changes screens.
class GameManager : public Singleton<GameManager> {
 public:
  static constexpr const char* Prefab = "Singletons/GameManager";

  static bool IsInitialized() { return isInitialized; }
  void Initialize();        // once, by the first screen
  Task<> LoadAsync();       // once for the whole run, whoever calls; later callers wait for it
  static Stream<> IsLoaded();

  static Task<int> SetupMasterData(std::string masterCryptoKey);  // 0, or the result code of the failure
  Task<> DeleteLocalMasterBinary();                               // all that can be fetched again
  static void SetFPS(int fps);
  static int AppFPS() { return appFPS; }
  void ShowMonogramBackground(bool isActive = true);
  const std::vector<std::string>& GetRequirePreloadScenes() const { return requirePreloadScenes; }

  // Screens. The next one asks for its arguments with GetArguments<T>().
  static void ChangeScene(SceneName next, std::any arguments = {}, bool isLoadPrevArgs = true);
  static void ChangeScene(Server::Const::MasterConst::SceneNumber next, std::any arguments = {}, bool isLoadPrevArgs = true);
  static SceneName GetCurrentSceneName();   // already the next one while a screen leaves and another enters
  static SceneName GetPreviousSceneName();
  static bool IsChangingScene() { return isChangingScene; }
  static bool IsScreenWaiting() { return Instance()->waiting.has_value(); }  // another one, until the one that enters has done so
  template <class T>
  static std::optional<T> GetArguments() {
    const std::any& held = Instance()->arguments;
    if (const T* typed = std::any_cast<T>(&held)) return *typed;
    if (held.has_value()) ReportWrongArguments(typeid(T), held.type());
    return {};
  }

  // What the way back to this screen will bring, in place of what it was entered with.
  static void KeepArguments(std::any arguments);

  static bool IsTutorialCompleted();  // false as long as nobody has logged in

  void OnDestroy() override { isInitialized = false; }
  LAYOUT(GameManager, monogramBackground, requirePreloadScenes);

 private:
  struct Change {
    SceneName next;
    std::any arguments;
    std::function<void()> stock;  // writes the way back into the history, as the change begins
  };
  void Request(Change change);
  void Begin(Change change);
  Task<> ChangeSceneAsync(SceneName next, std::any arguments);
  void ReturnTo(SceneName previous, std::any arguments) { Request({previous, std::move(arguments), {}}); }
  void StockReturn(SceneName next, bool isLoadPrevArgs);
  Task<> Load();
  static void ReportWrongArguments(const std::type_info& wanted, const std::type_info& held);

  static inline bool isInitialized = false, isChangingScene = false;
  static inline int appFPS = 0;

  Ref<Object> monogramBackground;
  std::vector<std::string> requirePreloadScenes;
  SceneName currentSceneName = SceneName::TitleSplash, previousSceneName = SceneName::TitleSplash;
  std::any arguments;
  std::optional<SceneName> changingTo;  // a change runs
  std::optional<Change> waiting;        // the newest other one that was asked for meanwhile

  enum class LoadState { None, Start, End } loadState = LoadState::None;
  std::exception_ptr loadFailure;
};

}  // namespace Velnor
