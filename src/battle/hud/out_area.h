#pragma once
#include "common/velnor.h"
#include "engine/draw/canvas.h"
#include "engine/motion/tween.h"

namespace Velnor::Battle {

// A very wide or high screen shows more than the fight has room for: bands cover the rest, in the colour of whoever is steered.
class BattleUIOutAreaView : public ViewBase {
 public:
  std::vector<Ref<Object>> aspectScaleRect;  // what keeps to the part that is played on
  std::vector<Ref<Image>> outArea;           // above, below, right, left
  LAYOUT_OF(ViewBase, BattleUIOutAreaView, aspectScaleRect, outArea);

  void SetTeamColor(int team);
  Task<> ChangeSideBand(int team);  // the new colour wipes down
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  void OutAreaUISize(Vec2 screen);
  std::vector<Ref<Image>> teamInOutImages, teamOutInImages;  // the colour that is there, and the one that comes
  Vec2 fitted;  // the screen that the bands were last measured for
  Tween change;
};

}  // namespace Velnor::Battle
