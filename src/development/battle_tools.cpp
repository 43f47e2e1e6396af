/*
 * Draws a measuring grid, shifts the battlefield's camera and prints damage and fighter states as
 * text. The tools don't call one another. Camera and log ask BattleServiceLocator for the battle,
 * while the status list searches the loaded scenes for presenters. Grid and log keep lists of what
 * they show, but the status text is rebuilt each frame.
 */
#include "development/battle_tools.h"

#include "battle/characters/character_presenter_base.h"
#include "engine/base/format.h"
#include "engine/draw/camera.h"
#include "engine/draw/graphics.h"
#include "engine/scene/scenes.h"

namespace Velnor::Battle {

// Falls back to the object's own name if it carries no presenter.
static std::string NameOfFighter(const Object& fighter) {
  const auto presenter = fighter.Get<CharacterPresenterBase>();
  return presenter ? presenter->model->CharacterParameter.AvatarName : fighter.name;
}

// ---------------------------------------------------------------- grid

void DebugGridMapManager::AddLine(Vec3 place, Vec2 size, bool isOnGround, bool isMilestone, bool isFaint) {
  // A child of the grid object, so switching that object on or off affects all lines together.
  Object& line = Object::Create("line", object.Get());
  line.transform.position = place;
  // Lays the upright image flat, so that its height runs along z.
  if (isOnGround) line.transform.rotation.x = 90;
  line.SetSize(size);
  auto& image = line.Add<Image>();
  image.sortingOrder = -100;
  image.takesPointers = false;
  // Faint takes precedence over milestone.
  image.color = isFaint ? Color{1, 1, 1, 0.15f} : isMilestone ? Color{0.18f, 0.77f, 0.71f, 0.9f} : Color{1, 1, 1, 0.45f};
  lines.push_back(&line);
}

void DebugGridMapManager::GenerateGridMap() {
  // Removes the old lines first, so a call after changed settings replaces the grid instead of
  // adding to it.
  for (auto& line : lines) line->DetachAndDestroy();
  lines.clear();
  constexpr float width = 0.04f, back = 3;  // width of the lines; z of the grid's rear edge
  // Extent of the grid in each direction, not a number of lines: 6 cells of size 0.5 give 3.
  const Vec3 count = Vec3(static_cast<float>(lineNumX), static_cast<float>(lineNumY), static_cast<float>(lineNumZ)) * solidGridSize;
  const auto across = [&](int number, auto add) {
    const int step = milestoneStep > 0 ? milestoneStep : number;
    // Includes number itself, because 6 cells need 7 lines to enclose them.
    for (int i = 0; i <= number; ++i) {
      const float place = static_cast<float>(i) * solidGridSize;
      add(place, i % step == 0, false);
      add(place + solidGridSize / 2, false, true);
    }
  };
  // Lines are placed by their centre. With a depth of 6 the centre is at z 0, and the line reaches
  // from the rear edge at 3 to -3.
  across(lineNumX, [&](float x, bool isMilestone, bool isFaint) {
    AddLine({x, 0.01f, back - count.z / 2}, {width, count.z}, true, isMilestone, isFaint);
  });
  // The lines for the height stand upright at the rear edge, like a wall behind the battlefield.
  across(lineNumY, [&](float y, bool isMilestone, bool isFaint) {
    AddLine({count.x / 2, y, back}, {count.x, width}, false, isMilestone, isFaint);
  });
  across(lineNumZ, [&](float z, bool isMilestone, bool isFaint) {
    AddLine({count.x / 2, 0.01f, back - z}, {count.x, width}, true, isMilestone, isFaint);
  });
}

void DebugGridMapManager::SwicthGridActive() {
  // The first call builds the grid, later ones toggle it.
  if (lines.empty()) GenerateGridMap();
  else object->SetActive(!object->IsActive());
}

// ---------------------------------------------------------------- camera

void DebugCameraAdjuster::OnStart() {
  ViewBase::OnStart();
  const auto on = [this](const Ref<Button>& button, float& value, float step) {
    // Holds a reference to the offset field but a copy of the step, which is gone when OnStart
    // returns.
    button->OnClick().Subscribe([&value, step] { value += step; }).AddTo(*this);
  };
  on(upButton, y, 0.5f), on(downButton, y, -0.5f);
  on(nearButton, z, 1), on(farButton, z, -1);
  on(steepButton, angle, 0.5f), on(flatButton, angle, -0.5f);
}

void DebugCameraAdjuster::OnLateFrame() {
  const auto* battle = BattleServiceLocator::GetBattleDataProvider();
  const Ref<Camera> camera = battle ? battle->FieldCamera() : nullptr;
  // Either the battle or its camera may be absent. The text then says that there is no camera, and
  // nothing is moved.
  if (!camera) return void(debugText->text = "カメラがありません");
  Transform& place = camera->object->transform;
  // The offset is added in full each frame and relies on that reset; otherwise the camera would
  // drift on.
  place.position = place.position + Vec3(0, y, z);  // the battlefield resets position and angle each frame
  place.rotation.x += angle;
  debugText->text = Format("現在のカメラ情報:\n位置Y: {0:F1}\n位置Z: {1:F1}\n仰角X: {2:F1}", place.position.y, place.position.z, place.rotation.x);
}

// ---------------------------------------------------------------- damage log

void DebugBattleDamageLog::OnStart() {
  ViewBase::OnStart();
  clearButton->OnClick().Subscribe([this] { ClearText(); }).AddTo(*this);
}

void DebugBattleDamageLog::OnDraw(InstanceId fighter, Ref<Object>, const DamageData& damage) {
  // The sign comes from IsHeal alone: a heal of 250 reads +250, a hit -250.
  std::string text = Format("{0:F1}  {1}  {2}{3}  {4}", BattleServiceLocator::GetBattleDataProvider()->CurrentTime(),
                            NameOfFighter(*fighter), damage.IsHeal ? "+" : "-", damage.Damage, NameOf(damage.AttackType));
  // Several words can follow one entry, such as critical and weak point.
  for (auto [isTrue, word] : {std::pair(damage.IsCritical, "会心"), {damage.IsWeak, "弱点"}, {damage.IsRegist, "耐性"}, {damage.IsGuard, "ガード"}})
    if (isTrue) text += std::string("  ") + word;
  AddText(text);
}

void DebugBattleDamageLog::AddText(const std::string& text) {
  textList.push_back(text);
  SetLogTexts();
}
void DebugBattleDamageLog::ClearText() {
  textList.clear();
  SetLogTexts();
}
// Hands over the whole list each time, so an empty list clears the display.
void DebugBattleDamageLog::SetLogTexts() { object->GetInChildren<InfiniteScrollView>()->Refresh(textList); }

// ---------------------------------------------------------------- fighter status

void DebugBattleCharacterStatusView::OnFrame() {
  words->text.clear();
  for (const Object* scene : Scenes::All()) {
    for (auto& fighter : scene->AllInChildren<CharacterPresenterBase>()) {
      // The model is dereferenced below, so fighters that have none are skipped along with the
      // hidden ones.
      if (!fighter->object->IsActiveInTree() || !fighter->model) continue;
      const auto& model = *fighter->model;
      const Vec3 place = model.CurrentPosition();
      words->text += Format("{0}  {1}/{2}  {3}\n  {4:F1}, {5:F1}, {6:F1}\n", NameOfFighter(*fighter->object), *model.CurrentHp,
                            model.MaxHp(), NameOf(*model.CurrentState), place.x, place.y, place.z);
    }
  }
}

void DebugBattleCharacterStatusView::OnDrag(const Pointer& pointer) {
  // Scales pixels so that a drag over the full screen height moves the window by 750 units. At a
  // height of 1500, 10 pixels become 5 units.
  object->transform.position = object->transform.position +
                               Vec3(pointer.delta.x, pointer.delta.y) * (750 / static_cast<float>(graphics->height));
}

}  // namespace Velnor::Battle
