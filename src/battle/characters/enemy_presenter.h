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
  std::function<void(int uniqueId)> OnAddSkillFinishBlowCountEvent;  // a skill has beaten him

  void Appearance(SpawnStyle style, const std::string& poseMotionName, Direction direction);
  void SetFieldRange(const Box& range);  // he may still be outside
  void SetTribeFinish(bool isTribe);     // stands still while the party strikes together
  void ForceDamage(CharacterPresenterBase& attacker, const DamageData& damage);  // by that strike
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
  void OnPauseEvent(bool) override {}  // the party never waits for him
  void OnMove(const BattleMoveBehaviour& move, float share) override;
  void OnJoined() override;

  bool firstAppearance = false;  // he has been inside
};

// Makes enemies, and uses the bodies of the beaten for those who come after them.
class EnemyGenerator {
 public:
  EnemyGenerator(Object& parent, const SearchManager& search) : parent(&parent), search(&search) {}

  // His will sleeps until PlayActor. None without the lists of his actions.
  Ref<EnemyPresenter> Generate(const CharacterParameter& parameter, bool isBoss, int spawnId, Vec3 position, float scale,
                               float zombieTime = 5);
  void Drop(EnemyPresenter& enemy);
  int AliveCount() const;
  const std::vector<Ref<EnemyPresenter>>& AllPresenters() const { return presenters; }
  const SearchManager::Models& AllModels() const { return models; }
  const std::vector<int>& EnemyFinishBlowList() const { return beatenBySkill; }

 private:
  Ref<EnemyPresenter> Get();

  Ref<Object> parent;
  const SearchManager* search;
  std::vector<Ref<EnemyPresenter>> presenters;
  SearchManager::Models models;
  std::deque<Ref<EnemyPresenter>> parked;
  std::vector<int> beatenBySkill;
  int generatedCount = 0;
};

// Lets only a few enemies attack at once. The others keep away from the one whom the player steers.
class EnemyAiDirector {
 public:
  float aiUpdateSec = 5, moveFarDistance = 5.5f;
  int chaseCountMax = 3;  // spears and throwers come on top

  bool UpdateCheck(float seconds);  // it is time to choose anew
  void UpdateChaseEnemy(const CharacterModelBase& player, const std::vector<Ref<EnemyPresenter>>& enemies) const;

 private:
  float aiUpdateTime = 0;
};

}  // namespace Velnor::Battle
