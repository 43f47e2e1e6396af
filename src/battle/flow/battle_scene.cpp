/*
 * Runs one battle screen, from loading to the scene change that ends it. StartBattle() reads the
 * arguments, loads fighters and field, connects the manager's events and starts play. From then on
 * control returns only through those callbacks: a clear, a defeat, a retirement or a tutorial skip
 * leads to a server request and mostly to another screen, while a paid continue resumes the same
 * battle. The arguments, the manager and the network model are shared by all these steps, so
 * nothing after the start may run without them.
 */
#include "battle/effects/effect_pool.h"
#include "battle/flow/battle_manager.h"
#include "battle/flow/battle_prefab_holder.h"
#include "battle/flow/continue_dialog.h"
#include "battle/flow/presentation.h"
#include "battle/hud/control.h"
#include "battle/result/result.h"
#include "battle/stage/stage_data.h"
#include "common/constants/quests.h"
#include "common/game_constants.h"
#include "common/storage_key.h"
#include "common/text_manager.h"
#include "common/utility.h"
#include "core/game_manager.h"
#include "core/velnor_scene_base.h"
#include "datastore/character_data_store.h"
#include "datastore/user_data_store.h"
#include "datastore/user_deck_data_store.h"
#include "datastore/user_vip_data_store.h"
#include "dialog/common_dialog.h"
#include "dialog/purchase_dialogs.h"
#include "dialog/vip_dialogs.h"
#include "engine/core/frame.h"
#include "engine/scene/scenes.h"
#include "framework/files/save_utility.h"
#include "masterdata/master_data_manager.h"
#include "masterdata/tables/battle.h"
#include "net/endpoints/account.h"
#include "net/endpoints/quest.h"

namespace Velnor::Battle {

using Model::GetDataStore;
using Step = MasterConst::TutorialId;

// Server requests of the battle.
class BattleNetworkModel final : public QuestModelBase {
 public:
  // False covers both a rejection and a reply that never arrived. Callers that want to repeat the
  // request must tell them apart with IsRefused().
  Task<bool> RequestContinue(int64_t transactionId, AppConst::QuestType type) {
    const auto reply =
        co_await CallApi(Models::ContinueQuestRequest{.QuestType = type, .UserQuestTransactionId = transactionId},
                         Server::Quest::QuestContinueQuestPost);
    if (reply) UpdateUser(reply->User);
    co_return reply.isSuccess;
  }
  bool IsRefused() const { return isRefused; }  // the last request was rejected: retrying is useless

 protected:
  // Notes the result code before the base class handles the response, because that step can
  // suspend. A code of 3 sets the flag, while 0 or a negative code clears it.
  Task<Checked> CheckResponse(Server::ApiResponse<> response) override {
    isRefused = response.ResultCode > 0;
    co_return co_await QuestModelBase::CheckResponse(std::move(response));
  }

 private:
  bool isRefused = false;
};

class BattleScene final : public VelnorSceneBase {
 public:
  LAYOUT_OF(VelnorSceneBase, BattleScene);
  // Reverts the global changes made by OnAwake(), which would otherwise carry over to the next
  // screen.
  void OnDestroy() override {
    VelnorButton::SetMultiTapActive(false);
    BattleServiceLocator::Destroy();
    GameManager::Instance()->ShowMonogramBackground();
    VelnorSceneBase::OnDestroy();
  }

 protected:
  void OnAwake() override {
    VelnorButton::SetMultiTapActive(true);  // one touch moves, another one uses skills
    // The manager gets an object of its own, so that CoExitDirection() can switch it off without
    // touching the rest of the scene.
    manager = &Object::Create("BattleManager", object.Get()).Add<BattleManager>();
    model = &object->Add<BattleNetworkModel>();
    current = manager;
    // The lambda captures nothing and reads the shared reference at each call, so a later scene
    // only has to replace that reference.
    BattleServiceLocator::GetBattleDataProvider = []() -> IBattleDataProvider* { return current.Get(); };
    GameManager::Instance()->ShowMonogramBackground(false);
    // The first value delivered is ignored, and only later ones open the dialog.
    GetDataStore<Model::UserVipDataStore>().ClassupResultData.Skip(1).Subscribe([] { ShowClassUpDialog().Forget(); }).AddTo(*this);
  }

  // If the battle can't be started, shows an error and leaves the screen.
  Task<> OnStartAsync() override {
    // C++ forbids co_await inside a catch block, so this flag carries the failure out to where the
    // dialog can be awaited.
    bool hasStarted = false;
    try {
      co_await StartBattle();
      hasStarted = true;
    } catch (const std::exception&) {
      LogException(std::current_exception());
    }
    // Runs after success and failure alike. A configured rate of 0 leaves the current one
    // untouched.
    if (const int usual = GameManager::AppFPS()) targetFrameRate = usual;  // raised while loading, see GameManager::Begin
    if (hasStarted) co_return;
    co_await CommonDialog::ShowNoticeDialog(Text("DIALOG_BATTLE_START_ERROR"), Text("DIALOG_BATTLE_MESSAGE_START_ERROR"));
    GoBack();
  }

  // The battlefield stays visible behind the result, but without the fighters, since the result shows the winner's portrait.
  Task<> CoExitDirection(::SceneName next) override {
    // The fighters are switched off only after the base class has finished its exit, so they don't
    // vanish while it is still running.
    co_await VelnorSceneBase::CoExitDirection(next);
    manager->object->SetActive(false);
  }

 private:
  Task<> StartBattle();
  void ListenToManager();
  Task<> LoadField(std::string name);
  // Null for an ordinary battle, and also as long as StartBattle() hasn't set the arguments.
  const TutorialBattleArguments* Tutorial() const { return dynamic_cast<const TutorialBattleArguments*>(arguments.get()); }
  void GoBack();
  // Only SemiAuto is stored as true. Any other control type counts as auto mode being off.
  void SaveAutoMode() const {
    SaveUtility::Save(StorageKey::BattleAutoModeKey, manager->CurrentControlType() == ControlType::SemiAuto);
  }
  // True after a failed request that has led to another screen.
  bool HasLeft() const { return NameOf(GameManager::GetCurrentSceneName()) != GetSceneName(); }
  Models::QuestBattleResult Outcome(bool isClear) const;
  std::shared_ptr<ResultWinSceneArguments> CreateResultArguments() const;

  Task<> RequestGameClear();
  Task<> RequestGameOver();
  Task<> ShowDefeatDialog();
  Task<bool> ContinueCheck();
  Task<> RequestTutorialProgress(Step step);
  Task<> RequestTutorialClear(Step step);

  // Shared by all instances of the scene and never deleted, so it stays valid even during static
  // destruction at exit.
  static inline auto& current = *new Ref<BattleManager>;
  Ref<BattleManager> manager;
  Ref<BattleNetworkModel> model;
  BattleArgumentsPointer arguments;
  // Kept for the lifetime of the scene, because the preloaded images are held by shared pointers
  // and need an owner.
  BattlePrefabHolder assets;
  // Root of the battlefield in use, null until a first load has succeeded. Only LoadField()
  // replaces it.
  Ref<Object> field;
  // Last step known to be saved. RequestTutorialProgress() doesn't send this step or earlier ones.
  Step lastTutorialId{};
};

// ---------------------------------------------------------------- start

static std::vector<CharacterParameter> GetUserCharacterParameters(int useDeckIndex) {
  std::vector<CharacterParameter> members;
  for (auto& member : GetDataStore<Model::UserDeckDataStore>().MembersOf(useDeckIndex))
    members.push_back(CharacterParameter::Parse(member));
  return members;
}

// The map is keyed by enemy id, so an enemy listed twice still has one entry, and spawns look up
// their parameters by that id.
static std::map<int, CharacterParameter> ConvertEnemyParameters(const std::vector<const MasterData::EnemyT*>& enemies, int level,
                                                                bool isHardMode) {
  std::map<int, CharacterParameter> parameters;
  for (const auto* enemy : enemies) parameters[enemy->Id] = CharacterParameter::Parse(*enemy, level, isHardMode);
  return parameters;
}

// Reads the stage, its enemies and the player's deck.
static BattleSetup ReadSetup(const BattleArgumentsPointer& arguments) {
  auto waves = ReadStage(arguments->StageDataName);
  // The enemies must be collected before the return statement, which moves the waves away. Each
  // difficulty above Normal counts as hard mode.
  auto enemies = ConvertEnemyParameters(WaveDataReader(waves).GetAllEnemies(), arguments->EnemyLevel,
                                        arguments->Difficulty > AppConst::Difficulty::Normal);
  return {arguments, std::move(waves), GetUserCharacterParameters(arguments->UseDeckIndex), std::move(enemies)};
}

// Works on copies of the members and waves, since the setup is still needed for
// BattleManager::Initialize() afterwards.
static Task<BattlePrefabHolder> LoadFighters(const BattleSetup& setup) {
  std::vector<CharacterParameter> fighters = setup.Members;
  for (auto& [_, enemy] : setup.Enemies) fighters.push_back(enemy);
  return BattlePrefabHolder::Load(std::move(fighters), setup.Waves);
}

// Any exception thrown in here ends in OnStartAsync(), which shows the error dialog and leaves the
// screen.
Task<> BattleScene::StartBattle() {
  arguments = GameManager::GetArguments<BattleArgumentsPointer>().value_or(nullptr);
  // Without arguments there is no list to return to, so GoBack() then chooses the title screen.
  if (!arguments) throw InvalidOperation("the Battle screen needs arguments");
  // If the origin belongs to no quest, no action points are deducted.
  if (const auto quest = FindQuest(arguments->Origin)) GetDataStore<Model::UserDataStore>().PayActionPoint(quest->ActionPoint);
  StopwatchUtility::Start("LoadResources");
  BattleSetup setup = ReadSetup(arguments);
  assets = co_await LoadFighters(setup);
  // The setup needs at least one wave, as front() is undefined on an empty list. The name is read
  // while the setup still owns its waves.
  co_await LoadField(setup.Waves.front().FieldName);
  StopwatchUtility::Stop("LoadResources");

  const bool isTutorial = Tutorial();
  if (isTutorial) lastTutorialId = Tutorial()->TutorialId;
  BattleDamageCalculation::SetConstValues(isTutorial);
  // Callbacks and subscriptions are in place before Initialize() and Play(), so that no event
  // raised by them is lost.
  ListenToManager();
  manager->Initialize(std::move(setup));
  // Without a registered pool this preparation is simply skipped.
  if (const auto effects = Events::GetReference<EffectPool>()) effects->Prepare(assets.Effects);
  manager->Play();
  StopwatchUtility::Stop("LoadBattleSceneAll");
}

void BattleScene::ListenToManager() {
  manager->LoadField = [this](std::string name) { return LoadField(name); };
  manager->RequestTutorialProgress = [this](Step step) { return RequestTutorialProgress(step); };
  manager->OnGameClear.Subscribe([this] { (Tutorial() ? RequestTutorialClear(Step::FinishBattle) : RequestGameClear()).Forget(); })
      .AddTo(*this);
  // Skipping before the first tutorial step is reported like skipping the first step.
  manager->OnTutorialSkip.Subscribe([this](TutorialState step) {
    // A state of -1 is raised to 0 and yields the base id itself, while a state of 2 yields the
    // base id plus 2.
    RequestTutorialClear(Step(Step::SkipFromBattleTutorialStart + std::max(static_cast<int>(step), 0))).Forget();
  }).AddTo(*this);
  manager->OnGameOver.Subscribe([this] { ShowDefeatDialog().Forget(); }).AddTo(*this);
  manager->OnGameRetire.Subscribe([this] { RequestGameOver().Forget(); }).AddTo(*this);
}

// Replaces the battlefield after the new one has been loaded. If that fails, the old one stays.
Task<> BattleScene::LoadField(std::string name) {
  const auto load = Scenes::Load("Field/" + name);
  if (!co_await load->done.First()) {
    LogError(name + " を読み込めませんでした。");
    co_return;
  }
  // The member is switched to the new root before the old one is unloaded, so it never points to a
  // field that is going away. On the first load there is no old field.
  const auto old = std::exchange(field, load->root);
  if (old) co_await Scenes::Unload(old);
  co_await NextFrame();
}

// Tutorial battles aren't started from a quest list, so they return to the title screen.
void BattleScene::GoBack() {
  if (arguments && !Tutorial()) GoToList(arguments->Origin);
  else GameManager::ChangeScene(SceneName::Title);
}

// ---------------------------------------------------------------- end of the battle

Models::QuestBattleResult BattleScene::Outcome(bool isClear) const {
  return {.StageClearState = isClear,
          .StageClearTime = manager->RemainingBattleTime(),
          .CharacterRestHps = manager->CharacterRestHps(),
          .UniqueSkillCount = manager->UniqueSkillUsedCount(),
          .SkillCount = manager->SkillUsedCount(),
          .SkillKillCount = manager->SkillFinishingBlowCount()};
}

// Must be called before the save request, which changes the player's data.
std::shared_ptr<ResultWinSceneArguments> BattleScene::CreateResultArguments() const {
  const auto& user = GetDataStore<Model::UserDataStore>();
  auto result = std::make_shared<ResultWinSceneArguments>();
  result->Battle = arguments;
  result->ControlType = manager->CurrentControlType();
  result->Speed = *manager->Control->Speed;
  result->CurrentCharacterId = manager->Controlled()->Model().CharacterParameter.UserCharacterId;
  result->CurrentCharacterTeamId = manager->CurrentPlayerCharacterTeamId();
  // With a limit of 180 and a current time of 60 the result is 120. A current time beyond the
  // limit gives 0 rather than a negative value.
  result->ClearTime = std::max(arguments->LimitTime - manager->CurrentTime(), 0.0f);
  result->CharactersTotalHp = manager->CharactersTotalHp();
  result->CharactersTotalMaxHp = manager->CharactersTotalMaxHp();
  result->UserBefore = {*user.Level, *user.MaxActionPoint, *user.Exp};
  result->PreviousCharactersData = GetDataStore<Model::UserDeckDataStore>().MembersOf(arguments->UseDeckIndex);
  // An origin without a quest leaves a default Quest here, so the result screen gets a value in
  // either case.
  result->QuestBefore = FindQuest(arguments->Origin).value_or(Quest());
  return result;
}

// Repeats the save request until the server responds. It responds to a repeated request as to the first one.
Task<> BattleScene::RequestGameClear() {
  // The snapshot is taken once, ahead of the loop, so repeated requests can't alter the values
  // from before the battle.
  const auto result = CreateResultArguments();
  std::optional<SavedQuest> saved;
  while (!saved) {
    saved = co_await model->RequestSave(arguments->Origin, arguments->UserQuestTransactionId, Outcome(true));
    // Checked before anything else, because error handling during the request may already have
    // changed the screen, and a second scene change would override it.
    if (HasLeft()) co_return;
    // A rejected save would be rejected again, so the loop ends here without a result screen.
    if (!saved && model->IsRefused()) co_return GoBack();
  }
  result->Saved = *saved;
  SaveAutoMode();
  GameManager::ChangeScene(SceneName::BattleWinResult, ResultArgumentsPointer(result));
}

// Unlike a clear, a lost battle is reported only once, and the player leaves whether or not the
// report succeeded.
Task<> BattleScene::RequestGameOver() {
  Presentation::SetMusicVolume(1, 0.5f);
  co_await model->RequestSave(arguments->Origin, arguments->UserQuestTransactionId, Outcome(false));
  if (HasLeft()) co_return;
  SaveAutoMode();
  GoBack();  // if the save failed, the next quest start closes this quest on the server
}

// Loops until the player has either paid for a continue or confirmed the retirement. Cancelling
// either follow-up dialog opens this one again.
Task<> BattleScene::ShowDefeatDialog() {
  const auto singleTouch = UI::DisableMultiTouch();
  for (;;) {
    // Read anew in each round, because a purchase in between can change the balance shown in the
    // dialog.
    const auto& user = GetDataStore<Model::UserDataStore>();
    auto dialog = co_await CustomDialog<ContinueDialogView>::Open(
        {.Title = Text("DIALOG_BATTLE_CONTINUE"),
         .Message = Text("DIALOG_BATTLE_MESSAGE_CONTINUE"),
         .AlertMessage = Text("DIALOG_BATTLE_CONTINUE_ALERT"),
         .NegativeButtonText = Text("DIALOG_BATTLE_RETIRE"),
         .PositiveButtonText = Text("DIALOG_BATTLE_CONTINUE"),
         .CurrentRubyAndCrystal = Model::Add(*user.AllCrystal, *user.Ruby),
         .Character = manager->Controlled()->Model().CharacterParameter.IconName});
    // Both buttons feed one stream and only its first value counts, so later clicks have no effect
    // on the choice.
    const bool continues =
        co_await Merge(dialog->OnClickPositiveButton().As(true), dialog->OnClickNegativeButton().As(false)).First();
    co_await dialog->Close();
    if (continues && co_await ContinueCheck()) co_return;
    if (!continues && co_await CommonDialog::ShowConfirmDialog(Text("DIALOG_BATTLE_RETIRE"), Text("DIALOG_BATTLE_MESSAGE_RETIRE")))
      co_return co_await RequestGameOver();
  }
}

// Returns true only once the payment is confirmed and the battle is running again. False means
// that the player declined the price.
Task<bool> BattleScene::ContinueCheck() {
  const PurchaseConfirmDialogParameter price{.Type = PurchaseDialogType::ConsumeRuby,
                                             .CostValue = Constants::GetInt("QUEST_CONTINUE_PRICE"),
                                             .TitleText = Text("DIALOG_BATTLE_PURCHASE"),
                                             .MessageText = Text("DIALOG_BATTLE_MESSAGE_PURCHASE"),
                                             .WariningText = Text("DIALOG_BATTLE_CONTINUE_COST_ALERT")};
  while (co_await ConfirmPurchase(price)) {
    bool isPaid = false;
    // The server may have taken the payment even if its response was lost, so the same request is repeated until one arrives.
    do isPaid = co_await model->RequestContinue(arguments->UserQuestTransactionId, arguments->QuestType);
    while (!isPaid && !model->IsRefused() && !HasLeft());
    // A rejected payment leads back to the confirmation, where the player can try again or cancel.
    if (!isPaid) continue;
    manager->Replay();
    co_return true;
  }
  co_return false;
}

// ---------------------------------------------------------------- tutorial

Task<> BattleScene::RequestTutorialProgress(Step step) {
  // If step 5 was the last one saved, steps 4 and 5 end here and step 6 is sent. A resumed
  // tutorial starts from the id in its arguments.
  if (step <= lastTutorialId) co_return;
  // The id advances only after a successful save, so it never runs ahead of what the server has
  // confirmed.
  if (co_await model->RequestSaveTutorial(step, false)) lastTutorialId = step;
  else GameManager::ChangeScene(SceneName::Title);
}

// Ends the tutorial battle for a finish as well as a skip. The story scene follows only if the
// step was saved.
Task<> BattleScene::RequestTutorialClear(Step step) {
  const bool isSaved{co_await model->RequestSaveTutorial(step)};
  Presentation::StopMusic(0.5f);
  GameManager::ChangeScene(isSaved ? SceneName::BattleTutorialAdv : SceneName::Title);
}

}  // namespace Velnor::Battle
