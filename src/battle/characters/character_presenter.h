#pragma once
#include "battle/characters/character_model.h"
#include "battle/characters/character_presenter_base.h"
#include "battle/rules/party_model.h"

namespace Velnor::Battle {

// Presenter of a party member: player input, substitutions, skills, team finisher and victory.
class CharacterPresenter final : public CharacterPresenterBase {
 public:
  CharacterModel& Model() const { return static_cast<CharacterModel&>(*model); }
  CharacterView& View() const { return static_cast<CharacterView&>(*view); }
  Ref<PartyModel> partyModel;
  // Shows the cut-in of a skill. The battle is paused until it completes.
  std::function<Task<>(CharacterPresenter& fighter, const AttackData& attack)> ShowSkill;

  // ---------------------------------------------------------------- player input
  bool IsManual() const { return actor && actor->isControllable; }
  void SetManualControl(bool isManual);
  void RequestMove(Vec2 direction, float rate);
  void RequestMoveStop();
  void RequestDodge(Direction direction);
  void RequestAttack();
  void RequestLunchAttack();
  void RequestLaunchRepeat();              // called during a long press
  bool RequestBattleSkill(int skillNo);    // false: not started; queued if paused or jumping

  // ---------------------------------------------------------------- reserve and field
  Vec3 GoBackyard(bool runsOff);           // returns the position where it left
  void GoPlayground(Vec3 position, bool changeCharacter);  // changeCharacter: replaces another one, with a jump and an attack
  Task<> TribeJumpin(Vec3 position);       // joins the team finisher from the reserve
  Task<> TribeJumpinWait();                // for the character that is already on the field
  Task<> GoBackyardForTribeFinish(Ref<CharacterModel> current);  // `current` stays on the field
  void Recover();

  Task<> WaitForFinishWave();  // stops the AI and completes when the current action has ended
  Task<> WaitForVictory();     // plays the victory animation, after a running jump or skill
  void Victory(bool changeState);

  void OnHitStopEnd() override { Resume(); }
  void Resume() override;

 private:
  enum class ReserveActionState { None, MoveStop, Attack, Launch, Skill };
  void Reserve(ReserveActionState action, int skillNo = -1);
  void ExecuteReserved();  // executes the queued request
  void Aim();              // turns to the nearest enemy if there is none in front
  Task<> JumpinPlayGround(Vec3 position, bool changeCharacter);
  Task<> LeaveField(float seconds);
  void Appear();
  Task<> PlaySkill(AttackData attack);

  void PlayBattleSkill(const AttackData& attack) override;
  void OnFinishSkill(bool isCancel, bool withCallEvent) override;
  void OnAttackSucceeded(const BattleHit& hit) override;
  void OnTimelineCompleted() override;
  void DeadAction() override;
  void OnDeadAnimationComplete() override;
  void MovingAction() override;
  void OnLanded() override;
  void HitFieldWall(Vec3 wall) override;
  void OnShowSkillArea(bool) override {}  // shown while the player aims instead
  void OnJoined() override;

  Task<> leaving;  // running off the field; canceled if it returns
  ReserveActionState reserved = ReserveActionState::None;
  int reservedSkillNo = -1;
};

// Creates a party member, with its AI off until PlayActor(). Returns null if its action or skill lists are missing.
Ref<CharacterPresenter> CreateMember(Object& parent, const CharacterParameter& parameter, int index, const SearchManager& search);

}  // namespace Velnor::Battle
