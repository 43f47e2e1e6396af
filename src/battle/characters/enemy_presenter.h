#pragma once
#include <deque>

#include "battle/characters/character_model.h"
#include "battle/characters/character_presenter_base.h"

namespace Velnor::Battle {

class EnemyPresenter final : public CharacterPresenterBase {
 public:
  EnemyModel& Model() const { return static_cast<EnemyModel&>(*model); }
  EnemyView& View() const { return static_cast<EnemyView&>(*view); }
  std::function<void(EnemyPresenter&)> OnDeadAnimationCompleteEvent;
  std::function<void(int uniqueId)> OnAddSkillFinishBlowCountEvent;  // defeated by a skill

  void Appearance(SpawnStyle style, const std::string& poseMotionName, Direction direction);
  void SetFieldRange(const Box& range);  // the enemy may start outside, and is kept inside once it has entered
  void SetTribeFinish(bool isTribe);     // true: stands still during the team finisher
  void ForceDamage(CharacterPresenterBase& attacker, const DamageData& damage);  // hit by the team finisher
  Task<> WaitForFailure() override;

  void OnCreate() override;
  void OnLateFrame() override;

 private:
  void PlayBattleSkill(const AttackData& attack) override;
  Task<> PlaySkill(AttackData attack);
  void DeadAction() override;
  void OnDeadAnimationComplete() override;
  void MovingAction() override;
  void ClampToField() override;
  void OnPauseEvent(bool) override {}  // enemy skills don't pause the party
  void OnMove(const BattleMoveBehaviour& move, float share) override;
  void OnJoined() override;

  bool firstAppearance = false;  // has entered the field
};

// Spawns enemies, reusing the objects of defeated ones.
class EnemyGenerator {
 public:
  EnemyGenerator(Object& parent, const SearchManager& search) : parent(&parent), search(&search) {}

  // The enemy's AI is off until PlayActor(). Returns null if its action or skill lists are missing.
  Ref<EnemyPresenter> Generate(const CharacterParameter& parameter, bool isBoss, int spawnId, Vec3 position, float scale,
                               float zombieTime = 5);
  void Drop(EnemyPresenter& enemy);  // removes the enemy and keeps its object for reuse
  int AliveCount() const;
  const std::vector<Ref<EnemyPresenter>>& AllPresenters() const { return presenters; }
  const SearchManager::Models& AllModels() const { return models; }
  const std::vector<int>& EnemyFinishBlowList() const { return defeatedBySkill; }  // UniqueId of each enemy defeated by a skill

 private:
  Ref<EnemyPresenter> Get();

  Ref<Object> parent;
  const SearchManager* search;
  std::vector<Ref<EnemyPresenter>> presenters;
  SearchManager::Models models;
  std::deque<Ref<EnemyPresenter>> pooled;
  std::vector<int> defeatedBySkill;
  int generatedCount = 0;
};

// Limits how many enemies attack at the same time. The others keep their distance from the player's character.
class EnemyAiDirector {
 public:
  float aiUpdateSec = 5;         // seconds between two selections of the attackers
  float moveFarDistance = 5.5f;  // distance that the others keep
  int chaseCountMax = 3;         // number of attackers, not counting those with spears or missiles

  bool UpdateCheck(float seconds);  // true: time for UpdateChaseEnemy()
  void UpdateChaseEnemy(const CharacterModelBase& player, const std::vector<Ref<EnemyPresenter>>& enemies) const;

 private:
  float aiUpdateTime = 0;
};

}  // namespace Velnor::Battle
