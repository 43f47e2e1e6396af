#pragma once
#include "battle/battle.h"

// What a fight would say of itself.
struct BattleFacts : Velnor::Battle::IBattleDataProvider {
  float time = 0;
  bool isSkilled = false, mayFinish = true;
  bool IsTutorial() const override { return false; }
  Velnor::Battle::TutorialState TutorialState() const override { return Velnor::Battle::TutorialState::None; }
  Engine::Ref<Engine::Camera> FieldCamera() const override { return {}; }
  Engine::Ref<Velnor::Battle::BattleSkillCamera> BattleSkillCamera() const override { return {}; }
  Velnor::Battle::ControlType CurrentControlType() const override { return Velnor::Battle::ControlType::Manual; }
  float CurrentTime() const override { return time; }
  bool IsBattleSkilledInPlayers() const override { return isSkilled; }
  bool IsUseTribeFinishInCurrentPlayer() const override { return mayFinish; }
  bool HasNextEventArea() const override { return false; }
  Engine::Vec3 NextEventAreaPosition() const override { return {}; }
  Engine::Vec3 WaveCenterPosition() const override { return {}; }
};
