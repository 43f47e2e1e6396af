#include "core/velnor_scene_base.h"

namespace Velnor::Battle::UI {

// HUD of the battle. The battle finds its views on the event bus and passes its models to them.
class BattleUIScene : public VelnorSubSceneBase {
 public:
  LAYOUT_OF(VelnorSubSceneBase, BattleUIScene);
};

}  // namespace Velnor::Battle::UI
