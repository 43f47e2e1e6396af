#pragma once
#include "battle/flow/battle_manager.h"
#include "core/velnor_scene_base.h"
#include "engine/scene/scenes.h"

namespace Velnor::Battle {

// Base of developer scenes that run a battle without a quest.
class DeveloperBattleScene : public VelnorSceneBase {
 protected:
  void OnAwake() override {
    current = &Object::Create("BattleManager", object.Get()).Add<BattleManager>();
    BattleServiceLocator::GetBattleDataProvider = []() -> IBattleDataProvider* { return current.Get(); };
    current->OnGameRetire.Subscribe([this] { Scenes::LoadOnly(object->Root().name); }).AddTo(*this);  // restarts the battle
  }
  static inline auto& current = *new Ref<BattleManager>;
};

}  // namespace Velnor::Battle
