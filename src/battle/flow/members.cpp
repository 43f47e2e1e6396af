#include "battle/flow/battle_manager.h"
#include "battle/flow/presentation.h"
#include "common/text_manager.h"
#include "engine/core/clock.h"

namespace Velnor::Battle {

// The HUD requests a substitution by making a member controllable. If it is refused, the flag is reset.
void BattleManager::OnControlRequested(CharacterPresenter& member) {
  const bool isBusy = change.IsRunning() || finisher.IsRunning(), mayLeave = MayLeave(member);
  if (!isBusy && mayLeave) return void(change = ChangeUserControlCharacter(&member));
  member.Model().DisableUserControl();
  if (!isBusy) pendingChange = ChangeWhenFree(&member);
}

bool BattleManager::MayLeave(const CharacterPresenter& next) const {
  return !controlled || !controlled->model->IsAlive() || controlled->Model().IsCharacterChange() || controlled.Get() == &next;
}

// Repeats a refused request as soon as the current character is free, for up to a second.
Task<> BattleManager::ChangeWhenFree(Ref<CharacterPresenter> next) {
  constexpr float patience = 1;  // seconds
  for (float left = patience; left > 0 && !MayLeave(*next); left -= DeltaTime()) co_await NextFrame();
  if (MayLeave(*next) && next->Model().CanChange()) next->Model().SetUserControl(true);
}

Task<> BattleManager::ChangeUserControlCharacter(Ref<CharacterPresenter> next) {
  if (controlled) co_await WaitUntil([this] { return !controlled->model->IsAerial(); });
  Vec3 place = next->model->CurrentPosition();
  bool hasChanged = false;
  for (auto& member : members) {
    if (member == next) continue;
    if (*member->Model().IsUserControllable) {
      hasChanged = true;
      place = member->model->CurrentPosition();
      if (member->model->IsAlive()) member->GoBackyard(true);  // defeated characters stay where they fell
    }
    member->SetManualControl(false);
    member->Model().SetUserControl(false);
  }
  if (controlled) {
    const std::string text = Text("BATTLE_ACTION_LOG_CHARA_CHANGE");
    Events::Execute<IActionLogMessageHandler>([&](auto& log) { log.PopMessage(text); });
  }
  next->GoPlayground(place, hasChanged);
  for (auto& member : members) member->view->SetCircleActive(member == next);
  next->view->CreateCircle(false);
  controlled = next;
  next->SetManualControl(*Control->ControlType == ControlType::Manual);
  if (hasChanged) Presentation::ChangeSideBand(next->model->CharacterParameter.TeamId);
  FollowControlled();
  Events::Execute<ICharacterChangedHandler>([&](auto& one) { one.OnChangedCharacter(*next); });
  for (auto& enemy : LivingEnemies())
    if (*enemy->model->CurrentState == State::MoveTarget) enemy->model->Wait(0.3f);  // reacts to the new character after a moment
}

// Substitutes the next living member, even if it should still wait in reserve.
void BattleManager::OnDeadStart(CharacterPresenter& member) {
  if (!*member.Model().IsUserControllable) return;
  const int count = static_cast<int>(members.size()), index = static_cast<int>(std::ranges::find(members, Ref(&member)) - members.begin());
  for (int i = 1; i < count; ++i) {
    auto& next = members[(index + i) % count];
    if (next->model->IsAlive()) return next->Model().SetUserControl(true);
  }
}

void BattleManager::OnDeadAnimationComplete() {
  if (std::ranges::none_of(members, [](auto& member) { return member->model->IsAlive(); })) Lose();
}

}  // namespace Velnor::Battle
