#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

namespace Velnor::Battle {

// Bands that cover the edges of very wide or tall screens, in the team color of the player's character.
class BattleUIOutAreaView : public ViewBase {
 public:
  std::vector<Ref<Object>> aspectScaleRect;  // objects that are resized to the area between the bands
  std::vector<Ref<Image>> outArea;           // top, bottom, right, left
  LAYOUT_OF(ViewBase, BattleUIOutAreaView, aspectScaleRect, outArea);

  void SetTeamColor(int team);
  Task<> ChangeSideBand(int team);  // animated change of color
  void OnLateFrame() override;

 private:
  void OutAreaUISize(Vec2 screen);
  Vec2 fitted;  // screen size at the last layout
  Tween change;
};

}  // namespace Velnor::Battle
