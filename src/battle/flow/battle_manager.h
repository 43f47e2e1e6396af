#pragma once
#include "battle/characters/character_presenter.h"
#include "battle/characters/enemy_presenter.h"
#include "battle/flow/control_model.h"
#include "battle/flow/tribe_finish_manager.h"
#include "battle/hud/hud.h"
#include "battle/rules/buff_manager.h"
#include "battle/rules/spawn_model.h"
#include "battle/stage/stage.h"
#include "common/constants/tutorial.h"
#include "engine/core/clock.h"
#include "framework/events.h"

namespace Velnor::Battle {

// Input of BattleManager::Initialize().
struct BattleSetup {
  BattleArgumentsPointer Arguments;
  std::vector<WaveData> Waves;
  std::vector<CharacterParameter> Members;  // in deck order
  std::map<int, CharacterParameter> Enemies;
};

// Runs a battle wave by wave, until the party has won or lost. Works without rendering and HUD. Sequences that suspend AI, player input or
// battle time do so with subscriptions, which restore them on every exit, even after an exception.
class BattleManager final : public VorbexBase,
                            public IBattleDataProvider,
                            public ICharacterDeadHandler,
                            public IEnemySpawnedHandler,
                            public IBattleSkillUseHandler,
                            public IUserControlHandler {
 public:
  Subject<> OnGameClear{this}, OnGameOver{this}, OnGameRetire{this};
  Subject<Battle::TutorialState> OnTutorialSkip{this};
  std::function<Task<>(std::string fieldName)> LoadField;  // called when the next wave has another battlefield
  std::function<Task<>(MasterConst::TutorialId step)> RequestTutorialProgress;

  void Initialize(BattleSetup setup);
  void Play();    // starts the first wave; called once
  void Replay();  // continues after a defeat, with the party revived

  Ref<BattleStageModel> Stage;
  Ref<PartyModel> Party;
  Ref<ControlModel> Control;
  const std::vector<Ref<CharacterPresenter>>& Members() const { return members; }
  const Ref<CharacterPresenter>& Controlled() const { return controlled; }

  // Outcome, for the server and the result screen.
  int RemainingBattleTime() const;  // seconds, rounded up; at least 0
  int SkillUsedCount() const;
  int UniqueSkillUsedCount() const;
  int SkillFinishingBlowCount() const { return static_cast<int>(enemies->EnemyFinishBlowList().size()); }
  std::vector<int> CharacterRestHps() const;  // each at least 0
  int CharactersTotalHp() const;
  int CharactersTotalMaxHp() const;
  int CurrentPlayerCharacterTeamId() const { return controlled ? controlled->model->CharacterParameter.TeamId : 0; }

  // IBattleDataProvider.
  bool IsTutorial() const override { return isTutorial; }
  Battle::TutorialState TutorialState() const override { return *tutorialState; }
  Ref<Camera> FieldCamera() const override;
  Ref<Battle::BattleSkillCamera> BattleSkillCamera() const override;
  ControlType CurrentControlType() const override { return *Control->ControlType; }
  float CurrentTime() const override { return Stage->CurrentTime(); }
  bool IsBattleSkilledInPlayers() const override { return isCleared || (controlled && *controlled->model->IsUsingSkill); }
  bool IsUseTribeFinishInCurrentPlayer() const override;
  bool HasNextEventArea() const override { return enemies->AliveCount() == 0 && NextArea(); }
  Vec3 NextEventAreaPosition() const override { return NextArea().value_or(Vec3()); }
  Vec3 WaveCenterPosition() const override { return {Stage->FieldRange.center.x, 0}; }

  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  static Ref<IBattleStageView> Field() { return Events::GetReference<IBattleStageView>(); }
  void AddMember(const CharacterParameter& parameter, int index);
  void ConnectControls();
  Task<> PauseWhenPossible();
  void SetActors(bool play);
  void SetFieldRange();
  void FollowControlled();
  std::vector<Ref<EnemyPresenter>> LivingEnemies() const;
  std::optional<Vec3> NextArea() const;  // position that the party must reach to continue; empty: none

  // Waves.
  Task<> Fight();
  Task<> BeginWave();
  Task<> PlayBossAppear();
  Task<> FinishWave();
  void WalkIn();
  void OnScrollStop();
  bool IsWaveWon() const;

  // Victory and defeat.
  Task<> StageClear();
  Task<> TimeOver();
  void Lose();
  Task<> GameFailed();

  // Spawn and death of enemies.
  void OnSpawned(const EnemySpawn& spawn) override;
  void OnDeadStart(int spawnId, bool isBoss, AttackType attackType, Vec3 position) override;

  // Hits and buffs: finding their targets.
  void OnBattleHit(CharacterPresenterBase& attacker, const BattleHit& hit);
  void OnBattleBuff(CharacterPresenterBase& caster, const BattleBuff& buff);
  void OnSkillStart() override { SetAvoidance(false); }
  void OnSkillEnd() override { SetAvoidance(true); }
  void OnControllable() override;
  void OnUncontrollable() override;
  void SetAvoidance(bool avoids);  // false: fighters can overlap, during skills

  // Substitution of the player's character.
  void OnControlRequested(CharacterPresenter& member);
  bool MayLeave(const CharacterPresenter& next) const;  // whether `next` can replace the current character now
  Task<> ChangeWhenFree(Ref<CharacterPresenter> next);
  Task<> ChangeUserControlCharacter(Ref<CharacterPresenter> next);
  void OnDeadStart(CharacterPresenter& member) override;
  void OnDeadAnimationComplete() override;

  // Team finisher.
  Task<> TribeFinish();
  void TribeMoveCenter();

  // Tutorial.
  void ResumeTutorial(MasterConst::TutorialId lastStep, std::vector<WaveData>& waves);
  Task<> RunTutorial();

  BattleArgumentsPointer arguments;
  std::map<int, CharacterParameter> enemyParameters;
  Ref<Object> fighters;  // parent of all fighters
  Ref<BattleStagePresenter> stagePresenter;
  SearchManager search;
  SearchManager::Models memberModels;
  std::vector<Ref<CharacterPresenter>> members;
  Ref<CharacterPresenter> controlled;  // the player's character
  std::unique_ptr<EnemyGenerator> enemies;
  EnemyAiDirector director;
  BuffManager buffs;
  TribeFinishManager tribe;

  std::vector<SpawnModel> spawns;  // of the current wave
  std::vector<EventData> events;   // places of the current wave that the player's character hasn't reached yet
  Ref<EnemyPresenter> hiddenBoss;  // waiting for its entrance
  EnemySpawn bossEntrance;
  bool isBossKilled = false;
  std::vector<std::pair<int, Vec3>> lastRewards;  // rewards to drop after the slow motion of the last hit: spawn id, position
  bool isBeginning = false;  // the wave is starting: only the boss can spawn
  bool canGoNextWave = false;

  bool isTutorial = false;
  bool isCleared = false, isLost = false;  // never both
  float limit = 0;                         // battle time at which the party loses, in seconds; 0: no limit
  Observable<Battle::TutorialState> tutorialState{this, Battle::TutorialState::None};
  Subject<AttackType> onDeadEnemy{this};

  CountedFlag aiStop{[this](bool isHeld) { SetActors(!isHeld); }};  // while held, the AI of all fighters is off
  Subscription pause;
  Subscriptions endLocks;  // held after a victory or defeat
  Task<> fight, change, finisher, defeat, tutorialSteps, autoPause;
  Task<> pendingChange;  // refused substitution; waits until the current character is free
};

}  // namespace Velnor::Battle
