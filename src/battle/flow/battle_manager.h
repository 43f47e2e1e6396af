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

// What a fight begins with.
struct BattleSetup {
  BattleArgumentsPointer Arguments;
  std::vector<WaveData> Waves;
  std::vector<CharacterParameter> Members;  // in the order of the deck
  std::map<int, CharacterParameter> Enemies;
};

// Leads a battle: wave after wave, until the party has won or lost. It runs without any of its pictures and controls. What a moment
// takes from the others (their will, the player's hand, the clock) it holds, and so gives it back on every way out.
class BattleManager final : public VorbexBase,
                            public IBattleDataProvider,
                            public ICharacterDeadHandler,
                            public IEnemySpawnedHandler,
                            public IBattleSkillUseHandler,
                            public IUserControlHandler {
 public:
  Subject<> OnGameClear{this}, OnGameOver{this}, OnGameRetire{this};
  Subject<Battle::TutorialState> OnTutorialSkip{this};
  std::function<Task<>(std::string fieldName)> LoadField;  // when a later wave is fought elsewhere
  std::function<Task<>(MasterConst::TutorialId step)> RequestTutorialProgress;

  void Initialize(BattleSetup setup);
  void Play();    // once
  void Replay();  // after a defeat: all stand up again

  Ref<BattleStageModel> Stage;
  Ref<PartyModel> Party;
  Ref<ControlModel> Control;
  const std::vector<Ref<CharacterPresenter>>& Members() const { return members; }
  const Ref<CharacterPresenter>& Steered() const { return steered; }

  // The outcome, as the server and the result want it.
  int RemainingBattleTime() const;  // seconds, rounded up; none below 0
  int SkillUsedCount() const;
  int UniqueSkillUsedCount() const;
  int SkillFinishingBlowCount() const { return static_cast<int>(enemies->EnemyFinishBlowList().size()); }
  std::vector<int> CharacterRestHps() const;  // none below 0
  int CharactersTotalHp() const;
  int CharactersTotalMaxHp() const;
  int CurrentPlayerCharacterTeamId() const { return steered ? steered->model->CharacterParameter.TeamId : 0; }

  // Facts for everybody.
  bool IsTutorial() const override { return isTutorial; }
  Battle::TutorialState TutorialState() const override { return *tutorialState; }
  Ref<Camera> FieldCamera() const override;
  Ref<Battle::BattleSkillCamera> BattleSkillCamera() const override;
  ControlType CurrentControlType() const override { return *Control->ControlType; }
  float CurrentTime() const override { return Stage->CurrentTime(); }
  bool IsBattleSkilledInPlayers() const override { return isCleared || (steered && *steered->model->IsUsingSkill); }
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
  Task<> PauseSoon();
  void SetActors(bool play);
  void SetFieldRange();
  void FollowSteered();
  std::vector<Ref<EnemyPresenter>> LivingEnemies() const;
  std::optional<Vec3> NextArea() const;  // where the party should walk

  // Wave after wave.
  Task<> Fight();
  Task<> BeginWave();
  Task<> PlayBossAppear();
  Task<> FinishWave();
  void WalkIn();
  void OnScrollStop();
  bool IsWaveWon() const;

  // The ends.
  Task<> StageClear();
  Task<> TimeOver();
  void Lose();
  Task<> GameFailed();

  // Enemies, who come and die.
  void OnSpawned(const EnemySpawn& spawn) override;
  void OnDeadStart(int spawnId, bool isBoss, AttackType attackType, Vec3 position) override;

  // Blows and effects find whom they reach.
  void OnBattleHit(CharacterPresenterBase& attacker, const BattleHit& hit);
  void OnBattleBuff(CharacterPresenterBase& caster, const BattleBuff& buff);
  void OnSkillStart() override { SetAvoidance(false); }
  void OnSkillEnd() override { SetAvoidance(true); }
  void OnControllable() override;
  void OnUncontrollable() override;
  void SetAvoidance(bool avoids);

  // One member after the other.
  void OnControlRequested(CharacterPresenter& member);
  bool MayLeave(const CharacterPresenter& next) const;  // the steered one, for him
  Task<> ChangeSoon(Ref<CharacterPresenter> next);
  Task<> ChangeUserControlCharacter(Ref<CharacterPresenter> next);
  void OnDeadStart(CharacterPresenter& member) override;
  void OnDeadAnimationComplete() override;

  // All of them together.
  Task<> TribeFinish();
  void TribeMoveCenter();

  // The first battle explains itself.
  void ResumeTutorial(MasterConst::TutorialId lastStep, std::vector<WaveData>& waves);
  Task<> Teach();

  BattleArgumentsPointer arguments;
  std::map<int, CharacterParameter> enemyParameters;
  Ref<Object> fighters;  // all of them stand below it
  Ref<BattleStagePresenter> pace;
  SearchManager search;
  SearchManager::Models memberModels;
  std::vector<Ref<CharacterPresenter>> members;
  Ref<CharacterPresenter> steered;
  std::unique_ptr<EnemyGenerator> enemies;
  EnemyAiDirector director;
  BuffManager buffs;
  TribeFinishManager tribe;

  std::vector<SpawnModel> spawns;  // these two are of the present wave
  std::vector<EventData> events;   // ahead of the steered member
  Ref<EnemyPresenter> hiddenBoss;  // he waits for his entrance
  EnemySpawn bossEntrance;
  bool isBossKilled = false;
  std::vector<std::pair<int, Vec3>> lastBoxes;  // whose spawns, and where: they don't fly through the last blow
  bool isBeginning = false;  // only the boss may come
  bool canGoNextWave = false;

  bool isTutorial = false;
  bool isCleared = false, isLost = false;  // never both
  float limit = 0;                         // on the battle's clock; 0: none
  Observable<Battle::TutorialState> tutorialState{this, Battle::TutorialState::None};
  Subject<AttackType> onDeadEnemy{this};

  HeldSwitch actors{[this](bool isHeld) { SetActors(!isHeld); }};  // nobody decides anything
  Subscription pause;
  Subscriptions end;  // what a defeat or a victory keeps
  Task<> fight, change, finisher, defeat, lessons, absence;
  Task<> wish;  // for somebody from the bench, while the steered one is busy
};

}  // namespace Velnor::Battle
