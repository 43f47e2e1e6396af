#pragma once
#include "battle/characters/character_model.h"
#include "battle/characters/character_presenter_base.h"
#include "battle/rules/party_model.h"

namespace Velnor::Battle {

// A member of the party: what the player's thumbs ask of him, his ways to the bench and back, and his great moments.
class CharacterPresenter final : public CharacterPresenterBase {
 public:
  CharacterModel& Model() const { return static_cast<CharacterModel&>(*model); }
  CharacterView& View() const { return static_cast<CharacterView&>(*view); }
  Ref<PartyModel> partyModel;
  std::function<Task<>(CharacterPresenter& fighter, const AttackData& attack)> ShowSkill;  // all stand still until it has ended

  // ---------------------------------------------------------------- the player's hand
  bool IsManual() const { return actor && actor->isControllable; }
  void SetManualControl(bool isManual);
  void RequestMove(Vec2 direction, float rate);
  void RequestMoveStop();
  void RequestDodge(Direction direction);
  void RequestAttack();
  void RequestLunchAttack();
  void RequestLaunchRepeat();              // as long as the thumb stays
  bool RequestBattleSkill(int skillNo);    // false: it doesn't begin now; perhaps when he can

  // ---------------------------------------------------------------- bench and field
  Vec3 GoBackyard(bool runsOff);           // from where
  void GoPlayground(Vec3 position, bool changeCharacter);
  Task<> TribeJumpin(Vec3 position);
  Task<> TribeJumpinWait();                // whoever is on the field already
  Task<> GoBackyardForTribeFinish(Ref<CharacterModel> current);  // all but him
  void Recover();

  Task<> WaitForFinishWave();
  Task<> WaitForVictory();
  void Victory(bool changeState);

  void OnHitStopEnd() override { Resume(); }
  void Resume() override;

 private:
  enum class ReserveActionState { None, MoveStop, Attack, Launch, Skill };
  void Reserve(ReserveActionState action, int skillNo = -1);
  void CarryOut();  // what had to wait
  void Aim();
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
  void OnShowSkillArea(bool) override {}  // his areas show while the player aims
  void OnJoined() override;

  Task<> leaving;  // from the field; ends when he comes back
  ReserveActionState reserved = ReserveActionState::None;
  int reservedSkillNo = -1;
};

// A fighter of the party with all that belongs to him, waiting. None without the lists of his actions.
Ref<CharacterPresenter> CreateMember(Object& parent, const CharacterParameter& parameter, int index, const SearchManager& search);

}  // namespace Velnor::Battle
