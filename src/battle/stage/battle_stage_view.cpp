#include "battle/stage/battle_stage_view.h"

#include "battle/characters/character_model.h"
#include "common/storage_key.h"
#include "engine/core/clock.h"
#include "framework/files/save_utility.h"

namespace Velnor::Battle {

static constexpr float eyeHeight = 1.55f;  // height at the center of the screen while the fighter is on the ground
static constexpr float minAspectRatio = 4 / 3.0f;  // in narrower windows, bands cover the top and bottom of the screen

static float AspectRatio() { return float(graphics->width) / float(graphics->height); }

void BattleStageView::Change(CameraType next, Ref<Object> newTarget) {
  if (next != type) {
    before = shown;
    time = 0;
  }
  type = next;
  target = newTarget;
  bars->SetActive(type == CameraType::Scroll);
  skillCamera->Stop();
}

void BattleStageView::ChangeNormal(Ref<Object> newTarget) { Change(CameraType::Normal, newTarget); }
void BattleStageView::ChangeScroll() { Change(CameraType::Scroll); }
void BattleStageView::ChangeBoss(Ref<Object> newTarget) { Change(CameraType::Boss, newTarget); }
void BattleStageView::ChangeVictory(Ref<Object> newTarget) { Change(CameraType::Victory, newTarget); }
void BattleStageView::ChangeBattleSkill(Ref<Object> caster, bool isLeft) {
  Change(CameraType::Skill, caster);
  skillCamera->Reset(caster, isLeft);
}

void BattleStageView::SetScrollCameraPosition(Vec3 position) { scrollPosition = position; }

CameraShot BattleStageView::Goal() const {
  const Vec3 standing = target ? target->WorldPosition() : scrollPosition;
  switch (type) {
    case CameraType::Skill: return skillCamera->Shot();
    case CameraType::Boss: return {{standing.x, 2.6f, standing.z}, 26};
    case CameraType::Victory: {  // leaves space for the text beside the winner
      constexpr float referenceRatio = Canvas::reference.x / Canvas::reference.y;
      return {{standing.x + 2.4f * std::min(AspectRatio() / referenceRatio, 1.0f), 1.5f, standing.z}, 20};
    }
    case CameraType::Scroll: return {{scrollPosition.x, eyeHeight}};
    case CameraType::Normal: break;
  }
  // Shows more of the side that the fighter faces, and rises with jumps to keep the fighter's head on the screen.
  const auto fighter = target ? target->Get<CharacterModel>() : nullptr;
  const float ahead = !fighter ? 0 : fighter->IsLookingLeft() ? -1 : 1.5f;  // the right side also has the buttons
  CameraShot shot{{standing.x + ahead, eyeHeight + std::max(standing.y - 0.5f, 0.0f) / 2}};
  if (fighter && fighter->IsPlayingTribeFinish()) shot.distance = 36;  // shows the whole party and its enemies
  return shot;
}

void BattleStageView::OnStart() {
  ViewBase::OnStart();
  fieldOfView = camera->fieldOfView;
}

// Runs after all fighters have moved.
void BattleStageView::OnLateFrame() {
  const float seconds = DeltaTime();
  time += seconds;
  confiner.Advance(unscaledClock.Frame());
  shake.Advance(seconds);

  const CameraShot goal = Goal();
  const float change = type == CameraType::Skill ? 0.25f : 0.4f;
  if (time < change) {
    shown = Between(before, goal, Apply(Ease::InOutSine, time / change));
  } else if (type == CameraType::Normal) {
    constexpr float halfLife = 0.12f;
    shown = Between(shown, goal, 1 - std::exp2(-seconds / halfLife));
  } else {
    shown = goal;
  }
  CameraShot shot = shown;
  camera->fieldOfView = 2 / radians * std::atan(std::tan(fieldOfView / 2 * radians) * std::max(minAspectRatio / AspectRatio(), 1.0f));
  if (type != CameraType::Scroll)
    shot.point.x = confiner.Clamp(shot.point.x, VisibleHalfWidth(shot.distance, camera->fieldOfView, AspectRatio()));
  const Vec3 ahead = Matrix::Place({}, camera->object->transform.rotation, {1, 1, 1}).z;
  camera->object->SetWorldPosition(shot.point - ahead * shot.distance + shake.Offset());
}

void BattleStageView::CameraDeadEffect(bool isBoss) {
  if (!SaveUtility::LoadOrDefault(StorageKey::BattleEffectSettingKey, true)) return;
  blur->Play(isBoss ? setting->deadBlurBoss : setting->deadBlur);
}

}  // namespace Velnor::Battle
