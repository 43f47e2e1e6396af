#pragma once
#include "battle/battle.h"
#include "common/velnor.h"
#include "development/name_list.h"
#include "framework/events.h"

// What one measures a running fight with. They know nothing of who leads it: they hear it on the event bus, and find it by its parts.
namespace Velnor::Battle {

using namespace Orsik;
using Development::NameList;

// Lines over the street, a step apart. After each comes a faint one, half a step further.
class DebugGridMapManager : public VorbexBase {
 public:
  int lineNumX = 100, lineNumY = 6, lineNumZ = 6, milestoneStep = 5;  // none: only the first and the last line stand out
  float solidGridSize = 1;
  LAYOUT_OF(VorbexBase, DebugGridMapManager, lineNumX, lineNumY, lineNumZ, milestoneStep, solidGridSize);
  void GenerateGridMap();
  void SwicthGridActive();

 private:
  void AddLine(Vec3 place, Vec2 size, bool isOnGround, bool isMilestone, bool isFaint);
  std::vector<Ref<Object>> lines;
};

// Lays a little on top of where the field's cameras stand and look.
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

// Each blow, the newest on top.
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

// How everybody is. A finger on it takes the window elsewhere.
class DebugBattleCharacterStatusView : public ViewBase, public IDrag {
 public:
  Ref<Label> words;
  LAYOUT_OF(ViewBase, DebugBattleCharacterStatusView, words);
  void OnFrame() override;
  void OnDrag(const Pointer& pointer) override;
};

}  // namespace Velnor::Battle
