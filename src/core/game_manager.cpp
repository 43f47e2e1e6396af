/*
 * Starts the game's services and runs the changes between screens. Initialize() creates the data
 * stores that LoadAsync() needs, so it comes first; SetupMasterData() loads the server's master
 * data after the local one. Navigation passes through Request(), which starts a change, drops it
 * or lets it wait, then Begin(), which updates the back stack, and ChangeSceneAsync(), which swaps
 * names and arguments, exits the old screen and brings up the new one. When that ends, the waiting
 * change begins.
 */
#include "core/game_manager.h"

#include "common/constants/tutorial.h"
#include "common/game_constants.h"
#include "common/outside_services.h"
#include "common/scene_number.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/fade_manager.h"
#include "core/header_history.h"
#include "core/velnor_scene_base.h"
#include "datastore/daily_quest_data_store.h"
#include "datastore/local_user_data_store.h"
#include "datastore/pvp_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/vip_effect_data_store.h"
#include "engine/assets/assets.h"
#include "engine/base/type_name.h"
#include "engine/core/frame.h"
#include "engine/core/thread_pool.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "framework/files/save_utility.h"
#include "masterdata/master_data_manager.h"
#include "media/media_resource_manager.h"
#include "media/sound_manager.h"
#include "net/endpoints/account.h"
#include "net/result_codes.h"
#include "ui/back_key.h"
#include "ui/character_skelar.h"
#include "ui/image_loader.h"
#include "ui/velnor_button.h"
#include "ui/velnor_web_view.h"

namespace Velnor {

static auto& loadedSubject = *new Once<>(nullptr);
Stream<> GameManager::IsLoaded() { return loadedSubject; }
SceneName GameManager::GetCurrentSceneName() { return Instance()->currentSceneName; }
SceneName GameManager::GetPreviousSceneName() { return Instance()->previousSceneName; }

// ---------------------------------------------------------------- startup

template <class T>
static void Adopt(Object& parent) {
  if (const auto manager = T::Instance()) manager->object->SetParent(&parent);
}

// Returns whether the back key leaves a screen.
static bool MayLeave(SceneName screen) {
  // A screen that isn't listed can be left with the back key, so a new one that must hold the
  // player has to be added here.
  static constexpr SceneName excluded[] = {SceneName::TitleSplash,     SceneName::Title,     SceneName::Home,
                                           SceneName::Battle,          SceneName::BattleWinResult, SceneName::PvpBattle,
                                           SceneName::PvpResult,       SceneName::Download,  SceneName::BattleTutorialAdv};
  return !std::ranges::count(excluded, screen);
}

// Releases unused assets after each change of the screen.
static void DropUnused() {
  VelnorButton::OnChangeScene();
  VelnorRadioButton::OnChangeScene();
  ImageLoader::Shared().ClearUnusedCaches();
  SoundManager::Instance()->UnloadUnused();
  // Characters stay cached between the other screens. ChangeSceneAsync() sets the current name
  // before it calls this, so the screen being entered decides.
  if (const SceneName now = GameManager::GetCurrentSceneName(); now == SceneName::Title || now == SceneName::Home)
    CharacterSkelarLoader::Clear();
}

void GameManager::Initialize() {
  AndroidBackKeyManager::Initialize({.isCovered = [] { return FadeManager::Instance()->IsCovering(); },
                                     .isServed = IsTutorialCompleted,
                                     .mayLeave = [] { return MayLeave(GetCurrentSceneName()); },
                                     .leave = [] {
                                       if (const auto back = HeaderHistory::Instance()->ReturnMethod()) back();
                                     }});
  Adopt<SoundManager>(*object);
  Adopt<FadeManager>(*object);
  Instantiate("Singletons/TouchEffectController", object.Get());
  Instantiate("Singletons/OverLayTextManager", object.Get());
  Model::DataStoreManager::Create(object.Get());
  downloadFolder = MediaResourceManager::DownloadedResoucePath();
  VelnorWebView::openScene = [](SceneName scene) { ChangeScene(scene); };
  SceneBase::OnUnloadUnusedScene().Subscribe([] { DropUnused(); }).AddTo(*this);
  // Asking for this store loads it, so the subscription waits until Load() has done that. Without
  // a user the ID is set to an empty string.
  IsLoaded().Subscribe([this] {
    Model::GetDataStore<Model::LocalData::LocalUserDataStore>().LocalUserData.Subscribe([](auto& user) {
      CrashReportManager::SetUserId(user ? user->PublicUserId : "");
    }).AddTo(*this);
  }).AddTo(*this);
  // The game may start in another scene than the title splash. If the active scene has no
  // SceneName, the default stays.
  if (const int* first = TableOf(SceneName()).Find(Scenes::Active().name)) currentSceneName = static_cast<SceneName>(*first);
  isInitialized = true;
}

Task<> GameManager::LoadAsync() {
  if (loadState == LoadState::None) {
    loadState = LoadState::Start;
    // Without this, a successful retry would still throw the old failure below.
    loadFailure = nullptr;
    try {
      co_await Load();
      loadState = LoadState::End;
    } catch (const std::exception&) {
      loadFailure = std::current_exception();
      loadState = LoadState::None;  // the next call tries again
    }
    // Sent outside the try block, so that an exception from a subscriber isn't taken for a failed
    // load.
    if (loadState == LoadState::End) loadedSubject.Send();
  }
  // The caller that ran the load passes at once. Those that came during it wait here and get the
  // same exception if it failed.
  co_await WaitUntil([this] { return loadState != LoadState::Start; });
  if (loadFailure) std::rethrow_exception(loadFailure);
}

Task<> GameManager::Load() {
  // Without a saved setting, low power mode counts as on, and the screen isn't kept on.
  keepsScreenOn = !VelnorSaveUtility::LoadOrDefault(StorageKey::LowPowerModeSettingKey, true);
  co_await MasterDataManager::LoadLocalAsync();
  TextManager::LoadLocal();
  // A retry after a failed load may find the sound manager already initialized.
  if (!SoundManager::Instance()->IsInitialized()) co_await SoundManager::Instance()->Initialize();
  SoundManager::Instance()->LoadLocalSoundMaster();
  Model::GetDataStore<Model::LocalData::LocalUserDataStore>();  // loaded now, so that the game doesn't start if the account is unreadable
}

Task<int> GameManager::SetupMasterData(std::string masterCryptoKey) {
  MasterDataManager::Release();
  MasterDataManager::DownloadDelegate = Server::App::AppGetMasterDataPost;
  // An exception in here is logged and becomes an error code, so callers must check the result.
  // The version hash is set only after both loads have succeeded.
  try {
    co_await MasterDataManager::LoadLocalAsync();
    co_await MasterDataManager::LoadAsync(std::move(masterCryptoKey));
    Network::Api::MasterDataVersionHash = MasterDataManager::VersionHash();
    TextManager::LoadRemote();
    SoundManager::Instance()->LoadRemoteSoundMaster();
    SetFPS(Constants::GetInt("APP_FPS"));
    Model::GetDataStore<Model::VipEffectDataStore>().Setup();
    Model::GetDataStore<Model::PvpDataStore>().Setup();
    Model::GetDataStore<Model::DailyQuestDataStore>().Setup();
  } catch (const std::exception&) {
    LogError("サーバーマスターデータの読込に失敗した。");
    LogException(std::current_exception());
    co_return Server::AppResultCode::MasterDataNotFound;
  }
  co_return 0;
}

Task<> GameManager::DeleteLocalMasterBinary() {
  // Keeps the account, and purchases that haven't been delivered yet.
  VelnorSaveUtility::DeleteAll({StorageKey::LocalUserDataKey, StorageKey::TrialStoreOrdersKey});
  // What is held in memory is released before the files are deleted. The downloads are deleted on
  // a worker thread.
  CharacterSkelarLoader::Clear();
  SoundManager::Instance()->UnloadUnused();
  co_await OnWorker(Assets::DeleteDownloads);
  co_await MediaResourceManager::DeleteCache();
}

// Begin() changes only targetFrameRate for a battle, so AppFPS() still returns the value set here.
void GameManager::SetFPS(int fps) { targetFrameRate = appFPS = fps; }

void GameManager::ShowMonogramBackground(bool isActive) {
  if (monogramBackground) monogramBackground->SetActive(isActive);
}

bool GameManager::IsTutorialCompleted() {
  // The back key manager gets this function before any login, so a missing store manager or user
  // store has to mean "not completed".
  const auto* user = Model::dataManager ? Model::dataManager->FindDataStore<Model::UserDataStore>() : nullptr;
  return user && *user->TutorialState == Server::Const::AppConst::TutorialState::Completed;
}

// ---------------------------------------------------------------- navigation

void GameManager::ReportWrongArguments(const std::type_info& wanted, const std::type_info& held) {
  LogError("シーン引数は存在しますが、要求された型と一致しないためnullを返します。\n要求された型=" + TypeName(wanted) + ", シーン引数の型=" + TypeName(held));
}

void GameManager::ChangeScene(SceneName next, std::any arguments, bool isLoadPrevArgs) {
  const auto self = Instance();
  // The history is updated only when the change begins, so a request that is replaced while it
  // waits leaves no entry behind.
  self->Request({next, std::move(arguments), [=] { self->StockReturn(next, isLoadPrevArgs); }});
}

void GameManager::ChangeScene(Server::Const::MasterConst::SceneNumber next, std::any arguments, bool isLoadPrevArgs) {
  ChangeScene(SceneNumberExtensions::ToSceneName(next), std::move(arguments), isLoadPrevArgs);
}

static VelnorSceneBase* RootOf(SceneName name) {
  return dynamic_cast<VelnorSceneBase*>(SceneBase::GetSceneBaseByName(NameOf(name)).Get());
}

// Ignored after the exit has begun: the arguments are then those of the next screen.
void GameManager::KeepArguments(std::any kept) {
  const auto* current = RootOf(GetCurrentSceneName());
  // StockReturn() copies this value into the way back when the next change begins, unless
  // isLoadPrevArgs is false.
  if (current && current->IsEntered()) Instance()->arguments = std::move(kept);
}

static bool IsOfABattle(SceneName screen) {
  return screen == SceneName::Battle || screen == SceneName::BattleRetry || screen == SceneName::BattleWinResult;
}

void GameManager::StockReturn(SceneName next, bool isLoadPrevArgs) {
  const auto history = HeaderHistory::Instance();
  // Going to a screen that is already in the history counts as going back to it. Home, DailyQuest,
  // MissionTop, DailyQuest leaves one entry, from DailyQuest to Home, instead of a loop.
  if (history->DeleteScene(next)) return;
  const Ref<GameManager> self = this;
  const auto* current = RootOf(currentSceneName);
  if (next == SceneName::DailyQuest && currentSceneName == SceneName::BattleWinResult) {
    history->StockMethod(next, [] { ChangeScene(SceneName::MissionTop); });
  } else if (IsOfABattle(currentSceneName)) {  // can't be entered again: return to where the battle was started
    if (const auto back = history->ReturnMethod()) history->StockMethod(next, back);
  } else if (current && !current->IsSeen()) {  // it opened another screen before it was visible: skip it
    // The unseen screen's own way back passes to the next one: if Home opened MissionTop, and that
    // opens DailyQuest at once, back leads from DailyQuest to Home.
    if (const auto back = history->TakeNewest()) history->StockMethod(next, back);
  } else {
    // Name and arguments are copied now, because ChangeSceneAsync() is about to overwrite both.
    // That is also why Begin() calls this before it starts the change.
    history->StockMethod(next, [self, previous = currentSceneName, held = isLoadPrevArgs ? arguments : std::any()] {
      self->ReturnTo(previous, held);
    });
  }
}

// Only one change runs at a time. If others are requested while it runs, only the latest one follows. A change to the title screen can't be
// replaced: a failed call leads there, and its caller may still request the next screen.
void GameManager::Request(Change change) {
  if (!Scenes::Exists(NameOf(change.next))) return LogError("there is no scene called " + NameOf(change.next));
  // While Home is loading, requests for DailyQuest and then MissionTop leave only MissionTop
  // waiting. A further request for Home clears that too, since Home is already on its way; its
  // arguments are dropped.
  if (!changingTo) Begin(std::move(change));
  else if (changingTo == SceneName::Title || (waiting && waiting->next == SceneName::Title)) return;
  else if (changingTo == change.next) waiting.reset();
  else waiting = std::move(change);
}

void GameManager::Begin(Change change) {
  if (change.stock) change.stock();
  if (change.next == SceneName::Battle) {
    targetFrameRate = 60;
    StopwatchUtility::Start("LoadBattleSceneAll");  // stopped when the battle begins
  }
  ChangeSceneAsync(change.next, std::move(change.arguments)).Forget();
}

Task<> GameManager::ChangeSceneAsync(SceneName next, std::any nextArguments) {
  changingTo = next;
  const Subscription block = HeaderHistory::Instance()->GetBlockHandler();
  // Runs however this coroutine ends, even if Enter() throws. The state is cleared before Begin(),
  // which sets it again for the waiting change.
  const Subscription running([this] {
    changingTo.reset();
    isChangingScene = false;
    if (auto following = std::exchange(waiting, std::nullopt)) Begin(std::move(*following));
  });
  Ref<VelnorSceneBase> current = RootOf(currentSceneName);
  if (!current) current = dynamic_cast<VelnorSceneBase*>(SceneBase::ActiveScene().Get());
  const Ref<VelnorSceneBase> loaded = RootOf(next);

  arguments = std::move(nextArguments);
  LogInfo("Scene arguments = " + (arguments.has_value() ? TypeName(arguments.type()) : "null"));
  previousSceneName = std::exchange(currentSceneName, next);

  // True only for another screen that is already in memory, which is entered directly. A change to
  // the current screen itself takes the other branch.
  isChangingScene = loaded && loaded != current;
  try {
    co_await current->Exit(next);
  } catch (const std::exception&) {  // a failed exit doesn't stop the change
    LogException(std::current_exception());
  }
  if (isChangingScene) {
    // Called directly here; in the other branch the subscription made in Initialize() does it.
    DropUnused();
    co_await loaded->Enter(previousSceneName);
  } else {
    current->ChangeScene(NameOf(next));
    // Keeps changingTo set until the scene change is over, so that new requests wait instead of
    // starting a second one.
    co_await WaitUntil([] { return !SceneBase::IsSceneChange(); });
  }
}

}  // namespace Velnor
