#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "development/name_list.h"
#include "framework/events.h"

// Debugging tools for a running battle. They only use the event bus and the components in the scene, so they work with every battle.
namespace Velnor::Battle {

using namespace Orsik;
using Development::NameList;

// Grid on the battlefield, with faint lines halfway between the others.
class DebugGridMapManager : public VorbexBase {
 public:
  int lineNumX = 100, lineNumY = 6, lineNumZ = 6;  // number of cells in each direction
  int milestoneStep = 5;                           // interval of highlighted lines; 0: only the first and the last
  float solidGridSize = 1;                         // size of a cell
  LAYOUT_OF(VorbexBase, DebugGridMapManager, lineNumX, lineNumY, lineNumZ, milestoneStep, solidGridSize);
  void GenerateGridMap();
  void SwicthGridActive();

 private:
  void AddLine(Vec3 place, Vec2 size, bool isOnGround, bool isMilestone, bool isFaint);
  std::vector<Ref<Object>> lines;
};

// Adds an offset to the position and the angle of the battlefield's camera.
class DebugCameraAdjuster : public ViewBase {
 public:
  Ref<Label> debugText;
  Ref<Button> upButton, downButton, nearButton, farButton, steepButton, flatButton;
  LAYOUT_OF(ViewBase, DebugCameraAdjuster, debugText, upButton, downButton, nearButton, farButton, steepButton, flatButton);
  void OnStart() override;
  void OnLateFrame() override;

 private:
  float y = 0, z = 0, angle = 0;
};

// Log of all damage and healing, the newest at the bottom.
class DebugBattleDamageLogContentView : public TypedViewBase<std::string> {
 public:
  Ref<Label> textField;
  LAYOUT_OF(ViewBase, DebugBattleDamageLogContentView, textField);
  void Refresh(const std::string& text) override { textField->text = text; }
};
class DebugBattleDamageLog : public ViewBase, public IDamageDrawHandler {
 public:
  Ref<Button> clearButton;
  LAYOUT_OF(ViewBase, DebugBattleDamageLog, clearButton);
  void AddText(const std::string& text);
  void ClearText();

  using Component::OnDraw;
  void OnDraw(InstanceId fighter, Ref<Object> avatar, const DamageData& damage) override;
  void OnStart() override;

 private:
  void SetLogTexts();
  std::vector<std::string> textList;
};

// Shows health, state and position of all fighters. The window can be dragged.
class DebugBattleCharacterStatusView : public ViewBase, public IDrag {
 public:
  Ref<Label> words;
  LAYOUT_OF(ViewBase, DebugBattleCharacterStatusView, words);
  void OnFrame() override;
  void OnDrag(const Pointer& pointer) override;
};

}  // namespace Velnor::Battle
