#include "core/velnor_scene_base.h"

namespace Velnor::Battle::UI {

// The battle's controls. They know nothing of the fight: that finds them on the event bus, and tells them who fights.
class BattleUIScene : public VelnorSubSceneBase {
 public:
  LAYOUT_OF(VelnorSubSceneBase, BattleUIScene);
};

}  // namespace Velnor::Battle::UI
