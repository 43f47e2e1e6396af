#pragma once
#include <memory>
#include <string>
#include <vector>

#include "battle/kinds.h"
#include "common/constants/characters.h"
#include "common/constants/quests.h"
#include "common/constants/tutorial.h"
#include "engine/base/math.h"
#include "engine/core/object.h"
#include "quest/quest.h"

// Types that the battle's modules share: its arguments, read access to its state, and the interfaces on the event bus.
namespace Engine { class Camera; }

namespace Velnor::Battle {

class BattleSkillCamera;
class CharacterPresenter;
struct BuffEffect;
struct DamageData;
using BuffPointer = std::shared_ptr<BuffEffect>;
using InstanceId = const Engine::Object*;  // identifies a fighter; enemies that reuse a pooled object also reuse its id

// Parameters that a quest passes to the battle.
struct IBattleArguments {
  virtual ~IBattleArguments() = default;
  QuestOrigin Origin;
  int64_t UserQuestTransactionId = 0;
  float LimitTime = 0;  // seconds; 0 or less: no limit
  int UseDeckIndex = 0, QuestEpisodeId = 0;
  std::string StageDataName, SeasonName, ChapterName, EpisodeName, EventName;
  int EnemyLevel = 1;
  AppConst::Difficulty Difficulty = AppConst::Difficulty::Normal;
  AppConst::QuestType QuestType = AppConst::QuestType::QuestStory;
  int NormalDropItemCount = 0, RareDropItemCount = 0;
  int BgmQueId = 0;
  int TribePower = 0;  // damage of the deck's team finisher, percent
  Battle::ControlType ControlType{};
  float Speed = 1;  // time factor, chosen by the player; kept when the quest is repeated
};
struct BattleArguments : IBattleArguments {
  BattleArguments() = default;
  explicit BattleArguments(const IBattleArguments& before) : IBattleArguments(before) {}
  BattleArguments(const QuestOrigin& origin, const Quest& quest);
  void SetStart(const BattleStartResultData& start);
};

// Parameters of the tutorial battle, which resumes after the last completed step.
struct TutorialBattleArguments : IBattleArguments {
  explicit TutorialBattleArguments(MasterConst::TutorialId tutorialId) : TutorialId(tutorialId) {
    LimitTime = -1;
    QuestEpisodeId = -1;
    StageDataName = "9999999";
    BgmQueId = 2001;
    TribePower = 150;
  }
  MasterConst::TutorialId TutorialId;
};

// Argument of GameManager::ChangeScene for the Battle screen.
using BattleArgumentsPointer = std::shared_ptr<const IBattleArguments>;

// Read-only state of the running battle. The defaults describe a normal battle with manual control that has just started.
struct IBattleDataProvider {
  virtual ~IBattleDataProvider() = default;
  virtual bool IsTutorial() const { return false; }
  virtual Battle::TutorialState TutorialState() const { return Battle::TutorialState::None; }
  virtual Engine::Ref<Engine::Camera> FieldCamera() const { return {}; }
  virtual Engine::Ref<Battle::BattleSkillCamera> BattleSkillCamera() const { return {}; }
  virtual ControlType CurrentControlType() const { return ControlType::Manual; }
  virtual float CurrentTime() const { return 0; }  // battle time: seconds since the start, without pauses
  virtual bool IsBattleSkilledInPlayers() const { return false; }  // the player's character is using a skill, or the battle is won
  virtual bool IsUseTribeFinishInCurrentPlayer() const { return false; }  // the player's character is able to start the team finisher
  // All enemies are defeated, and the party has to walk to the position below to trigger the next event, spawn or wave.
  virtual bool HasNextEventArea() const { return false; }
  virtual Engine::Vec3 NextEventAreaPosition() const { return {}; }
  virtual Engine::Vec3 WaveCenterPosition() const { return {}; }
};

// Access to the running battle for code without a reference to it. Returns null outside of battles.
struct BattleServiceLocator {
  static IBattleDataProvider* NoBattle() { return nullptr; }
  static inline IBattleDataProvider* (*GetBattleDataProvider)() = NoBattle;
  static void Destroy() { GetBattleDataProvider = NoBattle; }
};

// ---------------------------------------------------------------- event bus interfaces

// Pauses of the battle, e.g. during cut-ins, and hit stops: short freezes when a hit lands. Both can overlap, so receivers count them.
struct IPauseHandler {
  virtual ~IPauseHandler() = default;
  virtual void Pause() = 0;
  virtual void Resume() = 0;
  virtual void OnHitStopStart(float waitTime) = 0;  // seconds
  virtual void OnHitStopEnd() = 0;
};
struct ICameraVibrationHandler {
  virtual ~ICameraVibrationHandler() = default;
  virtual void Vibrate(float amplitudeGain, float frequencyGain) = 0;
};
struct ICharacterChangedHandler {
  virtual ~ICharacterChangedHandler() = default;
  virtual void OnChangedCharacter(CharacterPresenter& presenter) = 0;
};
struct ICharacterDeadHandler {
  virtual ~ICharacterDeadHandler() = default;
  virtual void OnDeadStart(CharacterPresenter& presenter) = 0;
  virtual void OnDeadAnimationComplete() = 0;
};

// Request to spawn one enemy.
struct EnemySpawn {
  int EnemyId = 0, SpawnId = 0;
  SpawnStyle Style{};
  bool IsLeft = false;
  std::string PoseMotionName;
  Engine::Vec3 Position;
  SpawnScale Scale{};
  bool IsBoss = false;
};
struct IEnemySpawnedHandler {
  virtual ~IEnemySpawnedHandler() = default;
  virtual void OnSpawned(const EnemySpawn& spawn) = 0;
  virtual void OnDeadStart(int spawnId, bool isBoss, AttackType attackType, Engine::Vec3 position) = 0;
};
struct IBattleSkillUseHandler {
  virtual ~IBattleSkillUseHandler() = default;
  virtual void OnSkillStart() = 0;
  virtual void OnSkillEnd() = 0;
};

struct HpChange {
  int NowHp = 0, PrevHp = 0, MaxHp = 0;
  MasterConst::Attribute Attribute{};
  Engine::Color HpGaugeColor;
};
struct IUpdateGaugeHandler {
  virtual ~IUpdateGaugeHandler() = default;
  virtual void OnDraw(InstanceId fighter, Engine::Ref<Engine::Object> avatar, const HpChange& hp) = 0;  // party members and normal enemies
  virtual void OnDrawBoss(const HpChange& hp) = 0;
};
struct IDamageDrawHandler {
  virtual ~IDamageDrawHandler() = default;
  virtual void OnDraw(InstanceId fighter, Engine::Ref<Engine::Object> avatar, const DamageData& damage) = 0;
};

// Several parts of the game can lock the battle controls: OnUncontrollable follows the first lock, OnControllable the release of the last.
struct IUserControlHandler {
  virtual ~IUserControlHandler() = default;
  virtual void OnControllable() = 0;
  virtual void OnUncontrollable() = 0;
};
struct IActionLogMessageHandler {
  virtual ~IActionLogMessageHandler() = default;
  virtual void PopMessage(const std::string& text) = 0;
};
struct IBuffLogMessageHandler {
  virtual ~IBuffLogMessageHandler() = default;
  virtual void Add(const BuffPointer& buff) = 0;
  virtual void Remove(const BuffPointer& buff) = 0;
};

}  // namespace Velnor::Battle
